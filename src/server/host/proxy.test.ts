import { once } from 'node:events';
import { createServer } from 'node:http';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { startTestDesk, type TestDesk } from '../../../standins/desk/testDesk.ts';
import { startServiceStandin } from '../../../standins/service/service.ts';
import { signInTo } from '../../../standins/service/signIn.ts';
import type { ServiceStandin } from '../../../standins/service/standin.ts';
import type { SessionRecord } from '../../account/session.ts';
import { close, listen } from '../../lib/host/listen.ts';
import { type Fields, fieldsOf } from '../../lib/read.ts';
import { createProxy, type MediaUploads } from './proxy.ts';

const MIB = 1024 * 1024;

let service: ServiceStandin;
let session: SessionRecord;
let desk: TestDesk;

/** Takes over the uploads that ask for a green key. */
const media: MediaUploads = {
  // Returning nothing lets the proxy pass the upload on to the service; a record becomes the
  // page's 200 answer.
  async accept({ fields, files }) {
    if (!fields.some(({ name, value }) => name === 'processingMode' && value === 'green')) return;
    return { success: true, processing: true, size: files[0]?.size };
  },
  // Any other job gets `success: false`, which the proxy turns into a 404.
  status: (jobId) => ({ success: jobId === 'desktop-1', jobId }),
};
/**
 * Ends the desk's session as a real sign-out would, so calls made after a doubted one run signed
 * out.
 */
const doubt = vi.fn(() => {
  desk.session = null;
});

beforeAll(async () => {
  service = await startServiceStandin();
  session = await signInTo(service);
  desk = await startTestDesk(() => createProxy({ baseUrl: service.url, media, doubt }));
});
beforeEach(() => {
  service.calm();
  service.forget();
  doubt.mockClear();
  desk.session = session;
});
afterAll(async () => {
  await desk.stop();
  await service.stop();
});

const read = async (answer: Response): Promise<Fields> => fieldsOf(await answer.json());

/**
 * Sets no content type: fetch derives it from the form, with the boundary that the proxy's form
 * reader needs.
 */
const upload = (fields: Record<string, string | Blob>) => {
  const body = new FormData();
  for (const [name, value] of Object.entries(fields)) body.append(name, value);
  return { method: 'POST', body };
};

test("a page's call reaches the channel with the session's credentials, never its own", async () => {
  const answer = await desk.ask('/api/stats?day=1', {
    headers: { authorization: 'Bearer of-the-page', 'x-overlay-id': '7', 'x-other': '8' },
  });
  expect(await read(answer)).toMatchObject({ success: true, channel: 'lan-live' });

  const [request] = service.requests;
  // The page named no channel, so the proxy put the session's slug in front; the query stays apart
  // from the path.
  expect(request).toMatchObject({ path: '/lan-live/api/stats', query: '?day=1' });
  expect(request?.headers).toMatchObject({
    authorization: `Bearer ${session.token}`,
    'x-quorvela-device': 'device-of-a-test',
    'x-overlay-id': '7',
  });
  for (const name of ['cookie', 'origin', 'x-other'])
    expect(request?.headers).not.toHaveProperty(name);
});

// Only api and exec paths without a channel get the session's slug. Landing belongs to the service
// as a whole, r2 is no channel route, and a path that already names a channel stays as it is.
test.each([
  ['/api/landing', '/api/landing'],
  ['/exec/run', '/lan-live/exec/run'],
  ['/r2/media/x.png', '/r2/media/x.png'],
  ['/minh-live/api/stats', '/minh-live/api/stats'],
])('%s goes to %s', async (path, expected) => {
  await desk.ask(path);
  expect(service.requests.map((request) => request.path)).toEqual([expected]);
});

test("a framed page's questions about its session are answered here", async () => {
  expect(await read(await desk.ask('/api/auth/session'))).toEqual({
    success: true,
    isImpersonating: false,
    username: 'lan',
    tenantSlug: 'lan-live',
  });
  // Sign-out is matched by the end of the path, so the form with a channel in front is answered
  // here too. The session must still exist at the service afterwards.
  expect(await read(await desk.ask('/lan-live/api/auth/logout', { method: 'POST' }))).toEqual({
    success: true,
    desktop: true,
  });
  expect(service.requests).toEqual([]);
  expect(service.sessions.has(session.token)).toBe(true);

  desk.session = null;
  expect((await desk.ask('/api/auth/session')).status).toBe(401);
});

test('a redirect comes back as it is, and a cookie of the service does not', async () => {
  service.trouble('/lan-live/api/stats', { kind: 'redirect', to: 'https://evil.example/' });
  const answer = await desk.ask('/api/stats');
  expect(answer.status).toBe(302);
  expect(answer.headers.get('location')).toBe('https://evil.example/');
  expect(answer.headers.has('set-cookie')).toBe(false);
  // One request shows that the proxy handed the redirect to the page and did not follow it.
  expect(service.requests).toHaveLength(1);
});

test('a refused token signs the desk out; a wrong password and another channel do not', async () => {
  // Three refusals: another channel's, a login's, then an ordinary call of the own channel. The
  // last must come last, since `doubt` clears the desk's session.
  expect((await desk.ask('/minh-live/api/stats')).status).toBe(401);
  service.trouble('/lan-live/api/*', { kind: 'refuse', status: 401 });
  expect((await desk.ask('/lan-live/api/vault/login', { method: 'POST' })).status).toBe(401);
  expect(doubt).not.toHaveBeenCalled();
  expect((await desk.ask('/api/stats')).status).toBe(401);
  expect(doubt).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ session }));
});

test('a game that any web page may read gets credentials for its own channel alone, and signs nobody out', async () => {
  // A bare fetch in place of `desk.ask`, so the request does not count as one from a window of the
  // desk.
  const openly = (path: string) => fetch(desk.origin + path);
  service.trouble('/:slug/api/tiktok/fishing-state', { kind: 'refuse', status: 401 });
  await openly('/api/tiktok/fishing-state');
  await openly('/minh-live/api/tiktok/fishing-state');
  // The first path becomes /lan-live/…, the session's own channel, and gets the token; the second
  // names minh-live and goes out without.
  expect(service.requests.map(({ headers }) => 'authorization' in headers)).toEqual([true, false]);
  expect(doubt).not.toHaveBeenCalled();
});

test('an upload goes on unchanged, unless it asks for work on this machine', async () => {
  const file = new File([Buffer.alloc(3 * MIB, 'x')], 'a.png', { type: 'image/png' });
  const plain = await read(await desk.ask('/api/upload', upload({ file })));
  const stored = await desk.ask(String(plain.url));
  expect(stored.headers.get('content-type')).toBe('image/png');
  expect(stored.headers.get('content-security-policy')).toBe('sandbox');
  expect((await stored.arrayBuffer()).byteLength).toBe(3 * MIB);

  // Forgets the plain upload and the read of the stored file, so that the empty list below speaks
  // for the keyed upload alone.
  service.forget();
  const keyed = await desk.ask('/api/upload', upload({ file, processingMode: 'green' }));
  expect(await read(keyed)).toEqual({ success: true, processing: true, size: 3 * MIB });
  expect(service.requests).toEqual([]);

  // The owner is checked for every multipart form before `accept` sees it, so even a form that
  // asks for no green key is refused when it names another channel.
  const elsewhere = await desk.ask('/minh-live/api/upload', upload({ file }));
  expect(elsewhere.status).toBe(409);
  desk.session = null;
  expect((await desk.ask('/api/upload', upload({ file }))).status).toBe(401);
});

test('jobs of this machine are asked about here, those of the service there', async () => {
  const ask = async (path: string) => (await desk.ask(path)).status;
  expect(await ask('/api/video-processing/desktop-1')).toBe(200);
  // It has the form of a local job, so it is looked up here and not found; the service is never
  // asked.
  expect(await ask('/api/video-processing/desktop-2')).toBe(404);
  expect(await ask('/minh-live/api/video-processing/desktop-1')).toBe(409);
  expect(service.requests).toEqual([]);
  // Without the "desktop-" prefix the id is no local job, and the question goes on to the service.
  await ask('/api/video-processing/job-1');
  expect(service.requests).toHaveLength(1);
});

test('an upload may be larger than any other body', async () => {
  // One byte over the 25 MiB of ordinary calls, yet far below the 110 MiB of an upload.
  const body = Buffer.alloc(25 * MIB + 1);
  const refused = await desk.ask('/api/config', { method: 'POST', body });
  expect(refused.status).toBe(413);
  expect((await read(refused)).error).toContain('25 MB');
  expect(service.requests).toEqual([]);

  service.trouble('/lan-live/api/upload', { kind: 'answer', body: { success: true } });
  // Sent without a multipart content type, the body is not read as a form and goes on as plain
  // bytes.
  expect((await desk.ask('/api/upload', { method: 'POST', body })).status).toBe(200);
  expect(service.requests[0]?.bytes).toBe(body.length);
});

test('an upload that the page gives up ends at the service, too', async () => {
  // Reads the body but never answers, so the call stays open until somebody breaks it off.
  const slow = createServer((request) => request.resume());
  // Listens before the call is made, or the event could pass unheard.
  const arrival = once(slow, 'request');
  const port = await listen(slow, 0);
  desk.session = { ...session, baseUrl: `http://127.0.0.1:${port}` };

  const page = new AbortController();
  // Not awaited yet: the page may give up only once the request has arrived at the service.
  const answer = desk.ask('/api/upload', { ...upload({ a: 'b' }), signal: page.signal });
  const [, response] = await arrival;
  page.abort();
  await expect(answer).rejects.toThrow();
  // Resolves only when the proxy has closed its own connection to the service; otherwise the test
  // runs into its time limit.
  await once(response, 'close');
  await close(slow);
});

test('a service that drops the connection gives 502', async () => {
  service.trouble('/lan-live/api/stats', { kind: 'drop' });
  const answer = await desk.ask('/api/stats');
  expect(answer.status).toBe(502);
  expect((await read(answer)).error).toBe('Không kết nối được máy chủ Quorvela');
});
