import { copyLink } from './clipboard.ts';
import type { Command, Commands } from './command.ts';
import { desk } from './desk.ts';
import {
  closeDialog,
  openDialog,
  openFeatureDrawer,
  openNativeLayerModal,
  openQuickSwitch,
} from './dialogs.ts';
import { openControlPage, openRegisterPage } from './external.ts';
import { switchPage } from './navigation.ts';
import { showNotice } from './notices.ts';
import { select } from './stage.ts';
import { sendTestGift, testGift } from './testGift.ts';
import { type AdminDrawer, type PageId, type QuickSwitchView, view } from './view.ts';

/** The key that opened a tab closes it, too. */
function toggleQuickSwitch(tab: QuickSwitchView['tab']): void {
  const top = view.get().dialogs.at(-1);
  if (top?.kind === 'quick-switch' && top.tab === tab) closeDialog('quick-switch');
  else openQuickSwitch(tab);
}

async function copyOverlay(say: (text: string) => void): Promise<void> {
  const done = '📋 Đã sao chép liên kết màn hình hiển thị (Overlay) an toàn.';
  if (await copyLink(desk.get().links.overlay, done)) {
    say('📋 Đã sao chép link Overlay (#overlay_token)');
  }
}

/** What the desk can do on every page. Whoever offers one of these names it here, with a text of its own. */
export const deskCommands = {
  find: {
    keys: ['Ctrl+K'],
    run: () => toggleQuickSwitch('search'),
  },
  showMap: {
    keys: ['F1', 'Alt+/', 'Alt+?'],
    run: () => toggleQuickSwitch('shortcuts'),
  },
  copyOverlay: {
    keys: ['Alt+C'],
    cannot: () => !desk.get().links.overlay && 'Chưa có link Overlay (hãy đăng nhập trước)',
    run: copyOverlay,
  },
  openOverlay: {
    keys: ['Alt+O'],
    cannot: () => view.get().busy && 'Thao tác trước chưa xong, hãy chờ một chút',
    run(say) {
      say('📺 Đang mở cửa sổ xem trước Overlay...');
      openControlPage('overlay');
    },
  },
  setUpTikTokAi: {
    keys: ['Alt+A'],
    run(say) {
      closeDialog('quick-switch');
      openDialog({ kind: 'tiktok-ai' });
      say('🤖 Đã mở cài đặt Trợ lý TikTok AI');
    },
  },
  testGift: {
    keys: ['Alt+T'],
    cannot() {
      if (!desk.get().tenantSlug) return 'Hãy đăng nhập để bắn quà thử';
      return testGift.get().sending && 'Quà thử trước đang được gửi';
    },
    run(say) {
      showNotice('⏳ Đang gửi 5 Hoa hồng thử lên Overlay...');
      say('🎁 Đang bắn thử 5 Hoa hồng lên màn hình LIVE...');
      sendTestGift(5, '🎁 Đã bắn 5 Hoa hồng thử tới màn hình hiển thị Overlay!');
    },
  },
  contactSupport: { run: () => openDialog({ kind: 'contact' }) },
  listFeatures: { run: () => openDialog({ kind: 'catalog' }) },
  openGuide: { run: () => openDialog({ kind: 'onboarding' }) },
  signUp: { run: openRegisterPage },
} satisfies Commands;

/** The same command, from the quick switch: it closes first. */
export const fromQuickSwitch = (command: Command): Command => ({
  ...command,
  run(say) {
    closeDialog('quick-switch');
    command.run(say);
  },
});

/** Opens the live page on one of its steps. */
export const liveStep = (step: 1 | 2 | 3): Command => ({
  run() {
    switchPage('live');
    view.set({ liveStep: step });
  },
});

/** Shows the settings of a layer over a page; on the stage the layer is selected, too. */
export const settingsOf = (layerId: string, page: PageId = 'layout'): Command => ({
  run() {
    switchPage(page);
    if (page === 'layout') select(layerId);
    openNativeLayerModal(layerId);
  },
});

/** Opens the service's admin page at some settings. */
export const adminPage = (where: Partial<AdminDrawer>): Command => ({
  run: () => openFeatureDrawer(where),
});
