/*
 * Collects the keys of all command tables and fails when one stands there twice.
 */
import { expect, test } from 'vitest';
import type { Commands } from '../../interface/ui/command.ts';
import { deskCommands } from '../../interface/ui/deskCommands.ts';
import { sections } from '../../interface/ui/navigation.ts';
import { stageCommands } from '../../layout/ui/stageCommands.ts';

/** A room with keys of its own joins them here. */
const TABLES: readonly Commands[] = [sections, deskCommands, stageCommands];

test('no key does two things', () => {
  const keys = TABLES.flatMap((table) => Object.values(table).flatMap((one) => one.keys ?? []));
  // indexOf finds the first place, so only repeats remain: F1, F2, F1 leaves F1, and the failure
  // names the key.
  expect(keys.filter((key, at) => keys.indexOf(key) !== at)).toEqual([]);
});
