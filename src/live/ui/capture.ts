/** What the streamer does with the channel and its capture. Every failure is told; a success shows by itself. */
import type { LiveMode } from '../../account/session.ts';
import { desk, savedChannel } from '../../interface/ui/desk.ts';
import { notices, showNotice } from '../../interface/ui/notices.ts';
import { userAgrees } from '../../interface/ui/questions.ts';
import { refreshAppState } from '../../interface/ui/refresh.ts';
import { localApi, type Reply } from '../../interface/ui/request.ts';
import { createSlice, forAccount } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { CAPTURE, CHANNEL, TEST_EVENT } from '../calls.ts';
import { holdsRoom } from '../captureState.ts';
import type { LiveConnectorSnapshot } from '../connector.ts';
import type { LiveEventType } from '../event.ts';
import { cleanUsername, isSameUser, normalizeLiveUsername } from '../username.ts';

/** Some answers show the capture as it then is. */
type Answer = Promise<Reply<{ readonly connector?: LiveConnectorSnapshot }>>;

/** The start that the user waits for, by its number; 0 without one. It can take minutes, and a stop ends it. */
const awaited = createSlice({ start: 0 });

/** People also paste the address of their page. */
const nameIn = (typed: string) => normalizeLiveUsername(typed) || cleanUsername(typed);

/** Whether the field names another channel than the saved one. An empty field names none. */
export function namesAnother(typed: string): boolean {
  return nameIn(typed) !== '' && !isSameUser(nameIn(typed), savedChannel());
}

/** There is something to stop: a capture, a start, a wait for the room, or the relay. */
export function isEngaged(): boolean {
  const { liveConnector } = desk.get();
  return (liveConnector !== null && holdsRoom(liveConnector)) || awaited.get().start > 0;
}

/** Whatever isn't a stop has to wait. */
export function isBusy(): boolean {
  return view.get().busy || awaited.get().start > 0;
}

/** The room that the field names is not captured already. */
export function canStart(typed: string): boolean {
  return !isBusy() && (!desk.get().liveConnector?.running || namesAnother(typed));
}

/** Waits for the host, and shows the capture as it then is. Gives nothing when the account has changed. */
async function follow(asked: Answer): Promise<Awaited<Answer> | undefined> {
  notices.set({ error: '' });
  const reply = await forAccount(
    asked.catch((): Awaited<Answer> => ({ success: false, error: '' })),
  );
  if (reply?.connector) desk.set({ liveConnector: reply.connector });
  return reply;
}

/** Answers whether the host did it. If not, it has said why. */
async function command(asked: Answer, failure: string): Promise<boolean> {
  const reply = await follow(asked);
  if (reply && !reply.success) showNotice(reply.error || failure, 'error');
  return reply?.success ?? false;
}

async function changeChannel(asked: Answer, failure: string): Promise<boolean> {
  view.set({ busy: true });
  const done = await command(asked, failure);
  await refreshAppState();
  view.set({ busy: false });
  return done;
}

let starts = 0;

async function begin(asked: Answer, failure: string): Promise<void> {
  starts += 1;
  const mine = starts;
  awaited.set({ start: mine });
  const reply = await follow(asked);
  // Stopped meanwhile, or another account: how it ended is no news.
  if (awaited.get().start !== mine) return;

  awaited.set({ start: 0 });
  if (!reply?.success) showNotice(reply?.error || failure, 'error', 'capture');
  await refreshAppState();
}

const beginLive = (typed: string) =>
  begin(
    localApi(CHANNEL, { action: 'start-live', tiktokUsername: nameIn(typed) }),
    'Không thực hiện được',
  );

const movesRoom = (typed: string) => isEngaged() && namesAnother(typed);

/** Saves the channel. What is captured follows it, or the desk would name one streamer and receive another. */
export async function saveChannel(typed: string): Promise<void> {
  const moves = movesRoom(typed);
  const question = {
    text: `Đang nhận sự kiện của @${savedChannel()}. Chuyển sang @${nameIn(typed)}?`,
    yes: `Chuyển sang @${nameIn(typed)}`,
  };
  if (moves && !(await userAgrees(question))) return;

  const asked = localApi(CHANNEL, { action: 'connect', tiktokUsername: nameIn(typed) });
  const saved = await changeChannel(asked, 'Không lưu được tài khoản TikTok');
  if (saved && moves) await beginLive(typed);
}

/** A name with a fault must not cost the room that is captured: a new one is saved first. */
export async function startLive(typed: string): Promise<void> {
  await (movesRoom(typed) ? saveChannel(typed) : beginLive(typed));
}

export async function startCapture(typed: string): Promise<void> {
  if (movesRoom(typed)) await saveChannel(typed);
  else {
    const asked = localApi(CAPTURE, { action: 'start', tiktokUsername: nameIn(typed) });
    await begin(asked, 'Không bật được kết nối trực tiếp');
  }
}

const DISCONNECT = {
  text: 'Ngắt kết nối TikTok hiện tại?',
  yes: 'Ngắt kết nối',
  danger: true,
};

/** Answers whether the channel is gone. */
export async function deleteChannel(): Promise<boolean> {
  if (isEngaged() && !(await userAgrees(DISCONNECT))) return false;
  awaited.set({ start: 0 });
  const asked = localApi(CHANNEL, { action: 'delete-channel' });
  const deleted = await changeChannel(asked, 'Không xóa được kênh TikTok');
  if (deleted) showNotice('🗑️ Đã xóa kênh TikTok đã lưu.', 'success');
  return deleted;
}

export async function disconnect(): Promise<void> {
  if (!(await userAgrees(DISCONNECT))) return;
  awaited.set({ start: 0 });
  await changeChannel(localApi(CHANNEL, { action: 'disconnect' }), 'Không thực hiện được');
}

export async function stopCapture(): Promise<void> {
  awaited.set({ start: 0 });
  await command(localApi(CAPTURE, { action: 'stop' }), 'Không dừng được phiên trực tiếp');
  await refreshAppState();
}

const MODE_TEXTS: Readonly<Record<LiveMode, string>> = {
  app_direct:
    '⚡ Đã chọn Kết nối bằng máy này — chỉ kết nối từ máy này, hệ thống sẽ không tự động kết nối VPS.',
  vps: '🛡️ Đã chọn Qua máy chủ VPS (dự phòng) — App vẫn kết nối bằng máy này trước, chỉ khi gặp lỗi mới tự động chuyển qua VPS.',
};

export async function setCaptureMode(mode: LiveMode): Promise<void> {
  const failure = 'Không đổi được phương thức nhận sự kiện';
  const asked = localApi(CAPTURE, { action: 'set-mode', mode });
  if (await command(asked, failure)) showNotice(MODE_TEXTS[mode]);
}

export async function sendTestEvent(eventType: LiveEventType): Promise<void> {
  const asked = localApi(TEST_EVENT, { action: 'simulate', eventType });
  if (!(await command(asked, 'Không gửi được sự kiện thử'))) return;
  view.set({ testedEventOnce: true });
  showNotice(`⚡ Đã bắn sự kiện thử (${eventType}) thành công!`, 'success');
}
