import { afterEach, expect, test, vi } from 'vitest';
import { startTestDesk } from '../../../standins/desk/testDesk.ts';
import { channelOf } from '../../../standins/service/routes/channel.ts';
import { type Stage, stageConnector } from '../../../standins/tiktok/stagedConnector.ts';
import { createServiceClient } from '../../account/host/serviceClient.ts';
import { createLive } from './live.ts';

const ends: (() => Promise<unknown>)[] = [];
afterEach(async () => {
  vi.useRealTimers();
  for (const end of ends.splice(0).reverse()) await end();
});

/** These routes alone, and a window of the desk that calls them. */
async function desk() {
  const stage = await stageConnector();
  const openWindow = vi.fn();
  const doubt = vi.fn();
  const service = createServiceClient();
  const live = createLive({
    connector: stage.connector,
    service,
    openWindow,
    doubt,
    overlayLink: ({ session }) => service.readOverlayUrl(session),
    refreshOverlayLink: () => undefined,
    clearNotice: () => undefined,
  });
  const { ask, stop } = await startTestDesk(() => live.routes, stage.account);
  ends.push(stage.end, stop);

  const post = async (path: 'action' | 'live-connector', body: unknown) => {
    const response = await ask(`/local/${path}`, { method: 'POST', body: JSON.stringify(body) });
    return { status: response.status, body: await response.json() };
  };
  return { ...stage, post, openWindow, doubt };
}

const channel = ({ service }: Pick<Stage, 'service'>) => channelOf(service.account('lan-live'));

test.each([
  ['live-connector', 'stop'],
  ['action', 'disconnect'],
  ['action', 'delete-channel'],
] as const)('%s "%s" ends a start that hangs, and not the next one', async (path, action) => {
  const { post, service, rooms, connector } = await desk();
  const hanging = service.trouble('POST /:slug/api/tiktok/start-live', { kind: 'hold', times: 1 });
  const start = { action: 'start', tiktokUsername: 'lan.live' };
  const first = post('live-connector', start);
  // The client library is loaded first.
  await vi.waitFor(() => expect(service.requests.at(-1)?.path).toContain('start-live'), 5_000);
  const stopped = post(path, { action });
  expect(await first).toMatchObject({
    status: 400,
    body: { success: false, error: 'Kết nối đã dừng hoặc tài khoản đã thay đổi.' },
  });
  expect(connector.snapshot().status).toBe('disconnected');

  const second = post('live-connector', start);
  hanging.end();
  expect(await stopped).toMatchObject({ status: 200, body: { success: true } });
  expect(await second).toMatchObject({ status: 200, body: { connector: { running: true } } });
  expect(rooms).toHaveLength(1);
  expect(channel({ service }).enabled).toBe(true);
});

test('while the service hangs, a stop is answered after three seconds, and nobody waits for a test event', async () => {
  const { post, service } = await desk();
  await post('live-connector', { action: 'start', tiktokUsername: 'lan.live' });
  const hold = (route: string) => service.trouble(`/:slug/api/tiktok/${route}`, { kind: 'hold' });
  hold('test-event');
  hold('disconnect');
  const tested = post('live-connector', { action: 'simulate' });

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const stopped = post('live-connector', { action: 'stop' });
  await vi.waitFor(() => expect(service.requests.at(-1)?.path).toContain('disconnect'));
  await vi.advanceTimersByTimeAsync(3_000);
  expect(await stopped).toMatchObject({ status: 200, body: { connector: { running: false } } });

  service.calm();
  expect(await tested).toMatchObject({ status: 200 });
});

test('a channel is saved, captured and deleted', async () => {
  const { post, service, connector, account } = await desk();
  await post('action', { action: 'connect', tiktokUsername: ' @lan.live ' });
  expect(channel({ service }).tiktok_username).toBe('lan.live');

  const started = await post('action', { action: 'start-live' });
  expect(started).toMatchObject({
    status: 200,
    body: { directMode: true, fallbackToVps: false, connector: { running: true } },
  });
  const deleted = await post('action', { action: 'delete-channel' });
  expect(deleted.body).toMatchObject({ deleted: true, connector: { tiktokUsername: '' } });
  expect(channel({ service }).tiktok_username).toBe('');
  expect([connector.snapshot().running, account.session?.tiktokUsername]).toEqual([false, '']);
});

test.each([
  [
    'action',
    { action: 'connect', tiktokUsername: 'lan live' },
    400,
    'Tên người dùng TikTok không hợp lệ',
  ],
  [
    'action',
    { action: 'connect', tiktokUsername: 'l'.repeat(65) },
    400,
    'Tên người dùng TikTok không hợp lệ',
  ],
  ['action', { action: 'open', target: 'constructor' }, 400, 'Link không hợp lệ'],
  ['action', { action: 'dance' }, 400, 'Thao tác không hợp lệ'],
  ['live-connector', { action: 'dance' }, 400, 'Thao tác kết nối trực tiếp không hợp lệ'],
] as const)('%s refuses %o', async (path, body, status, error) => {
  const { post, service } = await desk();
  service.forget();
  expect(await post(path, body)).toEqual({ status, body: { success: false, error } });
  expect(service.requests).toEqual([]);
});

test('without an account the capture can be stopped, and nothing else of the room be done', async () => {
  const { post, account } = await desk();
  account.session = null;
  expect((await post('action', { action: 'connect' })).status).toBe(401);
  expect((await post('live-connector', { action: 'start' })).status).toBe(401);
  expect((await post('live-connector', { action: 'stop' })).status).toBe(200);
});

test('a refused session ends with its reason; a service out of reach is no refusal', async () => {
  const { post, service, doubt } = await desk();
  service.trouble('/:slug/api/tiktok/disconnect', { kind: 'drop', times: 1 });
  const unreachable = await post('action', { action: 'disconnect' });
  expect(unreachable).toMatchObject({
    status: 502,
    body: { error: 'Không kết nối được Quorvela' },
  });
  expect(doubt).not.toHaveBeenCalled();

  service.trouble('/:slug/api/tiktok/disconnect', { kind: 'refuse', status: 401 });
  const refused = await post('action', { action: 'disconnect' });
  expect(refused).toMatchObject({ status: 400, body: { error: 'Phiên hết hạn. Đăng nhập lại.' } });
  expect(doubt).toHaveBeenCalledOnce();
});

test('the streamer chooses how the room is captured, and the service hears of it', async () => {
  const { post, service, connector, account } = await desk();
  connector.setUsername('lan.live');
  const answer = await post('live-connector', { action: 'set-mode' });
  expect(answer.body).toMatchObject({ success: true, mode: 'vps' });
  expect(account.session).toMatchObject({ liveMode: 'vps', liveModeManual: true });
  await vi.waitFor(() =>
    expect(service.requests.at(-1)?.body).toMatchObject({
      tiktokUsername: 'lan.live',
      disableVpsAutoConnect: false,
    }),
  );
});

test('the overlay opens with its key', async () => {
  const { post, openWindow, service } = await desk();
  await post('action', { action: 'open', target: 'overlay' });
  const link = `${service.url}/lan-live/overlay/#overlay_token=overlay%2Blan-live%2Fkey`;
  expect(openWindow).toHaveBeenCalledWith(link);
});
