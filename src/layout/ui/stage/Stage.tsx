/*
 * Sizes and draws the stage canvas, and stacks on it the hint, the overlay, the grid, the guides
 * and the draggable nodes. Size flows in one direction: the observer in Stage measures the
 * viewport and writes the room slice, stageScale turns that room or a chosen zoom into a factor,
 * and the canvas takes its pixel size from the factor. Until the layout is loaded the canvas stays
 * empty and marked busy. OverlayFrame reports whether it shows anything, and that answer goes down
 * to the nodes, which then leave out the contents they would draw themselves.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'preact/hooks';
import { stage } from '../../../interface/ui/stage.ts';
import { createSlice, useStore } from '../../../interface/ui/store.ts';
import { getCanvasDimensions } from '../../../widgets/geometry.ts';
import { shownItems } from '../../shownItems.ts';
import { fitStageScale, type Room } from '../../zoom.ts';
import { stageHint } from '../hint.ts';
import { tellFocus, tellFrame } from '../overlays.ts';
import { guides } from './dragNode.ts';
import { OverlayFrame } from './OverlayFrame.tsx';
import styles from './Stage.module.css';
import { StageNode } from './StageNode.tsx';

/** Around the canvas, on every side. */
const MARGIN = 12;

/** How much room the workspace leaves to the stage. */
const room = createSlice<Room>({ width: 422, height: 731 }, (state) => state);

/** How large the stage shows: as chosen, or so that it fits. */
export function stageScale(): number {
  // Every mode but 'auto' is read as a number, so '0.5' gives a factor of 0.5 and the room no
  // longer counts. A new mode that is neither 'auto' nor numeric would give NaN here and break the
  // canvas size.
  const { zoomMode, layout } = stage.get();
  return zoomMode === 'auto' ? fitStageScale(room.get(), layout.ratio) : Number(zoomMode);
}

/** Keeps the overlay below the stage in step with it, in the same frame. */
function OverlayMessages() {
  const layout = useStore(() => stage.get().layout);
  // Holds the layout of the previous run, so tellFrame receives what was shown before the change.
  // On the first run that is the current layout itself. The ref may move on only after the call,
  // or the earlier layout is lost.
  const shown = useRef(layout);
  useLayoutEffect(() => {
    tellFrame(shown.current);
    shown.current = layout;
  }, [layout]);

  const { mode, first } = useStore(() => {
    const { previewMode, selectedIds } = stage.get();
    return { mode: previewMode, first: selectedIds[0] };
  });
  // Same pattern for the first selected id: tellFocus gets the one that was left. A change of
  // preview mode alone runs the effect too, and then the id passed is still the current one.
  const left = useRef(first);
  useLayoutEffect(() => {
    tellFocus(left.current);
    left.current = first;
  }, [first, mode]);
  return null;
}

function Guides() {
  // A guide at 0% is a real line on the edge of the canvas, so both are compared with null below;
  // a plain truth test would drop it.
  const { v, h } = useStore(guides.get);
  return (
    <>
      {v !== null && <i id="snapLineV" class={styles.guideV} style={{ left: `${v}%` }} />}
      {h !== null && <i id="snapLineH" class={styles.guideH} style={{ top: `${h}%` }} />}
    </>
  );
}

/** Where TikTok itself draws over the picture. */
function SafeZone() {
  return (
    <div class={styles.safeZone} aria-hidden="true">
      <p>
        <span>👤 Chủ phòng LIVE</span>
        <span>👁️ 1.500 · ❤️ 48.000</span>
      </p>
      <p>
        💬 Vùng bình luận & nút quà TikTok
        <br />
        (Tránh đặt chữ đè vào vùng này)
      </p>
    </div>
  );
}

/** Stays in sight when the canvas is larger than its room. */
function Hint() {
  // The width is that of the room, not of the canvas, so zooming in does not stretch the hint
  // beyond what is visible. An empty text leaves the status element mounted and changes just
  // data-shown.
  const { text, width } = useStore(() => ({ ...stageHint.get(), width: room.get().width }));
  return (
    <div class={styles.hint} style={{ width: `${width}px` }} data-shown={text !== ''}>
      <p id="stageHud" role="status">
        {text}
      </p>
    </div>
  );
}

function Nodes({ hasOverlay }: { readonly hasOverlay: boolean }) {
  // Takes nothing but the ids, in the order of shownItems. Each StageNode reads its own look and
  // place by id, so this list need not carry them.
  const ids = useStore(() => {
    const now = stage.get();
    return shownItems(now.layout, now).map(({ id }) => id);
  });
  const root = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // Whoever comes to the stage wants to move something. A focus that is elsewhere has its reasons.
    const focused = document.activeElement;
    const isFree = !focused || focused.matches('body, main');
    // StageNode gives tabindex 0 to the first selected item and -1 to the others, so this finds
    // the node that is worked on. If that item is not among the shown ones, nothing is focused.
    const first = root.current?.querySelector<HTMLElement>('[tabindex="0"]');
    if (isFree) first?.focus({ preventScroll: true });
  }, []);
  return (
    <div ref={root} id="stageNodesRoot" class={styles.nodes}>
      {ids.map((id) => (
        <StageNode key={id} id={id} hasOverlay={hasOverlay} />
      ))}
    </div>
  );
}

/** The picture of the stream, in the shape in which it is sent, with everything that can be moved on it. */
export function Stage() {
  const viewport = useRef<HTMLDivElement>(null);
  const [hasOverlay, setHasOverlay] = useState(false);
  // The scale is worked out inside the selector because it depends on the room slice as well as on
  // the stage.
  const { ratio, loaded, look, scale } = useStore(() => {
    const { layout, loaded, bgMode, realOverlayStage, showGrid, showSafeZone } = stage.get();
    const look = { bgMode, realOverlayStage, showGrid, showSafeZone };
    return { ratio: layout.ratio, loaded, look, scale: stageScale() };
  });
  useEffect(() => {
    const element = viewport.current;
    if (!element) return;
    // A viewport of 446 by 755 leaves 422 by 731, which is the initial value of the room: 12
    // pixels go on each of two sides.
    const measure = new ResizeObserver(() => {
      const { clientWidth, clientHeight } = element;
      room.set({ width: clientWidth - 2 * MARGIN, height: clientHeight - 2 * MARGIN });
    });
    // An observer also reports once when it starts to observe, so the initial room is replaced by
    // the measured one without waiting for a resize.
    measure.observe(element);
    return () => measure.disconnect();
  }, []);

  const { cw, ch } = getCanvasDimensions(ratio);
  // Nothing here resets hasOverlay when the real overlay is switched off, so the setting has to be
  // checked along with it.
  const isShown = look.realOverlayStage && hasOverlay;
  return (
    <div ref={viewport} id="stageViewport" class={styles.viewport}>
      <div
        id="stageCanvas"
        class={styles.canvas}
        style={{ width: `${Math.round(cw * scale)}px`, height: `${Math.round(ch * scale)}px` }}
        data-theme="dark"
        data-background={look.bgMode}
        data-small={scale < 0.3}
        data-overlay={isShown ? 'on' : 'off'}
        aria-busy={!loaded}
      >
        {loaded && (
          <>
            <Hint />
            {look.realOverlayStage && (
              <>
                <OverlayFrame ratio={ratio} scale={scale} onShown={setHasOverlay} />
                <OverlayMessages />
              </>
            )}
            {look.showGrid && <div id="stageGrid" class={styles.grid} />}
            {look.showSafeZone && ratio === '9:16' && <SafeZone />}
            <Guides />
            <Nodes hasOverlay={isShown} />
          </>
        )}
      </div>
    </div>
  );
}
