/*
 * Draws one item of the stage as a button that can be selected, dragged and resized. Look and
 * place travel on separate paths: lookOf feeds the render, while placeOf is written straight to
 * the element's style through follow, so a drag can move the node without rendering it for each
 * step. Both start from the item id and read the stage afresh, and both cope with an item that has
 * gone. A press is handed to startNodeDrag, which recognises the resize handles by their data-dir.
 */
import { useLayoutEffect, useRef } from 'preact/hooks';
import { stage } from '../../../interface/ui/stage.ts';
import { follow, useStore } from '../../../interface/ui/store.ts';
import { getCanvasDimensions, type ResizeHandle } from '../../../widgets/geometry.ts';
import type { StageItem } from '../../layout.ts';
import { findLayoutItem } from '../../places.ts';
import { startNodeDrag } from './dragNode.ts';
import styles from './StageNode.module.css';

const CORNERS: readonly ResizeHandle[] = ['nw', 'ne', 'se', 'sw'];
/**
 * Added to the corners for widgets only; gift icons and decor are resized by their corners.
 */
const SIDES: readonly ResizeHandle[] = ['n', 'e', 's', 'w'];

/** Above this edge of the canvas, in its pixels, there is no room for a name. */
const TAG_ROOM = 48;

/**
 * Reads the stage at the moment of the call and gives undefined once the item has been removed, so
 * callers must check.
 */
const itemOf = (id: string) => findLayoutItem(stage.get().layout, id);

/** In percent of the canvas. Without a transform: those of many nodes cost more than the layout of a few. */
function placeOf(id: string) {
  // An item's x and y are the percent position of its centre, while its size is in canvas pixels.
  // On a canvas 1080 wide, an item 270 wide at x 50 gets left 50 - 12.5 = 37.5% and width 25%. A
  // missing item collapses to zeros instead of throwing.
  const { cw, ch } = getCanvasDimensions(stage.get().layout.ratio);
  const { x = 0, y = 0, width = 0, height = 0 } = itemOf(id) ?? {};
  return {
    left: `${x - (width / cw) * 50}%`,
    top: `${y - (height / ch) * 50}%`,
    width: `${(width / cw) * 100}%`,
    height: `${(height / ch) * 100}%`,
  };
}

/** Names turn inward where the canvas ends. */
function edgesOf({ x, y, height }: StageItem) {
  // Compares the upper edge of the item in canvas pixels. With a height of 1920, an item 120 high
  // at y 5 begins at 96 - 60 = 36, which is below 48, so its name turns to 'top'.
  const { ch } = getCanvasDimensions(stage.get().layout.ratio);
  return `${(y / 100) * ch - height / 2 < TAG_ROOM ? 'top' : ''} ${x > 70 ? 'right' : ''}`;
}

/** Everything of the node but its place. */
function lookOf(id: string) {
  // Leaves out x, y and size on purpose: they would change with each step of a drag. The edges
  // derived from them change merely when a threshold is crossed.
  const item = itemOf(id);
  if (!item) return;
  const { selectedIds, lockedIds, previewMode } = stage.get();
  const { icon, name, enabled } = item;
  const isSelected = selectedIds.includes(id);
  const isLabel = 'layerType' in item && item.layerType === 'text';
  return {
    ...{ icon, name, isSelected },
    kind: 'subType' in item ? item.subType : ('widget' as const),
    picture: 'iconUrl' in item ? item.iconUrl : '',
    label: isLabel ? item.text || 'Chữ' : icon,
    edges: edgesOf(item),
    isFirst: selectedIds[0] === id,
    isGrouped: isSelected && selectedIds.length > 1,
    isLocked: lockedIds.includes(id),
    isGhost: !enabled && previewMode === 'all',
  };
}

interface NodeProps {
  readonly id: string;
}

/** Where the overlay shows nothing, the node says what is there. */
function WidgetBody({ id }: NodeProps) {
  // Takes the whole item, since it prints position and size; unlike the button around it, this
  // text has to change while the item moves.
  const item = useStore(() => itemOf(id));
  if (!item) return null;
  const { icon, name, x, y, width, height } = item;
  return (
    <span class={styles.body}>
      <span>{icon}</span>
      <b>{name}</b>
      <small>
        {width}×{height}px • ({x}%, {y}%)
      </small>
    </span>
  );
}

/** What one takes hold of: a widget, a gift icon, a piece of decor. */
export function StageNode({ id, hasOverlay }: NodeProps & { readonly hasOverlay: boolean }) {
  const look = useStore(() => lookOf(id));
  const node = useRef<HTMLButtonElement>(null);
  const isThere = look !== undefined;
  // The button exists only while there is a look, so isThere is a dependency: when an item comes
  // back under the same id, the new element must be followed again. What follow returns serves as
  // the cleanup.
  useLayoutEffect(() => {
    if (!isThere) return;
    return follow(
      () => placeOf(id),
      (place) => Object.assign(node.current?.style ?? {}, place),
    );
  }, [id, isThere]);
  // Must stay below the hooks above, which have to run in the same order on each render.
  if (!look) return null;

  const { kind, icon, name, isSelected, isFirst, isGrouped, isLocked, isGhost } = look;
  const isWidget = kind === 'widget';
  return (
    <button
      ref={node}
      type="button"
      class={styles.node}
      tabIndex={isFirst ? 0 : -1}
      aria-pressed={isSelected}
      aria-label={isLocked ? `${name}, đang khóa vị trí` : name}
      title={isWidget ? undefined : `Kéo thả / Đổi cỡ: ${name} (Giữ Ctrl để chọn nhiều mục)`}
      data-node={id}
      data-kind={kind}
      data-multi-selected={isSelected}
      data-grouped={isGrouped}
      data-locked={isLocked}
      data-ghost={isGhost}
      data-edges={look.edges}
      onPointerDown={(event) => {
        // Looked up at the press, not at the render; if the item has gone in the meantime, no drag
        // starts.
        const item = itemOf(id);
        if (item) startNodeDrag(event, item);
      }}
    >
      <span class={styles.tag}>
        {isLocked && '🔒 '}
        {isGrouped && '☑️ '}
        {icon} {name}
      </span>
      {isWidget && (isGhost || !hasOverlay) && <WidgetBody id={id} />}
      {look.picture && <img src={look.picture} alt="" draggable={false} />}
      {!isWidget && !look.picture && !hasOverlay && <span class={styles.label}>{look.label}</span>}
      {isSelected &&
        !isLocked &&
        [...CORNERS, ...(isWidget ? SIDES : [])].map((direction) => (
          <i key={direction} class={styles.handle} data-dir={direction} />
        ))}
    </button>
  );
}
