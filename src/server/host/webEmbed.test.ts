import { once } from 'node:events';
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { startTestDesk, type TestDesk } from '../../../standins/desk/testDesk.ts';
import { sampleSession } from '../../../standins/samples/sampleSession.ts';
import { startServiceStandin } from '../../../standins/service/service.ts';
import type { ServiceStandin } from '../../../standins/service/standin.ts';
import type { SessionRecord } from '../../account/session.ts';
import { close, listen } from '../../lib/host/listen.ts';
import { injectBridge } from './bridge.ts';
import { createWebEmbed } from './webEmbed.ts';

const place = mkdtempSync(join(tmpdir(), 'embed-'));
// The `/shared/` addresses draw on both `scripts` and `public/shared`. `public-secret` begins with
// the name of a served folder, so comparing bare path prefixes would wrongly let it through.
for (const [file, text] of Object.entries({
  'interface/assets/main.js': 'the interface',
  'interface/secret.txt': 'not an asset',
  'scripts/bridge.js': 'the bridge',
  'scripts/fonts.js': 'the fonts',
  'public/admin/index.html': '<head></head>admin',
  'public/overlay/index.html': '<head></head>overlay',
  'public/shared/gift.PNG': 'picture',
  'public-secret/x.txt': 'outside',
})) {
  mkdirSync(dirname(join(place, file)), { recursive: true });
  writeFileSync(join(place, file), text);
}

let service: ServiceStandin;
let desk: TestDesk;
let session: SessionRecord;

beforeAll(async () => {
  service = await startServiceStandin();
  session = sampleSession({ baseUrl: service.url });
  desk = await startTestDesk(() =>
    createWebEmbed({
      routes: [],
      baseUrl: service.url,
      folders: {
        interface: join(place, 'interface'),
        pageScripts: join(place, 'scripts'),
        public: join(place, 'public'),
      },
    }),
  );
});
// Tests swap the session or trouble the service, and some expect an exact list of requests, so
// nothing may carry over from one test to the next.
beforeEach(() => {
  desk.session = session;
  service.calm();
  service.forget();
});
afterAll(async () => {
  await desk.stop();
  await service.stop();
});

// The channel in front may be written in either case, and the slash after `admin` may be missing.
// An overlay's address can differ from its widget's id: `overlay-huqua` stands for `gift-jar`.
test.each([
  ['/assets/main.js', 'the interface'],
  ['/shared/fonts.js', 'the fonts'],
  ['/shared/gift.PNG', 'picture'],
  ['/LAN-live/admin/', 'admin'],
  ['/lan-live/admin', 'admin'],
  ['/overlay-rocket', '"__OVERLAY_ONLY__":"rocket"'],
  ['/lan-live/overlay-huqua/anything', '"__OVERLAY_ONLY__":"gift-jar"'],
])('%s is served from the app', async (path, text) => {
  const answer = await desk.ask(path);
  expect(answer.status).toBe(200);
  expect(await answer.text()).toContain(text);
  // The text alone would not prove where the answer came from; an empty list shows that the
  // service was not asked.
  expect(service.requests).toEqual([]);
});

test.each([
  ['a page of another channel', '/minh-live/admin/', 'minh-live'],
  ['a file that the app lacks', '/shared/a%20b.png', 'Không tìm thấy'],
])('%s is asked of the service, without credentials', async (_, path, text) => {
  const answer = await desk.ask(path, { headers: { authorization: 'x' } });
  expect(await answer.text()).toContain(text);
  // The array must match in length too, so this also means exactly one request, with its path
  // still encoded as `a%20b.png`.
  expect(service.requests).toMatchObject([{ path }]);
  for (const name of ['authorization', 'cookie', 'origin']) {
    expect(service.requests[0]?.headers).not.toHaveProperty(name);
  }
});

test('nothing beside the served folders can be read', async () => {
  // With the slash written as `%2f`, `..%2fpublic-secret` is one ordinary segment to a URL parser,
  // which therefore does not resolve the dots before sending. The step upwards appears only when
  // the server decodes the path.
  for (const path of ['/..%2fpublic-secret/x.txt', '/assets/..%2fsecret.txt']) {
    expect((await desk.ask(path)).status).toBe(400);
  }
  expect(service.requests).toEqual([]);
});

test('a page of the service gets the bridge with the values of its account', async () => {
  desk.session = { ...session, tenantSlug: 'x</script>' };
  const page = await (await desk.ask('/minh-live/overlay/')).text();
  expect(page).toContain(`<head><script>Object.assign(window, {`);
  expect(page).toContain(`"__QUORVELA_PUBLIC_ORIGIN__":"${service.url}"`);
  expect(page).toContain('"__QUORVELA_TENANT_SLUG__":"x\\u003c/script>"');
  expect(page).toContain('});\nthe bridge</script>');
});

test('a redirect may lead around within the service, and nowhere else', async () => {
  expect(await (await desk.ask('/minh-live/admin')).text()).toContain('minh-live');

  const elsewhere = await startServiceStandin();
  service.trouble('/icons/a.png', { kind: 'redirect', to: `${elsewhere.url}/minh-live/` });
  const answer = await desk.ask('/icons/a.png');
  expect(answer.status).toBe(502);
  expect(await answer.text()).toContain('Chuyển hướng không hợp lệ');
  await elsewhere.stop();
});

// The policy has to follow the address where the redirect ends, not the harmless-looking icon path
// that was asked for. A bare `sandbox` lets a document run no scripts and gives it an opaque
// origin.
test('a redirect to an upload gives the upload no rights', async () => {
  service.trouble('/icons/a.png', { kind: 'redirect', to: '/r2/media/page.html' });
  const answer = await desk.ask('/icons/a.png');
  expect(answer.headers.get('content-security-policy')).toBe('sandbox');
});

test('a framed page whose session has ended is told what to do', async () => {
  expect(await (await desk.ask('/login')).text()).toContain('Phiên đăng nhập trong ứng dụng');
});

// The bridge goes right behind a plain `<head>`, else behind the doctype, else in front of
// everything. Text before the doctype would put the browser into quirks mode. The `$&`, a pattern
// in replacement strings, must come through unchanged.
test.each([
  ['<html><head><title>', '<html><head>B<title>'],
  ['<!DOCTYPE html>\n<html><head lang="vi">$&', '<!DOCTYPE html>B\n<html><head lang="vi">$&'],
  ['<p>', 'B<p>'],
])('the bridge comes first in %s', (page, expected) => {
  expect(injectBridge(page, 'B')).toBe(expected);
});

// The three addresses cover a service that never sends a head, and a page and a video that begin
// but never end.
test.each(['/silent.webp', '/endless.html', '/endless.webm'])(
  'when the page has left, %s is no longer fetched',
  async (path) => {
    const slow = createServer((request, response) => {
      if (request.url === '/silent.webp') return;
      const type = request.url?.endsWith('html') ? 'text/html' : 'video/webm';
      response.writeHead(200, { 'content-type': type }).write('…');
    });
    // Listening starts before the desk is asked, so that the request can not slip by unnoticed.
    const arrival = once(slow, 'request');
    desk.session = { ...session, baseUrl: `http://127.0.0.1:${await listen(slow, 0)}` };

    const page = new AbortController();
    const answer = desk.ask(path, { signal: page.signal }).then((found) => found.text());
    // `once` gives the event's arguments as an array; the second is the slow server's own
    // response, whose `close` shows that the desk has let go of the connection.
    const [, response] = await arrival;
    const ended = once(response, 'close');
    page.abort();
    await expect(answer).rejects.toThrow();
    // If the desk went on fetching, this would never settle and the test would run into its time
    // limit.
    await ended;
    await close(slow);
  },
);
