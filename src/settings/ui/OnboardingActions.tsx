import type { ComponentType } from 'preact';
import { useState } from 'preact/hooks';
import { desk } from '../../interface/ui/desk.ts';
import { Button, Hint, Row } from '../../interface/ui/kit/index.ts';
import { switchPage } from '../../interface/ui/navigation.ts';
import { OverlayLinkButton } from '../../interface/ui/OverlayLinkButton.tsx';
import { stage } from '../../interface/ui/stage.ts';
import { setWidgetEnabled } from '../../interface/ui/stageSync.ts';
import { useStore } from '../../interface/ui/store.ts';
import { sendTestGift } from '../../interface/ui/testGift.ts';
import { byId } from '../../widgets/catalogue.ts';

function Welcome() {
  const name = useStore(() => desk.get().username || desk.get().tenantSlug || 'Streamer');
  return (
    <p>
      ✅ Xin chào <b>{name}</b>! Phiên làm việc của bạn đã sẵn sàng.
    </p>
  );
}

function ConnectChannel() {
  return <Button onClick={() => switchPage('live')}>📡 Mở trang Kết nối TikTok LIVE</Button>;
}

const POPULAR = ['gift-jar', 'time-game', 'alert-box', 'leaderboard'];

function PopularWidgets() {
  const loaded = useStore(() => stage.get().loaded);
  const widgets = useStore(() => {
    const { widgets } = stage.get().layout;
    return POPULAR.flatMap((popular) => widgets.filter(({ id }) => id === popular));
  });

  return (
    <>
      <Row>
        {widgets.map(({ id, enabled }) => (
          <Button
            key={id}
            aria-pressed={enabled}
            disabled={!loaded}
            onClick={() => setWidgetEnabled(id, !enabled)}
          >
            {byId(id)?.icon} {byId(id)?.name}: {enabled ? 'Đang BẬT' : 'Đang TẮT'}
          </Button>
        ))}
      </Row>
      {!loaded && <Hint>⏳ Đang tải bố cục của tài khoản…</Hint>}
    </>
  );
}

function TestGift() {
  const [sending, setSending] = useState(false);
  async function send() {
    setSending(true);
    await sendTestGift(10, '🌹 Đã bắn thử 10 Hoa hồng lên màn hình xem trước!');
    setSending(false);
  }
  return (
    <Button disabled={sending} onClick={send}>
      🌹 Bắn thử 10 Hoa hồng ngay
    </Button>
  );
}

/** What each step of the guide lets the user do at once. */
export const STEP_ACTIONS: readonly ComponentType[] = [
  Welcome,
  ConnectChannel,
  PopularWidgets,
  () => <OverlayLinkButton />,
  TestGift,
];
