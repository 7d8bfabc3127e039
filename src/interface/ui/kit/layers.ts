import { useCallback, useRef } from 'preact/hooks';

interface Layer {
  readonly element: HTMLElement;
  /** Nothing closes a layer without it: it stays on top, and the desk waits. */
  readonly close: (() => void) | undefined;
}

/** What lies above the page, the newest last. */
const layers: Layer[] = [];

const topLayer = () => layers.findLast(({ close }) => !close) ?? layers.at(-1);

/** What lies over the page: a dialog, or something that must be waited for. */
export function coveredBy(): 'nothing' | 'dialog' | 'blocked' {
  const top = topLayer();
  if (!top) return 'nothing';
  return top.close ? 'dialog' : 'blocked';
}

/** Only the top layer can be reached by mouse and keyboard. */
function settle() {
  const top = topLayer();
  const page = document.getElementById('app');
  if (page) page.inert = Boolean(top);
  for (const layer of layers) layer.element.inert = layer !== top;
}

/** Bubbles up here last, so whatever is open inside the layer can keep the key for itself. */
function closeTopOnEscape(event: KeyboardEvent) {
  const top = topLayer();
  if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented || !top) return;
  event.preventDefault();
  top.close?.();
}

function open(layer: Layer) {
  if (layers.length === 0) window.addEventListener('keydown', closeTopOnEscape);
  layers.push(layer);
  settle();
}

function remove(layer: Layer) {
  layers.splice(layers.indexOf(layer), 1);
  if (layers.length === 0) window.removeEventListener('keydown', closeTopOnEscape);
  settle();
}

/** The element with the focus, also inside a framed page of the desk. */
function focusedElement(): HTMLElement | null {
  let focused = document.activeElement;
  while (focused instanceof HTMLIFrameElement) {
    const inside = focused.contentDocument?.activeElement;
    if (!inside || inside === inside.ownerDocument.body) break;
    focused = inside;
  }
  return isFocusable(focused) ? focused : null;
}

/** Elements of a framed page have classes of their own. */
const isFocusable = (element: Element | null): element is HTMLElement =>
  element !== null && 'focus' in element;

/**
 * Makes the element that takes the reference the top layer while it is mounted: it gets the focus, Escape closes it,
 * everything below it is out of reach, and the focus goes back to where it was. Without `close` nothing closes it, and
 * no key of the desk counts meanwhile.
 */
export function useLayer(close?: () => void) {
  const latest = useRef(close);
  latest.current = close;

  // The reference is there before any effect inside the layer can move the focus.
  return useCallback((element: HTMLElement | null) => {
    if (!element) return;
    const before = focusedElement();
    const layer = { element, close: latest.current && (() => latest.current?.()) };
    open(layer);
    const first = ['[autofocus]', '[role="dialog"]'].map((which) => element.querySelector(which));
    const target = first.find((found) => found instanceof HTMLElement);
    target?.focus();

    return () => {
      remove(layer);
      if (before?.isConnected) before.focus();
    };
  }, []);
}
