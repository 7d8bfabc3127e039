/*
 * Checks edits of JSON text in two ways. A fixed text shows that untouched characters survive and
 * that a removal restores the text exactly. Generated objects then get the same edits twice, as
 * text through editJson and as a parsed value through setIn, and both must come out equal.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { editJson, type MemberEdits, setMember } from './jsonEdits.ts';

test('what is not named stays as it was written, and a removal takes back what was added', () => {
  // Parsing and printing would spoil each of these: the id is 2⁵³ + 1 and would end in 992, 1.0
  // would become 1, and the escape would become a bare letter.
  const text = '{ "id": 9007199254740993,\n  "a": {"x": 1.0, "x y": "\\u00e9}"} }';
  const added: MemberEdits = new Map();
  setMember(added, ['a', 'new'], [1]);
  setMember(added, ['b', 'c'], null);
  const changed = editJson(text, added);
  expect(changed).toBe(
    '{ "id": 9007199254740993,\n  "a": {"x": 1.0, "x y": "\\u00e9}","new":[1]},"b":{"c":null} }',
  );

  const removed: MemberEdits = new Map();
  setMember(removed, ['a', 'new'], undefined);
  setMember(removed, ['b'], undefined);
  expect(editJson(changed, removed)).toBe(text);
});

/**
 * Quotes, backslashes and braces inside names would mislead a scanner that doesn't skip strings as
 * a whole.
 */
const names = fc.constantFrom('a', 'b', 'c"', 'd\\', '}');
const { record } = fc.letrec<{ value: unknown; record: Record<string, unknown> }>((tie) => ({
  value: fc.oneof(
    { maxDepth: 3 },
    fc.constantFrom(null, true, -0.5e-7, '"', '\\', '{"a":[', ', '),
    fc.array(tie('value'), { maxLength: 3 }),
    tie('record'),
  ),
  record: fc.dictionary(names, tie('value'), { maxKeys: 5 }),
}));
const edit = fc.record({
  path: fc.array(names, { minLength: 1, maxLength: 3 }),
  value: fc.option(record, { nil: undefined }),
});

/** The same on the parsed value. */
function setIn(
  root: Record<string, unknown>,
  [name = '', ...rest]: string[],
  value: unknown,
): void {
  if (rest.length > 0) {
    const inner = root[name];
    const isRecord = typeof inner === 'object' && inner !== null && !Array.isArray(inner);
    // Anything but a record on the way is replaced by an empty one, as editJson does with it.
    const kept = isRecord ? { ...inner } : {};
    root[name] = kept;
    setIn(kept, rest, value);
  } else if (value === undefined) delete root[name];
  else root[name] = value;
}

test('whatever a text holds, its edits are those of the value', () => {
  // No two edits share their first name: after a whole value for 'a', setMember for 'a', 'b' would
  // start a new map and forget that value, while setIn would change it from within.
  const edits = fc.uniqueArray(edit, { maxLength: 4, selector: ({ path }) => path[0] });
  fc.assert(
    fc.property(record, edits, fc.constantFrom(0, 2), (root, changes, indent) => {
      const text = JSON.stringify(root, null, indent);
      const members: MemberEdits = new Map();
      const wanted = JSON.parse(text);
      for (const { path, value } of changes) {
        setMember(members, path, value);
        setIn(wanted, path, value);
      }
      expect(JSON.parse(editJson(text, members))).toEqual(JSON.parse(JSON.stringify(wanted)));
    }),
    { numRuns: 500 },
  );
});
