/*
 * Offers the buttons that select several widgets at once and go back to one, with a line of help
 * between them that follows the number selected. The selection in the stage slice is the only
 * state: the buttons write it through select, and the banner reads its length again. From two
 * items on it counts as a group.
 */
import { Keys } from '../../../interface/ui/kit/index.ts';
import { select, stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { showStageHint } from '../hint.ts';
import styles from './StageTools.module.css';
import { ToolButton } from './ToolButton.tsx';

function selectAllEnabled(): void {
  // Looks at widgets alone, so sub-items are never included. With none enabled, the function ends
  // before select and the present selection stays.
  const ids = stage.get().layout.widgets.flatMap(({ id, enabled }) => (enabled ? [id] : []));
  if (ids.length === 0) return;
  select(...ids);
  showStageHint(`✨ Đã chọn tất cả ${ids.length} mục đang bật!`);
}

/** Leaves the one that is worked on. */
export function endGroup(): void {
  // The first id is the one kept: from a, b and c only a remains. An empty selection stays empty,
  // because slice does not fail on it.
  select(...stage.get().selectedIds.slice(0, 1));
  showStageHint('Đã bỏ chọn nhóm — quay về chỉnh đơn từng mục');
}

/** Says how several items are moved at once, and how many are. */
export function GroupTools() {
  // One selected item is not yet a group: the tip is shown and the button that ends the group is
  // absent.
  const count = useStore(() => stage.get().selectedIds.length);
  const isGroup = count > 1;
  return (
    <div id="multiSelectBanner" class={styles.group} data-active={isGroup}>
      {isGroup ? (
        <p>
          ✨ <b>Đang chọn {count} mục cùng lúc</b> — Giữ <Keys>Ctrl</Keys> để chọn thêm/bớt, kéo bất
          kỳ mục nào trên khung để di chuyển cả nhóm!
        </p>
      ) : (
        <p>
          💡 Mẹo: Giữ phím <Keys>Ctrl</Keys> và bấm vào các mục trong khung xem trước để chọn & di
          chuyển cùng lúc nhiều mục.
        </p>
      )}
      {isGroup && (
        <ToolButton id="btnClearMultiSelect" icon="✕" label="Bỏ chọn nhóm" onClick={endGroup} />
      )}
      <ToolButton
        id="btnSelectAllEnabled"
        icon="☑️"
        label="Chọn tất cả đang bật"
        onClick={selectAllEnabled}
      />
    </div>
  );
}
