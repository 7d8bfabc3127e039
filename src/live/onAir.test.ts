/*
 * Runs a table of situations through readOnAir, each row laying its own capture fields over the
 * sample snapshot. Only the state is compared, so the wording shown beside it can change without
 * touching these rows.
 */
import { expect, test } from 'vitest';
import type { ChannelConnection } from '../desk/state.ts';
import type { LiveConnectorSnapshot } from './connector.ts';
import { type OnAir, readOnAir } from './onAir.ts';
import { sampleLiveSnapshot } from './sampleSnapshot.ts';

/**
 * Two rows share this base and differ in offlineConfirmed alone, which turns an error into a wait.
 */
const looking = { running: true, status: 'disconnected' } as const;

test.each<[string, OnAir, ChannelConnection | null, Partial<LiveConnectorSnapshot>]>([
  ['nothing is set up', 'off', {}, {}],
  ['the service does not tell', 'wait', null, {}],
  ['events arrive here', 'on', { status: 'connected' }, { running: true, status: 'connected' }],
  ['the relay receives', 'on', { status: 'connected' }, { vpsFallbackActive: true }],
  ['the connection is being renewed', 'wait', { status: 'connecting' }, { running: true }],
  ['the desk waits for the room', 'wait', null, { waitingLive: true, status: 'waiting_live' }],
  ['the LIVE is over', 'wait', null, { ...looking, offlineConfirmed: true }],
  ['there is no such streamer', 'error', { status: 'disconnected' }, looking],
  ['the start has failed', 'error', { status: 'disconnected' }, { status: 'error' }],
])('%s: %s', (_, state, connection, capture) => {
  const liveConnector = sampleLiveSnapshot(capture);
  expect(readOnAir({ unreachable: false, connection, liveConnector }).state).toBe(state);
  // Losing the app outranks every other source, so even the rows that expect "on" must give an
  // error here.
  expect(readOnAir({ unreachable: true, connection, liveConnector }).state).toBe('error');
});
