import type { LiveConnectorSnapshot } from '../../src/live/connector.ts';
import { NO_STATS } from '../../src/live/recentEvents.ts';

/** The state of a capture for tests; nothing runs unless the test says so. */
export function sampleLiveSnapshot(
  fields: Partial<LiveConnectorSnapshot> = {},
): LiveConnectorSnapshot {
  return {
    success: true,
    mode: 'app_direct',
    vpsFallbackActive: false,
    running: false,
    status: 'disconnected',
    isLive: false,
    offlineConfirmed: false,
    userUnknown: false,
    undelivered: '',
    overdue: false,
    sourceActive: 'none',
    standby: false,
    username: '',
    tiktokUsername: '',
    tenantSlug: 'lan-live',
    hasSession: false,
    signMode: 'ip',
    signQuota: {
      scope: 'ip',
      loading: false,
      checkedAt: null,
      error: '',
      stale: true,
      availableNow: null,
      windows: null,
    },
    waitingLive: false,
    autoResume: false,
    error: '',
    lastError: '',
    message: '',
    lastFlushAt: '',
    stats: NO_STATS,
    recentEvents: [],
    leaderboardStorage: 'ram',
    leaderboards: { likes: [], coins: [] },
    ...fields,
  };
}
