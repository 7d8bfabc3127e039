import { messageOf } from '../../../lib/failure.ts';
import { numberOf, textOf } from '../../../lib/read.ts';
import type { Refusal } from '../../../lib/refusal.ts';
import type { IngestBatch } from '../../connector.ts';
import type { LiveEvent } from '../../event.ts';
import { clockText } from '../../recentEvents.ts';
import { accepted } from '../serviceReply.ts';
import type { ConnectorCore } from './connectorCore.ts';
import type { Capture } from './connectorState.ts';
import type { Stop } from './stopCapture.ts';
import { isSessionRefused } from './streamerBuffer.ts';

const TICK_MS = 350;
/** How often the service hears of the capture when nothing happens, and after a failure. */
const QUIET_MS = 3500;
const TROUBLE_MS = 5000;

export interface Ingest {
  /** Sends one batch of the open capture. */
  send(capture: Capture, events: readonly LiveEvent[]): Promise<void>;
  /** One turn of the loop that empties the buffer; the next follows by itself while the capture stands. */
  tick(): Promise<void>;
}

interface Neighbours {
  readonly stop: Stop;
  /** The service has ended the session: whether the room is waited for again. */
  readonly waitAgain: (offlineConfirmed: boolean) => void;
}

export function createIngest(core: ConnectorCore, { stop, waitAgain }: Neighbours): Ingest {
  const { state, service, choice, requireCurrent, notify } = core;

  /** What the service is told of the room, which the connector takes over for itself too. */
  function roomState(): Omit<IngestBatch, 'events' | 'preferLocal'> {
    const room = state.manager?.getStatus(state.tenantSlug);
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

  async function send(capture: Capture, events: readonly LiveEvent[]): Promise<void> {
    const { session, operation } = capture;
    requireCurrent(session, operation);
    const room = roomState();
    // The room has ended: the next one begins with an empty leaderboard.
    if (events.length === 0 && room.offlineConfirmed) core.channel().leaderboard.reset();

    const address = {
      baseUrl: session.baseUrl,
      slug: state.tenantSlug,
      connectorSession: state.connectorSession,
    };
    const batch: IngestBatch = { events, ...room, preferLocal: true };
    const reply = await accepted(service.localConnectorSessionCall(address, 'ingest', batch));
    requireCurrent(session, operation);

    state.standby = reply.standby === true;
    state.sourceActive = textOf(reply.source) || textOf(reply.activeSource) || 'none';
    state.lastFlushAt = clockText(Date.now());
    const taken = Math.min(Math.max(numberOf(reply.processed) || 0, 0), events.length);
    const isThrough = state.standby || taken > 0 || events.length === 0;
    if (isThrough && (room.status === 'connected' || room.offlineConfirmed)) {
      state.wellAt = performance.now();
    }
    state.stats = {
      ...state.stats,
      ingested: state.stats.ingested + events.length,
      pushed: state.stats.pushed + (state.standby ? 0 : taken),
    };
  }

  async function tick(): Promise<void> {
    const { running, buffer, capture } = state;
    if (!running || !buffer || !capture) return;

    if (buffer.size > 0 || performance.now() >= state.nextFlushAt) {
      // A report that comes during the call sets it back to 0, and goes with the next tick.
      state.nextFlushAt = Number.POSITIVE_INFINITY;
      const failure = await buffer.flush().then(
        () => null,
        (reason: unknown) => reason,
      );
      if (state.epoch !== capture.operation) return;
      if (isSessionRefused(failure)) return leave(failure);

      state.undelivered = failure ? messageOf(failure) : '';
      if (failure) {
        state.error = state.undelivered;
      } else if (state.status === 'connected') {
        state.error = '';
        state.message = receivingMessage(capture);
      }
      state.nextFlushAt = Math.min(
        state.nextFlushAt,
        performance.now() + (failure ? TROUBLE_MS : QUIET_MS),
      );
      notify();
    }
    state.flushTimer = setTimeout(tick, TICK_MS);
  }

  function receivingMessage({ username }: Capture): string {
    if (state.standby) return 'Máy chủ VPS đang nhận chính — App ở chế độ dự phòng tức thời.';
    return state.mode === 'vps'
      ? `Đang lấy sự kiện Live bằng máy này (@${username}) — có VPS dự phòng khi lỗi.`
      : `Đang lấy sự kiện Live trực tiếp trong App (@${username}) — không dùng VPS.`;
  }

  /** The service has ended this machine's session: with 401 because the web took the room over. */
  async function leave({ status, message }: Refusal): Promise<void> {
    const room = state.manager?.getStatus(state.tenantSlug);
    const stopped = stop('server_stop');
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
      waitAgain(room?.offlineConfirmed ?? false);
    }
    notify();
    await stopped;
  }

  return { send, tick };
}
