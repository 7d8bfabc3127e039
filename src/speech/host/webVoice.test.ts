/*
 * Runs `createWebVoice` against a service that is started and signed in to once for all tests.
 * `speak` reads `session` through a closure, so assigning the variable changes who is signed in.
 * The last test leaves it null, and a test added after it would have to sign in again.
 */
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { startServiceStandin } from '../../../standins/service/service.ts';
import { signInTo } from '../../../standins/service/signIn.ts';
import type { ServiceStandin } from '../../../standins/service/standin.ts';
import { createAccounts } from '../../account/host/accounts.ts';
import type { SessionRecord } from '../../account/session.ts';
import { createWebVoice, type VoiceJob } from './webVoice.ts';

let service: ServiceStandin;
let session: SessionRecord | null;
const speak = createWebVoice(createAccounts({ read: () => session }));
const job: VoiceJob = {
  tenant: 'lan-live',
  worldId: 'temple',
  eventId: '1',
  text: 'Xin chào',
  voiceId: '3',
  model: '',
};

beforeAll(async () => {
  service = await startServiceStandin();
  session = await signInTo(service);
});
afterEach(() => service.calm());
afterAll(() => service.stop());

test('a clip comes with its type and length, for the signed-in channel alone', async () => {
  expect(await speak(job)).toMatchObject({ mime: 'audio/wav', durationMs: 1000 });
  await expect(speak({ ...job, tenant: 'minh-live' })).rejects.toThrow('đúng tài khoản');
});

test('what is no sound is refused, and so is a clip that came too late', async () => {
  const route = '/:slug/api/tiktok/local-world-tts';
  service.trouble(route, { kind: 'garbage' });
  await expect(speak(job)).rejects.toThrow('Không tạo được giọng Web');
  service.calm();

  const held = service.trouble(route, { kind: 'hold' });
  // `speak` takes the account before its first wait, so the request is under way for lan-live when
  // `session` becomes null. The clip then arrives for an account that is no longer current and is
  // refused.
  const late = speak(job);
  session = null;
  held.end();
  await expect(late).rejects.toThrow('Tài khoản đã thay đổi');
});
