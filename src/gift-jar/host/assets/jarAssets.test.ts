/*
 * Asks a running test desk for jar pictures over HTTP while the signed list changes on disk
 * beneath it. The tests share one desk and one folder and depend on their order: the first leaves
 * a good list behind, the second needs it, and the logout comes last.
 */
import { createHash, generateKeyPairSync, sign } from 'node:crypto';
import { mkdirSync, mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestDesk, type TestDesk } from '../../../../standins/desk/testDesk.ts';
import { sampleSession } from '../../../../standins/samples/sampleSession.ts';
import { BUILD } from '../../../desk/buildSettings.ts';
import { createJarAssets } from './jarAssets.ts';

const folder = mkdtempSync(join(tmpdir(), 'jars-'));
const jars = join(folder, 'public/shared/jars');
const path = '/shared/jars/variants/v3/glass/jade-back.webp';
const picture = Buffer.from('a picture of a jar, as far as this test is concerned');
const log: string[] = [];
let desk: TestDesk;

beforeAll(async () => {
  mkdirSync(join(jars, 'variants/v3/glass'), { recursive: true });
  writeFileSync(join(folder, 'public', path), picture);
  // The list doesn't exist yet, so the room starts without a cache. The picture already lies in
  // the public folder, so it can be taken from there without the web service.
  const room = createJarAssets({
    folders: { data: folder, public: join(folder, 'public') },
    baseUrl: 'http://127.0.0.1:9',
    isPackaged: false,
    log: (_, detail = '') => log.push(detail),
  });
  desk = await startTestDesk(() => room.routes, { session: sampleSession() });
});
afterAll(async () => {
  await desk.stop();
  rmSync(folder, { recursive: true });
});

const prepare = (paths: unknown) =>
  desk.ask('/local/jar-assets/prepare', { method: 'POST', body: JSON.stringify({ paths }) });

/** Each list is a little younger than the one before. */
let age = 1000;
function publish(name: string, content: string) {
  writeFileSync(join(jars, name), content);
  // openCache passes over a list with the date of the one that failed. Quick writes could end up
  // with equal dates, so each gets its own, a second apart: 1000, 1001, 1002.
  utimesSync(join(jars, name), age, age++);
}

test('a damaged list is told, and the next good one counts without a restart', async () => {
  expect(await (await desk.ask('/local/jar-assets/status')).json()).toEqual({ success: true });
  publish('desktop-manifest.json', '{');
  expect((await desk.ask(path)).status).toBe(404);
  expect((await desk.ask(path)).status).toBe(404);
  // Two requests give one line in the log, because the damaged list isn't read again until its
  // date changes.
  expect(log).toEqual(['Chữ ký thư viện Hũ không hợp lệ']);

  const { publicKey, privateKey } = generateKeyPairSync('ed25519');
  publish('jarAssetPublicKey.pem', publicKey.export({ type: 'spki', format: 'pem' }).toString());
  const sha256 = createHash('sha256').update(picture).digest('hex');
  const url = `${BUILD.serviceBase}/r2/jar-assets/${sha256}.webp`;
  const payload = JSON.stringify({
    schema: 1,
    minAppVersion: '2.5.4',
    version: 'one',
    revision: 1,
    assets: { [path]: { sha256, size: picture.length, url } },
  });
  const signature = sign(null, Buffer.from(payload), privateKey).toString('base64');
  publish('desktop-manifest.json', JSON.stringify({ algorithm: 'Ed25519', payload, signature }));

  // A browser source has no cookie, and may name the channel.
  const answer = await fetch(`${desk.origin}/lan-live${path}`);
  // The channel lan-live has to be that of the session, or the room would pass the request on.
  expect(Buffer.from(await answer.arrayBuffer())).toEqual(picture);
  expect(Object.fromEntries(answer.headers)).toMatchObject({
    'content-type': 'image/webp',
    'cache-control': 'no-cache',
    etag: `"${sha256}"`,
    'x-quorvela-asset': 'disk-cache',
  });
  const head = await desk.ask(path, { method: 'HEAD' });
  expect(head.headers.get('content-length')).toBe(String(picture.length));
});

test('an account has its pictures prepared, and only those of the list', async () => {
  expect(await (await prepare([path, path])).json()).toEqual({
    success: true,
    ready: true,
    count: 1,
  });
  // An unlisted path, a bare string in place of an array and a number all end in the same refusal.
  for (const paths of [['/shared/jars/glass.webp'], path, [7]]) {
    const answer = await prepare(paths);
    expect(answer.status).toBe(400);
    expect(await answer.text()).toContain('Ảnh không thuộc thư viện Hũ');
  }
  desk.session = null;
  // The same path was accepted above, so only the missing login explains the 401.
  expect((await prepare([path])).status).toBe(401);
});
