import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { getCanvasDimensions, type ResizeHandle } from '../../../widgets/geometry.ts';
import type { StageItem } from '../../layout.ts';
import { findLayoutItem } from '../../places.ts';
import { startNodeDrag } from './dragNode.ts';
import styles from './StageNode.module.css';

const CORNERS: readonly ResizeHandle[] = ['nw', 'ne', 'se', 'sw'];
const SIDES: readonly ResizeHandle[] = ['n', 'e', 's', 'w'];

/** Above this edge of the canvas, in its pixels, there is no room for a name. */
const TAG_ROOM = 48;

function marksOf(item: StageItem) {
  const { selectedIds, lockedIds, previewMode } = stage.get();
  const isSelected = selectedIds.includes(item.id);
  return {
    isSelected,
    isFirst: selectedIds[0] === item.id,
    isGrouped: isSelected && selectedIds.length > 1,
    isLocked: lockedIds.includes(item.id),
    isGhost: !item.enabled && previewMode === 'all',
  };
}

/** Names turn inward where the canvas ends. */
function edgesOf({ x, y, height }: StageItem) {
  const { ch } = getCanvasDimensions(stage.get().layout.ratio);
  return `${(y / 100) * ch - height / 2 < TAG_ROOM ? 'top' : ''} ${x > 70 ? 'right' : ''}`;
}

/** The picture of a sub-item lies in the overlay already, as far as there is one. */
function SubContent({ item }: { readonly item: StageItem }) {
  if (!('subType' in item)) return;
  if (item.iconUrl) return <img src={item.iconUrl} alt="" draggable={false} />;
  const isText = item.subType === 'gj-decor' && item.layerType === 'text';
  return <span class={styles.label}>{isText ? item.text || 'Chữ' : item.icon}</span>;
}

/** What one takes hold of: a widget, a gift icon, a piece of decor. */
export function StageNode({ id }: { readonly id: string }) {
  const node = useStore(() => {
    const { layout } = stage.get();
    const item = findLayoutItem(layout, id);
    return item && { item, ...marksOf(item), edges: edgesOf(item), ratio: layout.ratio };
  });
  if (!node) return null;

  const { item, isSelected, isFirst, isGrouped, isLocked, isGhost, edges, ratio } = node;
  const { icon, name, x, y, width, height } = item;
  const { cw, ch } = getCanvasDimensions(ratio);
  const isSub = 'subType' in item;
  const size = `${width}×${height}px • (${x}%, ${y}%)`;
  return (
    <button
      type="button"
      class={styles.node}
      style={{
        // Without a transform: those of many nodes cost more than the layout of a few.
        left: `${x - (width / cw) * 50}%`,
        top: `${y - (height / ch) * 50}%`,
        width: `${(width / cw) * 100}%`,
        height: `${(height / ch) * 100}%`,
      }}
      tabIndex={isFirst ? 0 : -1}
      aria-pressed={isSelected}
      aria-label={`${name}, ${size}${isLocked ? ', đang khóa vị trí' : ''}`}
      title={isSub ? `Kéo thả / Đổi cỡ: ${name} (Giữ Ctrl để chọn nhiều mục)` : undefined}
      data-node={id}
      data-kind={isSub ? item.subType : 'widget'}
      data-multi-selected={isSelected}
      data-grouped={isGrouped}
      data-locked={isLocked}
      data-ghost={isGhost}
      data-edges={edges}
      onPointerDown={(event) => startNodeDrag(event, item)}
    >
      <span class={styles.tag}>
        {isLocked && '🔒 '}
        {isGrouped && '☑️ '}
        {icon} {name}
      </span>
      {isSub ? (
        <SubContent item={item} />
      ) : (
        <span class={styles.body}>
          <span>{icon}</span>
          <b>{name}</b>
          <small>{size}</small>
        </span>
      )}
      {isSelected &&
        !isLocked &&
        [...CORNERS, ...(isSub ? [] : SIDES)].map((direction) => (
          <i key={direction} class={styles.handle} data-dir={direction} />
        ))}
    </button>
  );
}
