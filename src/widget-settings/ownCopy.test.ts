/*
 * Checks that edits made here outlive the readings and saves of settings that the service holds.
 * The first test pins down that an unread copy yields nothing to write. The second plays random
 * sequences of typing, web changes, saves and answers against a small model of the service, and
 * compares the copy with the last typed values after each step.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import type { Fields } from '../lib/read.ts';
import {
  afterReading,
  afterWriting,
  type OwnCopy,
  settingsToWrite,
  shownSettings,
  UNREAD,
  unsavedSettings,
  withEdit,
} from './ownCopy.ts';

test('nothing is written before the service was read, and an edit survives the reading', () => {
  const edited = withEdit(UNREAD, 'title', 'Mới');
  expect(settingsToWrite(edited)).toBeUndefined();

  const read = afterReading(edited, { title: 'Cũ', spin: 8 });
  expect(settingsToWrite(read)).toEqual({ title: 'Mới', spin: 8 });
  // Typing the known value back leaves no difference, so there is nothing to save.
  expect(settingsToWrite(withEdit(read, 'title', 'Cũ'))).toBeUndefined();
});

test('whatever is typed, saved and changed on the web in between, the last word is shown and reaches the service', () => {
  const key = fc.constantFrom('a', 'b');
  const value = fc.integer({ min: 0, max: 2 });
  const step = fc.oneof(
    fc.record({ type: fc.constant('type' as const), key, value }),
    fc.record({ type: fc.constant('web' as const), key, value }),
    fc.record({ type: fc.constantFrom('save', 'answer') }),
  );
  fc.assert(
    fc.property(fc.array(step, { maxLength: 20 }), (steps) => {
      let service: Fields = { a: 0, b: 0 };
      let copy: OwnCopy = afterReading(UNREAD, service);
      // What a save has put into the service while its answer is still out. As long as it is set,
      // web changes and further saves are skipped.
      let onItsWay: Fields | undefined;
      const typed = new Map<string, number>();
      const answer = () => {
        if (onItsWay) copy = afterWriting(copy, onItsWay);
        onItsWay = undefined;
      };

      for (const one of steps) {
        if (one.type === 'type' && 'key' in one) {
          copy = withEdit(copy, one.key, one.value);
          typed.set(one.key, one.value);
        } else if (one.type === 'web' && 'key' in one && !onItsWay) {
          // The web's word is the last one only where nothing is unsaved here.
          if (!(one.key in unsavedSettings(copy))) typed.delete(one.key);
          service = { ...service, [one.key]: one.value };
          copy = afterReading(copy, service);
        } else if (one.type === 'save' && !onItsWay) {
          // Undefined when nothing is unsaved; spreading that leaves the service as it is, and a
          // later answer does nothing.
          onItsWay = settingsToWrite(copy);
          service = { ...service, ...onItsWay };
        } else if (one.type === 'answer') {
          answer();
        }
        for (const [name, last] of typed) expect(shownSettings(copy)[name]).toBe(last);
      }

      answer();
      // This last save is not put into the model of the service, so the final check lays it over.
      const left = settingsToWrite(copy);
      if (left) copy = afterWriting(copy, left);
      expect(unsavedSettings(copy)).toEqual({});
      for (const [name, last] of typed) expect({ ...service, ...left }[name]).toBe(last);
    }),
  );
});
