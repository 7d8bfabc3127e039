import { afterEach, expect, test, vi } from 'vitest';
import { sampleEvent } from '../../../../standins/samples/sampleEvent.ts';
import { receivedEvents } from '../../../../standins/service/routes/live.ts';
import { type Stage, stageConnector } from '../../../../standins/tiktok/stagedConnector.ts';
import { captureState } from '../../captureState.ts';

let stage: Stage;
afterEach(() => stage.end());

/** The connector with the room of "lan.live" open. */
async function capturing(mode: 'app_direct' | 'vps' = 'app_direct') {
  stage = await stageConnector();
  const { connector } = stage;
  connector.setMode(mode);
  await connector.start({ tiktokUsername: '@lan.live' });
  const [room] = stage.rooms;
  if (!room) throw new Error('The room did not open');
  // The start only opens the room. That it is connected is reported separately, and by hand, so
  // that each test decides what the room says next.
  room.report({ status: 'connected' });
  return { ...stage, room };
}

const arrived = () => receivedEvents(stage.service.account('lan-live')).map(idOf);
/**
 * `Object` turns a missing payload into an empty object, so such an event yields undefined and
 * doesn't throw.
 */
const idOf = (event: { payload?: unknown }) => Object(event.payload).eventId;

/** The bodies with which the service was called on a route of the channel's room. */
const calls = (action: string) =>
  stage.service.requests
    .filter(({ path }) => path.endsWith(`/tiktok/${action}`))
    .map(({ body }) => body);

test('two clicks open one room, and its events reach everyone once and in order', async () => {
  stage = await stageConnector();
  const { connector, rooms, heard } = stage;
  const request = { tiktokUsername: 'lan.live' };
  // The second call comes while the first start is still on its way. Both are accepted, yet they
  // have to share one claim and one room.
  const results = await Promise.all([connector.start(request), connector.start(request)]);
  expect(results.map((result) => result.accepted)).toEqual([true, true]);
  expect(rooms).toHaveLength(1);
  expect(calls('local-connector/claim')).toHaveLength(1);

  rooms[0]?.report({ status: 'connected' });
  // With at most 100 events in a batch, 250 gifts need at least three, so the order has to hold
  // across batches too. At 5 coins each they make the 1250 on the leaderboard.
  const events = Array.from({ length: 250 }, () => sampleEvent('gift', { giftValue: 5 }));
  for (const event of events) rooms[0]?.say(event);
  // After a drop, TikTok repeats the latest messages.
  for (const event of events.slice(-20)) rooms[0]?.say(event);

  await vi.waitFor(() => expect(arrived()).toEqual(events.map(idOf)), 3_000);
  expect(heard).toEqual(events);
  await vi.waitFor(() => expect(connector.snapshot().stats.ingested).toBe(250));
  expect(connector.snapshot()).toMatchObject({
    running: true,
    status: 'connected',
    message: 'Đang lấy sự kiện Live trực tiếp trong App (@lan.live) — không dùng VPS.',
    stats: { gifts: 250, ingested: 250, pushed: 250 },
    leaderboards: { coins: [{ userId: '7001', coins: 1250 }] },
  });
});

test('events that the service could not take go again, and none twice', async () => {
  const { room, service, connector } = await capturing();
  service.trouble('POST /:slug/api/tiktok/local-connector/ingest', {
    kind: 'refuse',
    status: 500,
    error: 'Máy chủ đang bận',
    times: 2,
  });
  const events = Array.from({ length: 3 }, () => sampleEvent('comment', { text: 'Chào' }));
  for (const event of events) room.say(event);
  // Seeing the error first makes sure that a refusal has happened. Only then does the full list of
  // ids, each once and in order, show that the events were sent again.
  await vi.waitFor(() => expect(connector.snapshot().error).toBe('Máy chủ đang bận'));
  await vi.waitFor(() => expect(arrived()).toEqual(events.map(idOf)), 3_000);
  await vi.waitFor(() => expect(connector.snapshot().error).toBe(''));
});

test('a service that refuses events is told, and more than ten seconds of it are an alarm', async () => {
  const { room, service, connector } = await capturing();
  const state = () => captureState(connector.snapshot());
  await vi.waitFor(() => expect(state()).toEqual({ phase: 'receiving', onAir: 'on' }));
  service.trouble('POST /:slug/api/tiktok/local-connector/ingest', { kind: 'refuse', status: 500 });
  room.say(sampleEvent('gift'));
  await vi.waitFor(() => expect(state()).toEqual({ phase: 'undelivered', onAir: 'wait' }));
  // The alarm compares the clock with the moment when the room was last well, and needs more than
  // 10,000 ms between them. That moment is not after now, so 10,001 ms more is enough, without a
  // real wait.
  const later = performance.now() + 10_001;
  const clock = vi.spyOn(performance, 'now').mockReturnValue(later);
  expect(state().onAir).toBe('error');
  // The connector measures its own times by the same clock. Left standing still, it would spoil
  // what follows.
  clock.mockRestore();

  service.calm();
  room.say(sampleEvent('gift'));
  await vi.waitFor(() => expect(state().onAir).toBe('on'));
});

test('another streamer’s room starts with figures of its own', async () => {
  const { room, connector, rooms } = await capturing();
  room.say(sampleEvent('gift'));
  await connector.start({ tiktokUsername: 'minh.tv' });
  expect(connector.snapshot()).toMatchObject({ stats: { gifts: 0 }, recentEvents: [] });
  rooms[1]?.say(sampleEvent('gift'));

  // A stop alone doesn't clear the figures. The same streamer's room goes on with the gift counted
  // before, whereas the change from lan.live to minh.tv started from zero.
  connector.stop('manual_stop');
  await connector.start({ tiktokUsername: 'minh.tv' });
  expect(connector.snapshot().stats.gifts).toBe(1);
});

test('when the web takes the room, this machine stands back until the streamer starts again', async () => {
  const { service, connector, rooms, room } = await capturing();
  // With a 401 the room goes to the relay even in the mode app_direct, and the mode itself becomes
  // vps.
  service.trouble('POST /:slug/api/tiktok/local-connector/ingest', { kind: 'refuse', status: 401 });
  room.say(sampleEvent('gift'));
  await vi.waitFor(() => expect(connector.snapshot().vpsFallbackActive).toBe(true));
  expect(connector.snapshot()).toMatchObject({ mode: 'vps', running: false, sourceActive: 'vps' });
  expect(room.open).toBe(false);

  // Waiting for the room is what the desk could do by itself, and it must not win the room back
  // from the relay. Only the explicit start below does, and it opens a second room.
  await connector.waitForLiveThenStart();
  expect(connector.snapshot().waitingLive).toBe(false);
  service.calm();
  await connector.start();
  expect(connector.snapshot()).toMatchObject({ running: true, vpsFallbackActive: false });
  expect(rooms).toHaveLength(2);
});

test('after the service has ended the session, the room is waited for again', async () => {
  stage = await stageConnector({ liveCheckIntervalMs: 50 });
  const { connector, rooms, service } = stage;
  connector.setAutoResume(true);
  await connector.start({ tiktokUsername: 'lan.live' });
  // A 409 ends the session as a 401 does, but the desk doesn't hand the room over: it shows the
  // error and, with auto-resume on, goes back to waiting. One refusal is enough, as it closes the
  // capture.
  service.trouble('POST /:slug/api/tiktok/local-connector/ingest', {
    kind: 'refuse',
    status: 409,
    error: 'Phiên đã kết thúc',
    times: 1,
  });
  rooms[0]?.say(sampleEvent('gift'));
  await vi.waitFor(() => expect(connector.snapshot().error).toBe('Phiên đã kết thúc'));
  await vi.waitFor(() => expect(connector.snapshot().status).toBe('waiting_live'));
});

test('without quota the account signs, once a start, and the old connection has no say', async () => {
  const { connector, rooms, room, heard } = await capturing('vps');
  const rateLimit = 'TikTok đang giới hạn tốc độ kết nối (SignAPI/EulerStream quá tải)';
  room.report({ status: 'error', error: rateLimit });
  // There is no wait before this check: the change from the machine's own quota to the account's
  // signing shows as soon as the report returns. The new room follows later.
  expect(connector.snapshot()).toMatchObject({ signMode: 'system', status: 'connecting' });
  await vi.waitFor(() => expect(rooms).toHaveLength(2));
  expect(room.open).toBe(false);

  // The closed room can still call back. Its gift must reach no consumer, and its error must not
  // be taken for one of the new connection.
  room.say(sampleEvent('gift'));
  room.report({ status: 'error', error: 'late' });
  expect(heard).toEqual([]);
  expect(connector.snapshot()).toMatchObject({ running: true, error: '' });

  // The second failure is an ordinary one: here it hands the room over.
  rooms[1]?.report({ status: 'error', error: rateLimit });
  await vi.waitFor(() => expect(connector.snapshot().vpsFallbackActive).toBe(true));
  expect(rooms).toHaveLength(2);
});

// The last column tells whether the capture stays here. In the mode vps an ordinary failure hands
// the room over, but a streamer who isn't online gives the relay nothing to fetch, so the room
// stays. In app_direct the relay isn't turned to for a lost connection.
test.each([
  ['vps', 'Mất kết nối, đang thử lại', false],
  ['vps', "Tài khoản hiện chưa mở phiên Live (The requested user isn't online)", true],
  ['app_direct', 'Mất kết nối, đang thử lại', true],
] as const)('in mode %s, "%s" leaves the room here: %s', async (mode, error, stays) => {
  const { connector, room } = await capturing(mode);
  room.report({ status: 'error', error });
  expect(connector.snapshot().running).toBe(stays);
  if (stays) return;

  await vi.waitFor(() => expect(connector.snapshot().vpsFallbackActive).toBe(true));
  expect(calls('local-connector/release')).toMatchObject([{ handoverToVps: true }]);
  // The first call belongs to the start in `capturing`, the second asks the relay to take over.
  expect(calls('start-live')).toMatchObject([
    { localOnly: true },
    { localOnly: false, fallbackFromDesktop: true, tiktokUsername: 'lan.live' },
  ]);
});

test('a stop during the handover wins', async () => {
  const { connector, room, service } = await capturing('vps');
  const relay = service.trouble('POST /:slug/api/tiktok/start-live', { kind: 'hold' });
  room.report({ status: 'error', error: 'Mất kết nối, đang thử lại' });
  // The second call shows that the handover has got as far as the relay, whose answer is being
  // held. The stop therefore falls right in the middle of it.
  await vi.waitFor(() => expect(calls('start-live')).toHaveLength(2));
  connector.stop('manual_stop');
  relay.end();
  // Nothing is expected to happen, so there is nothing to wait for. The pause gives the late
  // answer time to switch the relay on, if it wrongly could.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(connector.snapshot()).toMatchObject({ status: 'disconnected', vpsFallbackActive: false });
});

// Only a manual stop in app_direct keeps the room for this machine. In the mode vps the relay
// takes over when the desk shuts down or signs out, but not when the streamer stops the capture.
test.each([
  ['app_direct', 'manual_stop', { keepLocalOnly: true, handoverToVps: false }],
  ['app_direct', 'logout', { keepLocalOnly: false, handoverToVps: false }],
  ['vps', 'manual_stop', { keepLocalOnly: false, handoverToVps: false }],
  ['vps', 'server_shutdown', { keepLocalOnly: false, handoverToVps: true }],
  ['vps', 'logout', { keepLocalOnly: false, handoverToVps: true }],
] as const)('in mode %s, %s releases the room with %o', async (mode, reason, release) => {
  const { connector, room } = await capturing(mode);
  connector.stop(reason);
  expect(room.open).toBe(false);
  // The release goes out in a turn of its own. An empty turn queued behind it ends later, so by
  // then the call has been recorded.
  await connector.inTurn(async () => undefined);
  expect(calls('local-connector/release')).toEqual([
    { ...release, preferLocal: release.keepLocalOnly, endSession: true },
  ]);
});

test('a room outlives its sign-in, and the next one to the same account finds it as it was', async () => {
  const { connector, account, rooms, room, signIn } = await capturing('vps');
  // Only the sign-in ends here. The connector still holds the account whose channel it is, which
  // is why the snapshot goes on naming its tenant.
  account.session = null;
  // Without an account the relay can't be asked.
  room.report({ status: 'error', error: 'Mất kết nối, đang thử lại' });
  expect(connector.snapshot()).toMatchObject({ running: true, tenantSlug: 'lan-live' });

  // The same account is no change of channel, so nothing is stopped or restored. Saving then
  // writes the mode and name of the running capture into the new session.
  await signIn('lan');
  expect(account.session).toMatchObject({ liveMode: 'vps', tiktokUsername: 'lan.live' });
  expect(connector.snapshot().running).toBe(true);
  expect(rooms).toHaveLength(1);
});

test('another account ends the capture and finds its own choice again', async () => {
  const { connector, room, signIn } = await capturing('vps');
  room.say(sampleEvent('gift'));
  await signIn('minh', { tiktokUsername: 'minh.live' });

  expect(connector.snapshot()).toMatchObject({
    running: false,
    mode: 'app_direct',
    tiktokUsername: 'minh.live',
    tenantSlug: 'minh-live',
    recentEvents: [],
    stats: { gifts: 0 },
  });
  expect(room.open).toBe(false);
  // Choices are remembered by account, so taking up the one of "minh" has not replaced the one of
  // "lan".
  await signIn('lan');
  expect(connector.snapshot()).toMatchObject({ mode: 'vps', tiktokUsername: 'lan.live' });
});

test('a start that was overtaken gives up its claim and opens nothing', async () => {
  stage = await stageConnector();
  const { connector, service, rooms } = stage;
  const claim = service.trouble('POST /:slug/api/tiktok/local-connector/claim', { kind: 'hold' });
  const started = connector.start({ tiktokUsername: 'lan.live' });
  await vi.waitFor(() => expect(calls('local-connector/claim')).toHaveLength(1));
  connector.stop('manual_stop');
  // The claim is answered only after the stop, so the service now has a session that nobody will
  // use. It has to be given back, and no room may open on it.
  claim.end();

  const error = 'Kết nối đã dừng hoặc tài khoản đã thay đổi.';
  expect(await started).toMatchObject({ success: false, error });
  await vi.waitFor(() => expect(calls('local-connector/release')).toEqual([{ endSession: true }]));
  expect(rooms).toHaveLength(0);
  expect(connector.snapshot().status).toBe('disconnected');
});

test('a new name for the room takes effect with the next start', async () => {
  const { connector, rooms, room } = await capturing();
  // An open capture keeps the name it began with. This one is merely the choice for the next
  // start, which comes without a name, takes it up and closes the old room.
  connector.setUsername('lan.hai');
  await connector.start();
  expect(room.open).toBe(false);
  expect(rooms.map(({ username }) => username)).toEqual(['lan.live', 'lan.hai']);
});

test('forgetting the name writes once, and never takes it from a room', async () => {
  stage = await stageConnector();
  const { connector, account } = stage;
  const started = connector.start({ tiktokUsername: 'lan.live' });
  // The first call meets a start on its way, the one after it an open room. Neither may take away
  // the name that is in use.
  connector.clearUsername();
  await started;
  connector.clearUsername();
  expect(connector.snapshot().tiktokUsername).toBe('lan.live');

  connector.stop('manual_disconnect');
  const { writes } = account;
  // The session is written only when something in it changes: the first of the five calls empties
  // the name, and the other four find it empty.
  for (let poll = 0; poll < 5; poll += 1) connector.clearUsername();
  expect(account.session?.tiktokUsername).toBe('');
  expect(account.writes).toBe(writes + 1);
});

// An empty request becomes a gift with a count of 10. A count of 900 is cut to 500, and the gift
// id "hoa" gives way to 5655.
test.each([
  [{}, 'Đã gửi sự kiện thử (gift) tới Overlay.', { type: 'gift', giftId: '5655', giftCount: 10 }],
  [
    { type: 'gift', payload: { giftCount: 900, giftId: 'hoa' } },
    'Đã gửi sự kiện thử (gift) tới Overlay.',
    { giftCount: 500, giftId: '5655' },
  ],
  [
    { type: 'like' },
    'Đã gửi sự kiện thử (like) tới Overlay.',
    { username: 'fan_cung_qv', userId: '10002', likeCount: 25, totalLikeCount: 1500 },
  ],
])('the test event %o reaches the overlays and no leaderboard', async (request, message, sent) => {
  stage = await stageConnector();
  const result = await stage.connector.simulateEvent(request);
  // A test event is listed and heard like a real one, but the leaderboards have to stay empty, or
  // it would pass for a viewer's gift or like.
  expect(result).toMatchObject({ success: true, message, leaderboards: { likes: [], coins: [] } });
  expect(result.recentEvents).toHaveLength(1);
  expect(stage.heard).toHaveLength(1);
  expect(calls('test-event')).toMatchObject([sent]);
});

test('an empty test comment is refused by the service, and says so', async () => {
  stage = await stageConnector();
  // A single space counts as no text. The refusal comes back as a result with its error and is not
  // thrown.
  const result = await stage.connector.simulateEvent({ type: 'comment', payload: { text: ' ' } });
  expect(result).toMatchObject({ success: false, error: 'Thiếu sự kiện' });
});
