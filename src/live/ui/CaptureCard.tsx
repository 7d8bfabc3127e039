/*
 * Draws the capture card from two sources: the connector snapshot handed down as a prop, and the
 * stores that the parts read through useStore. CaptureState shows the overall state with the start
 * and stop buttons, and CaptureMessage explains it in a sentence. The counters and the event feed
 * come straight from the snapshot. Nothing is kept here; the buttons pass on to the capture
 * commands.
 */
import { useCommand } from '../../interface/ui/command.ts';
import { desk, savedChannel } from '../../interface/ui/desk.ts';
import { deskCommands } from '../../interface/ui/deskCommands.ts';
import { Button, Counters, Hint, Lamp, Row } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import type { LiveConnectorSnapshot } from '../connector.ts';
import { readOnAir } from '../onAir.ts';
import styles from './CaptureCard.module.css';
import { canStart, isEngaged, startCapture, stopCapture } from './capture.ts';
import { FeedCard } from './FeedCard.tsx';
import { LiveEventFeed } from './LiveEventFeed.tsx';

const DIRECT =
  'Ứng dụng trực tiếp vào phòng LIVE TikTok từ máy tính của bạn để lấy quà tặng, bình luận và thả tim mà không cần qua máy chủ trung gian.';
const WITH_BACKUP = (
  <>
    Ở chế độ <b>Qua máy chủ VPS (dự phòng)</b>, ứng dụng trên máy này vẫn kết nối trực tiếp vào
    phòng LIVE trước; chỉ khi kết nối từ máy này gặp lỗi thì hệ thống mới tự động chuyển qua máy chủ
    VPS.
  </>
);
/**
 * Explains why the log can stand still while events are being received.
 */
const ON_RELAY = 'Sự kiện đi thẳng từ máy chủ tới Overlay, không hiện trong nhật ký dưới đây.';

interface CaptureProps {
  readonly connector: LiveConnectorSnapshot;
}

/** What the capture is doing, in its own words. At rest: what it would do. */
function CaptureMessage({ connector }: CaptureProps) {
  const { mode, status, message, error, undelivered, vpsFallbackActive } = connector;
  const engaged = useStore(isEngaged);
  // An error is still told after the capture has ended; otherwise the general hint would hide why
  // it stopped.
  if (!engaged && status !== 'error') {
    return <Hint>{mode === 'vps' ? WITH_BACKUP : DIRECT}</Hint>;
  }
  // The error is added only when the message doesn't already contain it, so it isn't said twice. A
  // false value renders nothing.
  const reason = status === 'error' && !message.includes(error) && error;
  // Events that wait to be sent again take the place of the message, the reason and the relay
  // note. A count of 0 lets those through.
  return (
    <p class={styles.message} role="status">
      {undelivered ? (
        `Sự kiện đang chờ gửi lại: ${undelivered}`
      ) : (
        <>
          {message} {reason} {vpsFallbackActive && ON_RELAY}
        </>
      )}
    </p>
  );
}

/**
 * Each entry holds the element's ID, the key in the stats and the label. The constant assertion
 * keeps the keys literal, so that they can index the stats with type checking.
 */
const COUNTERS = [
  ['stComments', 'comments', '💬 Chat'],
  ['stGifts', 'gifts', '🎁 Quà'],
  ['stLikes', 'likes', '❤️ Tim'],
  ['stFollows', 'follows', '➕ Follow'],
] as const;

function modeText({ mode, vpsFallbackActive }: LiveConnectorSnapshot, engaged: boolean): string {
  // A running relay is named whether or not the capture counts as engaged. Without it, an engaged
  // capture in the same mode reads "Đang bật (Có VPS dự phòng)".
  if (mode === 'vps' && vpsFallbackActive) return 'Đang chạy VPS dự phòng';
  return `${engaged ? 'Đang bật' : 'Đang tắt'} (${mode === 'vps' ? 'Có VPS dự phòng' : 'Chỉ máy này'})`;
}

/** Whether the stream is received, to be read from two metres, and the one button that matters now. */
function CaptureState({ connector, typed }: CaptureProps & { readonly typed: string }) {
  // Judged from the whole desk, not from the connector alone, because the relay's status and a
  // lost app count too.
  const { state, text } = useStore(() => readOnAir(desk.get()));
  // The saved channel, which may differ from the name being typed.
  const user = useStore(savedChannel);
  // Depends on the typed name, which is also what the start button passes on.
  const startable = useStore(() => canStart(typed));
  const engaged = useStore(isEngaged);
  // Both buttons stay in place, and being engaged moves the emphasis from start to stop. Whether
  // they can be pressed is settled separately: start by canStart, stop by being engaged.
  return (
    <div id="directLiveBox" class={styles.state} data-state={state} data-engaged={engaged}>
      <p>
        <Lamp state={state} />
        <span>
          <b>{text}</b> {user && <small>@{user}</small>}
        </span>
      </p>
      <Button
        id="btnDirectStartLive"
        look={engaged ? 'quiet' : 'plain'}
        disabled={!startable}
        onClick={() => startCapture(typed)}
      >
        ▶️ Bắt đầu bắt trực tiếp
      </Button>
      <CaptureMessage connector={connector} />
      <Button
        id="btnDirectStopLive"
        look={engaged ? 'plain' : 'quiet'}
        disabled={!engaged}
        onClick={stopCapture}
      >
        ⏹️ Dừng phiên trực tiếp
      </Button>
    </div>
  );
}

/** The capture on this machine: its state, its figures, and every event as it comes in. */
export function CaptureCard({ connector, typed }: CaptureProps & { readonly typed: string }) {
  const engaged = useStore(isEngaged);
  // The last button only moves the view to step 2; it neither starts nor stops the capture.
  return (
    <FeedCard>
      <div>
        <header class={styles.subject}>
          <h2>⚡ Trạng Thái Bắt Sự Kiện Trực Tiếp Trên Máy</h2>
          <span>{modeText(connector, engaged)}</span>
        </header>
        <CaptureState connector={connector} typed={typed} />
      </div>
      <Counters
        counts={COUNTERS.map(([id, key, label]) => ({ id, label, value: connector.stats[key] }))}
      />
      <LiveEventFeed events={connector.recentEvents} />
      <Row class={styles.next}>
        <Button id="btnLiveOpenTikTokAi" look="quiet" {...useCommand(deskCommands.setUpTikTokAi)}>
          🤖 Cài Đặt TikTok AI (Mở Rộng)
        </Button>
        <Button onClick={() => view.set({ liveStep: 2 })}>
          Tiếp tục Bước 2: Đưa vào LIVE Studio →
        </Button>
      </Row>
    </FeedCard>
  );
}
