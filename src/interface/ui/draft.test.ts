/*
 * Runs drafts against a small in-memory service whose settings a test can replace at will, as
 * another client would. Edits go into the draft, loads and saves read the service anew, and the
 * checks compare what is shown with what was written. The last test mixes typing, web changes,
 * loads and saves at random and holds the result against a record of what was typed last.
 */
import fc from 'fast-check';
import { expect, test, vi } from 'vitest';
import { createDraft, mergeFields } from './draft.ts';
import { changeAccount } from './store.ts';

interface Settings {
  readonly a: number;
  readonly b: number;
}

const INITIAL: Settings = { a: 0, b: 0 };

/**
 * Both closures look up `service.settings` at each call, so a test changes what the next reading
 * finds by assigning to it.
 */
function draftOf(service: { settings: Settings | null }) {
  const write = vi.fn(async (settings: Settings) => {
    service.settings = settings;
  });
  const read = async () => service.settings;
  const draft = createDraft<Settings>({ initial: INITIAL, merge: mergeFields, read, write });
  const set = (fields: Partial<Settings>) => draft.edit((shown) => ({ ...shown, ...fields }));
  return { ...draft, set, write };
}

test('a save changes what the user has changed, and nothing without a good reading', async () => {
  const service: { settings: Settings | null } = { settings: { a: 1, b: 1 } };
  const draft = draftOf(service);
  await draft.load();
  draft.set({ a: 2 });
  service.settings = { a: 1, b: 9 };
  await draft.save();
  // The save reads { a: 1, b: 9 } first. Only `a` differs between the edit's two sides, so 2 is
  // laid over that and the web's 9 stays.
  expect([service.settings, draft.isEdited()]).toEqual([{ a: 2, b: 9 }, false]);

  const broken = createDraft<Settings>({
    initial: INITIAL,
    merge: mergeFields,
    read: async () => {
      throw new Error('Máy chủ chưa trả lời.');
    },
    write: draft.write,
  });
  broken.edit(() => ({ a: 5, b: 5 }));
  await broken.load();
  expect([broken.isLoaded(), broken.failure()]).toEqual([false, 'Máy chủ chưa trả lời.']);
  await expect(broken.save()).rejects.toThrow('chưa trả lời');
  // Both drafts share this mock: the one call is the first draft's, as the broken one fails in its
  // reading, before it could write.
  expect(draft.write).toHaveBeenCalledOnce();
  expect(broken.shown()).toEqual({ a: 5, b: 5 });
});

test('who has never saved any begins with what holds then, unsaved', async () => {
  const service: { settings: Settings | null } = { settings: null };
  const draft = draftOf(service);
  await draft.load();
  expect([draft.isNew(), draft.shown()]).toEqual([true, INITIAL]);
  // The web may have been quicker.
  service.settings = { a: 7, b: 7 };
  draft.set({ b: 1 });
  await draft.save();
  // The edit began from INITIAL, where only `b` went from 0 to 1, so the 7 read for `a` survives.
  expect([draft.isNew(), service.settings]).toEqual([false, { a: 7, b: 1 }]);
});

test('a part is saved by itself, and an old account saves nothing', async () => {
  const service: { settings: Settings | null } = { settings: INITIAL };
  const draft = draftOf(service);
  draft.set({ a: 1, b: 1 });
  await draft.save((stored, { a }) => ({ ...stored, a }));
  expect([service.settings, draft.shown()]).toEqual([
    { a: 1, b: 0 },
    { a: 1, b: 1 },
  ]);

  // The save takes its account's signal when called, so the change right after it aborts it before
  // anything is written, and the draft falls back to its initial state.
  const save = draft.save();
  changeAccount();
  await expect(save).rejects.toThrow();
  expect([service.settings, draft.shown()]).toEqual([{ a: 1, b: 0 }, INITIAL]);
});

test('whatever is typed, saved and changed on the web in between, the last word is shown and reaches the service', async () => {
  const key = fc.constantFrom('a' as const, 'b' as const);
  // Few values and two keys make equal and clashing changes frequent.
  const value = fc.integer({ min: 0, max: 2 });
  const step = fc.oneof(
    fc.record({ by: fc.constantFrom('desk', 'web'), key, value }),
    fc.constantFrom('load' as const, 'save' as const, 'wait' as const),
  );
  await fc.assert(
    fc.asyncProperty(fc.array(step, { maxLength: 15 }), async (steps) => {
      const service: { settings: Settings | null } = { settings: INITIAL };
      const draft = draftOf(service);
      const typed = new Map<keyof Settings, number>();
      // Loads and saves among the steps are not awaited, so later steps can fall between their
      // parts. A timer fires only after the pending promise work, which lets them finish.
      const settle = () => new Promise((next) => setTimeout(next));
      const isUnsaved = (one: keyof Settings) => draft.shown()[one] !== draft.stored()[one];

      for (const one of steps) {
        if (one === 'wait') await settle();
        else if (typeof one === 'string') draft[one]();
        else if (one.by === 'desk') {
          draft.set({ [one.key]: one.value });
          typed.set(one.key, one.value);
        } else {
          // A save still under way would make the comparison of shown and stored values premature.
          await settle();
          // The web's word is the last one only where nothing is unsaved here.
          if (!isUnsaved(one.key)) typed.delete(one.key);
          service.settings = { ...(service.settings ?? INITIAL), [one.key]: one.value };
          await draft.load();
        }
        expect(draft.shown()).toMatchObject(Object.fromEntries(typed));
      }
      await draft.save();
      expect(service.settings).toMatchObject(Object.fromEntries(typed));
      expect([draft.shown(), draft.isEdited()]).toEqual([service.settings, false]);
    }),
  );
});
