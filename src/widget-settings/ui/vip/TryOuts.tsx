/*
 * Gives each VIP widget its buttons for trying it out. All three offer the feature drawer, opened
 * with the source as the widget's id, and only level-ups can also send a test event.
 */
import { openFeatureDrawer } from '../../../interface/ui/dialogs.ts';
import { Button, Hint, Row } from '../../../interface/ui/kit/index.ts';
import { sendLevelUpTestEvent } from './levelUpTest.ts';
import type { VipSource } from './vipEditor.ts';

/** The web admin page lays frames out by hand, on the picture itself. */
function AdvancedFrames({ source }: { readonly source: VipSource }) {
  return (
    <Button onClick={() => openFeatureDrawer({ widgetId: source })}>
      📐 Chỉnh khung và kéo thả nâng cao
    </Button>
  );
}

/**
 * The source is fixed here, so these can be used as components without props.
 */
export const GiftTryOut = () => <AdvancedFrames source="vip-gift-video" />;
export const WelcomeTryOut = () => <AdvancedFrames source="vip-join-effect" />;

/**
 * The two test buttons differ only in the kind of level they send. The test uses the rules that
 * are saved and switched on, so an edit has to be saved before it shows.
 */
export function LevelUpTryOut() {
  return (
    <div>
      <Row>
        <Button onClick={() => sendLevelUpTestEvent('gifter')}>💎 Phát thử Lên LV</Button>
        <Button onClick={() => sendLevelUpTestEvent('team')}>🛡️ Phát thử Cấp Đội</Button>
        <AdvancedFrames source="vip-level-up" />
      </Row>
      <Hint>
        Phát thử lên Overlay dùng luật đã lưu và đang bật. Bật mục 28 và nhóm cấp tương ứng, lưu
        luật rồi mở Overlay chính hoặc link Chúc Mừng Lên Cấp để xem.
      </Hint>
    </div>
  );
}
