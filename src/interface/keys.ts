/** The keys of the desk, written as they stand on the screen: "Ctrl+K". */

type Letter =
  | ('A' | 'B' | 'C' | 'D' | 'E' | 'F' | 'G' | 'H' | 'I' | 'J' | 'K' | 'L' | 'M')
  | ('N' | 'O' | 'P' | 'Q' | 'R' | 'S' | 'T' | 'U' | 'V' | 'W' | 'X' | 'Y' | 'Z');
type Digit = 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9;
type Named = 'F1' | 'Delete' | 'ArrowUp' | 'ArrowDown' | 'ArrowLeft' | 'ArrowRight' | '/' | '?';

/** Only what a keyboard can send: the compiler refuses "Alt+c" and "Shift+Ctrl+Z". */
export type Keys = `${'Ctrl+' | ''}${'Alt+' | ''}${'Shift+' | ''}${Letter | Digit | Named}`;

export interface KeyPress {
  readonly key: string;
  readonly code: string;
  readonly ctrlKey: boolean;
  readonly metaKey: boolean;
  readonly altKey: boolean;
  readonly shiftKey: boolean;
}

/** What was pressed, in the way of `Keys`. */
export function keysOf(press: KeyPress): string {
  const { key, code, ctrlKey, metaKey, altKey, shiftKey } = press;
  // The key, not its sign: on a Vietnamese keyboard the first one writes "ă". Alt with the number pad writes signs.
  const [, digit] = /^Digit(\d)$/.exec(code) ?? [];
  const name =
    digit ?? (code.startsWith('Numpad') ? code : key.length === 1 ? key.toUpperCase() : key);
  // A sign such as "?" needs the shift key anyway.
  const isShifted = shiftKey && /^([A-Z]|\w{2,})$/.test(name);
  return [(ctrlKey || metaKey) && 'Ctrl', altKey && 'Alt', isShifted && 'Shift', name]
    .filter(Boolean)
    .join('+');
}

/** No text field has a use for these: they count also while one is written in, and from framed pages. */
export const isFreeInFields = (keys: string) => /^(Alt\+.|F\d+|Ctrl\+[\dKS])$/.test(keys);
