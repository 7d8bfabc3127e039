/*
 * Fills the place of a live connector where no capture is possible. Its methods change nothing,
 * and those that answer with a snapshot give the same one, whose error tells the user why.
 */
import type { LiveConnector, LiveConnectorSnapshot } from '../../live/connector.ts';

/**
 * Callers share this object uncopied, so nobody may change it: an item pushed into its lists would
 * show up in later answers.
 */
const SNAPSHOT: LiveConnectorSnapshot = {
  success: false,
  mode: 'app_direct',
  vpsFallbackActive: false,
  running: false,
  status: 'disconnected',
  isLive: false,
  offlineConfirmed: false,
  sourceActive: '',
  standby: false,
  username: '',
  tiktokUsername: '',
  tenantSlug: '',
  hasSession: false,
  signMode: 'ip',
  signQuota: {
    scope: 'ip',
    loading: false,
    checkedAt: null,
    error: '',
    stale: false,
    availableNow: null,
    windows: null,
  },
  waitingLive: false,
  autoResume: false,
  error: 'Phiên bản này chưa kết nối trực tiếp được TikTok Live.',
  lastError: '',
  message: '',
  lastFlushAt: '',
  stats: {
    comments: 0,
    gifts: 0,
    likes: 0,
    follows: 0,
    joins: 0,
    shares: 0,
    ingested: 0,
    pushed: 0,
  },
  recentEvents: [],
  leaderboardStorage: 'ram',
  leaderboards: { likes: [], coins: [] },
};

/** Captures nothing, and says so. */
export function createIdleConnector(): LiveConnector {
  // Resolves instead of rejecting; the caller learns of the failure from success and error in the
  // snapshot.
  const idle = async () => SNAPSHOT;
  return {
    snapshot: () => SNAPSHOT,
    refreshSignQuota: async () => SNAPSHOT.signQuota,
    setMode: idle,
    // The name is dropped, so the snapshot's username stays empty.
    setUsername: () => undefined,
    clearUsername: () => undefined,
    start: idle,
    stop: idle,
    waitForLiveThenStart: idle,
    setAutoResume: () => undefined,
    simulateEvent: idle,
    clearEvents: () => SNAPSHOT,
  };
}
