import { expect, test } from 'vitest';
import { mergeEditedEventRules } from './editedRules.ts';

const [a, b, c, d] = ['a', 'b', 'c', 'd'].map((id) => ({ id, name: id }));
const base = [a, b, c].flatMap((rule) => rule ?? []);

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

test('rules without an id are told apart', () => {
  const [old, older] = [{ giftName: 'Rose' }, { giftName: 'Hoa' }];
  const remote = [{ id: 'web' }, older, old];
  const next = [{ ...older, enabled: false }, old];
  const merged = [{ id: 'web' }, { ...older, enabled: false }, old];
  expect(mergeEditedEventRules(remote, [older, old], next)).toEqual(merged);
});

test.each([
  ['a rule that the web changed', [{ id: 'a', name: 'by the web' }], [{ id: 'a' }], 'Luật đã thay'],
  ['a rule that the web removed', [], [{ id: 'a' }], 'Luật đã thay đổi trên Web'],
  ['an id that the web has taken', [a, { id: 'd' }], [a, d], 'ID luật đã tồn tại'],
])('%s is not written over', (_, remote, next, sentence) => {
  const list = (rules: readonly unknown[]) => JSON.parse(JSON.stringify(rules));
  expect(() => mergeEditedEventRules(list(remote), list([a]), list(next))).toThrow(sentence);
});
