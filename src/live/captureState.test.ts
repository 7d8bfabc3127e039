import { expect, test } from 'vitest';
import { sampleLiveSnapshot } from '../../standins/samples/sampleSnapshot.ts';
import type { ChannelConnection } from '../desk/state.ts';
import { type CapturePhase, captureState, type OnAir } from './captureState.ts';
import type { LiveConnectorSnapshot } from './connector.ts';
import { readOnAir } from './onAir.ts';

const connected = { running: true, status: 'connected' } as const;
const lost = { running: true, status: 'disconnected' } as const;
const relay = { vpsFallbackActive: true, status: 'connecting' } as const;

test.each<[string, CapturePhase, OnAir, Partial<LiveConnectorSnapshot>]>([
  ['nothing runs', 'off', 'off', {}],
  ['the room is open', 'receiving', 'on', connected],
  ['the desk looks for the room at times', 'waiting', 'wait', { waitingLive: true }],
  ['the LIVE is over', 'waiting', 'wait', { ...lost, offlineConfirmed: true, overdue: true }],
  ['a start is under way', 'connecting', 'wait', { status: 'connecting' }],
  ['the connection was just lost', 'connecting', 'wait', { running: true, status: 'error' }],
  ['it does not come back', 'connecting', 'error', { ...lost, overdue: true }],
  ['the service refuses a batch', 'undelivered', 'wait', { ...connected, undelivered: 'Bận' }],
  ['the service takes nothing', 'undelivered', 'error', { ...connected, overdue: true }],
  ['there is no such streamer', 'nobody', 'error', { ...lost, userUnknown: true }],
  ['the start has failed', 'failed', 'error', { status: 'error' }],
  ['the relay has the room', 'relayed', 'on', relay],
])('%s: %s, %s', (_, phase, onAir, capture) => {
  expect(captureState(sampleLiveSnapshot(capture))).toEqual({ phase, onAir });
});

test.each<
  [string, OnAir, ChannelConnection | null, Partial<LiveConnectorSnapshot>, loggedIn?: boolean]
>([
  ['a channel without a name', 'off', {}, {}],
  ['a service that does not tell', 'wait', null, {}],
  ['a relay that the web has started', 'on', { status: 'connected' }, {}],
  ['a relay that has lost the room', 'error', { status: 'error' }, relay],
  ['a relay that nobody can ask about', 'wait', { connector_source: 'vps_fallback' }, relay],
  ['a live that goes on without its account', 'on', null, connected, false],
  ['nobody', 'off', null, {}, false],
  [
    'a capture that was just stopped',
    'off',
    { status: 'connected', connector_source: 'app_direct' },
    {},
  ],
])('the window shows %s as %s', (_, state, connection, capture, loggedIn = true) => {
  const liveConnector = sampleLiveSnapshot(capture);
  const known = { loggedIn, connection, liveConnector };
  expect(readOnAir({ unreachable: false, ...known }).state).toBe(state);
  expect(readOnAir({ unreachable: true, ...known }).state).toBe('error');
});
