import type { LiveMode } from '../account/session.ts';
import type { Fields } from '../lib/read.ts';
import { actionCall, readCall } from '../server/call.ts';
import type { IpSignQuotaSnapshot, LiveConnectorSnapshot } from './connector.ts';

interface Capture {
  readonly connector: LiveConnectorSnapshot;
}

interface StreamerName {
  /** Without it: the saved channel's. */
  readonly tiktokUsername?: string;
}

/** They wait for nobody: a stop gets past the start that it ends. What the service hears of them keeps its order. */
const AT_ONCE = { ofAccount: true, queue: undefined };

export const READ_CAPTURE = readCall<Capture>('/local/live-connector', { ofAccount: true });

/** The capture's own controls. A refused start tells the capture's state, too. */
export const CAPTURE = actionCall<{
  start: [asked: StreamerName & { readonly mode?: LiveMode }, answer: Capture];
  stop: [asked: { readonly localOnly?: boolean }, answer: Capture];
  'set-mode': [
    asked: { readonly mode: LiveMode; readonly forceHandover?: boolean },
    answer: Capture & { readonly mode: LiveMode },
  ];
  'clear-events': [asked: object, answer: Capture];
  'refresh-quota': [
    asked: { readonly force?: boolean },
    answer: Capture & { readonly quota: IpSignQuotaSnapshot },
  ];
  simulate: [
    asked: { readonly eventType?: string; readonly type?: string; readonly payload?: Fields },
    answer: Capture,
  ];
}>('/local/live-connector', { ...AT_ONCE, maxBytes: 32 * 1024 });

/** For "simulate": the service may hang, and the user press again and again. */
export const TEST_EVENT = { ...CAPTURE, asksService: true };

/** What the streamer does with the account's channel. */
export const CHANNEL = actionCall<{
  open: [asked: { readonly target: string }, answer: object];
  refresh: [asked: object, answer: object];
  connect: [asked: { readonly tiktokUsername: string }, answer: object];
  'start-live': [
    asked: StreamerName,
    answer: Capture & { readonly directMode: boolean; readonly fallbackToVps: boolean },
  ];
  disconnect: [asked: object, answer: object];
  'delete-channel': [asked: object, answer: Capture & { readonly deleted: true }];
}>('/local/action', AT_ONCE);
