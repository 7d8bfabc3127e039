/**
 * Changes single members of a JSON text and leaves every other character as it is: parsed and printed again, numbers
 * over 2⁵³ would lose digits, and a large text would take much longer.
 */

/** For each member of an object: its new text, what changes within it, or null to remove it. */
export type MemberEdits = Map<string, string | MemberEdits | null>;

/** Notes the value that a member gets, undefined to remove it. Objects on the way to it must be there, or are made. */
export function setMember(edits: MemberEdits, path: readonly string[], value: unknown): void {
  const [name = '', ...rest] = path;
  if (rest.length === 0) {
    edits.set(name, value === undefined ? null : JSON.stringify(value));
    return;
  }
  const known = edits.get(name);
  const inner: MemberEdits = known instanceof Map ? known : new Map();
  edits.set(name, inner);
  setMember(inner, rest, value);
}

/** The text must hold an object, and be valid JSON. */
export function editJson(text: string, edits: MemberEdits): string {
  let edited = '';
  let copied = 0;

  /** Puts something in the place of a part of the text. They come in the text's order. */
  function replace(from: number, to: number, by: string): void {
    edited += text.slice(copied, from) + by;
    copied = to;
  }

  /** Gives the place behind the object that begins here. */
  function editObject(open: number, members: MemberEdits): number {
    const missing = new Map(members);
    /** Where the last member ends that stays. */
    let end = open + 1;
    let isFirst = true;
    let at = skipSpace(text, open + 1);
    while (text[at] !== '}') {
      const begin = at;
      const colon = skipSpace(text, skipString(text, at));
      const name: string = JSON.parse(text.slice(at, colon));
      const value = skipSpace(text, colon + 1);
      const edit = members.get(name);
      missing.delete(name);

      const isWithin = edit instanceof Map && text[value] === '{';
      const valueEnd = isWithin ? editObject(value, edit) : skipValue(text, value);
      if (edit !== undefined && edit !== null && !isWithin) {
        replace(value, valueEnd, printEdit(edit));
      }
      const next = skipSpace(text, valueEnd);
      const hasNext = text[next] === ',';
      at = hasNext ? skipSpace(text, next + 1) : next;

      if (edit !== null) {
        end = valueEnd;
        isFirst = false;
      } else if (isFirst) {
        replace(begin, hasNext ? at : valueEnd, '');
        end = copied;
      } else {
        replace(end, valueEnd, '');
      }
    }
    const added = [...missing].filter(([, edit]) => edit !== null).map(printMember);
    if (added.length > 0) {
      const place = Math.max(end, copied);
      replace(place, place, (isFirst ? '' : ',') + added.join(','));
    }
    return at + 1;
  }

  editObject(text.indexOf('{'), edits);
  return edited + text.slice(copied);
}

function printEdit(edit: string | MemberEdits): string {
  if (typeof edit === 'string') return edit;
  return `{${[...edit].filter(([, inner]) => inner !== null).map(printMember)}}`;
}

const printMember = ([name, edit]: readonly [string, string | MemberEdits | null]) =>
  `${JSON.stringify(name)}:${printEdit(edit ?? 'null')}`;

function skipSpace(text: string, from: number): number {
  let at = from;
  while (text.charCodeAt(at) <= 32) at += 1;
  return at;
}

const QUOTE = 34;
const BACKSLASH = 92;
const OPENING = [91, 123];
const CLOSING = [93, 125];

function skipString(text: string, from: number): number {
  for (let at = text.indexOf('"', from + 1); ; at = text.indexOf('"', at + 1)) {
    let escapes = at;
    while (text.charCodeAt(escapes - 1) === BACKSLASH) escapes -= 1;
    if ((at - escapes) % 2 === 0) return at + 1;
  }
}

const PLAIN_VALUE = /[^,\]}\s]+/y;

function skipValue(text: string, from: number): number {
  if (text.charCodeAt(from) === QUOTE) return skipString(text, from);
  if (!OPENING.includes(text.charCodeAt(from))) {
    PLAIN_VALUE.lastIndex = from;
    PLAIN_VALUE.test(text);
    return PLAIN_VALUE.lastIndex;
  }
  let at = from;
  let depth = 0;
  do {
    const sign = text.charCodeAt(at);
    if (OPENING.includes(sign)) depth += 1;
    if (CLOSING.includes(sign)) depth -= 1;
    at = sign === QUOTE ? skipString(text, at) : at + 1;
  } while (depth > 0);
  return at;
}
