import { isFreeInFields, keysOf } from '../../../interface/keys.ts';

/** Hands a key to the desk, which answers at once whether it has a use for it. */
function offer(event: KeyboardEvent): void {
  const { key, code, ctrlKey, altKey, shiftKey, metaKey, repeat } = event;
  const copy = new KeyboardEvent('keydown', {
    ...{ key, code, ctrlKey, altKey, shiftKey, metaKey, repeat },
    bubbles: true,
    cancelable: true,
  });
  try {
    if (!window.parent.dispatchEvent(copy)) event.preventDefault();
  } catch {
    // A parent of another origin has no use for them.
  }
}

const isFramed = () => window.parent !== window;

/** The desk's own keys work while a framed page has the focus, also in its text fields. */
export function forwardShortcut(event: KeyboardEvent): void {
  if (isFramed() && isFreeInFields(keysOf(event))) offer(event);
}

/** Something of the page's own that Escape closes, or a field whose text would go with the drawer. */
const NEEDS_ESCAPE = ':modal, :popover-open, :is(input, textarea, select, [contenteditable]):focus';

/** Escape is the desk's as soon as the page has no use for it. */
export function forwardEscape(event: KeyboardEvent): void {
  if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented) return;
  if (isFramed() && !document.querySelector(NEEDS_ESCAPE)) offer(event);
}
