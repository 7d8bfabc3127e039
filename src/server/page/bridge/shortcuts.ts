/** Hands the desk's own keys on while a framed page has the focus. */
export function forwardShortcut(event: KeyboardEvent): void {
  if (window.parent === window || !isShortcut(event)) return;
  event.preventDefault();

  const { key, code, ctrlKey, altKey, shiftKey, metaKey, repeat } = event;
  try {
    window.parent.focus();
    window.parent.dispatchEvent(
      new KeyboardEvent('keydown', {
        ...{ key, code, ctrlKey, altKey, shiftKey, metaKey, repeat },
        bubbles: true,
      }),
    );
  } catch {
    // A parent of another origin has no use for them.
  }
}

function isShortcut({ key, code, ctrlKey, altKey, metaKey }: KeyboardEvent): boolean {
  const command = ctrlKey || metaKey;
  return (
    key === 'F1' ||
    (command && key.toLowerCase() === 'k') ||
    (altKey && !command && /^Digit[1-7]$/.test(code))
  );
}
