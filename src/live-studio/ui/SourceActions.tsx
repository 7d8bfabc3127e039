/*
 * Turns the current choice of sources into requests to the studio. The actions on sources all
 * carry the same scene id and the keys from choice.meant, so the list and the buttons agree on
 * what is affected. Each command pairs a check, which returns a reason or something falsy, with a
 * run that goes through changeStudio under a text naming the work. Undo stands apart: it names no
 * sources and depends only on the panel state.
 */
import { type Command, useCommand } from '../../interface/ui/command.ts';
import { Button, Hint } from '../../interface/ui/kit/index.ts';
import { localApi } from '../../interface/ui/request.ts';
import { useStore } from '../../interface/ui/store.ts';
import { STUDIO } from '../calls.ts';
import type { SourceSize } from '../sourceSize.ts';
import type { SourceChoice } from './choice.ts';
import type { Lead } from './lead.ts';
import { changeStudio, panel, type StudioChange, whyNoChange } from './panel.ts';
import styles from './SourceActions.module.css';
import { sizeText } from './size.ts';

function formOf({ width, height }: SourceSize): string {
  // Equal sides have to be tested first, or a square would fall into the last case and be called
  // upright. 1080 by 1920 gives 'dọc'.
  if (width === height) return 'vuông';
  return width > height ? 'ngang' : 'dọc';
}

function whyNoUndo(): string {
  const { studio } = panel.get();
  // The order decides which reason is shown. A general obstacle comes first, then the live
  // connection, for which the user is sent to the restore button, then a running studio, which has
  // to be closed.
  if (whyNoChange()) return whyNoChange();
  if (studio?.mode === 'live-cdp') return 'Đang kết nối trực tiếp: hãy dùng Hủy áp dụng';
  if (studio?.studioRunning) return 'Đóng LIVE Studio rồi quét lại nguồn để hoàn tác';
  // An empty string means that undo is possible. A count of zero and a studio not yet read both
  // end in the same refusal.
  return studio?.backupCount ? '' : 'Chưa có thay đổi nào để hoàn tác';
}

/**
 * Can live outside the component because it uses no props: the check reads the panel afresh
 * whenever it is called.
 */
const undo: Command = {
  cannot: whyNoUndo,
  run: () => changeStudio('Đang hoàn tác…', () => localApi(STUDIO, { action: 'undo' })),
};

interface SourceActionsProps {
  readonly lead: Lead | undefined;
  readonly choice: SourceChoice;
  readonly size: SourceSize;
  /** Also fits each source into its scene. */
  readonly fit: boolean;
  readonly sceneId: string;
}

/** What can be done with the ticked sources, or with all where none is. */
export function SourceActions({ lead, choice, size, fit, sceneId }: SourceActionsProps) {
  const isLive = useStore(() => panel.get().studio?.mode === 'live-cdp');
  const undos = useStore(() => panel.get().studio?.backupCount ?? 0);
  const { ticked, meant } = choice;
  const isEach = ticked.length === 0;
  const whom = isEach ? 'tất cả nguồn' : `${ticked.length} nguồn`;
  // Takes the keys from meant and not from ticked. With nothing ticked the request therefore names
  // the desk's own sources one by one and doesn't send an empty list.
  const asked = { sceneId, selectedKeys: meant.map(({ key }) => key) };

  // Meant is empty only when nothing is ticked and the shown scenes hold no changeable source of
  // the desk's own. Once there is something to act on, the result is false and the command may
  // run.
  const cannot = () =>
    whyNoChange() || (meant.length === 0 && 'Không có nguồn nào chỉnh được trong cảnh này');
  // Builds a command with the common check, so a new action needs only its progress text and its
  // request.
  const command = (doing: string, change: StudioChange): Command => ({
    cannot,
    run: () => changeStudio(`${doing}…`, change),
  });
  const apply = command(`Đang áp dụng ${sizeText(size)} cho ${whom}`, () =>
    localApi(STUDIO, { action: 'resolution', ...asked, ...size, fit }),
  );
  const fillScene = command(`Đang giãn toàn khung ${whom}`, () =>
    localApi(STUDIO, { action: 'fullscreen', ...asked, ...size }),
  );
  const show = command(`Đang hiện ${whom}`, () => localApi(STUDIO, { action: 'show', ...asked }));
  const hide = command(`Đang ẩn ${whom}`, () => localApi(STUDIO, { action: 'hide', ...asked }));
  // Going back to the defaults asks for an explicit tick, unlike the other actions, which take all
  // of the desk's own when none is ticked. The stricter check has to come after the spread, or the
  // common one would overwrite it.
  const restore = {
    ...command(`Đang trả ${whom} về mặc định`, () =>
      localApi(STUDIO, { action: 'restore-default', ...asked }),
    ),
    cannot: () => cannot() || (isEach && 'Hãy tích ít nhất một nguồn'),
  };

  return (
    <footer class={styles.actions} data-each={isEach}>
      <div>
        <Button
          id="ssApply1080Btn"
          look={lead === 'ssApply1080Btn' ? 'primary' : 'plain'}
          {...useCommand(apply)}
        >
          ✨ Áp dụng chuẩn {sizeText(size)} · {whom}
        </Button>
        <Button id="ssFullscreenBtn" {...useCommand(fillScene, `Giãn toàn khung ${whom}`)}>
          <i aria-hidden="true" />
          Giãn toàn khung {formOf(size)}
          {isEach && <small> · {whom}</small>}
        </Button>
        <Button id="ssShowBtn" aria-label={`Hiện ${whom}`} {...useCommand(show, `Hiện ${whom}`)}>
          👁 <span>Hiện nguồn</span>
        </Button>
        <Button id="ssHideBtn" aria-label={`Ẩn ${whom}`} {...useCommand(hide, `Ẩn ${whom}`)}>
          🙈 <span>Ẩn nguồn</span>
        </Button>
      </div>
      <div>
        <Hint>Bạn vẫn kéo vị trí và thu phóng tự do trong LIVE Studio.</Hint>
        <Button id="ssRestoreDefaultBtn" look={isLive ? 'plain' : 'quiet'} {...useCommand(restore)}>
          ↩ Hủy áp dụng · Về mặc định
        </Button>
        <Button id="ssUndoBtn" {...useCommand(undo)}>
          ↩ Hoàn tác{undos > 0 && ` (${undos})`}
        </Button>
      </div>
    </footer>
  );
}
