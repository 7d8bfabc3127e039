/*
 * Checks the three-way merge on worked examples, then as laws over random records and lists. The
 * merge functions take remote, local and base in that order; records go in as `unknown`, so the
 * compiler won't notice swapped arguments. The laws use `valueEqual` to decide which side should
 * win, so they are worth no more than the equality table above them.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { own } from '../lib/read.ts';
import { DEFAULT_DONATE_EFFECTS_STATE } from '../widgets/donateEffects.ts';
import {
  diffAgainstBase,
  mergeDonateEffectsKeepingLocal,
  mergeRemoteKeepingLocal,
  tableOf,
  valueEqual,
} from './merge.ts';

// The last row needs own keys: `{}` inherits the same `constructor` function, so a plain property
// read would find both sides equal.
test.each([
  ['a key without a value', { a: 1, b: undefined }, { a: 1 }, true],
  ['another order of keys', { a: 1, b: [{ c: 2 }] }, { b: [{ c: 2 }], a: 1 }, true],
  ['two not-a-numbers', Number.NaN, Number.NaN, true],
  ['null and nothing', null, undefined, false],
  ['another order of items', [1, 2], [2, 1], false],
  ['a number and its text', 1, '1', false],
  ['a list and a record', [], {}, false],
  ['a key that every object inherits', { constructor: Object }, {}, false],
])('equality of %s', (_, a, b, equal) => {
  expect(valueEqual(a, b)).toBe(equal);
  expect(valueEqual(b, a)).toBe(equal);
});

// Size went from 1 to 2 here and to 3 there, so 2 stays; color is untouched here and follows to
// blue. A key that local lacks, like `gone`, is no edit: the diff leaves it out.
test('an unsaved edit wins, everything else follows the remote side', () => {
  const base = { size: 1, color: 'red', gone: true };
  const local = { size: 2, color: 'red', fresh: 1 };
  const remote = { size: 3, color: 'blue', theirs: 1 };
  expect(diffAgainstBase(local, base)).toEqual({ size: 2, fresh: 1 });
  const merged = { size: 2, color: 'blue', theirs: 1, fresh: 1 };
  expect(mergeRemoteKeepingLocal(remote, local, base)).toEqual(merged);
  expect(mergeRemoteKeepingLocal(remote, local, undefined)).toEqual(remote);
});

// Both sides changed the popup. A merge of the top level alone would take the local popup whole
// and lose the remote opacity of 50.
test('donate effects merge section by section', () => {
  const base = DEFAULT_DONATE_EFFECTS_STATE;
  const local = { ...base, scale: 80, popup: { ...base.popup, width: 500 } };
  const remote = {
    ...base,
    popup: { ...base.popup, opacity: 50 },
    sakura: { ...base.sakura, wind: 2 },
  };
  const popup = { ...base.popup, width: 500, opacity: 50 };
  expect(mergeDonateEffectsKeepingLocal(remote, local, base)).toEqual({
    ...remote,
    scale: 80,
    popup,
  });
});

/**
 * So few values that the three sides often agree by chance, which reaches the unedited cases as
 * well as the edited ones.
 */
const value = fc.oneof(fc.nat(2), fc.constant(null), fc.array(fc.nat(1), { maxLength: 2 }));
/**
 * `__proto__` has to travel as plain data; a merge that assigned keys one by one would set the
 * prototype instead.
 */
const record = fc.dictionary(fc.constantFrom('a', 'b', 'c', '__proto__'), value);

test('the laws of the merge hold for any records', () => {
  const laws = fc.property(record, record, record, (remote, local, base) => {
    const merged = mergeRemoteKeepingLocal(remote, local, base);
    for (const key of Object.keys({ ...remote, ...local })) {
      const [theirs, ours, before] = [remote, local, base].map((side) => own(side, key));
      const isEdited = ours !== undefined && !valueEqual(ours, before);
      expect(own(merged, key)).toEqual(isEdited ? ours : theirs);
    }
    // Merging again changes nothing, a local side without edits yields the remote one, and two
    // sides that already agree stay as they are.
    expect(mergeRemoteKeepingLocal(merged, local, base)).toEqual(merged);
    expect(mergeRemoteKeepingLocal(remote, base, base)).toEqual(remote);
    expect(mergeRemoteKeepingLocal(merged, merged, remote)).toEqual(merged);
  });
  fc.assert(laws);
});

test('in a list whose entries have ids, each side keeps what it did to single entries', () => {
  const list = fc.uniqueArray(
    fc.record({ id: fc.constantFrom('a', 'b', 'c', 'd'), x: fc.nat(2) }),
    {
      // Ids must be unique, or `tableOf` gives nothing and the local list wins as a whole.
      selector: ({ id }) => id,
    },
  );
  const laws = fc.property(list, list, list, (theirs, ours, before) => {
    const sides = [{ list: theirs }, { list: ours }, { list: before }] as const;
    const merged = tableOf(mergeRemoteKeepingLocal(...sides).list);
    const [remote, local, base] = [theirs, ours, before].map(tableOf);
    for (const id of ['a', 'b', 'c', 'd']) {
      // An entry missing from local but held by base counts as edited, so its removal wins. Tables
      // are compared, so the order of the merged list isn't checked.
      const isEdited = !valueEqual(local?.get(id), base?.get(id));
      expect(merged?.get(id)).toEqual((isEdited ? local : remote)?.get(id));
    }
  });
  fc.assert(laws);
});
