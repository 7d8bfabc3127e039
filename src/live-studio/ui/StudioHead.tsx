/*
 * Shows how the studio stands and offers to scan it or connect to it. One function reduces the
 * studio state to a lamp colour and a short text. The buttons start work through functions of the
 * panel module, and its progress and outcome come back through the panel store into the banner.
 * The component has no state of its own.
 */
import { useCommand } from '../../interface/ui/command.ts';
import { Button, Lamp, SaveLine } from '../../interface/ui/kit/index.ts';
import { localApi } from '../../interface/ui/request.ts';
import { useStore } from '../../interface/ui/store.ts';
import type { OnAir } from '../../live/captureState.ts';
import { STUDIO } from '../calls.ts';
import type { StudioState } from '../state.ts';
import type { Lead } from './lead.ts';
import { changeStudio, panel, scan, whyWait } from './panel.ts';
import styles from './StudioHead.module.css';

/** Whether the desk reaches LIVE Studio, in one colour and a few words. */
function stateOf(studio: StudioState | null, isStale: boolean): readonly [OnAir, string] {
  // Comes before everything else, because an earlier studio state may still be held when a reading
  // is stale, and it would otherwise show as connected.
  if (isStale) return ['error', 'Chưa đọc được LIVE Studio'];
  if (!studio) return ['off', 'TikTok LIVE Studio'];
  // Without a live connection only one thing is told apart: whether the studio is running. Crash
  // and scene loading are looked at for a live one alone.
  if (studio.mode !== 'live-cdp') {
    return studio.studioRunning
      ? ['wait', 'LIVE Studio đang mở']
      : ['off', 'LIVE Studio đang đóng'];
  }
  if (studio.crashState) return ['error', 'LIVE Studio chưa tải được cảnh'];
  // Only an explicit false means waiting. If the field is undefined, the state counts as
  // connected.
  if (studio.sceneLoaded === false) return ['wait', 'LIVE Studio đang chờ mở cảnh'];
  return ['on', 'Đang kết nối LIVE Studio'];
}

/**
 * Both commands are held back by whyWait and not by whyNoChange, the check that the actions
 * changing sources use.
 */
const COMMANDS = {
  connect: {
    cannot: whyWait,
    run: () =>
      changeStudio('Đang mở và kết nối LIVE Studio…', () =>
        localApi(STUDIO, { action: 'open-connect' }),
      ),
  },
  scan: { cannot: whyWait, run: scan },
};

/** How LIVE Studio stands, and what came of the last action. */
export function StudioHead({ lead }: { readonly lead: Lead | undefined }) {
  // While work is going on, its text takes the place of the last message. Once doing is empty the
  // message shows again, marked as failed if it was a refusal.
  const { studio, isStale, doing, message, isRefusal } = useStore(() => panel.get());
  const [lamp, text] = stateOf(studio, isStale);
  return (
    <header class={styles.head}>
      <p>
        🎬 Đưa Overlay Vào TikTok LIVE Studio (Dọc / Ngang)
        {studio && studio.mode !== 'live-cdp' && (
          <>
            {' '}
            · <b>💾 Chế độ cấu hình</b>
          </>
        )}
      </p>
      <h2>
        <Lamp state={lamp} />
        {text}
      </h2>
      <Button
        id="ssScanBtn"
        look={isStale ? 'plain' : 'quiet'}
        aria-label="Quét lại nguồn"
        {...useCommand(COMMANDS.scan)}
      >
        🔄 <span>Quét lại nguồn</span>
      </Button>
      <Button
        id="ssOpenConnectBtn"
        look={lead === 'ssOpenConnectBtn' ? 'primary' : 'plain'}
        {...useCommand(COMMANDS.connect)}
      >
        🚀 Mở / Kết nối LIVE Studio
      </Button>
      <div id="ssStatusBanner" class={styles.message}>
        <SaveLine state={doing ? 'saving' : isRefusal ? 'failed' : undefined}>
          {doing || message}
        </SaveLine>
      </div>
    </header>
  );
}
