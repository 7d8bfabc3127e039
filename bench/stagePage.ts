/** A stage with many views on the store, and the same boxes without it. Its figures are read by `interface.ts`. */
import { h, render } from 'preact';
import { adoptLayout, editLayout, stage } from '../src/interface/ui/stage.ts';
import { useStore } from '../src/interface/ui/store.ts';
import type { StudioSubItem } from '../src/layout/layout.ts';

const ROUNDS = 300;

const sample: StudioSubItem = {
  id: '',
  subType: 'tg-icon',
  parentId: 'time-game',
  ruleId: '',
  giftName: 'Rose',
  giftId: '5655',
  labelText: '+1 phút',
  icon: '🫧',
  name: 'Rose',
  iconUrl: '',
  iconSize: 34,
  x: 50,
  y: 35,
  width: 56,
  height: 74,
  enabled: true,
};

/**
 * Counts the runs of Item across all boxes. It is set back to zero once the first drawing is over.
 */
let drawn = 0;

function Item({ index }: { readonly index: number }) {
  const { name, x, y } = useStore(() => {
    // One run of indexes covers both lists, widgets first: with 12 widgets, index 15 is the fourth
    // sub-item. An index past both falls back to the sample.
    const { widgets, subItems } = stage.get().layout;
    return widgets[index] ?? subItems[index - widgets.length] ?? sample;
  });
  drawn += 1;
  return h('p', { style: { position: 'absolute', left: `${x}%`, top: `${y}%` } }, name);
}

/** From a change at the start of a frame until that frame is on screen. */
function untilShown(change: () => void): Promise<number> {
  return new Promise((shown) => {
    // The clock starts inside the frame's callback, so waiting for the frame isn't counted. The
    // message is a task of its own, which gets its turn after the callback and so stands for the
    // frame being drawn.
    requestAnimationFrame(() => {
      const { port1, port2 } = new MessageChannel();
      const start = performance.now();
      change();
      port2.onmessage = () => shown(performance.now() - start);
      port1.postMessage('painted');
    });
  });
}

/** Makes the changes in turns, and gives the 95th percentile of each. */
async function measure(
  ...changes: readonly ((round: number) => void)[]
): Promise<readonly number[]> {
  const times = changes.map((): number[] => []);
  for (let round = 0; round < ROUNDS; round += 1) {
    // Taking turns within a round spreads a slow spell of the machine over all the changes. Each
    // is awaited, so two never share a frame.
    for (const [index, change] of changes.entries()) {
      times[index]?.push(await untilShown(() => change(round)));
    }
  }
  // Sorted as numbers, as the default order would compare them as text. Of 300 times this takes
  // index 285, which leaves 14 slower ones above it.
  return times.map((list) => list.sort((a, b) => a - b)[Math.floor(ROUNDS * 0.95)] ?? Number.NaN);
}

const root = document.getElementById('app');
if (root) {
  const subItems = Array.from({ length: 50 }, (_, index) => ({
    ...sample,
    id: `tg-icon-${index}`,
  }));
  stage.set({ loaded: true });
  adoptLayout(() => ({ subItems }));
  // Counted after the layout is adopted, because the widgets come from the store.
  const count = stage.get().layout.widgets.length + subItems.length;
  const boxes = Array.from({ length: count }, (_, index) => h(Item, { index, key: index }));
  render(boxes, root);
  await untilShown(() => undefined);

  drawn = 0;
  const boxByHand = document.createElement('p');
  boxByHand.textContent = sample.name;
  boxByHand.style.position = 'absolute';
  root.append(boxByHand);
  const [store, bare] = await measure(
    (round) =>
      editLayout(({ widgets }) => ({
        widgets: widgets.map((widget, index) =>
          index === 7 ? { ...widget, x: round % 100 } : widget,
        ),
      })),
    (round) => {
      boxByHand.style.left = `${round % 100}%`;
    },
  );
  // The box moved by hand never runs Item, so the redraws come from the store's edits alone: 300
  // runs in 300 rounds would give 1 for each edit.
  Object.assign(globalThis, { figures: { store, bare, redraws: drawn / ROUNDS } });
}
