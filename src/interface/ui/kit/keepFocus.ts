/**
 * A button that goes away because it was pressed hands the focus back to where it was before, or else to the page or
 * dialog around it. What goes for another reason leaves it to the browser, which goes on from the same place. Returns
 * its end.
 */
export function keepFocus(): () => void {
  /** Where the focus was, the latest first. */
  let trail: readonly HTMLElement[] = [];
  let pressed: Element | null = null;

  function note({ target }: FocusEvent) {
    if (!(target instanceof HTMLElement)) return;
    trail = [target, ...trail.filter((one) => one !== target && one.isConnected)];
  }
  function handBack() {
    if (pressed?.isConnected || document.activeElement !== document.body) return;
    const around = document.querySelectorAll<HTMLElement>('main, [role="dialog"]');
    // What can't take the focus now leaves it where it is.
    for (const one of [...trail, ...around]) {
      if (one.isConnected) one.focus();
      if (document.activeElement === one) return;
    }
  }
  const ends = new AbortController();
  const { signal } = ends;
  addEventListener('focusin', note, { signal });
  addEventListener('focusout', ({ target }) => target === pressed && queueMicrotask(handBack), {
    signal,
  });
  addEventListener('keydown', () => (pressed = null), { signal, capture: true });
  addEventListener('click', () => (pressed = document.activeElement), { signal, capture: true });
  return () => ends.abort();
}
