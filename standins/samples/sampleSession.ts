import type { SessionRecord } from '../../src/account/session.ts';

/** A signed-in account for tests. */
export function sampleSession(fields: Partial<SessionRecord> = {}): SessionRecord {
  return {
    token: 'qvd_1',
    expire: '2099-01-01T00:00:00Z',
    tenantSlug: 'lan-live',
    username: 'lan',
    baseUrl: 'https://app.quorvela.example',
    deviceId: 'device-1234567890',
    mode: 'desktop',
    warning: '',
    liveMode: 'app_direct',
    liveModeManual: false,
    tiktokUsername: '',
    ...fields,
  };
}
