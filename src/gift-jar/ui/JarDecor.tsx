/*
 * Draws the decor layers over the jar and lets the pointer move them. Positions are parts of the
 * surrounding box, so they hold at any size of the jar. Pressing a piece selects it in the
 * designer store and, unless it is locked, starts a drag; each move then patches the settings, and
 * the new config comes back as props to be drawn.
 */
import type { TargetedPointerEvent } from 'preact';
import { useRef } from 'preact/hooks';
import { classes } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import {
  decorOf,
  decorPatch,
  draggedTo,
  type NamedLayer,
  nameOf,
  shownScale,
  withLayer,
} from '../jarDecor.ts';
import { designer, type JarSettings } from './designer.ts';
import styles from './JarDecor.module.css';

function Content({ layer }: { readonly layer: NamedLayer }) {
  const { type, assetUrl, text } = layer;
  if (type === 'text') return <span data-sent>{text || 'Chữ'}</span>;
  // Without an address there is nothing to load, so the piece stays empty.
  if (!assetUrl) return null;
  if (type === 'video') return <video src={assetUrl} autoPlay loop muted playsInline />;
  return <img src={assetUrl} alt="" draggable={false} />;
}

/** What hangs on the jar, to be dragged to its place. It lies in the jar's own box and is measured by it. */
export function JarDecor(settings: JarSettings) {
  const latest = useRef(settings);
  // Renewed at each render. The listeners of a drag outlive the render that made them and would
  // otherwise patch an outdated config.
  latest.current = settings;
  const selected = useStore(() => designer.get().selected);
  const layers = decorOf(settings.currentConfig);

  function drag(event: TargetedPointerEvent<HTMLElement>, at: number) {
    // Comes before the checks, so a locked piece can still be selected.
    designer.set({ selected: at });
    const [layer, piece] = [layers[at], event.currentTarget];
    const box = piece.parentElement?.getBoundingClientRect();
    // A box without width or height would make the divisions below useless, and only the main
    // button drags.
    if (!layer || layer.locked || !box?.width || !box.height || event.button !== 0) return;

    const end = new AbortController();
    const { signal } = end;
    const [startX, startY] = [event.clientX, event.clientY];
    // Keeps the moves coming to this piece when the pointer runs ahead of it or leaves the jar.
    piece.setPointerCapture(event.pointerId);
    piece.addEventListener(
      'pointermove',
      ({ clientX, clientY }) => {
        // Counts from where the drag began, not from the last move, so rounding can't add up. From
        // 0.5, a move of 40 pixels in a box 400 wide hands 0.6 to draggedTo.
        const x = draggedTo(layer.x + (clientX - startX) / box.width);
        const y = draggedTo(layer.y + (clientY - startY) / box.height);
        const { currentConfig, onPatchConfig } = latest.current;
        onPatchConfig(decorPatch(withLayer(decorOf(currentConfig), at, { x, y })));
      },
      { signal },
    );
    for (const type of ['pointerup', 'pointercancel'] as const) {
      // All listeners share the signal, so whichever event ends the drag removes the others as
      // well.
      piece.addEventListener(type, () => end.abort(), { signal });
    }
  }

  // Only an explicit false hides the decor; a config without the setting shows it.
  if (settings.currentConfig.decorLayersEnabled === false) return null;
  return (
    <>
      {layers.map((layer, at) => {
        // Hidden layers are skipped while drawing and not filtered out beforehand, so the position
        // still fits the full list that drag and withLayer use.
        const { id, x, y, rotate, opacity, zIndex, locked, visible } = layer;
        // Sizes are in container units: a scale of 0.25 makes the piece 25cqw wide and its text
        // 6.75cqw high.
        const scale = shownScale(layer);
        return (
          visible && (
            <button
              key={id}
              type="button"
              // The fields of the layer move it by keyboard.
              tabIndex={-1}
              aria-label={nameOf(layer)}
              title="Kéo để di chuyển phụ kiện trên hũ"
              class={classes(styles.piece, at === selected && styles.selected)}
              data-locked={locked}
              style={{
                left: `${x * 100}%`,
                top: `${y * 100}%`,
                width: `${scale * 100}cqw`,
                fontSize: `${scale * 27}cqw`,
                rotate: `${rotate}deg`,
                opacity,
                zIndex: zIndex + 2,
              }}
              onPointerDown={(event) => drag(event, at)}
            >
              <Content layer={layer} />
            </button>
          )
        );
      })}
    </>
  );
}
