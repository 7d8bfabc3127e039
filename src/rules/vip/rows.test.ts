/*
 * Covers what happens around the saving of VIP rows: whether a row is valid, how rows change
 * places, how caption frames turn into stored keys, and how one widget's rules go back into the
 * whole list. Most cases are tables of input and expected outcome, with orders written as strings
 * of ids. For the rules of the effect studio, a mock stands in for the service, and its recorded
 * calls show which requests went out and in which order.
 */
import { expect, test, vi } from 'vitest';
import type { EventRule } from '../rule.ts';
import { captionFrameKeys, vgvCaptionFrameRows } from './captionFrames.ts';
import { vgvCreateRow } from './createRow.ts';
import { newFrame, withFrames } from './frameEdits.ts';
import { vgvRowFromRule } from './readRule.ts';
import { type RowMove, vgvMoveRow, vgvValidateRow } from './rowList.ts';
import { mergeRulesForSource, syncStudioRuleAssignments } from './sourceRules.ts';

const [GIFT, JOIN, LEVEL] = ['vip-gift-video', 'vip-join-effect', 'vip-level-up'];

test.each([
  [JOIN, { userType: 'username', userValue: ' @lan.live1 ' }, null],
  [JOIN, { userType: 'username', userValue: 'lan live' }, 'Luật 3: nhập đúng một @username'],
  [GIFT, { userType: 'username', userValue: 'lan live' }, null],
  [GIFT, { teamLevelFrom: '5', teamLevelTo: 5 }, null],
  [GIFT, { teamLevelFrom: '6', teamLevelTo: '5' }, 'Luật 3: Cấp Đội phải là số nguyên'],
  [LEVEL, { levelTo: '1001' }, 'Luật 3: Mốc cấp phải là số nguyên'],
  [LEVEL, { userLevelFrom: '2.5' }, 'Luật 3: Cấp user phải là số nguyên'],
  [JOIN, { vipJoinHoldSeconds: '' }, 'Thời gian đứng giữa phải từ 0,5 đến 60 giây.'],
])('a row of %s with %o: %s', (source, changes, fault) => {
  // The index counts from zero and the message from one, so 2 gives "Luật 3". The sentence about
  // the seconds carries no number.
  const answer = vgvValidateRow(vgvCreateRow(source, changes), 2);
  // A null fault stays null through the &&, so a row that can be saved must answer exactly null;
  // for the others, a part of the sentence is enough.
  expect(answer).toEqual(fault && expect.stringContaining(fault));
});

// X belongs to another widget and is stepped over: moving row 0 down swaps a with b at place 2,
// while X keeps place 1. At an edge, or with an index that has no row, the order stays.
test.each<[RowMove, number, string]>([
  ['top', 3, 'd a X b'],
  ['up', 3, 'a X d b'],
  ['down', 0, 'b X a d'],
  ['bottom', 0, 'X b d a'],
  ['up', 0, 'a X b d'],
  ['down', 3, 'a X b d'],
  ['top', 9, 'a X b d'],
])('"%s" moves row %i among those of its widget', (direction, index, order) => {
  const rows = ['a', 'X', 'b', 'd'].map((id) => vgvCreateRow(id === 'X' ? JOIN : GIFT, { id }));
  const moved = vgvMoveRow(rows, index, direction);
  expect(moved.map(({ id }) => id).join(' ')).toBe(order);
});

test('frames have ids and sizes of their own, and the first that is on leads', () => {
  const frames = [
    { id: 'x', size: 0, enabled: false, url: '/off.png' },
    { id: 'x', size: 5000, url: ' /b.png ', x: 20 },
    { mode: 'pink' },
    ...Array(9).fill({}),
  ];
  // Twelve entries go in and eight come out. A repeated id gets a suffix, a missing one is made
  // from its place, size 0 falls back to 168 and 5000 is cut to 1600.
  const read = vgvCaptionFrameRows({ captionFrames: frames });
  expect(read.map(({ id, size }) => [id, size]).slice(0, 3)).toEqual([
    ['x', 168],
    ['x-1', 1600],
    ['frame-2', 168],
  ]);
  expect(read).toHaveLength(8);

  // Both frames with an address are kept, even the one that is off, but the keys for a single
  // frame take the first that is on. Its x of 20 becomes the anchor, and its missing y gives 47.
  const keys = captionFrameKeys({ captionFrames: frames, captionFrameEnabled: true });
  expect(keys).toMatchObject({
    captionFrames: [{ url: '/off.png' }, { url: '/b.png' }],
    captionFrameUrl: '/b.png',
    captionAnchorX: 20,
    captionAnchorY: 47,
  });
  expect(captionFrameKeys({ captionFrameUrl: '/b.png' })).toEqual({});
});

test('older overlays read the frame that leads now, and the group stays in its place', () => {
  const row = vgvCreateRow(GIFT, { captionFrameX: 30, captionFrameY: 40 });
  const frame = newFrame(row);
  const [one, two] = [
    { ...frame, url: '/1.png' },
    { ...frame, url: '/2.png', x: 80 },
  ];

  // The result is laid over the row so that the next call finds the anchor of 30 and 40 in it. The
  // anchor must not follow the leading frame: when the second one leads at 80, it is still 30.
  const both = { ...row, ...withFrames(row, [one, two]) };
  expect(both).toMatchObject({ captionFrameUrl: '/1.png', captionFrameX: 30 });
  const switched = withFrames(both, [{ ...one, enabled: false }, two]);
  expect(switched).toMatchObject({ captionFrameUrl: '/2.png', captionFrameX: 80 });
  expect(switched).toMatchObject({ captionAnchorX: 30, captionAnchorY: 40 });
  expect(withFrames(both, [])).toMatchObject({ captionFrameUrl: '', captionAnchorX: 30 });
});

const rule = (id: string, sourceWidget = GIFT, studio = false): EventRule => ({
  id,
  ...(sourceWidget && { sourceWidget }),
  ...(studio && { effectStudioModule: 'module_26_gift_vip_video' }),
});
const all = [rule('A', 'time-game'), rule('B'), rule('C', JOIN), rule('D', GIFT, true), rule('E')];

// The gift widget owns B, D and E, so its block goes where B stood. D comes from the effect studio
// and follows the block unless the block names it, in which case it must not appear twice. A
// widget without rules gets its block at the end.
test.each([
  [GIFT, ['X', 'Y'], 'A X Y D C'],
  [GIFT, ['D', 'X'], 'A D X C'],
  [GIFT, [], 'A D C'],
  [LEVEL, ['X'], 'A B C D E X'],
])('the rules of %s stand together where its first one stood', (source = '', ids, order) => {
  const merged = mergeRulesForSource(
    all,
    source,
    ids.map((id) => rule(id, source)),
  );
  expect(merged.map(({ id }) => id).join(' ')).toBe(order);
});

test('rules of the effect studio are removed and switched by their assignments', async () => {
  // "gone" gets no row below, which is what counts as removed. "loose" is switched off but has no
  // assignment, so it leads to no request.
  const rules = [rule('gone', GIFT, true), rule('off', GIFT, true), rule('loose', GIFT, true)];
  const [, off, loose] = rules.map((one) => vgvRowFromRule(one));
  if (!off || !loose) throw new Error('The rows are missing.');
  const rows = [
    { ...off, enabled: false },
    { ...loose, enabled: false },
  ];

  // The slash in the first id has to be encoded, or it would split the path. The second id is a
  // number and becomes text there.
  const assignments = [
    { id: 'a/1', ruleId: 'gone' },
    { id: 2, ruleId: 'off' },
  ];
  const request = vi.fn(
    async (..._: unknown[]): Promise<unknown> => ({ success: true, assignments }),
  );
  await expect(syncStudioRuleAssignments(GIFT ?? '', rows, rules, request)).resolves.toBe(true);
  expect(request.mock.calls).toEqual([
    ['/api/effect-studio/assignments'],
    ['/api/effect-studio/assignments/a%2F1', 'DELETE'],
    ['/api/effect-studio/assignments/2', 'PUT', { enabled: false }],
  ]);

  request.mockClear();
  await expect(syncStudioRuleAssignments(JOIN ?? '', [], rules, request)).resolves.toBe(false);
  expect(request).not.toHaveBeenCalled();

  // Success without a list of assignments has to fail: read as an empty list, it would leave the
  // removed rules in place and still report that the work was done.
  request.mockResolvedValue({ success: true });
  const refused = syncStudioRuleAssignments(GIFT ?? '', [], rules, request);
  await expect(refused).rejects.toThrow('Không tải được gán AI; chưa lưu luật.');
});
