/*
 * Checks the channel field, the capture commands and the regular look against a fake host. Each
 * test sets the desk with know, starts a command without awaiting it, answers the requests in the
 * order they come, and only then awaits the command. The order matters: a command that refreshes
 * the state stays open until that request has ended too.
 */
import { render } from 'preact';
import { act } from 'preact/test-utils';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createFakeHost } from '../../../standins/desk/fakeHost.ts';
import { sampleLiveSnapshot } from '../../../standins/samples/sampleSnapshot.ts';
import { desk } from '../../interface/ui/desk.ts';
import { notices } from '../../interface/ui/notices.ts';
import { questions } from '../../interface/ui/questions.ts';
import { changeAccount } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import type { LiveConnectorSnapshot } from '../connector.ts';
import { ConnectStep } from './ConnectStep.tsx';
import { saveChannel, sendTestEvent, startCapture, startLive, stopCapture } from './capture.ts';
import { followCapture } from './followCapture.ts';

const CHANNEL = '/local/action';
const CAPTURE = '/local/live-connector';

let host: ReturnType<typeof createFakeHost>;

/**
 * Sets the desk as if the service had just told this name. The capture fields are spread last, so
 * they win over the sample's.
 */
function know(tiktok_username: string, capture: Partial<LiveConnectorSnapshot> = {}) {
  const liveConnector = sampleLiveSnapshot({ tiktokUsername: tiktok_username, ...capture });
  desk.set({ loggedIn: true, connection: { tiktok_username }, liveConnector });
}

beforeEach(() => {
  host = createFakeHost();
  // Starts each test under a new account, so an answer still owed to an earlier test is dropped by
  // forAccount.
  changeAccount();
  notices.set({ error: '', notice: '' });
});

// Runs after a failed test too, so a faked interval does not reach the next one.
afterEach(() => {
  vi.useRealTimers();
});

test('the name that the service tells late does not touch what is being typed', () => {
  const place = document.createElement('div');
  know('');
  act(() => render(<ConnectStep />, place));
  const field = place.querySelector('input');
  const type = (text: string) =>
    act(() => {
      if (field) field.value = text;
      field?.dispatchEvent(new Event('input', { bubbles: true }));
    });
  // The first button in the form tells whether saving or deleting is offered.
  const offered = () => place.querySelector('form button')?.id;

  act(() => know('lan.live'));
  expect([field?.value, offered()]).toEqual(['lan.live', 'btnDeleteTiktokChannel']);
  // Spaces and capitals do not make another name, so deleting stays on offer.
  type(' @LAN.live');
  expect(offered()).toBe('btnDeleteTiktokChannel');
  type('minh');
  act(() => know('lan.tv'));
  expect([field?.value, offered()]).toEqual(['minh', 'btnSaveTiktokChannel']);
  // Clearing the field counts as typing: it is not refilled with lan.tv, and since an empty field
  // names no other channel, deleting is offered.
  type('');
  act(() => know('lan.tv', { message: 'Vẫn thế' }));
  expect([field?.value, offered()]).toEqual(['', 'btnDeleteTiktokChannel']);
  act(() => render(null, place));
});

test('a start that fails says why, unless the user has stopped it', async () => {
  know('lan');
  const failed = startCapture('lan');
  (await host.asked(CAPTURE)).answer({ success: false, error: 'Hết lượt' }, 400);
  // The start refreshes the state after its notice, so this request must end before the start can
  // settle.
  (await host.asked('/local/state')).fail();
  await failed;
  expect(notices.get().error).toBe('Hết lượt');

  notices.set({ error: '' });
  const stopped = startCapture('lan');
  const start = await host.asked(CAPTURE);
  // Resets the awaited start at once, before the start is answered. The late failure then finds
  // its number gone and returns without a notice or a refresh; the one state request below belongs
  // to the stop.
  const stop = stopCapture();
  start.answer({ success: false, error: 'Kết nối đã dừng' }, 400);
  await stopped;
  (await host.asked(CAPTURE)).answer({ success: true });
  (await host.asked('/local/state')).fail();
  await stop;
  expect(notices.get().error).toBe('');
});

test('a room that is captured is left only for a name that is meant and accepted', async () => {
  know('lan', { running: true, status: 'connected' });
  const answer = (agreed: boolean) => questions.get().asked?.onAnswer(agreed);
  const kept = startLive('minh');
  answer(false);
  await kept;
  // The refusal returns before any request is made, so the room is kept.
  expect(host.open()).toEqual([]);

  const refused = saveChannel('minh live');
  answer(true);
  const save = await host.asked(CHANNEL);
  // Even a faulty name is sent to be saved. The host's refusal ends it there: no start-live
  // follows, and the captured room is not lost.
  expect(save.body).toEqual({ action: 'connect', tiktokUsername: 'minh live' });
  save.answer({ success: false, error: 'Tên không hợp lệ' }, 400);
  (await host.asked('/local/state')).fail();
  await refused;
  expect([notices.get().error, host.open()]).toEqual(['Tên không hợp lệ', []]);

  // Not awaited, since the start is left open at the end. The address is cut down to minh, and
  // start-live goes out only after the save and its state refresh are through.
  startLive('https://www.tiktok.com/@minh');
  answer(true);
  (await host.asked(CHANNEL)).answer({ success: true });
  (await host.asked('/local/state')).fail();
  expect((await host.asked(CHANNEL)).body).toEqual({
    action: 'start-live',
    tiktokUsername: 'minh',
  });
});

test('only a test event that arrived counts as one', async () => {
  know('lan');
  const refused = sendTestEvent('gift');
  (await host.asked(CAPTURE)).answer({ success: false, error: 'Không gửi được' }, 400);
  await refused;
  // The refusal comes first because sendTestEvent only sets the flag and does not clear it.
  expect([view.get().testedEventOnce, notices.get()]).toMatchObject([
    false,
    { notice: '', error: 'Không gửi được' },
  ]);

  const sent = sendTestEvent('gift');
  (await host.asked(CAPTURE)).answer({ success: true });
  await sent;
  expect([view.get().testedEventOnce, notices.get().error]).toEqual([true, '']);
});

test('a look at the capture changes nothing that came in meanwhile', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  know('lan');
  const end = followCapture();
  vi.advanceTimersByTime(1_000);
  const look = await host.asked(CAPTURE);
  // Puts another snapshot on the desk while the look is open. The look compares by identity and
  // throws its older answer away.
  know('lan', { running: true, message: 'Mới' });
  look.answer({ success: true, connector: sampleLiveSnapshot({ message: 'Cũ' }) });
  // The first look needs a few turns to finish, and ticks until then are skipped. Each try moves
  // the clock one more second, until exactly one new look is open.
  await vi.waitFor(async () => {
    vi.advanceTimersByTime(1_000);
    expect(host.open()).toEqual([CAPTURE]);
  });
  expect(desk.get().liveConnector?.message).toBe('Mới');

  // The next one counts. It tells that the capture is over, so the channel is read too.
  (await host.asked(CAPTURE)).answer({ success: true, connector: sampleLiveSnapshot() });
  await host.asked('/local/state');
  expect(desk.get().liveConnector?.running).toBe(false);
  end();
});
