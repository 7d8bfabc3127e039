import { isFields, textOf } from '../lib/read.ts';
import type { LiveConnectorSnapshot } from '../live/connector.ts';
import type { ChannelConnection } from './state.ts';

type Capture = Pick<
  LiveConnectorSnapshot,
  'mode' | 'running' | 'status' | 'vpsFallbackActive' | 'tiktokUsername' | 'lastError'
>;

/** The service's record of the channel, or nothing when its answer holds none. */
export function readChannel(value: unknown): ChannelConnection | null {
  if (!isFields(value)) return null;
  return {
    ...value,
    tiktok_username: textOf(value.tiktok_username),
    enabled: Boolean(value.enabled),
    status: textOf(value.status),
    last_error: textOf(value.last_error),
  };
}

/** The service's record of the channel, as it looks from here: this machine's capture counts first. */
export function channelSeenFromHere(
  record: ChannelConnection | null,
  capture: Capture,
): ChannelConnection | null {
  const tiktok_username = capture.tiktokUsername || record?.tiktok_username || '';
  if (capture.vpsFallbackActive) {
    return { ...record, tiktok_username, connector_source: 'vps_fallback' };
  }

  const reached = capture.status === 'connected' || capture.status === 'connecting';
  if (!capture.running && !reached) return record;
  return {
    ...record,
    tiktok_username,
    status: reached ? capture.status : record?.status || capture.status,
    last_error: capture.lastError || record?.last_error || '',
    connector_source: capture.mode === 'vps' ? 'app_direct_with_vps_backup' : 'app_direct',
  };
}
