/*
 * Checks the wait for a room to go live: the repeated looks, the capture that follows, and what
 * ends the wait. The tests stage a connector whose looks get scripted answers, with 20 ms between
 * two looks and 20 ms for each to answer. The stage is kept outside the tests so that the hook can
 * end it after each one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { channelOf } from '../../../../standins/service/routes/channel.ts';
import { type Stage, stageConnector } from '../../../../standins/tiktok/stagedConnector.ts';
import { captureState } from '../../captureState.ts';

let stage: Stage;
afterEach(() => stage.end());

/** The connector waits for the room; each look at it gives the next answer. */
async function waiting(...answers: readonly (boolean | Error | 'silence')[]) {
  const left = [...answers];
  const checkIsLive = vi.fn(async () => {
    // The last answer stays in the list and is given to every later look.
    const answer = left.length > 1 ? left.shift() : left[0];
    if (answer instanceof Error) throw answer;
    // This promise never settles, so only the time limit ends such a look.
    return answer === 'silence' ? await new Promise<never>(() => undefined) : answer === true;
  });
  stage = await stageConnector({ checkIsLive, liveCheckIntervalMs: 20, liveCheckTimeoutMs: 20 });
  // The name is set on the service's channel and not on the connector, which has to read it from
  // there.
  Object.assign(channelOf(stage.service.account('lan-live')), { tiktok_username: 'lan.live' });
  await stage.connector.waitForLiveThenStart();
  return { ...stage, checkIsLive };
}

test('the room is looked at until it is live, and then captured', async () => {
  const { connector, rooms, checkIsLive } = await waiting(
    false,
    new Error('TikTok'),
    'silence',
    true,
  );
  expect(connector.snapshot()).toMatchObject({
    status: 'waiting_live',
    waitingLive: true,
    running: false,
    message: 'Đang chờ @lan.live lên LIVE — App sẽ tự kết nối bằng máy này.',
  });
  // The client library is loaded first.
  await vi.waitFor(() => expect(connector.snapshot().running).toBe(true), 5_000);
  // False, the error, the silence and true make four looks: neither an error nor a missing answer
  // ends the wait.
  expect(checkIsLive).toHaveBeenCalledTimes(4);
  expect(checkIsLive).toHaveBeenCalledWith('lan.live');
  expect(rooms).toHaveLength(1);
});

test('a name that TikTok doesn’t know is told, and looked for all the same', async () => {
  const { connector } = await waiting(new Error('user_not_found'), true);
  expect(captureState(connector.snapshot())).toEqual({ phase: 'nobody', onAir: 'error' });
  await vi.waitFor(() => expect(connector.snapshot().running).toBe(true), 5_000);
  expect(connector.snapshot().userUnknown).toBe(false);
});

test.each<[string, (stage: Stage) => unknown]>([
  ['a stop', ({ connector }) => connector.stop('manual_stop')],
  ['switching it off', ({ connector }) => connector.setAutoResume(false)],
  ['another account', ({ signIn, connector }) => signIn('minh').then(connector.snapshot)],
])('%s ends the wait, whatever the last look finds', async (_, end) => {
  const { connector, rooms, checkIsLive } = await waiting(false, 'silence');
  // The second look is the silent one, so the wait is ended while an answer is still due.
  await vi.waitFor(() => expect(checkIsLive.mock.calls.length).toBeGreaterThan(1));
  await end(stage);
  const looks = checkIsLive.mock.calls.length;
  // 60 ms outlast the 20 ms limit of the open look and the 20 ms pause after it, so a wait that
  // went on would have looked again.
  await new Promise((resolve) => setTimeout(resolve, 60));
  expect(checkIsLive).toHaveBeenCalledTimes(looks);
  expect(connector.snapshot()).toMatchObject({ waitingLive: false, status: 'disconnected' });
  expect(rooms).toHaveLength(0);
});

test('whoever is named meanwhile is waited for instead, and nobody without a name', async () => {
  const { connector, checkIsLive } = await waiting(false);
  connector.setUsername('@lan.hai');
  // No new wait is asked for here: naming somebody else is enough to turn the looks to them.
  await vi.waitFor(() => expect(checkIsLive).toHaveBeenLastCalledWith('lan.hai'));
  expect(connector.snapshot().message).toContain('@lan.hai');
  // Without a name the wait ends at once, which is why the snapshot is checked with no pause.
  connector.clearUsername();
  expect(connector.snapshot()).toMatchObject({ waitingLive: false, status: 'disconnected' });
});
