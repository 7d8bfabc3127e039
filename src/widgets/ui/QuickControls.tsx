/*
 * Draws buttons that act on the gift jar and on the countdown without opening an admin page. Both
 * rows of buttons come from tables: a jar entry goes to `sendJarCommand` together with its success
 * text, a clock entry goes to `adjustTimeGameManual`, which posts to the service and reports the
 * outcome as a notice. Two further buttons open the full admin pages in the feature drawer.
 */
import { tenantPathPrefix } from '../../interface/ui/desk.ts';
import { openFeatureDrawer } from '../../interface/ui/dialogs.ts';
import { Button, Card, SettingLabel } from '../../interface/ui/kit/index.ts';
import { showNotice } from '../../interface/ui/notices.ts';
import { serviceApi } from '../../interface/ui/request.ts';
import { forAccount } from '../../interface/ui/store.ts';
import { sendJarCommand } from '../../interface/ui/testGift.ts';
import styles from './QuickControls.module.css';

/**
 * Spread into the test command below. The count of 5 is also written out in that button's label
 * and success text, so they have to change together.
 */
const ROSES = { giftId: '5655', giftName: 'Rose', giftValue: 1, giftCount: 5 };

/**
 * `command` is what is sent, `done` what the user reads afterwards, with the jar icon put before
 * it. The ids serve as keys too and must stay distinct.
 */
const JAR_COMMANDS = [
  {
    id: 'btnWidgetsJarTestRose',
    label: '🌹 Thử 5 Hoa hồng',
    command: { action: 'test', ...ROSES },
    done: 'Đã thả thử 5 Hoa hồng vào Hũ quà!',
  },
  {
    id: 'btnWidgetsJarExplode',
    label: '💥 Nổ hũ ngay',
    command: { action: 'explode' },
    done: 'Đã kích hoạt Nổ hũ quà!',
  },
  {
    id: 'btnWidgetsJarCollect',
    label: '🧲 Gom quà',
    command: { action: 'gather' },
    done: 'Đã gom quà trong hũ!',
  },
  {
    id: 'btnWidgetsJarClear',
    label: '🧹 Dọn hũ',
    command: { action: 'clear' },
    done: 'Đã dọn sạch Hũ quà.',
  },
] as const;

/**
 * `seconds` is signed: -60 takes a minute off. `label` stands on the button and again in the
 * success notice, so it must agree with `seconds`.
 */
const CLOCK_STEPS = [
  { id: 'btnWidgetsTimePlus1m', icon: '➕', label: '+1 phút', seconds: 60 },
  { id: 'btnWidgetsTimePlus5m', icon: '➕', label: '+5 phút', seconds: 300 },
  { id: 'btnWidgetsTimeMinus1m', icon: '➖', label: '-1 phút', seconds: -60 },
] as const;

/** Turns the clock that runs on air. Whoever gave up waiting would press again, and turn it twice. */
async function adjustTimeGameManual(seconds: number, label: string): Promise<void> {
  const path = `${tenantPathPrefix()}/api/tiktok/time-game-manual-delta`;
  // The id is made from the current milliseconds at each call, so presses at different
  // milliseconds send different ids.
  const answer = serviceApi(path, { seconds, actionId: `desk-${Date.now()}` });
  // The catch sits inside `forAccount`, so a failed request arrives as an ordinary unsuccessful
  // reply and the click handler's promise isn't rejected by it. Its empty error makes the `||`
  // below fall back to the general text.
  const reply = await forAccount(answer.catch(() => ({ success: false, error: '' })));
  // Three outcomes: success, a reply that says no, and no reply at all from `forAccount`. The last
  // one shows no notice.
  if (reply?.success) showNotice(`⏱️ Đã điều chỉnh bộ đếm giờ: ${label}.`, 'success');
  else if (reply) showNotice(reply.error || 'Không điều chỉnh được thời gian.', 'error');
}

/**
 * With a `pagePath` the drawer opens this page directly and sends it no navigation message.
 */
const openJar = () =>
  openFeatureDrawer({
    widgetId: 'gift-jar',
    title: '🏺 Bảng điều khiển Hũ quà chuyên sâu',
    pagePath: '/admin/huqua/',
  });

const openClockRules = () =>
  openFeatureDrawer({
    widgetId: 'time-game',
    title: '⏱️ Luật quà tặng & Đếm giờ (Time Game)',
    pagePath: '/admin/timegame/setting/',
  });

/**
 * Used as the heading's tooltip; `\n` puts the short title on a line of its own.
 */
const JAR_HINT =
  'Tương tác trực tiếp\nThao tác tức thì với Hũ quà trên màn hình phát sóng mà không cần mở toàn bộ trang quản trị.';
const CLOCK_HINT =
  'Thao tác nhanh\nCộng / trừ nhanh thời gian đếm ngược trên màn hình hoặc mở bảng cấu hình luật quà tặng cộng giờ.';

/** What acts on air at once, and saves nothing. */
export function QuickControls() {
  return (
    <Card class={styles.controls}>
      <section>
        <h2 title={JAR_HINT}>
          <SettingLabel text="🏺 Điều khiển nhanh Hũ quà (Gift Jar)" />
        </h2>
        <div class={styles.jar}>
          {JAR_COMMANDS.map(({ id, label, command, done }) => (
            <Button key={id} id={id} onClick={() => sendJarCommand(command, `🏺 ${done}`)}>
              {label}
            </Button>
          ))}
        </div>
        <Button id="btnWidgetsJarOpenPanel" look="quiet" onClick={openJar}>
          🎛️ Mở bảng Hũ quà
        </Button>
      </section>
      <section>
        <h2 title={CLOCK_HINT}>
          <SettingLabel text="⏱️ Điều khiển nhanh Trò chơi Đếm giờ (Subathon)" />
        </h2>
        <div class={styles.clock}>
          {CLOCK_STEPS.map(({ id, icon, label, seconds }) => (
            <Button key={id} id={id} onClick={() => adjustTimeGameManual(seconds, label)}>
              {icon} {label}
            </Button>
          ))}
        </div>
        <Button id="btnWidgetsTimeOpenRules" look="quiet" onClick={openClockRules}>
          ⚙️ Cài đặt luật giờ
        </Button>
      </section>
    </Card>
  );
}
