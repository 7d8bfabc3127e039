import type { Fields } from '../../lib/read.ts';
import { CAPTURE } from '../../live/calls.ts';
import { copyToClipboard } from './clipboard.ts';
import { desk, tenantPathPrefix } from './desk.ts';
import { closeQuickSwitch, openContactDialog, openTikTokAiModal } from './dialogs.ts';
import { openControlPage } from './external.ts';
import { showNotice, showShortcutToast } from './notices.ts';
import { localApi, serviceApi } from './request.ts';
import { forAccount } from './store.ts';
import { view } from './view.ts';

const ROSE = { giftId: '5655', giftName: 'Rose', giftValue: 1 };

/** Whoever tries something out looks at the overlay now: what comes later would only confuse. */
const TEST_LIMIT_MS = 8_000;

/** Lets the gift jar on the overlays do something, and answers whether it heard. */
export async function sendJarCommand(command: Fields, success: string): Promise<boolean> {
  const path = `${tenantPathPrefix()}/api/tiktok/gift-jar-command`;
  const answer = serviceApi(path, command, AbortSignal.timeout(TEST_LIMIT_MS));
  const reply = await forAccount(answer.catch(() => ({ success: false })));
  if (!reply) return false;
  if (!reply.success) {
    showNotice('Không gửi được sự kiện thử.', 'error');
    return false;
  }
  view.set({ testedEventOnce: true });
  showNotice(success, 'success');
  return true;
}

/** Sends test roses to the gift jar, and the same ones as an event of the room to everything else. */
export async function sendTestGift(giftCount: number, success: string): Promise<void> {
  const roses = { ...ROSE, giftCount };
  if (!(await sendJarCommand({ action: 'test', ...roses }, success))) return;
  // The jar has them already; the other overlays and the desk's own feed are a bonus.
  const simulated = { action: 'simulate', eventType: 'gift', payload: roses } as const;
  localApi(CAPTURE, simulated).catch(() => undefined);
}

async function copyOverlay(say: (text: string) => void): Promise<void> {
  const link = desk.get().links.overlay;
  if (!link) {
    say('⚠️ Chưa có link Overlay (hãy đăng nhập trước)');
  } else if (await copyToClipboard(link)) {
    showNotice('📋 Đã sao chép liên kết màn hình hiển thị (Overlay) an toàn.', 'success');
    say('📋 Đã sao chép link Overlay (#overlay_token)');
  } else {
    // It can be copied by hand.
    showNotice(link, 'warning');
  }
}

const ACTIONS = {
  'copy-overlay': copyOverlay,
  'open-overlay': (say: (text: string) => void) => {
    say('📺 Đang mở cửa sổ xem trước Overlay...');
    openControlPage('overlay');
  },
  'open-tiktok-ai': (say: (text: string) => void) => {
    closeQuickSwitch();
    openTikTokAiModal();
    say('🤖 Đã mở cài đặt Trợ lý TikTok AI');
  },
  'test-gift': async (say: (text: string) => void) => {
    if (!desk.get().tenantSlug) return;
    showNotice('⏳ Đang gửi 5 Hoa hồng thử lên Overlay...');
    say('🎁 Đang bắn thử 5 Hoa hồng lên màn hình LIVE...');
    await sendTestGift(5, '🎁 Đã bắn 5 Hoa hồng thử tới màn hình hiển thị Overlay!');
  },
  'open-contact': (say: (text: string) => void) => {
    closeQuickSwitch();
    openContactDialog();
    say('💬 Đã mở hộp thoại Liên hệ & Hỗ trợ');
  },
};

export type QuickActionId = keyof typeof ACTIONS;

/** Does what several places of the desk offer. The toast names the shortcut that was pressed. */
export function runQuickAction(id: QuickActionId, shortcut = ''): void {
  ACTIONS[id]((text) => showShortcutToast(shortcut ? `⌨️ ${shortcut} → ${text}` : text));
}
