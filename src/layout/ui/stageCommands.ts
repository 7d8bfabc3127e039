/*
 * Defines the keyboard and button commands of the stage: undo, redo, save, reload from the server,
 * and moving the selection with the arrows. Each entry pairs its keys with a run function and,
 * where it can be blocked, a cannot function that gives the reason as text or something falsy.
 * Moves go through editStage, while saving and loading talk to the server and then report through
 * notices and the stage hint.
 */
import type { Keys } from '../../interface/keys.ts';
import type { Command, Commands } from '../../interface/ui/command.ts';
import { showNotice } from '../../interface/ui/notices.ts';
import { userAgrees } from '../../interface/ui/questions.ts';
import { stage, unsaved } from '../../interface/ui/stage.ts';
import { loadRemoteLayout, saveLayout } from '../../interface/ui/stageSync.ts';
import type { StudioLayout } from '../layout.ts';
import { moversAmong, nudged } from '../moves.ts';
import { findLayoutItem, withPlaces } from '../places.ts';
import { editStage, history, redoLayout, undoLayout } from './edits.ts';
import { showStageHint } from './hint.ts';
import { showOnAir } from './overlays.ts';

/** What the hand or a key moves now. */
function moversOf(layout: StudioLayout) {
  // Takes the layout as a parameter because nudge needs the movers both of the layout under edit
  // and of the one that results.
  const { selectedIds, lockedIds } = stage.get();
  return moversAmong(layout, selectedIds, new Set(lockedIds));
}

/**
 * The step is in canvas pixels, but the hint shows percent. The movers are therefore read again
 * after the edit, so that the hint names the place the first one has really reached. With no
 * movers no hint appears.
 */
function nudge(x: number, y: number): void {
  editStage((layout) => withPlaces(layout, nudged(layout, moversOf(layout), { x, y })), 'nudge');
  const [item, ...others] = moversOf(stage.get().layout);
  if (!item) return;
  const place = `(${item.x}%, ${item.y}%)`;
  showStageHint(
    others.length > 0
      ? `✨ Dịch chuyển ${others.length + 1} mục • ${place}`
      : `${item.icon} ${item.name} • ${place}`,
  );
}

/** An arrow key, in pixels of the canvas. */
const arrow = (keys: Keys, x: number, y: number): Command => ({
  keys: [keys],
  // Blocks the key only when something is selected and none of it can move. With nothing selected
  // it gives undefined, so the command may run, and nudge then ends without a hint.
  cannot() {
    const { layout, selectedIds } = stage.get();
    const first = findLayoutItem(layout, selectedIds[0] ?? '');
    return first && moversOf(layout).length === 0 && `${first.name} đang khóa vị trí`;
  },
  run: () => nudge(x, y),
});

async function saveNow(): Promise<void> {
  // The selection is passed on only when nothing is unsaved; with pending edits the list of ids is
  // empty. So pressing save twice in a row sends the selected items the second time.
  const { selectedIds } = stage.get();
  // Whoever saves once more wants to be sure of what is selected.
  const result = await saveLayout({ ids: unsaved().ids.length > 0 ? [] : selectedIds });
  // No result at all ends quietly, while a result without success shows its error or a general
  // text.
  if (!result) return;
  if (!result.success) {
    showNotice(result.error || 'Không lưu được bố cục', 'error', 'layout');
    return;
  }
  const saved = `✅ Đã lưu ${result.count} mục lên máy chủ`;
  showNotice(`${saved} và đồng bộ trực tiếp sang TikTok LIVE Studio.`, 'success');
  showStageHint('✅ Đã lưu bố cục lên Quorvela');
}

async function pullRemote(): Promise<void> {
  // Without unsaved items the question is skipped and the load begins at once.
  const { length } = unsaved().ids;
  const agreed =
    length === 0 ||
    (await userAgrees({
      text: `${length} mục chưa lưu sẽ mất, và bố cục trở lại như trên máy chủ.`,
      yes: 'Tải về, bỏ thay đổi',
      danger: true,
    }));
  if (!agreed) return;
  // Read after the question, since the layout may change while it stands open, and before the load
  // replaces it. showOnAir needs this earlier layout, and gets it only if the load succeeded.
  const before = stage.get().layout;
  const isLoaded = await loadRemoteLayout();
  if (isLoaded) showOnAir(before);
  showStageHint(
    isLoaded ? '☁️ Đã tải bố cục & phần tử con từ máy chủ' : '❌ Chưa tải được cấu hình',
  );
}

export const stageCommands = {
  undo: {
    keys: ['Ctrl+Z'],
    // Gives false while there is a step to take back, and otherwise the text that says why not.
    cannot: () => history.get().past.length === 0 && 'Chưa có gì để hoàn tác',
    run: undoLayout,
  },
  redo: {
    keys: ['Ctrl+Y', 'Ctrl+Shift+Z'],
    cannot: () => history.get().future.length === 0 && 'Chưa có gì để làm lại',
    run: redoLayout,
  },
  save: { keys: ['Ctrl+S'], run: saveNow },
  pullRemote: { run: pullRemote },
  left: arrow('ArrowLeft', -1, 0),
  right: arrow('ArrowRight', 1, 0),
  up: arrow('ArrowUp', 0, -1),
  down: arrow('ArrowDown', 0, 1),
  farLeft: arrow('Shift+ArrowLeft', -10, 0),
  farRight: arrow('Shift+ArrowRight', 10, 0),
  farUp: arrow('Shift+ArrowUp', 0, -10),
  farDown: arrow('Shift+ArrowDown', 0, 10),
} satisfies Commands;
