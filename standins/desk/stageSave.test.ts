/** One meeting of a window of the desk and somebody on the web, without any trouble: a save writes exactly the edits. */
import fc from 'fast-check';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { SyncConflict } from '../../src/layout/layout.ts';
import { valueEqual } from '../../src/layout/merge.ts';
import { SAMPLE_FIELDS, type SampleField } from './stageFields.ts';
import { loadInterface, openPlainPage, type StageWindow } from './stageWindows.ts';
import { createStageWorld, type StageWorld } from './stageWorld.ts';

// Vitest moves this call above the imports, so the factory has to import the server itself when it
// runs.
vi.mock(
  '../../src/lib/host/listen.ts',
  async () => (await import('./inProcessServer.ts')).listening,
);

let openInterface: (world: StageWorld) => StageWindow;
// The interface is loaded once and opened anew for each run.
beforeAll(async () => {
  openInterface = await loadInterface();
});
afterAll(() => vi.unstubAllGlobals());

type Edit = readonly [field: SampleField, value: unknown];

interface Meeting {
  readonly kind: 'window' | 'window that the host has forgotten' | 'simple page';
  /** On the web, before the window reads the stage; then here, and on the web once more. */
  readonly earlier: readonly Edit[];
  readonly ours: readonly Edit[];
  readonly theirs: readonly Edit[];
  /**
   * Without a question the save goes through and only reports its conflicts; keepWeb then has no
   * effect.
   */
  readonly ask: boolean;
  readonly keepWeb: boolean;
}

async function meet({ kind, earlier, ours, theirs, ask, keepWeb }: Meeting) {
  const world = await createStageWorld();
  const account = world.accounts.lan;
  for (const [field, value] of earlier) field.editOnWeb(account, value);
  await world.command('/local/login', { username: 'lan' });
  const page = (kind === 'simple page' ? openPlainPage : openInterface)(world);
  // The poll has to come before the pull: a simple page that learns of another account starts over
  // with an empty stage.
  await page.poll();
  await world.finish(page.pull());
  for (const [field, value] of ours) page.edit(field, value);
  // The window has already read the stage, so it knows nothing of these edits when it saves.
  for (const [field, value] of theirs) field.editOnWeb(account, value);
  if (kind === 'window that the host has forgotten') {
    await world.command('/local/logout');
    await world.command('/local/login', { username: 'lan' });
  }

  // Taken before the save, which changes both the stage and the account.
  const sides = SAMPLE_FIELDS.map((field) => {
    const [wanted, start] = [field.onStage(page.layout()), field.onStage(page.saved())];
    const now = field.onService(account);
    const isEdited = !valueEqual(wanted, start);
    // A dispute needs three different values: start 20, web 50, here 70. If both sides chose 50,
    // or the web still has 20, there is nothing to ask.
    const isDisputed = isEdited && !valueEqual(now, start) && !valueEqual(now, wanted);
    return { field, wanted, now, isEdited, conflict: isDisputed ? field.conflict : undefined };
  });
  const conflicts = [...new Set(sides.flatMap(({ conflict }) => conflict ?? []))];

  let told: readonly SyncConflict[] = [];
  const answer = async (asked: readonly SyncConflict[]) => {
    told = asked;
    // While the question is open, nothing may have been written yet.
    for (const { field, now } of sides) expect(field.onService(account)).toEqual(now);
    return keepWeb ? 'web' : 'desk';
  };
  const result = await world.finish(page.save(ask ? { ask: answer } : {}));
  if (!ask) told = result?.conflicts ?? [];
  expect(result?.success).toBe(true);
  // Together with the next check this compares the two lists regardless of order.
  expect(told).toHaveLength(conflicts.length);
  expect(told).toEqual(expect.arrayContaining(conflicts));

  for (const { field, wanted, now, isEdited } of sides) {
    // Compared by value, so giving up decorLayers gives up the edits of all jar layers, even those
    // the web left alone. A field without a conflict key never matches.
    const isGivenUp = ask && keepWeb && told.some((key) => valueEqual(key, field.conflict));
    const value = isEdited && !isGivenUp ? wanted : now;
    // The name is in both arrays so that a failure tells which field it was.
    expect([field.name, field.onService(account)]).toEqual([field.name, value]);
  }
}

test('a save writes the edits alone, and asks about what both sides have changed', async () => {
  // The value is drawn after the field, so it is one of that field's own.
  const someEdit = fc
    .constantFrom(...SAMPLE_FIELDS)
    .chain((field) => fc.tuple(fc.constant(field), fc.constantFrom(...field.values)));
  const someEdits = fc.array(someEdit, { maxLength: 6 });
  const meeting = fc.record({
    kind: fc.constantFrom<Meeting['kind']>(
      'window',
      'window that the host has forgotten',
      'simple page',
    ),
    earlier: someEdits,
    ours: someEdits,
    theirs: someEdits,
    ask: fc.boolean(),
    keepWeb: fc.boolean(),
  });
  await fc.assert(fc.asyncProperty(meeting, meet), { numRuns: 300 });
}, 60_000);
