/*
 * Defines the steps of the readiness list: how each is judged, what it is called, and which
 * command helps with it. The answers are worked out from the stores at each call and not kept, so
 * a caller has to ask again after a change. The order of the array matters, because the card takes
 * the first step that answers false as the next one.
 */
import { type Command, runCommand } from '../../interface/ui/command.ts';
import { desk, savedChannel, unknownUser } from '../../interface/ui/desk.ts';
import { deskCommands, liveStep } from '../../interface/ui/deskCommands.ts';
import { showNotice } from '../../interface/ui/notices.ts';
import { overlaySize } from '../../interface/ui/OverlayLinkButton.tsx';
import { refreshAppState } from '../../interface/ui/refresh.ts';
import { localApi } from '../../interface/ui/request.ts';
import { forAccount } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { CHANNEL } from '../../live/calls.ts';
import { studio } from './studio.ts';

export interface ReadinessItem {
  readonly id: string;
  /** Not said while nobody has looked yet. */
  isDone(): boolean | undefined;
  /**
   * The caller passes its own answer in, so that text and mark agree. An undefined answer arrives
   * here as false.
   */
  label(isDone: boolean): string;
  /** Leads to where it is done. */
  readonly action?: { readonly command: Command; label(): string };
}

/** Without its key the link shows nothing to anybody. */
const hasOverlayKey = () => desk.get().links.overlay.includes('#');

/** Copies the overlay's link. Where it is missing, the host reads it first. */
const takeOverlayLink: Command = {
  async run() {
    // A failed refresh is turned into undefined by the catch, so the state is read again in that
    // case too.
    if (!hasOverlayKey()) {
      await forAccount(localApi(CHANNEL, { action: 'refresh' }).catch(() => undefined));
      await refreshAppState();
    }
    // Asked a second time, since neither call above tells whether the link has its key by now.
    if (hasOverlayKey()) runCommand(deskCommands.copyOverlay);
    else showNotice('Chưa lấy được link Overlay. Hãy thử lại sau giây lát.', 'error');
  },
};

/** What makes the desk ready to go on air, in the order in which a newcomer does it. */
export const READINESS: readonly ReadinessItem[] = [
  {
    id: 'login',
    isDone: () => desk.get().loggedIn,
    label: () => 'Đã đăng nhập tài khoản bảo mật DPAPI',
  },
  {
    id: 'tiktok',
    // A saved name alone is not enough: while unknownUser() holds, the step stays open.
    isDone: () => savedChannel() !== '' && !unknownUser(),
    label: (isDone) =>
      isDone ? `Đã gắn kênh TikTok (@${savedChannel()})` : 'Kết nối tài khoản TikTok nhận sự kiện',
    action: { command: liveStep(1), label: () => 'Mở Mục 2 (Alt+2)' },
  },
  {
    id: 'overlay',
    isDone: hasOverlayKey,
    label: (isDone) =>
      isDone ? 'Overlay đã có link bảo vệ (#overlay_token)' : 'Lấy đường dẫn Overlay có mã bảo vệ',
    action: { command: takeOverlayLink, label: () => 'Sao chép (Alt+C)' },
  },
  {
    id: 'studio1080',
    isDone() {
      const { seen } = studio.get();
      // 'never' gives undefined, so the step is not urged before the first read. 'failed' gives
      // false, as does a read with no ready source; 2 ready of 3 gives true.
      return seen === 'never' ? undefined : seen !== 'failed' && seen.ready > 0;
    },
    label(isDone) {
      const { seen } = studio.get();
      // The type check is what lets the compiler see ready and size on the object.
      return isDone && typeof seen === 'object'
        ? `Đã có ${seen.ready} nguồn chuẩn ${seen.size} trong LIVE Studio`
        : `Đưa Overlay vào TikTok LIVE Studio chuẩn ${overlaySize()}`;
    },
    action: { command: liveStep(2), label: () => `Chuẩn hóa ${overlaySize()}` },
  },
  {
    id: 'test_event',
    isDone() {
      // Without connector stats both counts are 0, and only the remembered test can complete the
      // step. A single gift or pushed event completes it as well.
      const { pushed = 0, gifts = 0 } = desk.get().liveConnector?.stats ?? {};
      return view.get().testedEventOnce || pushed > 0 || gifts > 0;
    },
    label: (isDone) =>
      isDone
        ? 'Đã bắn thử sự kiện kiểm tra thành công'
        : 'Bắn thử 1 sự kiện quà tặng để kiểm tra hình ảnh & âm thanh',
    action: { command: deskCommands.testGift, label: () => 'Thử quà (Alt+T)' },
  },
];
