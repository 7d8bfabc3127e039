/*
 * Sends made-up events from buttons and shows beside them what the connector has recorded. The six
 * event buttons go through sendTestEvent, which marks testing as done once the host has accepted
 * one; the two jar buttons use their own helpers. The feed reads the desk, so it changes when the
 * connector there does.
 */
import { desk } from '../../interface/ui/desk.ts';
import { Button, Card, Columns, Section, Stack } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { sendJarCommand, sendTestGift } from '../../interface/ui/testGift.ts';
import { sendTestEvent } from './capture.ts';
import { FeedCard } from './FeedCard.tsx';
import { LiveEventFeed } from './LiveEventFeed.tsx';
import styles from './TestStep.module.css';

/**
 * The order here is the order of the buttons. Without as const the types would widen to string,
 * and sendTestEvent would not accept them.
 */
const TESTS = [
  ['gift', '🎁 Thử Quà tặng'],
  ['comment', '💬 Thử Bình luận'],
  ['like', '❤️ Thử Thả tim'],
  ['follow', '➕ Thử Theo dõi'],
  ['join', '👋 Thử Vào phòng'],
  ['share', '🔗 Thử Chia sẻ'],
] as const;

const dropRoses = () => sendTestGift(5, '🎁 Đã thả 5 Hoa hồng vào Hũ quà!');
const explodeJar = () =>
  sendJarCommand({ action: 'explode' }, '💥 Đã kích hoạt hiệu ứng Nổ hũ quà!');

/** Step 3: see on the overlays what an event will do there. */
export function TestStep() {
  // Without a connector the list is empty and the feed shows its emptyText. The card's note counts
  // the whole list, while the feed draws 25 rows at most: 40 events give a note of 40 above 25
  // rows.
  const events = useStore(() => desk.get().liveConnector?.recentEvents ?? []);
  return (
    <Columns>
      <Card title="🧪 Bước 3: Bắn Thử Sự Kiện Lên Màn Hình Overlay" note="Kiểm tra tức thì">
        <Stack>
          <p>
            Nhấn các nút dưới đây để gửi sự kiện thử nghiệm tới màn hình Overlay đang mở trong
            TikTok LIVE Studio hoặc trình duyệt.
          </p>
          <div class={styles.tests}>
            {TESTS.map(([type, label]) => (
              <Button
                key={type}
                data-sim-live={type}
                look={type === 'gift' ? 'primary' : 'plain'}
                onClick={() => sendTestEvent(type)}
              >
                {label}
              </Button>
            ))}
          </div>
        </Stack>
        <Section class={styles.jar}>
          <Button onClick={dropRoses}>🎁 Thả 5 Hoa hồng vào Hũ quà</Button>
          <Button onClick={explodeJar}>💥 Kích hoạt Nổ hũ quà</Button>
        </Section>
      </Card>
      <FeedCard title="📋 Nhật Ký Sự Kiện Gần Đây" note={`${events.length} sự kiện`}>
        <LiveEventFeed
          events={events}
          title=""
          emptyText="Chưa có sự kiện nào trong phiên. Nhấn một nút Thử sự kiện bên trái để kiểm tra!"
        />
      </FeedCard>
    </Columns>
  );
}
