import { ItemRow, Toggle } from '../../../interface/ui/kit/index.ts';
import { select, stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { toggled } from '../../selection.ts';
import { switchWidget } from '../switchWidget.ts';
import styles from './LayerList.module.css';

function LayerChipRow({ id }: { readonly id: string }) {
  const row = useStore(() => {
    const { layout, selectedIds } = stage.get();
    const widget = layout.widgets.find((one) => one.id === id);
    return widget && { widget, selected: selectedIds.includes(id) };
  });
  if (!row) return null;
  const { widget, selected } = row;
  return (
    <ItemRow
      icon={widget.icon}
      name={widget.name}
      off={!widget.enabled}
      selected={selected}
      row={{ 'data-wid': id }}
      onSelect={({ ctrlKey, metaKey }) => {
        select(...(ctrlKey || metaKey ? toggled(stage.get().selectedIds, id) : [id]));
      }}
    >
      <Toggle
        title="Bật/Tắt hiển thị trên Overlay"
        data-toggle-wid={id}
        checked={widget.enabled}
        onChange={(enabled) => switchWidget(id, enabled)}
      />
    </ItemRow>
  );
}

/** Everything that the stage can show, in the order in which it is drawn. */
export function LayerList() {
  const ids = useStore(() => stage.get().layout.widgets.map(({ id }) => id));
  return (
    <div id="widgetListContainer" class={styles.list}>
      {ids.map((id) => (
        <LayerChipRow key={id} id={id} />
      ))}
    </div>
  );
}
