/*
 * Offers the assistant's settings inside a page as a card that folds open. The line shows a short
 * description until the persona is loaded, then the badge and, with unsaved changes, a mark.
 */
import { useState } from 'preact/hooks';
import { Badge, Card, Fold, Row } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { ASSISTANT_TITLE } from './AssistantDialog.tsx';
import styles from './AssistantFold.module.css';
import { AssistantBadge, AssistantTools, TikTokAiSettingsPanel } from './AssistantPanel.tsx';
import { isAnyUnsaved, persona } from './assistant.ts';

/** Opened at the lower edge, it would be out of sight. */
const showWhole = (panel: HTMLElement | null) =>
  panel?.closest('section')?.scrollIntoView({ block: 'start' });

/** The same set-up on a page: one line, which loads nothing until it is opened. */
export function AssistantFold() {
  const [open, setOpen] = useState(false);
  const known = useStore(persona.isLoaded);
  const unsaved = useStore(isAnyUnsaved);
  // Masks the local open state without resetting it: a fold left open shuts while the dialog shows
  // the same panel, and opens again afterwards.
  const inDialog = useStore(() => view.get().dialogs.some(({ kind }) => kind === 'tiktok-ai'));
  // The ref below is a function outside the component, so Preact calls it when the panel mounts,
  // and with null when it unmounts. An inline function would run on every render and scroll the
  // page each time.
  return (
    <Card class={styles.card}>
      <Fold
        title={
          <>
            {ASSISTANT_TITLE}{' '}
            {known ? (
              <>
                <AssistantBadge /> {unsaved && <Badge tone="warn">Chưa lưu</Badge>}
              </>
            ) : (
              <small>
                Tự động trò chuyện, cảm ơn quà tặng, lọc spam và đọc giọng nói trực tiếp trên phiên
                LIVE mà không cần mở trình duyệt Web.
              </small>
            )}
          </>
        }
        open={open && !inDialog}
        onToggle={setOpen}
      >
        <div ref={showWhole} class={styles.panel}>
          <Row class={styles.tools}>
            <AssistantTools />
          </Row>
          <TikTokAiSettingsPanel id="tiktokAiInlineSplit" over="page" />
        </div>
      </Fold>
    </Card>
  );
}
