import { useEffect, useState } from 'preact/hooks';
import { desk } from '../../interface/ui/desk.ts';
import { Columns } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { CaptureCard } from './CaptureCard.tsx';
import { ChannelCard } from './ChannelCard.tsx';

/** Step 1: name the channel, press start, and watch events arrive. */
export function ConnectStep() {
  const connector = useStore(() => desk.get().liveConnector);
  const saved = useStore(() => desk.get().connection?.tiktok_username ?? '');
  const [typed, setTyped] = useState(saved);
  // The service may tell the name late, but never over what is being typed.
  useEffect(() => setTyped((now) => now || saved), [saved]);

  return (
    connector && (
      <Columns>
        <ChannelCard connector={connector} typed={typed} onType={setTyped} />
        <CaptureCard connector={connector} typed={typed} />
      </Columns>
    )
  );
}
