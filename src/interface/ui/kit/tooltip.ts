const REST_MS = 450;

const titled = (target: EventTarget | null) =>
  target instanceof Element ? target.closest<HTMLElement>('[title]:not(iframe)') : null;

/** What stands there in full needs no bubble. */
const isReadable = ({ title, children }: HTMLElement) =>
  [...children].some((child) => child.textContent === title && child.checkVisibility());

/**
 * Shows the `title` of whatever the pointer rests on, or the keyboard has reached, in the given bubble. The browser's
 * own tooltip is only for the mouse: an empty title keeps it away for as long as the bubble shows.
 */
export function followTitles(bubble: HTMLElement): () => void {
  let rest: ReturnType<typeof setTimeout> | undefined;
  let owner: HTMLElement | undefined;
  let isWalking = false;
  const views = new MutationObserver(() => (owner?.title ? take(owner) : hide('')));

  /** Takes the text out of the attribute. Any later change of it is the view's. */
  function take(from: HTMLElement) {
    bubble.textContent = from.title;
    if (from.ariaLabel !== from.title) from.ariaDescription = from.title;
    from.title = '';
    views.takeRecords();
  }

  function hide(title = bubble.textContent) {
    clearTimeout(rest);
    if (!owner) return;
    views.disconnect();
    owner.title ||= title;
    owner.ariaDescription = null;
    owner = undefined;
    bubble.hidePopover();
  }

  function show(next: HTMLElement) {
    if (!next.isConnected || !next.title || isReadable(next)) return;
    owner = next;
    views.observe(next, { attributeFilter: ['title'] });
    take(next);
    // In a list of entries it stands beside them: the next one is what is looked for.
    bubble.dataset.beside = String(Boolean(next.closest('aside, [role="menu"]')));
    bubble.showPopover({ source: next });
  }

  function wait(next: HTMLElement | null) {
    if (next && next === owner) return;
    hide();
    if (next) rest = setTimeout(show, REST_MS, next);
  }

  const listeners = new AbortController();
  const listen = <K extends keyof DocumentEventMap>(
    type: K,
    listener: (event: DocumentEventMap[K]) => void,
  ) => document.addEventListener(type, listener, { capture: true, signal: listeners.signal });

  listen('pointerover', ({ target }) => wait(titled(target)));
  // Where a closed dialog leaves the focus, nobody has asked.
  listen('keydown', ({ key }) => {
    isWalking = key === 'Tab' || key.startsWith('Arrow');
    hide();
  });
  listen('focusin', ({ target }) => isWalking && wait(titled(target)));
  for (const end of ['pointerdown', 'focusout', 'wheel'] as const) listen(end, () => hide());
  return () => {
    hide();
    listeners.abort();
  };
}
