/*
 * Reads a list out of a layer's completed settings and writes it back whole, so adding, editing
 * and removing each store a new array under the same key.
 */
import { stage } from '../../interface/ui/stage.ts';
import { useStore } from '../../interface/ui/store.ts';
import { completeConfigOf } from '../../layout/configs.ts';
import { type Fields, fieldsOf, listOf } from '../../lib/read.ts';
import { setWidgetField } from './settings.ts';

export function listSetting(layerId: string, key: string): readonly Fields[] {
  return listOf(completeConfigOf(stage.get().layout, layerId)[key]).map(fieldsOf);
}

/** A list among a layer's settings. An entry that is edited keeps what its form doesn't show. */
export function useListSetting(layerId: string, key: string) {
  const read = () => listSetting(layerId, key);
  const write = (rows: readonly Fields[]) => setWidgetField(layerId, key, rows);
  return {
    rows: useStore(read),
    write,
    // Reads again when called, so the new row joins the stage's present list, not the one last
    // rendered.
    add: (row: Fields) => write([...read(), row]),
    edit: (index: number, changes: Fields) =>
      write(read().map((row, at) => (at === index ? { ...row, ...changes } : row))),
    // An index past the end removes nothing, but -1 would remove the last row.
    remove: (index: number) => write(read().toSpliced(index, 1)),
  };
}
