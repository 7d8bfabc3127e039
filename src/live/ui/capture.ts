/** What the streamer does with the channel and its capture. Every failure is told; a success shows by itself. */
import type { LiveMode } from '../../account/session.ts';
import { desk } from '../../interface/ui/desk.ts';
import { notices, showNotice } from '../../interface/ui/notices.ts';
import { userAgrees } from '../../interface/ui/questions.ts';
import { refreshAppState } from '../../interface/ui/refresh.ts';
import { type LocalReply, localApi } from '../../interface/ui/request.ts';
import { createSlice, forAccount } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { holdsRoom } from '../captureState.ts';
import type { LiveConnectorSnapshot } from '../connector.ts';
import type { LiveEventType } from '../event.ts';
import { cleanUsername, isSameUser, normalizeLiveUsername } from '../username.ts';

const CHANNEL = '/local/action';
const CAPTURE = '/local/live-connector';

interface Answer {
  readonly connector?: LiveConnectorSnapshot;
}

/** The start that the user waits for, by its number; 0 without one. It can take minutes, and a stop ends it. */
const awaited = createSlice({ start: 0 });

/** The TikTok account that the desk captures, without "@". */
export function savedChannel(): string {
  const { connection, liveConnector } = desk.get();
  return cleanUsername(connection?.tiktok_username || liveConnector?.tiktokUsername || '');
}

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

/** The name that is captured, while TikTok knows nobody of it. */
export function unknownUser(): string {
  const { liveConnector } = desk.get();
  return liveConnector?.userUnknown ? liveConnector.username : '';
}

/** Whatever isn't a stop has to wait. */
export function isBusy(): boolean {
  return view.get().busy || awaited.get().start > 0;
}

/** The room that the field names is not captured already. */
export function canStart(typed: string): boolean {
  return !isBusy() && (!desk.get().liveConnector?.running || namesAnother(typed));
}

/** Asks the host, and shows the capture as it then is. Gives nothing when the account has changed. */
async function ask(path: string, body: object): Promise<LocalReply<Answer> | undefined> {
  notices.set({ error: '' });
  const noAnswer = (): LocalReply<Answer> => ({ success: false, error: '' });
  const reply = await forAccount(localApi<Answer>(path, body).catch(noAnswer));
  if (reply?.connector) desk.set({ liveConnector: reply.connector });
  return reply;
}

/** Answers whether the host did it. If not, it has said why. */
async function command(path: string, body: object, failure: string): Promise<boolean> {
  const reply = await ask(path, body);
  if (reply && !reply.success) showNotice(reply.error || failure, 'error');
  return reply?.success ?? false;
}

async function changeChannel(body: object, failure: string): Promise<boolean> {
  view.set({ busy: true });
  const done = await command(CHANNEL, body, failure);
  await refreshAppState();
  view.set({ busy: false });
  return done;
}

let starts = 0;

async function begin(path: string, action: string, typed: string, failure: string): Promise<void> {
  starts += 1;
  const mine = starts;
  awaited.set({ start: mine });
  const reply = await ask(path, { action, tiktokUsername: nameIn(typed) });
  // Stopped meanwhile, or another account: how it ended is no news.
  if (awaited.get().start !== mine) return;

  awaited.set({ start: 0 });
  if (!reply?.success) showNotice(reply?.error || failure, 'error');
  await refreshAppState();
}

const beginLive = (typed: string) => begin(CHANNEL, 'start-live', typed, 'Không thực hiện được');

const movesRoom = (typed: string) => isEngaged() && namesAnother(typed);

/** Saves the channel. What is captured follows it, or the desk would name one streamer and receive another. */
export async function saveChannel(typed: string): Promise<void> {
  const moves = movesRoom(typed);
  const question = {
    text: `Đang nhận sự kiện của @${savedChannel()}. Chuyển sang @${nameIn(typed)}?`,
    yes: `Chuyển sang @${nameIn(typed)}`,
  };
  if (moves && !(await userAgrees(question))) return;

  const body = { action: 'connect', tiktokUsername: nameIn(typed) };
  const saved = await changeChannel(body, 'Không lưu được tài khoản TikTok');
  if (saved && moves) await beginLive(typed);
}

/** A name with a fault must not cost the room that is captured: a new one is saved first. */
export async function startLive(typed: string): Promise<void> {
  await (movesRoom(typed) ? saveChannel(typed) : beginLive(typed));
}

export async function startCapture(typed: string): Promise<void> {
  if (movesRoom(typed)) await saveChannel(typed);
  else await begin(CAPTURE, 'start', typed, 'Không bật được kết nối trực tiếp');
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
  const deleted = await changeChannel({ action: 'delete-channel' }, 'Không xóa được kênh TikTok');
  if (deleted) showNotice('🗑️ Đã xóa kênh TikTok đã lưu.', 'success');
  return deleted;
}

export async function disconnect(): Promise<void> {
  if (!(await userAgrees(DISCONNECT))) return;
  awaited.set({ start: 0 });
  await changeChannel({ action: 'disconnect' }, 'Không thực hiện được');
}

export async function stopCapture(): Promise<void> {
  awaited.set({ start: 0 });
  await command(CAPTURE, { action: 'stop' }, 'Không dừng được phiên trực tiếp');
  await refreshAppState();
}

const MODE_TEXTS: Readonly<Record<LiveMode, string>> = {
  app_direct:
    '⚡ Đã chọn Kết nối bằng máy này — chỉ kết nối từ máy này, hệ thống sẽ không tự động kết nối VPS.',
  vps: '🛡️ Đã chọn Qua máy chủ VPS (dự phòng) — App vẫn kết nối bằng máy này trước, chỉ khi gặp lỗi mới tự động chuyển qua VPS.',
};

export async function setCaptureMode(mode: LiveMode): Promise<void> {
  const failure = 'Không đổi được phương thức nhận sự kiện';
  if (await command(CAPTURE, { action: 'set-mode', mode }, failure)) showNotice(MODE_TEXTS[mode]);
}

export async function sendTestEvent(eventType: LiveEventType): Promise<void> {
  const body = { action: 'simulate', eventType };
  if (!(await command(CAPTURE, body, 'Không gửi được sự kiện thử'))) return;
  view.set({ testedEventOnce: true });
  showNotice(`⚡ Đã bắn sự kiện thử (${eventType}) thành công!`, 'success');
}
