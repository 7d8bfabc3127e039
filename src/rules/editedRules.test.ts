/*
 * Checks the three-way merge of event rules: what the service holds now, the base from which the
 * desk began, and the desk's edited list. Fixed examples cover order, studio rules, rules without
 * an id and refusals, while a property test holds random edits of both sides to the same promises.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { mergeEditedEventRules } from './editedRules.ts';
import type { EventRule } from './rule.ts';

/**
 * `d` stays out of the base, to serve below as a rule that the desk adds.
 */
const [a, b, c, d] = ['a', 'b', 'c', 'd'].map((id) => ({ id, name: id }));
const base = [a, b, c].flatMap((rule) => rule ?? []);

// Against the base a, b, c the desk has dropped a, renamed b and added d. It left c alone, so c
// keeps the web's name.
test('edits, removals and new rules meet what the web did to other rules', () => {
  const remote = [{ id: 'web' }, { id: 'c', name: 'by the web' }, ...base.slice(0, 2)];
  const next = [{ id: 'b', name: 'by the desk' }, ...base.slice(2), { id: 'd' }];
  expect(mergeEditedEventRules(remote, base, next)).toEqual([
    { id: 'web' },
    { id: 'c', name: 'by the web' },
    { id: 'b', name: 'by the desk' },
    { id: 'd' },
  ]);
});

test('a new order within a widget is kept, in its places, beside what the web has added', () => {
  const [vip, join] = [{ sourceWidget: 'vip' }, { sourceWidget: 'join' }];
  const rules = [
    { id: 'v1', ...vip },
    { id: 'j1', ...join },
    { id: 'v2', ...vip },
  ];
  const remote = [...rules, { id: 'v3', ...vip }, { id: 'j0', ...join }];
  const next = [{ id: 'v4', ...vip }, ...rules.toReversed()];
  // With v4 appended to the web's list, VIP rules hold places 1, 3, 4 and 6. The desk's order v4,
  // v2, v1 fills them around v3, which the desk does not know; j1 and j0 stay put.
  const merged = mergeEditedEventRules(remote, rules, next);
  expect(merged.map(({ id }) => id)).toEqual(['v4', 'j1', 'v2', 'v3', 'j0', 'v1']);
});

test('the rules of the effect studio are what its assignments made of them', () => {
  const [off, gone] = ['off', 'gone'].map((id) => ({ id, effectStudioModule: 'module_26' }));
  const rules = [off, gone, { id: 'a' }].flatMap((rule) => rule ?? []);
  // This copy of `off` differs from the base and from the desk's by its revision, a conflict for
  // an ordinary rule. Studio rules never count as edited, so the web's copy stands.
  const remote = [{ ...off, enabled: false, revision: 2 }, { id: 'a' }];
  const next = [
    { ...off, enabled: false },
    { id: 'a', name: 'by the desk' },
  ];
  expect(mergeEditedEventRules(remote, rules, next)).toEqual([
    { ...off, enabled: false, revision: 2 },
    { id: 'a', name: 'by the desk' },
  ]);
});

test('whatever both sides do, the desk has its edits, nothing of the web is lost, and a save can be repeated', () => {
  const ids = ['a', 'b', 'c', 'd', 'e', 'f'];
  const ruleOf = (id: string, by: string) => ({ id, by, sourceWidget: id < 'd' ? 'vip' : 'join' });
  // An id left out of `order` is a removal; one in `changed` matters only if `order` has it too.
  const edits = fc.record({
    order: fc.shuffledSubarray(ids),
    changed: fc.subarray(ids),
  });
  const edit = ({ order, changed }: { order: string[]; changed: string[] }, by: string) =>
    order.map((id) => ruleOf(id, changed.includes(id) ? by : 'base'));
  const owned = (rules: readonly EventRule[], owner: string) =>
    rules.filter(({ sourceWidget }) => sourceWidget === owner);

  fc.assert(
    fc.property(edits, edits, edits, (first, web, desk) => {
      const rules = edit({ ...first, changed: [] }, 'base');
      const [remote, next] = [edit(web, 'web'), edit(desk, 'desk')];
      expect(mergeEditedEventRules(remote, rules, rules)).toEqual(remote);

      // With the web unchanged, the desk's order is compared within each widget, not across
      // widgets.
      const alone = mergeEditedEventRules(rules, rules, next);
      for (const owner of ['vip', 'join']) expect(owned(alone, owner)).toEqual(owned(next, owner));
      expect(mergeEditedEventRules(alone, rules, next)).toEqual(alone);

      let merged: readonly EventRule[];
      try {
        merged = mergeEditedEventRules(remote, rules, next);
      } catch {
        // A refusal is a valid outcome, as when both sides changed one rule differently; no merged
        // list is left to check.
        return;
      }
      const by = (list: readonly EventRule[]) => new Map(list.map((rule) => [rule.id, rule.by]));
      const [before, theirs, ours, after] = [rules, remote, next, merged].map(by);
      for (const id of ids) {
        // A missing id reads as `undefined`, so 'base' before and `undefined` now counts as the
        // desk's removal.
        const isOurs = ours?.get(id) !== before?.get(id);
        expect(after?.get(id)).toBe((isOurs ? ours : theirs)?.get(id));
      }
      expect(mergeEditedEventRules(merged, rules, next)).toEqual(merged);
    }),
  );
});

test('rules without an id are told apart', () => {
  const [old, older] = [{ giftName: 'Rose' }, { giftName: 'Hoa' }];
  const remote = [{ id: 'web' }, older, old];
  const next = [{ ...older, enabled: false }, old];
  // `old` gets its base key first, being equal; the changed rule then takes the key left over,
  // that of `older`.
  const merged = [{ id: 'web' }, { ...older, enabled: false }, old];
  expect(mergeEditedEventRules(remote, [older, old], next)).toEqual(merged);

  // Two under one id are two all the same.
  const twins = [
    { id: 'a', by: 1 },
    { id: 'a', by: 2 },
  ];
  expect(mergeEditedEventRules(twins, twins, twins.slice(0, 1))).toEqual(twins.slice(0, 1));
  expect(mergeEditedEventRules(twins, [], [])).toEqual(twins);

  // The web's changed `old` takes the left-over key in the same way, so removing `older` is no
  // conflict and the web's edit survives.
  const removed = mergeEditedEventRules([older, { ...old, by: 'web' }], [older, old], [old]);
  expect(removed).toEqual([{ ...old, by: 'web' }]);
});

test.each([
  ['a rule that the web changed', [{ id: 'a', name: 'by the web' }], [{ id: 'a' }], 'Luật đã thay'],
  ['a rule that the web removed', [], [{ id: 'a' }], 'Luật đã thay đổi trên Web'],
  ['an id that the web has taken', [a, { id: 'd' }], [a, d], 'ID luật đã tồn tại'],
])('%s is not written over', (_, remote, next, sentence) => {
  const list = (rules: readonly unknown[]) => JSON.parse(JSON.stringify(rules));
  expect(() => mergeEditedEventRules(list(remote), list([a]), list(next))).toThrow(sentence);
});
