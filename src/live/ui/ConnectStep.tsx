import { useEffect, useState } from 'preact/hooks';
import { desk } from '../../interface/ui/desk.ts';
import { useStore } from '../../interface/ui/store.ts';
import { CaptureCard } from './CaptureCard.tsx';
import { ChannelCard } from './ChannelCard.tsx';
import styles from './ConnectStep.module.css';
import { isEngaged } from './capture.ts';

/** Step 1: name the channel, press start, and watch events arrive. From then on the live leads. */
export function ConnectStep() {
  const connector = useStore(() => desk.get().liveConnector);
  const saved = useStore(() => desk.get().connection?.tiktok_username ?? '');
  const engaged = useStore(isEngaged);
  const [typed, setTyped] = useState(saved);
  // The service may tell the name late, but never over what is being typed.
  useEffect(() => setTyped((now) => now || saved), [saved]);

  return (
    connector && (
      <div class={styles.step} data-engaged={engaged}>
        <div class={styles.channel}>
          <ChannelCard connector={connector} typed={typed} onType={setTyped} />
        </div>
        <CaptureCard connector={connector} typed={typed} />
      </div>
    )
  );
}
