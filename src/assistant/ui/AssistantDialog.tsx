/*
 * Puts the assistant's settings panel into a wide dialog, with the badge in the header and the
 * tools beside it. It holds no state of its own, and closing it goes through the shared dialog
 * list under 'tiktok-ai', the kind the fold looks for.
 */
import { closeDialog } from '../../interface/ui/dialogs.ts';
import { Dialog } from '../../interface/ui/kit/index.ts';
import styles from './AssistantDialog.module.css';
import { AssistantBadge, AssistantTools, TikTokAiSettingsPanel } from './AssistantPanel.tsx';

export const ASSISTANT_TITLE = '🤖 Cài Đặt Trợ Lý TikTok AI (Giao Diện App)';

/** The assistant's set-up over the whole desk. */
export function AssistantDialog() {
  return (
    <Dialog
      id="tiktokAiModalBackdrop"
      closeId="btnCloseTikTokAiModal"
      title={ASSISTANT_TITLE}
      header={
        <div class={styles.head}>
          <b>{ASSISTANT_TITLE}</b>
          <AssistantBadge />
        </div>
      }
      tools={<AssistantTools />}
      onClose={() => closeDialog('tiktok-ai')}
      width={1180}
      flush
      tall
    >
      <TikTokAiSettingsPanel id="tiktokAiModalSplit" over="dialogs" />
    </Dialog>
  );
}
