/*
 * Connects a capture to its room through a connection manager and turns the manager's callbacks
 * into connector state. Fresh events go to the channel and the leaderboard, and are published
 * while the capture stands. Status reports lead to one of three reactions: connecting again with
 * another signer, giving the room to the relay, or showing the report. Callbacks from a manager
 * that is no longer the current one change no status.
 */
import type { LiveMode } from '../../../account/session.ts';
import type { SignMode } from '../../connector.ts';
import type { LiveEvent } from '../../event.ts';
import {
  type ConnectionManager,
  type ConnectionManagerOptions,
  createConnectionManager,
  type RoomStatus,
} from '../tiktok/connectionManager.ts';
import type { RoomConnectionClass } from '../tiktok/roomConnection.ts';
import type { RoomIdCache } from '../tiktok/roomIdCache.ts';
import { chooseSigner, isSignFailure } from '../tiktok/signingTiers.ts';
import type { ConnectorCore } from './connectorCore.ts';
import type { Capture } from './connectorState.ts';
import type { HandOver } from './relayHandover.ts';

/**
 * Without the g flag, test keeps no position between calls, so sharing this one pattern is fine.
 */
const NOT_ONLINE = /isn't online|is not online|chưa mở phiên live|chưa live/i;

interface Report {
  readonly status: RoomStatus;
  readonly error: string;
}

/** What the connector does about a report of the room's connection. */
function reactionTo(
  { status, error }: Report,
  { mode, signMode }: { readonly mode: LiveMode; readonly signMode: SignMode },
): 'switch signing' | 'hand over' | 'show' {
  // Asked first, so a signing failure in the vps mode gets a second try here before the relay is
  // involved. It can match only while signMode is 'ip'; once that is 'system', a further signing
  // failure falls through to the next line.
  if (signMode === 'ip' && isSignFailure(error)) return 'switch signing';
  // A streamer who is merely offline is no reason to hand over: in the vps mode, status 'error'
  // with "isn't online" gives 'show', while the same status with another text gives 'hand over'.
  return mode === 'vps' && status === 'error' && !NOT_ONLINE.test(error) ? 'hand over' : 'show';
}

interface Surroundings {
  readonly signingBase: string;
  readonly Connection: RoomConnectionClass;
  readonly roomIdCache?: RoomIdCache;
  readonly createManager?: (options: ConnectionManagerOptions) => ConnectionManager;
  readonly handOver: HandOver;
}

/** Opens the room of a capture that stands, and follows what comes from it. */
export type OpenRoom = (capture: Capture) => void;

export function createOpenRoom(core: ConnectorCore, surroundings: Surroundings): OpenRoom {
  const { state, signedIn, signQuota, room, channel, publish, notify } = core;
  const { signingBase, Connection, roomIdCache, handOver } = surroundings;
  const { createManager = createConnectionManager } = surroundings;

  function connect(capture: Capture): void {
    // A manager that was replaced may still report.
    const isOpen = () => state.manager === manager && state.epoch === capture.operation;
    const { leaderboard, receive } = channel();
    const manager = createManager({
      Connection,
      ...(roomIdCache && { roomIdCache }),
      prepareSigning() {
        const byAccount = state.signMode === 'system';
        // While this machine signs for itself, or nobody is signed in, the signer is chosen
        // without a session.
        chooseSigner(signingBase, byAccount ? signedIn()?.session : undefined);
      },
      onEvent: (_, event, streak) => {
        // An event that receive does not pass on is dropped here, so it is neither counted in the
        // leaderboard nor published.
        const fresh = receive(event, streak);
        if (!fresh) return;
        leaderboard.record([fresh]);
        // What had arrived when the capture ended still goes to the service.
        if (isOpen()) tellHere(capture, fresh);
      },
      onStatusChange: (_, status, error) => {
        if (isOpen()) follow(capture, { status, error });
      },
    });
    // Must come before the assignment below: a report sent while state.manager is still another
    // one counts as not open and is ignored.
    state.manager = manager;
    manager.syncAssignments([
      { tenantSlug: state.machine?.slug ?? '', tiktokUsername: capture.username },
    ]);
  }

  function tellHere({ username }: Capture, event: LiveEvent): void {
    const tenantSlug = state.account?.session.tenantSlug ?? '';
    publish(event, { tenantSlug, username, source: 'live_connector' });
    notify();
  }

  function follow(capture: Capture, report: Report): void {
    // Only an account has somebody else sign, or take the room: without one, this machine goes on trying.
    const reaction = signedIn() ? reactionTo(report, state) : 'show';
    if (reaction === 'switch signing') switchSigning(capture);
    else if (reaction === 'show') show(capture, report);
    else void handOver({ ...capture, reason: report.error || 'Lỗi kết nối trực tiếp trên máy' });
  }

  /** The quota of this machine's address is used up: the account's service signs instead, until the next start. */
  function switchSigning(capture: Capture): void {
    state.signMode = 'system';
    state.status = 'connecting';
    state.error = '';
    state.message = `IP máy đã hết hạn mức ký — đang chuyển sang key hệ thống cho @${capture.username}...`;

    const spent = state.manager;
    // From here on, late reports of the spent manager fail the isOpen check, even before it is
    // disposed of.
    state.manager = null;
    notify();
    // The manager is still within its own report.
    setImmediate(() => {
      void spent?.dispose();
      // The capture may have been stopped or overtaken before this callback runs; then the old
      // manager is disposed of and no new one is opened.
      if (state.epoch === capture.operation) connect(capture);
    });
  }

  function show({ username }: Capture, { status, error }: Report): void {
    // Worked out before state.status is overwritten. A repeated 'connected' is not fresh, so it
    // neither moves wellAt nor asks for the quota again.
    const isFreshConnect = status === 'connected' && state.status !== 'connected';
    if (isFreshConnect) state.wellAt = performance.now();
    state.status = status;
    // Without a room to ask, the stream is taken to be live.
    state.isLive = room()?.isLive ?? true;
    if (error) {
      state.error = error;
      state.message = `Kết nối @${username}: ${error}`;
    } else if (status === 'connected') {
      state.error = '';
      state.message = `Đang nhận LIVE bằng máy này (@${username}) — ${connectedBy()}.`;
    }
    // Makes the next tick of the ingest loop due at once, so the service hears of the new status
    // without waiting out the quiet interval.
    state.nextFlushAt = 0;
    notify();

    if (isFreshConnect) {
      // Each connection costs one signature.
      signQuota.invalidate();
      void signQuota.refresh({ force: true });
    }
  }

  function connectedBy(): string {
    if (state.signMode === 'system') return 'dùng key hệ thống vì IP máy hết hạn mức';
    return state.mode === 'vps' ? 'có VPS dự phòng khi lỗi' : 'hạn mức theo IP máy, không dùng VPS';
  }

  return (capture) => {
    // Every newly opened room begins with this machine's own signing. The switch to the system key
    // calls connect directly, since coming through here would set the mode back.
    state.signMode = 'ip';
    connect(capture);
  };
}
