/*
 * Drives a RestList against a fake host whose requests stay open until the test answers them,
 * which lets edits and account changes happen in the middle of a save. The order of the answers
 * therefore matters: a save first reads the list, then writes it. One test follows a save that
 * fails halfway and is repeated, the other a failed reading and a change of account.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createFakeHost } from '../../../standins/desk/fakeHost.ts';
import { changeAccount } from '../../interface/ui/store.ts';
import { createRestList, type RestList } from './restList.ts';

let host: ReturnType<typeof createFakeHost>;
let list: RestList;

beforeEach(() => {
  host = createFakeHost();
  changeAccount();
  list = createRestList({ path: () => '/rows', toWrite: (row, sort) => ({ ...row, sort }) });
});
afterEach(() => vi.unstubAllGlobals());

/**
 * The sort defaults to the place that ids counted from 1 would have, so row(3, 'web') has sort 2.
 */
const row = (id: number, name: string, sort = id - 1) => ({ id, name, sort });

async function answerList(...data: readonly object[]) {
  (await host.asked('/rows')).answer({ success: true, data });
}
const names = () => list.rows().map(({ name }) => name);

test('an edited list outlives a new reading, and a save that breaks off goes on from there', async () => {
  const loaded = list.load();
  await answerList(row(1, 'a'), row(2, 'b'));
  await loaded;
  list.edit(1, { name: 'A' });
  list.remove(2);
  list.add({ name: 'new' });
  list.add({ name: 'last' });

  // The web has added one, and changed the one that is gone here.
  const first = expect(list.save()).rejects.toThrow('bận');
  await answerList(row(1, 'a'), row(2, 'b'), row(3, 'web'));
  (await host.asked('/rows/2')).answer({ success: true });
  for (const id of [1, 3]) (await host.asked(`/rows/${id}`)).answer({ success: true });
  (await host.asked('/rows')).answer({ success: true, id: 4 });
  // Typed while the last new row is still being sent. The service has 'A' by then, so 'AA' must
  // survive as an edit for the second save.
  list.edit(1, { name: 'AA' });
  (await host.asked('/rows')).answer({ success: false, error: 'bận' }, 500);
  await first;
  expect(names()).toEqual(['AA', 'web', 'new', 'last']);
  expect(list.isUnsaved()).toBe(true);

  const second = list.save();
  // The reading now reflects the first save: 'web' moved to place 1 when 'b' was removed, and
  // 'new' has id 4 and place 2.
  await answerList(row(1, 'A'), row(3, 'web', 1), row(4, 'new', 2));
  for (const id of [1, 3, 4]) (await host.asked(`/rows/${id}`)).answer({ success: true });
  const added = await host.asked('/rows');
  // Only 'last' is posted again, at index 3. Had 'new' kept its temporary id, it would be posted a
  // second time.
  expect(added.body).toEqual({ name: 'last', sort: 3 });
  added.answer({ success: true, id: 5 });
  await second;
  expect([names(), list.isUnsaved()]).toEqual([['AA', 'web', 'new', 'last'], false]);
});

test('nothing is written before the list was read, and nothing for another account', async () => {
  list.add({ name: 'new' });
  // The expectation is attached before the answer is given, so the rejection already has a handler
  // when it comes.
  const refused = expect(list.save()).rejects.toThrow('hỏng');
  (await host.asked('/rows')).answer({ success: false, error: 'hỏng' }, 500);
  await refused;
  expect(names()).toEqual(['new']);

  const left = expect(list.save()).rejects.toThrow();
  const reading = await host.asked('/rows');
  changeAccount();
  reading.answer({ success: true, data: [] });
  await left;
  // An aborted save leaves its saving flag alone, so false here shows that the state itself
  // started over with the account.
  expect([names(), host.open(), list.isSaving()]).toEqual([[], [], false]);
});
