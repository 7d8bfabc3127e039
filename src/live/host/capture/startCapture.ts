/*
 * Takes a start request from a username to an open room and reports the outcome as a connector
 * result. A start first ends what ran before; then, in its turn on the queue, it agrees on a
 * session with the service, pairs the machine, fills the shared state and opens the room. The
 * epoch in that state ties the steps together: a start notes it, and gives way when it finds it
 * changed. A failure ends in an error, in a handover to the relay, or in a session that the
 * service has begun without this machine.
 */
import type { SessionRecord } from '../../../account/session.ts';
import { messageOf } from '../../../lib/failure.ts';
import { Refusal } from '../../../lib/refusal.ts';
import type { LiveConnectorResult } from '../../connector.ts';
import { cleanUsername, isSameUser } from '../../username.ts';
import { readSavedChannel, saveChannel } from '../savedChannel.ts';
import { accepted } from '../serviceReply.ts';
import { type ConnectorCore, OVERTAKEN } from './connectorCore.ts';
import { type Capture, type ConnectorState, cancelWait, clearActivity } from './connectorState.ts';
import type { Ingest } from './ingest.ts';
import { type Pairing, pairMachine } from './pairing.ts';
import type { HandOver } from './relayHandover.ts';
import type { OpenRoom } from './roomReports.ts';
import type { Stop } from './stopCapture.ts';

export interface StartRequest {
  /** Without one: the connector's own, else that of the service's channel. */
  readonly tiktokUsername?: string;
}

export type Start = (request?: StartRequest) => Promise<LiveConnectorResult>;

interface Neighbours {
  readonly stop: Stop;
  readonly handOver: HandOver;
  /** What opens a room comes with the client library, which takes long to load: not before the first start. */
  readonly loadOpenRoom: () => Promise<OpenRoom>;
  readonly ingest: Ingest;
  /** Begins to read the gifts' names from the service. */
  readonly loadGiftMap: (baseUrl: string) => void;
}

/** Marks the refusal of a service that began the session but can't give this machine the room. */
const SERVER_ONLY = 'SERVER_ONLY';

export function createStart(core: ConnectorCore, neighbours: Neighbours): Start {
  const { state, service, signedIn, choice, inTurn, requireCurrent, snapshot, notify } = core;
  const { stop, handOver, loadOpenRoom, ingest, loadGiftMap } = neighbours;
  // Kept for as long as this connector lives, so that a restart doesn't read the names again.
  let knowsGifts = false;

  const failed = (error: string) => ({ ...snapshot(), success: false, error });

  // The state changes before the snapshot is taken, so the caller's answer carries the same status
  // that the listeners are told of.
  function refuse(error: string): LiveConnectorResult {
    state.status = 'error';
    state.error = error;
    notify();
    return failed(error);
  }

  async function begin({ tiktokUsername }: StartRequest): Promise<LiveConnectorResult> {
    const session = signedIn()?.session;
    if (!session) {
      return refuse('Vui lòng đăng nhập tài khoản trước khi bật lấy sự kiện trực tiếp.');
    }

    const before = state.epoch;
    // An empty name falls through to the next source. A failed read counts as no name and ends in
    // the refusal below.
    const username =
      cleanUsername(tiktokUsername || state.username) ||
      (await readSavedChannel(service, session).catch(() => null))?.username;
    // Reading the saved channel takes time, in which a stop or another start may have come.
    if (state.epoch !== before) return failed(OVERTAKEN);
    if (!username) {
      return refuse('Vui lòng nhập @username TikTok trước khi bắt đầu lấy sự kiện trực tiếp.');
    }
    // Asking again for the room that is already captured leaves it open instead of interrupting it
    // with a restart.
    if (state.capture && isSameUser(state.capture.username, username)) {
      return { ...snapshot(), success: true, accepted: true };
    }

    stop('restart');
    // The epoch is read only after the stop, so that nothing the stop does to it counts against
    // the new capture.
    const capture = { username, operation: state.epoch };
    state.username = username;
    state.status = 'connecting';
    state.message =
      state.mode === 'vps'
        ? `Đang kết nối bằng máy này tới @${username} (có máy chủ VPS dự phòng khi lỗi)...`
        : `Đang khởi tạo kết nối trực tiếp tới TikTok Live @${username} ngay trong App (không dùng VPS)...`;
    choice.save();
    notify();

    try {
      const openRoom = await loadOpenRoom();
      // The stop has put its release in this same queue, so an old session is released before the
      // new one is asked for.
      await inTurn(async () => openCapture(capture, await openSession(session, capture), openRoom));
    } catch (failure) {
      return giveUp(capture, failure);
    }
    await ingest.tick();

    // The service may have ended the session with its first answer.
    const accepted = state.epoch === capture.operation;
    return { ...snapshot(), success: accepted, accepted };
  }

  /** Agrees with the service that this machine, and nobody else, captures the room. */
  async function openSession(session: SessionRecord, capture: Capture): Promise<Pairing> {
    const { username, operation } = capture;
    // Time may have passed in the queue, and passes again at the calls below. An overtaken start
    // must not go on to save a channel or begin a session.
    requireCurrent(operation);
    const channel = await readSavedChannel(service, session);
    requireCurrent(operation);
    // The start call below carries no username, so the service's channel must be on and name this
    // user beforehand.
    if (!channel.enabled || !isSameUser(channel.username, username)) {
      await accepted(saveChannel(service, session, { username, mode: state.mode }));
      requireCurrent(operation);
    }

    const { mode } = await accepted(
      service.tiktokCall(session, 'start-live', {
        localOnly: true,
        disableVpsAutoConnect: state.mode === 'app_direct',
      }),
    );
    requireCurrent(operation);
    // An answer with another mode, say 'vps', is a plain refusal. One with no mode gets the code,
    // by which giveUp knows that the session has begun.
    if (mode !== 'local_direct') {
      throw new Refusal(
        400,
        'Máy chủ chưa hỗ trợ kết nối Desktop trực tiếp. Hãy cập nhật API trước.',
        mode ? {} : { code: SERVER_ONLY },
      );
    }
    return await pairMachine(core, session, capture);
  }

  function openCapture(
    { operation }: Capture,
    { machine, username }: Pairing,
    openRoom: OpenRoom,
  ): void {
    const capture = { username, operation };
    // Another user's activity is cleared here; that of the same user is kept across a restart.
    if (state.activityOf && !isSameUser(state.activityOf, username)) clearActivity(state);
    Object.assign(state, {
      activityOf: username,
      wellAt: performance.now(),
      capture,
      machine,
      username,
      running: true,
      nextFlushAt: 0,
    } satisfies Partial<ConnectorState>);
    state.delivery = ingest.open(machine);
    if (!knowsGifts) loadGiftMap(machine.baseUrl);
    knowsGifts = true;
    // The room comes last: by the time it can report anything, the capture, the machine and the
    // delivery are in the state.
    openRoom(capture);
  }

  function giveUp(
    capture: Capture,
    failure: unknown,
  ): LiveConnectorResult | Promise<LiveConnectorResult> {
    const error = messageOf(failure);
    // The state now belongs to whoever moved the epoch on, so only the caller hears of this
    // failure.
    if (state.epoch !== capture.operation) return failed(error);

    const serverStarted = failure instanceof Refusal && failure.code === SERVER_ONLY;
    if (state.mode === 'vps' && !serverStarted) return handOver({ ...capture, reason: error });

    // When the service has begun the session, the state goes on as connecting and without an
    // error, though the caller still gets success: false, with serverStarted set.
    state.status = serverStarted ? 'connecting' : 'error';
    state.error = serverStarted ? '' : error;
    state.message = serverStarted
      ? `Đang kết nối tới @${capture.username}...`
      : 'Chưa mở được phiên nhận sự kiện trực tiếp.';
    notify();
    return { ...failed(error), serverStarted };
  }

  return (request = {}) => {
    const wanted = cleanUsername(request.tiktokUsername ?? '');
    // While 'lan.live' is being started, a request for it or without a name shares that result;
    // one for 'lan.hai' begins anew.
    const pending = state.pendingStart;
    if (pending && (!wanted || isSameUser(pending.username, wanted))) return pending.result;

    cancelWait(state);
    // Calling giveUp answers the caller with OVERTAKEN without waiting for begin, which runs on
    // until one of its own checks ends it.
    const stopped = Promise.withResolvers<void>();
    const result = Promise.race([
      begin(request),
      stopped.promise.then(() => failed(OVERTAKEN)),
    ]).finally(() => {
      // A later start may have put its own entry here, which must stay.
      if (state.pendingStart?.result === result) state.pendingStart = null;
    });
    state.pendingStart = { username: wanted || state.username, result, giveUp: stopped.resolve };
    return result;
  };
}
