import { desk } from '../../interface/ui/desk.ts';
import { openTikTokAiModal } from '../../interface/ui/dialogs.ts';
import { Button, Counters, Hint, Row } from '../../interface/ui/kit/index.ts';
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
const ON_RELAY = 'Sự kiện đi thẳng từ máy chủ tới Overlay, không hiện trong nhật ký dưới đây.';

interface CaptureProps {
  readonly connector: LiveConnectorSnapshot;
}

/** What the capture is doing, in its own words. At rest: what it would do. */
function CaptureStatus({ connector }: CaptureProps) {
  const { mode, status, message, error, vpsFallbackActive } = connector;
  const { state } = useStore(() => readOnAir(desk.get()));
  const engaged = useStore(isEngaged);
  if (!engaged && status !== 'error') {
    return <Hint>{mode === 'vps' ? WITH_BACKUP : DIRECT}</Hint>;
  }
  return (
    <p class={styles.status} data-state={vpsFallbackActive ? 'wait' : state} role="status">
      {message} {status === 'error' && !message.includes(error) && error}
      {vpsFallbackActive && ON_RELAY}
    </p>
  );
}

const COUNTERS = [
  ['stComments', 'comments', '💬 Chat'],
  ['stGifts', 'gifts', '🎁 Quà'],
  ['stLikes', 'likes', '❤️ Tim'],
  ['stFollows', 'follows', '➕ Follow'],
] as const;

function badgeOf({ mode, vpsFallbackActive }: LiveConnectorSnapshot, engaged: boolean): string {
  if (mode === 'vps' && vpsFallbackActive) return 'Đang chạy VPS dự phòng';
  return `${engaged ? 'Đang bật' : 'Đang tắt'} (${mode === 'vps' ? 'Có VPS dự phòng' : 'Chỉ máy này'})`;
}

/** The capture on this machine: its switch, its figures, and every event as it comes in. */
export function CaptureCard({ connector, typed }: CaptureProps & { readonly typed: string }) {
  const startable = useStore(() => canStart(typed));
  const engaged = useStore(isEngaged);
  return (
    <FeedCard
      title="⚡ Trạng Thái Bắt Sự Kiện Trực Tiếp Trên Máy"
      badge={badgeOf(connector, engaged)}
    >
      <div id="directLiveBox" class={styles.box}>
        <Row>
          <Button id="btnDirectStartLive" disabled={!startable} onClick={() => startCapture(typed)}>
            ▶️ Bắt đầu bắt trực tiếp
          </Button>
          <Button id="btnDirectStopLive" disabled={!engaged} onClick={stopCapture}>
            ⏹️ Dừng phiên trực tiếp
          </Button>
        </Row>
        <CaptureStatus connector={connector} />
      </div>
      <Counters
        counts={COUNTERS.map(([id, key, label]) => ({ id, label, value: connector.stats[key] }))}
      />
      <LiveEventFeed events={connector.recentEvents} />
      <Row class={styles.next}>
        <Button id="btnLiveOpenTikTokAi" look="quiet" onClick={openTikTokAiModal}>
          🤖 Cài Đặt TikTok AI (Mở Rộng)
        </Button>
        <Button onClick={() => view.set({ liveStep: 2 })}>
          Tiếp tục Bước 2: Đưa vào LIVE Studio →
        </Button>
      </Row>
    </FeedCard>
  );
}
