/*
 * Answers for speech on a desk without voices of its own: the status is constant, and the action
 * route refuses every call with 503 and the same message that the status shows. The room's
 * `status` and the GET route share one function, so they can't disagree.
 */
import { Refusal } from '../../lib/refusal.ts';
import { ok, type Room } from '../../server/host/room.ts';

export interface SpeechStatus {
  /**
   * `createSpeech` reports `not_installed` alone; a reader of the type still has to handle the
   * others.
   */
  readonly status:
    | 'not_installed'
    | 'stopped'
    | 'repair_needed'
    | 'downloading'
    | 'verifying'
    | 'warming_up'
    | 'ready'
    | 'degraded';
  readonly progressPct: number;
  readonly statusMessage: string;
  readonly lastError: string;
  readonly installed: boolean;
}

export interface Speech extends Room {
  status(): SpeechStatus;
}

const MISSING = 'Phiên bản này chưa có giọng đọc trên máy.';

/** This desk speaks with the service's voices alone. */
export function createSpeech(): Speech {
  const status = () => ({
    status: 'not_installed' as const,
    progressPct: 0,
    statusMessage: MISSING,
    lastError: '',
    installed: false,
  });
  return {
    status,
    routes: [
      {
        methods: ['GET'],
        path: '/local/tts/status',
        ofAccount: true,
        handle: () => ok(status()),
      },
      {
        methods: ['POST'],
        path: '/local/tts/action',
        queue: 'speech',
        ofAccount: true,
        handle() {
          throw new Refusal(503, MISSING);
        },
      },
    ],
  };
}
