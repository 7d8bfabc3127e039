/*
 * Runs a staged connector through pairing and checks what the service hears and what the start
 * returns. The helper scripts the answers to the pair and claim calls, starts the capture and
 * hands back the result with a lookup into the recorded requests. Each test sets its own stage,
 * which is ended after it.
 */
import { afterEach, expect, test } from 'vitest';
import { type Stage, stageConnector } from '../../../../standins/tiktok/stagedConnector.ts';

let stage: Stage;
afterEach(() => stage.end());

/**
 * 64 characters from the hexadecimal range, exactly the length the pairing pattern demands.
 */
const key = 'a'.repeat(64);

/** What the service hears after the given answers to the pairing and the claim. */
async function pair(offer: object, claim: object) {
  stage = await stageConnector();
  const { service, connector } = stage;
  const answer = (body: object) => ({ kind: 'answer', body: { success: true, ...body } }) as const;
  service.trouble('/:slug/api/tiktok/local-connector/pair', answer(offer));
  service.trouble('/:slug/api/tiktok/local-connector/claim', answer(claim));
  const result = await connector.start({ tiktokUsername: 'Lan.Live' });
  const heard = (action: string) => service.requests.find(({ path }) => path.endsWith(action));
  return { result, heard };
}

// Columns: title, the offer, the channel expected in the claim's path, the code expected in its
// body, and the session header. Only an offer with a sessionToken gives a header, because the
// other two bring no session before the claim.
test.each([
  ['a plain code', { code: 'qc_1' }, '/lan-live/', 'qc_1', undefined],
  ['its own key', { sessionToken: 'qc_2' }, '/lan-live/', 'qc_2', 'qc_2'],
  [
    'a code that names its channel',
    { pairingCode: ` QVL1.minh-live.${key}` },
    '/minh-live/',
    key,
    undefined,
  ],
])('the machine claims the room with %s', async (_, offer, channel, code, machine) => {
  const { heard } = await pair(offer, { session: 'qc_9', preferLocal: true });
  const claim = heard('/claim');
  expect(claim?.path).toContain(channel);
  expect(claim?.body).toEqual({ code, username: 'lan.live', preferLocal: true });
  expect(claim?.headers['x-connector-session']).toBe(machine);
  expect(claim?.headers).not.toHaveProperty('authorization');
});

test('a malformed pairing code is refused before anybody claims it', async () => {
  // The extra 0 makes 65 characters, and the pattern is anchored at its end, so parsing throws
  // before the claim is sent.
  const { result, heard } = await pair({ pairingCode: `QVL1.minh-live.${key}0` }, {});
  const error = 'Mã ghép không hợp lệ. Lấy mã trong Admin → Kết nối TikTok Live.';
  expect(result).toMatchObject({ success: false, error });
  expect(heard('/claim')).toBeUndefined();
});

test('a service that gives this machine no priority gets its session back', async () => {
  const { result, heard } = await pair({ code: 'qc_1' }, { session: 'qc_9' });
  expect(result.error).toContain('Worker chưa hỗ trợ ưu tiên Desktop trực tiếp');
  // The claim's own session is the one released, since it comes before anything in the offer.
  expect(heard('/release')?.headers['x-connector-session']).toBe('qc_9');
  expect(stage.rooms).toHaveLength(0);
});
