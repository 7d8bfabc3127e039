/*
 * Creates the state of the channel field once and shares it: the channel card gets all of it, the
 * capture card only the typed text. Both cards thus act on the same unsaved name. Without a
 * connector on the desk nothing is drawn.
 */
import { desk } from '../../interface/ui/desk.ts';
import { useStore } from '../../interface/ui/store.ts';
import { CaptureCard } from './CaptureCard.tsx';
import { ChannelCard } from './ChannelCard.tsx';
import { useChannelField } from './ChannelForm.tsx';
import styles from './ConnectStep.module.css';
import { isEngaged } from './capture.ts';

/** Step 1: name the channel, press start, and watch events arrive. From then on the live leads. */
export function ConnectStep() {
  const connector = useStore(() => desk.get().liveConnector);
  const engaged = useStore(isEngaged);
  const field = useChannelField();

  return (
    connector && (
      <div class={styles.step} data-engaged={engaged}>
        <div class={styles.channel}>
          <ChannelCard connector={connector} {...field} />
        </div>
        <CaptureCard connector={connector} typed={field.typed} />
      </div>
    )
  );
}
