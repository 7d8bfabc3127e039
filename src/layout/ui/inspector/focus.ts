/** What can be done with whatever is selected. */

import { copyLink } from '../../../interface/ui/clipboard.ts';
import type { Command, Commands } from '../../../interface/ui/command.ts';
import { openFeatureDrawer, openNativeLayerModal } from '../../../interface/ui/dialogs.ts';
import { showNotice } from '../../../interface/ui/notices.ts';
import { overlayLinkOf } from '../../../interface/ui/overlayLink.ts';
import { stage } from '../../../interface/ui/stage.ts';
import { layerNameOf } from '../../../widget-settings/layerNames.ts';
import { byId, defaultStudioWidget } from '../../../widgets/catalogue.ts';
import type { PresetName, Rect } from '../../../widgets/geometry.ts';
import type { StageItem, StudioLayout } from '../../layout.ts';
import { alignedTo, centred, moversAmong } from '../../moves.ts';
import { type Places, withPlaces } from '../../places.ts';
import { focusOf } from '../../selection.ts';
import { typedPlace } from '../../typedPlace.ts';
import { editStage } from '../edits.ts';
import { showStageHint } from '../hint.ts';
import { pushToStudio } from '../studioPanel.ts';

/**
 * Reads the stage anew at every call. It serves as a store selector in the components, and inside
 * handlers it gives the state after an edit that has just been made.
 */
export const focusNow = () => focusOf(stage.get().layout, stage.get().selectedIds);

/** Names what is selected, for a sentence. */
function selectedName(): string {
  const { length } = stage.get().selectedIds;
  // With three items selected this gives "3 mục"; with one, its name. A selection without an item
  // on the stage gives an empty text.
  return length > 1 ? `${length} mục` : (focusNow().item?.name ?? '');
}

/**
 * Works out new places only, keyed by item id; arrange writes them into the layout. An edit may
 * use the focused item, the movers or both.
 */
type Arrange = (layout: StudioLayout, item: StageItem, movers: readonly StageItem[]) => Places;

/**
 * Selection and locks are read once up front, but the layout is the one editStage hands in, so
 * places are computed from the state being edited. Without a focused item the patch is empty and
 * changes nothing.
 */
function arrange(edit: Arrange, kind?: string): boolean {
  const { selectedIds, lockedIds } = stage.get();
  return editStage((layout) => {
    const { item } = focusOf(layout, selectedIds);
    const movers = moversAmong(layout, selectedIds, new Set(lockedIds));
    return item ? withPlaces(layout, edit(layout, item, movers)) : {};
  }, kind);
}

export function alignToPreset(name: PresetName): void {
  arrange((layout, item, movers) => alignedTo(name, layout, item, movers));
  // Read again after the edit, so that the hint tells the item's new place and not the one it came
  // from.
  const { item } = focusNow();
  if (item) showStageHint(`🎯 Đã căn ${selectedName()} tới (${item.x}%, ${item.y}%)`);
}

/** Every key counts. An emptied field is no value: the item stays where it is. */
export function setSide(side: keyof Rect, value: number | ''): void {
  if (value === '') return;
  // Only the focused item takes the typed value, even when several are selected. The kind carries
  // the side, so typing in X and then in Y counts as two different kinds of edit.
  arrange((_, item) => new Map([[item.id, typedPlace(item, side, value)]]), `type ${side}`);
}

const NOTHING = 'Mục đang chọn không có vị trí trên khung';

/**
 * "cannot" gives false when the command may run and otherwise the reason as text. It looks at the
 * focus when asked, not when the command is built, and so follows the selection.
 */
const centre = (axis: 'x' | 'y', done: string): Command => ({
  cannot: () => !focusNow().item && NOTHING,
  run() {
    arrange((_, __, movers) => centred(movers, axis));
    showStageHint(`${done} ${selectedName()}`);
  },
});

function toggleLock(): void {
  const { selectedIds, lockedIds } = stage.get();
  // The first selected item decides for all, so a mixed group ends up in one state. With a and b
  // selected and b and c locked, a is open: the list becomes c, a, b, without a double b. The next
  // press finds a locked and leaves only c.
  const isLocked = lockedIds.includes(selectedIds[0] ?? '');
  const others = lockedIds.filter((id) => !selectedIds.includes(id));
  stage.set({ lockedIds: isLocked ? others : [...others, ...selectedIds] });
  showStageHint(`${isLocked ? '🔓 Đã mở khóa' : '🔒 Đã khóa'} ${selectedName()}`);
}

/** Where a new stage of this shape has the widget; also when it is locked. */
function resetPlace(): void {
  const { widget } = focusNow();
  // No widget in focus, or one that the catalogue does not know, ends here without an edit or a
  // hint.
  const entry = byId(widget?.id ?? '');
  if (!entry) return;
  editStage((layout) => {
    // The default depends on the shape of the stage, so it is worked out from the layout being
    // edited. Only place and size are passed on.
    const { x, y, width, height } = defaultStudioWidget(entry, layout.ratio);
    return withPlaces(layout, new Map([[entry.id, { x, y, width, height }]]));
  });
  showStageHint(`♻️ Đã đưa ${entry.name} về mặc định`);
}

async function copyOwnLink(): Promise<void> {
  const { activeLayerId } = focusNow();
  const { name } = layerNameOf(activeLayerId);
  const done = `📋 Đã sao chép link riêng mục "${name}" (kèm mã bảo vệ).`;
  // The hint on the stage waits for the copying and appears only if it succeeded.
  if (await copyLink(overlayLinkOf(activeLayerId), done)) {
    showStageHint(`📋 Đã sao chép link riêng ${name}`);
  }
}

function addToStudio(): void {
  const { activeLayerId } = focusNow();
  const { name } = layerNameOf(activeLayerId);
  pushToStudio(overlayLinkOf(activeLayerId), `Quorvela ${name}`);
  showNotice(`🎬 Đã điền sẵn tên nguồn & link "${name}" chuẩn 1080×1920.`);
}

/** For what only a widget has. */
const ofWidget = (run: () => void): Command => ({
  cannot: () => !focusNow().widget && NOTHING,
  run,
});

/**
 * Commands without a "cannot" need no more than the id of the active layer, so they also work for
 * layers that have no place on the stage. "satisfies" checks the shape but keeps the exact names
 * for callers.
 */
export const focusCommands = {
  centreAcross: centre('x', '↔ Đã căn giữa ngang'),
  centreDown: centre('y', '↕ Đã căn giữa dọc'),
  toggleLock: { cannot: () => !focusNow().item && NOTHING, run: toggleLock },
  reset: ofWidget(resetPlace),
  copyLink: { run: copyOwnLink },
  addToStudio: { run: addToStudio },
  openAdminPage: ofWidget(() => openFeatureDrawer({ widgetId: focusNow().activeLayerId })),
  openSettings: { run: () => openNativeLayerModal(focusNow().activeLayerId) },
} satisfies Commands;
