import type { LiveConnectorSnapshot } from './connector.ts';

/** Whether the events of the stream arrive, as a colour: green, amber, red or grey. */
export type OnAir = 'on' | 'wait' | 'error' | 'off';

export type CapturePhase =
  /** Nobody captures a room, and nobody is about to. */
  | 'off'
  /** For the streamer to go live. */
  | 'waiting'
  /** Also anew, after a loss. */
  | 'connecting'
  /** From the room to the service. */
  | 'receiving'
  /** The service's relay has the room. */
  | 'relayed'
  /** The room is there, but the service does not take its events. */
  | 'undelivered'
  /** TikTok knows nobody of that name. */
  | 'nobody'
  /** It goes on only when the streamer starts again. */
  | 'failed';

interface CaptureState {
  readonly phase: CapturePhase;
  readonly onAir: OnAir;
}

const ON_AIR: Readonly<Record<CapturePhase, OnAir>> = {
  off: 'off',
  waiting: 'wait',
  connecting: 'wait',
  receiving: 'on',
  relayed: 'on',
  undelivered: 'wait',
  nobody: 'error',
  failed: 'error',
};

/** The relay's own phases, by the status that the service gives the channel. */
const RELAY: Readonly<Record<string, CapturePhase>> = {
  connected: 'relayed',
  connecting: 'connecting',
  error: 'failed',
};

/** While this machine has the room. */
function phaseHere(capture: LiveConnectorSnapshot): CapturePhase {
  if (capture.userUnknown) return 'nobody';
  if (capture.offlineConfirmed) return 'waiting';
  if (capture.status !== 'connected') return 'connecting';
  return capture.undelivered || capture.overdue ? 'undelivered' : 'receiving';
}

function phaseOf(capture: LiveConnectorSnapshot, relay: string): CapturePhase {
  if (capture.waitingLive) return capture.userUnknown ? 'nobody' : 'waiting';
  if (capture.running) return phaseHere(capture);
  if (!capture.vpsFallbackActive) {
    if (capture.status === 'connecting') return 'connecting';
    if (capture.status === 'error') return 'failed';
  }
  return RELAY[relay] ?? 'off';
}

/**
 * What the capture is doing. Whoever shows it asks here, and keeps words of its own. Trouble that the desk mends by
 * itself is amber, and red once it takes long.
 *
 * @param relay The status of the channel at the service. Who doesn't hear it takes the relay to receive what it has.
 */
export function captureState(
  capture: LiveConnectorSnapshot,
  relay = capture.vpsFallbackActive ? 'connected' : '',
): CaptureState {
  const phase = phaseOf(capture, relay);
  const isOverdue = capture.overdue && (phase === 'connecting' || phase === 'undelivered');
  return { phase, onAir: isOverdue ? 'error' : ON_AIR[phase] };
}

/** There is something to stop: a capture, a start, a wait for the room, or the relay. */
export function holdsRoom(capture: LiveConnectorSnapshot): boolean {
  const { running, waitingLive, vpsFallbackActive, status } = capture;
  return running || waitingLive || vpsFallbackActive || status === 'connecting';
}

/** As far as the desk knows, the streamer is on air: nothing may end the stream. */
export function isStreaming(capture: LiveConnectorSnapshot): boolean {
  const { phase } = captureState(capture);
  return ['connecting', 'receiving', 'relayed', 'undelivered'].includes(phase);
}
