/** One gesture on the stage, from the press to the release: it selects, moves or resizes. */
import type { TargetedPointerEvent } from 'preact';
import { select, stage } from '../../../interface/ui/stage.ts';
import { accountSignal, createSlice } from '../../../interface/ui/store.ts';
import { getCanvasDimensions, type ResizeHandle } from '../../../widgets/geometry.ts';
import type { StageItem, StudioLayout } from '../../layout.ts';
import { dragged, moversAmong } from '../../moves.ts';
import { findLayoutItem, type Places, withPlaces } from '../../places.ts';
import { resized } from '../../resize.ts';
import { pressed } from '../../selection.ts';
import { type Edit, keepEdit, showEdit } from '../edits.ts';
import { showStageHint } from '../hint.ts';

interface Guides {
  readonly v: number | null;
  readonly h: number | null;
}

const NO_GUIDES: Guides = { v: null, h: null };

/** The lines that the dragged item has snapped to, in percent of the canvas. */
export const guides = createSlice(NO_GUIDES);

/** Whoever only clicks shakes no more than this, in pixels of the screen. */
const STILL = 2;

const HANDLES: readonly ResizeHandle[] = ['nw', 'n', 'ne', 'e', 'se', 's', 'sw', 'w'];

function handleAt(target: EventTarget | null): ResizeHandle | undefined {
  const handle = target instanceof Element ? target.closest('[data-dir]') : null;
  return HANDLES.find((direction) => direction === handle?.getAttribute('data-dir'));
}

/** How far the pointer has come, in percent of the canvas. */
interface Way {
  readonly x: number;
  readonly y: number;
  /** Nothing snaps. */
  readonly isFree: boolean;
}

type Follow = (way: Way) => Places;

const signed = (value: number) => `${value < 0 ? '' : '+'}${value}%`;

function followMove(layout: StudioLayout): Follow | undefined {
  const { selectedIds, lockedIds } = stage.get();
  const [held, ...others] = moversAmong(layout, selectedIds, new Set(lockedIds));
  if (!held) return;

  return ({ isFree, ...way }) => {
    const {
      places,
      by,
      guides: lines,
    } = dragged(layout, [held, ...others], way, { snaps: !isFree });
    const { x, y } = places.get(held.id) ?? held;
    guides.set(lines);
    showStageHint(
      others.length > 0
        ? `✨ Di chuyển nhóm ${places.size} mục • ΔX: ${signed(by.x)} · ΔY: ${signed(by.y)}`
        : `${held.icon} ${held.name} • X: ${x}% · Y: ${y}%`,
    );
    return places;
  };
}

function followHandle(layout: StudioLayout, item: StageItem, handle: ResizeHandle): Follow {
  const { cw, ch } = getCanvasDimensions(layout.ratio);
  return ({ x, y }) => {
    const place = resized(layout, item, handle, (x / 100) * cw, (y / 100) * ch);
    showStageHint(`${item.icon} ${item.name} • ${place.width}×${place.height}px`);
    return new Map([[item.id, place]]);
  };
}

export function startNodeDrag(press: TargetedPointerEvent<HTMLElement>, item: StageItem): void {
  if (press.button !== 0 || !press.isPrimary) return;
  press.preventDefault();
  // The next key is meant for the stage, not for the field that was written in.
  press.currentTarget.focus();

  const { id, icon, name } = item;
  const handle = handleAt(press.target);
  const adds = press.ctrlKey || press.metaKey;
  const selection = pressed(stage.get().selectedIds, { id, adds, onHandle: Boolean(handle) });
  select(...selection.now);
  if (stage.get().lockedIds.includes(id)) {
    showStageHint(`🔒 ${name} đang khóa vị trí — nhấn Mở khóa để di chuyển`);
    return;
  }
  const count = selection.now.length;
  if (adds && count > 1)
    showStageHint(`✨ Đang chọn ${count} mục — kéo 1 mục để di chuyển cả nhóm`);

  const canvas = press.currentTarget.parentElement?.getBoundingClientRect() ?? new DOMRect();
  /** The stage as it was when the drag began. */
  let before: StudioLayout | undefined;
  let follow: Follow | undefined;
  let edit: Edit | undefined;

  function move({ clientX, clientY, shiftKey, pointerId }: PointerEvent) {
    const [x, y] = [clientX - press.clientX, clientY - press.clientY];
    if (pointerId !== press.pointerId || (!before && Math.hypot(x, y) <= STILL)) return;
    if (!before) {
      before = stage.get().layout;
      const held = findLayoutItem(before, id);
      follow = handle && held ? followHandle(before, held, handle) : followMove(before);
    }
    const way = { x: (x / canvas.width) * 100, y: (y / canvas.height) * 100, isFree: shiftKey };
    const places = follow?.(way);
    if (!places) return;
    edit = (layout) => withPlaces(layout, places);
    showEdit(edit);
  }
  function end({ pointerId }: PointerEvent) {
    if (pointerId !== press.pointerId) return;
    ends.abort();
    guides.set(NO_GUIDES);
    if (before && edit) keepEdit(edit, before);
    if (before || handle) return;

    select(...selection.ifClick);
    const left = selection.ifClick.length;
    if (left < count && adds) {
      showStageHint(`✨ Đã bỏ chọn ${icon} ${name} — còn ${left} mục trong nhóm`);
    }
  }

  // The next account has a jar, too: the hand holds nothing of its.
  const ends = new AbortController();
  const signal = AbortSignal.any([ends.signal, accountSignal()]);
  // The node may go during the drag, and its events with it.
  addEventListener('pointermove', move, { signal });
  addEventListener('pointerup', end, { signal });
  addEventListener('pointercancel', end, { signal });
  press.currentTarget.setPointerCapture(press.pointerId);
}
