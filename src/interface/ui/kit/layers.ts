import { useLayoutEffect, useRef } from 'preact/hooks';

interface Layer {
  readonly element: HTMLElement;
  close(): void;
}

/** What lies above the page, the newest last. */
const layers: Layer[] = [];

/** Only the top layer can be reached by mouse and keyboard. */
function settle() {
  const top = layers.at(-1);
  const page = document.getElementById('app');
  if (page) page.inert = Boolean(top);
  for (const layer of layers) layer.element.inert = layer !== top;
}

/** Bubbles up here last, so whatever is open inside the layer can keep the key for itself. */
function closeTopOnEscape(event: KeyboardEvent) {
  const top = layers.at(-1);
  if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented || !top) return;
  event.preventDefault();
  top.close();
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

/**
 * Makes the element that takes the reference the top layer while it is mounted: it gets the focus, Escape closes it,
 * everything below it is out of reach, and the focus goes back to where it was.
 */
export function useLayer(close: () => void) {
  const element = useRef<HTMLDivElement>(null);
  const latest = useRef(close);
  latest.current = close;

  useLayoutEffect(() => {
    if (!element.current) return;
    const before = document.activeElement;
    const layer = { element: element.current, close: () => latest.current() };
    open(layer);
    const first = ['[autofocus]', '[role="dialog"]'].map((which) =>
      layer.element.querySelector(which),
    );
    const target = first.find((found) => found instanceof HTMLElement);
    target?.focus();

    return () => {
      remove(layer);
      if (before instanceof HTMLElement && before.isConnected) before.focus();
    };
  }, []);
  return element;
}
