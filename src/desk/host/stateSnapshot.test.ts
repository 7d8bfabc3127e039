/*
 * Tests the state answer with the real accounts, notice, channel status and overlay link, on top
 * of a service and a connector made here. The service's answers are promises that a test settles
 * when it likes, so it can ask for the state, change something, let the answer arrive and ask
 * again.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { expect, test, vi } from 'vitest';
import { createQuietUpdater } from '../../../standins/desk/quietUpdater.ts';
import { sampleSession } from '../../../standins/samples/sampleSession.ts';
import { sampleLiveSnapshot } from '../../../standins/samples/sampleSnapshot.ts';
import { createAccounts } from '../../account/host/accounts.ts';
import type { ServiceResult } from '../../account/service.ts';
import { DEFAULT_PREFERENCES, NEW_ONBOARDING } from '../../settings/preferences.ts';
import { createAccountNotice } from './accountNotice.ts';
import { createChannelStatus } from './channelStatus.ts';
import { createOverlayLink } from './overlayLink.ts';
import { createStateSnapshot } from './stateSnapshot.ts';

const updater = createQuietUpdater({ isLiveActive: () => false, onStateChange: () => undefined });

/**
 * Short, because a question to the hanging service waits this long before it is answered.
 */
const PATIENCE_MS = 20;

/** A signed-in desk whose service answers when the test says so. */
function desk() {
  const session = sampleSession();
  const store = { read: () => session, clear: () => undefined };
  // Both promises stay open until a test settles them, which is how the service hangs.
  const status = Promise.withResolvers<ServiceResult>();
  const link = Promise.withResolvers<string>();
  const service = { tiktokCall: vi.fn(() => status.promise) };
  // The snapshot reads name and hasSession afresh at each call, so a test can change them after
  // the desk is built.
  const connector = {
    name: 'lan',
    hasSession: false,
    snapshot: () =>
      sampleLiveSnapshot({ tiktokUsername: connector.name, hasSession: connector.hasSession }),
    setUsername: vi.fn(),
    clearUsername: vi.fn(),
    version: 1,
    // A test raises the version to act as if the service were being told of a new name.
    channelVersion: () => connector.version,
  };
  const notice = createAccountNotice(store);
  const channel = createChannelStatus({ service, connector, notice });
  const state = createStateSnapshot({
    accounts: createAccounts(store),
    connector,
    channel,
    overlayLink: createOverlayLink(() => link.promise),
    notice,
    // Nothing is wrong on the machine, so this adds no error of its own to the state.
    trouble: () => '',
    always: () => ({
      version: '2.5.7',
      preferences: { ...DEFAULT_PREFERENCES, autoLaunch: false },
      onboarding: NEW_ONBOARDING,
      updater: updater.snapshot(),
      localWorlds: {},
      localTts: {},
    }),
    patienceMs: PATIENCE_MS,
  });
  // Settles the one shared promise, so only the first answer in a test counts.
  const answerStatus = (tiktok_username: string) =>
    status.resolve({
      success: true,
      reply: { connection: { tiktok_username, status: 'connected' } },
    });
  return { state, service, connector, link, answerStatus };
}

test('while the service hangs, the state tells what is known, and blames nobody yet', async () => {
  const { state, service, link, answerStatus } = desk();
  const unknown = { loggedIn: true, error: '', connection: null, links: { overlay: '' } };
  // The link is still undefined here, not empty, which is why there is no error yet.
  expect(await state()).toMatchObject(unknown);
  // It has been waited for once: the next question is answered at once.
  expect(await Promise.race([pause(PATIENCE_MS), state()])).toMatchObject(unknown);
  // Both questions shared the call that was still open.
  expect(service.tiktokCall).toHaveBeenCalledOnce();

  answerStatus('lan');
  // The overlay link turns the rejection into an empty answer, and that is what brings up the
  // error below.
  link.reject(new Error('no link'));
  expect(await state()).toMatchObject({
    error: 'Chưa lấy được link Overlay an toàn. Thử lại sau.',
    connection: { tiktok_username: 'lan' },
  });
});

// The columns after the title are the connector's name when the answer arrives, whether the
// version has moved by then, and how often setUsername is to be called.
test.each([
  ['follows the name in the answer', 'lan', false, 1],
  ['keeps a name that the user gave it meanwhile', 'minh', false, 0],
  ['keeps its name while the service is told of a new one', 'lan', true, 0],
])('the capture %s', async (_, nameMeanwhile, telling, times) => {
  const { state, connector, answerStatus } = desk();
  // Opens the request; the changes below then happen while it is under way.
  await state();
  connector.name = nameMeanwhile;
  if (telling) connector.version += 1;
  answerStatus('old');
  await state();
  expect(connector.setUsername).toHaveBeenCalledTimes(times);
});

test('what the service knew of a capture on this machine does not outlive it', async () => {
  const { state, connector, answerStatus } = desk();
  // The session exists when the question goes out and is gone when the answer comes. The answer's
  // 'connected' must then give way to an empty status, while the name stays.
  connector.hasSession = true;
  await state();
  connector.hasSession = false;
  answerStatus('lan');
  expect(await state()).toMatchObject({ connection: { tiktok_username: 'lan', status: '' } });
});
