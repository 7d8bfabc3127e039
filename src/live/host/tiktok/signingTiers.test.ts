/*
 * Runs the real signing client against small local servers and looks at what reaches them.
 * chooseSigner changes the configuration that the client shares, so each of these tests chooses
 * first and signs afterwards. The servers record path and headers, which show whether credentials
 * went to the right place and nowhere else.
 */
import { createServer, type IncomingHttpHeaders } from 'node:http';
import { createEulerClient } from 'tiktok-live-connector';
import { afterEach, expect, test } from 'vitest';
import { sampleSession } from '../../../../standins/samples/sampleSession.ts';
import { close, listen } from '../../../lib/host/listen.ts';
import { chooseSigner, isSignFailure } from './signingTiers.ts';

const ends: (() => Promise<void>)[] = [];
// splice empties the list as it hands over the servers, so none is closed a second time after the
// next test.
afterEach(async () => {
  for (const end of ends.splice(0)) await end();
});

/** A server that sends everybody on, or answers with an empty page. */
async function serve(location?: string) {
  const requests: { readonly path: string; readonly headers: IncomingHttpHeaders }[] = [];
  const server = createServer(({ url = '', headers }, response) => {
    requests.push({ path: url.split('?')[0] ?? '', headers });
    response.writeHead(location ? 302 : 200, location ? { location } : {}).end();
  });
  // Port 0 lets the system pick a free port, and the address is built from the one that listen
  // reports.
  const base = `http://127.0.0.1:${await listen(server, 0)}`;
  ends.push(() => close(server));
  return { base, requests };
}

const sessionAt = (baseUrl: string) => sampleSession({ baseUrl, tenantSlug: 'Lan-Live' });
const sign = () => createEulerClient().rooms.fetchWebcastURL('77', 'test');

// The service answers with a redirect to the second server, whose empty request list shows that it
// wasn't followed. The signing base on port 9 is there to be ignored in favour of the session.
test('the account signs with its own credentials, and no redirect carries them on', async () => {
  const elsewhere = await serve();
  const service = await serve(elsewhere.base);
  chooseSigner('http://127.0.0.1:9', sessionAt(service.base));
  await sign();

  const [request] = service.requests;
  // The slug 'Lan-Live' has to arrive in lower case.
  expect(request?.path).toBe('/lan-live/api/tiktok/sign-proxy/webcast/rooms/77/connect');
  expect(request?.headers).toMatchObject({
    authorization: 'Bearer qvd_1',
    'x-quorvela-device': 'device-1234567890',
  });
  expect(elsewhere.requests).toEqual([]);
});

test('the signing service learns nothing of the account', async () => {
  const signer = await serve();
  // Choosing the account first matters: the second choice must drop the headers that the first one
  // left in the shared configuration.
  chooseSigner(signer.base, sessionAt('http://127.0.0.1:9'));
  chooseSigner(signer.base);
  await sign();

  const [request] = signer.requests;
  expect(request?.path).toBe('/webcast/rooms/77/connect');
  expect(JSON.stringify(request?.headers)).not.toMatch(/qvd_1|device-1234567890|x-api-key/);
});

// The third text names SignAPI and still isn't a signing failure, because the pattern for an
// absent host or room outweighs the other.
test.each([
  ['TikTok đang giới hạn tốc độ kết nối (SignAPI/EulerStream quá tải)', true],
  ['[Premium Feature] Error fetching the signed TikTok WebSocket', true],
  ["SignAPI: The requested user isn't online", false],
  ['Mất kết nối, đang thử lại', false],
  ['', false],
])('"%s" is a signing failure: %s', (text, expected) => {
  expect(isSignFailure(text)).toBe(expected);
});
