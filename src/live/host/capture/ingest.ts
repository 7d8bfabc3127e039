import type { ConnectorAddress } from '../../../account/service.ts';
import { type Fields, numberOf, textOf } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { clockText } from '../../recentEvents.ts';
import type { ConnectorCore } from './connectorCore.ts';
import type { Capture } from './connectorState.ts';
import { createDelivery, type Delivery, isSessionRefused, type RoomReport } from './delivery.ts';
import type { Stop } from './stopCapture.ts';

const TICK_MS = 350;
/** How often the service hears of the capture when nothing happens, and after a failure. */
const QUIET_MS = 3500;
const TROUBLE_MS = 5000;
/** A service that has failed for longer is asked for waiting events as seldom as for anything else. */
const PATIENCE_MS = 15_000;

export interface Ingest {
  /** Opens the way of the capture's events to the service. */
  open(address: ConnectorAddress): Delivery;
  /** One turn of the loop that empties the buffer; the next follows by itself while the capture stands. */
  tick(): Promise<void>;
}

interface Neighbours {
  readonly stop: Stop;
  /** The service has ended the session: whether the room is waited for again. */
  readonly waitAgain: (offlineConfirmed: boolean) => void;
}

export function createIngest(core: ConnectorCore, { stop, waitAgain }: Neighbours): Ingest {
  const { state, service, choice, room: roomNow, channel, notify } = core;
  let failingSince = Number.POSITIVE_INFINITY;

  function open(address: ConnectorAddress): Delivery {
    const { buffer } = channel();
    failingSince = Number.POSITIVE_INFINITY;
    return createDelivery({
      service,
      address,
      buffer,
      onTaken(events, reply) {
        // The last ones are taken after the capture, when another room's figures may stand here.
        if (channel().buffer !== buffer) return;
        const { stats } = state;
        state.stats = {
          ...stats,
          ingested: stats.ingested + events,
          pushed: stats.pushed + (reply.standby === true ? 0 : processedOf(reply, events)),
        };
      },
    });
  }

  /** What the service is told of the room, which the connector takes over for itself too. */
  function roomState(): RoomReport {
    const room = roomNow();
    if (room) {
      state.status = room.status;
      state.isLive = room.isLive;
    }
    return {
      status: state.status,
      error: room?.error || state.error,
      isLive: room?.isLive ?? true,
      ...(room?.offlineConfirmed && { offlineConfirmed: true }),
    };
  }

  async function tick(): Promise<void> {
    const { running, delivery, capture } = state;
    if (!running || !delivery || !capture) return;

    const isDue = channel().buffer.size > 0 || performance.now() >= state.nextFlushAt;
    const nextMs = isDue ? await flush(capture, delivery) : TICK_MS;
    if (nextMs !== undefined) state.flushTimer = setTimeout(tick, nextMs);
  }

  /** Sends one batch, and gives the time until the next tick; none when the capture has ended. */
  async function flush(capture: Capture, delivery: Delivery): Promise<number | undefined> {
    // A report that comes during the call sets it back to 0, and goes with the next tick.
    state.nextFlushAt = Number.POSITIVE_INFINITY;
    const room = roomState();
    const { events, answer, goOn } = await delivery.send(room);
    if (state.epoch !== capture.operation) return;
    if (answer instanceof Refusal && isSessionRefused(answer)) {
      leave(answer);
      return;
    }

    const now = performance.now();
    if (answer instanceof Refusal) {
      state.undelivered = answer.message;
      state.error = answer.message;
      failingSince = Math.min(failingSince, now);
    } else {
      follow(capture, room, events, answer);
      failingSince = Number.POSITIVE_INFINITY;
    }
    const isFailing = now >= failingSince;
    state.nextFlushAt = Math.min(state.nextFlushAt, now + (isFailing ? TROUBLE_MS : QUIET_MS));
    notify();
    if (goOn) return 0;
    return now - failingSince > PATIENCE_MS ? TROUBLE_MS : TICK_MS;
  }

  function follow(capture: Capture, room: RoomReport, events: number, reply: Fields): void {
    state.standby = reply.standby === true;
    state.sourceActive = textOf(reply.source) || textOf(reply.activeSource) || 'none';
    state.lastFlushAt = clockText(Date.now());
    state.undelivered = '';
    if (state.status === 'connected') {
      state.error = '';
      state.message = receivingMessage(capture);
    }
    const isThrough = state.standby || events === 0 || processedOf(reply, events) > 0;
    if (isThrough && (room.status === 'connected' || room.offlineConfirmed)) {
      state.wellAt = performance.now();
    }
    // The room has ended: the next one begins with an empty leaderboard.
    if (events === 0 && room.offlineConfirmed) channel().leaderboard.reset();
  }

  function receivingMessage({ username }: Capture): string {
    if (state.standby) return 'Máy chủ VPS đang nhận chính — App ở chế độ dự phòng tức thời.';
    return state.mode === 'vps'
      ? `Đang lấy sự kiện Live bằng máy này (@${username}) — có VPS dự phòng khi lỗi.`
      : `Đang lấy sự kiện Live trực tiếp trong App (@${username}) — không dùng VPS.`;
  }

  /** The service has ended this machine's session: with 401 because the web took the room over. */
  function leave({ status, message }: Refusal): void {
    const offlineConfirmed = roomNow()?.offlineConfirmed ?? false;
    stop('server_stop');
    if (status === 401) {
      state.mode = 'vps';
      state.sourceActive = 'vps';
      state.vpsFallbackActive = true;
      state.message =
        'Đã chuyển về máy chủ VPS (bạn vừa bấm Kết nối/Bắt đầu live trên Web). Bấm Bắt đầu để dùng lại máy này.';
      choice.save();
    } else {
      state.status = 'error';
      state.error = message;
      state.message =
        'Phiên trực tiếp đã dừng. Kiểm tra tài khoản và bấm Bắt đầu để tạo phiên mới.';
      waitAgain(offlineConfirmed);
    }
    notify();
  }

  return { open, tick };
}

/** How many of so many events the service has made use of. */
function processedOf({ processed }: Fields, events: number): number {
  return Math.min(Math.max(numberOf(processed) || 0, 0), events);
}
