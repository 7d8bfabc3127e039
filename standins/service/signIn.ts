import { createServiceClient } from '../../src/account/host/serviceClient.ts';
import type { SessionRecord } from '../../src/account/session.ts';
import type { ServiceStandin } from './standin.ts';

/** Signs in as the desk does, and gives the new session. */
export function signInTo({ url }: ServiceStandin, username = 'lan'): Promise<SessionRecord> {
  return createServiceClient().loginAccount(url, {
    username,
    password: `${username}-2025`,
    deviceId: 'device-of-a-test',
  });
}
