/*
 * Runs the picture cache against a local HTTP server and a temporary folder, with lists signed by
 * a key pair made here. The server writes down each picture request in asked and takes its
 * misbehaviour from faults, one entry per request, so a test sets both the trouble and the calls
 * that it expects. Every test starts with a new folder and the same signed list; the caches it
 * opens are stopped afterwards.
 */
import { createHash, generateKeyPairSync, sign } from 'node:crypto';
import { existsSync, mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { BUILD } from '../../../desk/buildSettings.ts';
import { close, listen } from '../../../lib/host/listen.ts';
import { createJarAssetCache, type JarAssetCacheOptions } from './jarAssetCache.ts';

const { publicKey, privateKey } = generateKeyPairSync('ed25519');
const key = publicKey.export({ type: 'spki', format: 'pem' }).toString();

const digest = (bytes: Buffer) => createHash('sha256').update(bytes).digest('hex');
const pathOf = (name: string) => `/shared/jars/variants/v3/gourd/${name}.webp`;
const NAMES = ['jade', 'jade-back', 'jade-front', 'jade-thumb', 'ice', 'ice-back'];
/**
 * Each picture is its name repeated 500 times, so jade has 2000 bytes and no two share a digest.
 */
const pictures = new Map(NAMES.map((name) => [name, Buffer.from(name.repeat(500))]));
const bytesOf = (name: string) => pictures.get(name) ?? Buffer.alloc(0);

/**
 * The changes go in before signing, so the signature fits even a list with bad contents; asset
 * overrides the same fields in every entry.
 */
function signedList(changes: object = {}, asset: object = {}) {
  const assets = NAMES.map((name) => {
    const sha256 = digest(bytesOf(name));
    // The address names the service of BUILD, yet requests reach the local server, because the
    // cache fetches from the origin that open hands it.
    const url = `${BUILD.serviceBase}/r2/jar-assets/${sha256}.webp`;
    return [pathOf(name), { sha256, size: bytesOf(name).length, url, ...asset }];
  });
  const payload = JSON.stringify({
    schema: 1,
    minAppVersion: '2.5.4',
    version: 'one',
    revision: 1,
    assets: Object.fromEntries(assets),
    ...changes,
  });
  const signature = sign(null, Buffer.from(payload), privateKey).toString('base64');
  return { algorithm: 'Ed25519', payload, signature };
}

let server: Server;
let origin = '';
let root = '';
/** What the service is asked, and what it does instead of its duty. */
let asked: string[] = [];
let faults: ('cut' | 'wrong' | 'refuse' | 'whole')[] = [];
let hold: Promise<void> | undefined;
let published: object = signedList();
const opened: ReturnType<typeof createJarAssetCache>[] = [];

beforeAll(async () => {
  server = createServer(async (request, response) => {
    const { url = '', headers } = request;
    if (url.endsWith('.json')) return response.end(JSON.stringify(published));
    const [name, bytes] = [...pictures].find(([, one]) => url.includes(digest(one))) ?? [
      '',
      Buffer.alloc(0),
    ];
    const start = Number(/\d+/.exec(headers.range ?? '')?.[0] ?? 0);
    asked.push(start ? `${name} from ${start}` : name);
    // Only jade waits, so a test can keep one download open while others finish.
    if (name === 'jade') await hold;

    const fault = faults.shift();
    if (fault === 'refuse') return response.writeHead(503).end();
    if (fault === 'wrong') return response.end(Buffer.alloc(bytes.length));
    if (fault === 'cut') {
      response.writeHead(200, { 'content-length': bytes.length });
      // The line breaks 50 ms after the first 100 bytes have gone out, which gives the client time
      // to write them; the next try then asks from 100.
      response.write(bytes.subarray(0, 100), () => setTimeout(() => response.destroy(), 50));
      return;
    }
    if (start === 0 || fault === 'whole') return response.end(bytes);
    const range = `bytes ${start}-${bytes.length - 1}/${bytes.length}`;
    response.writeHead(206, { 'content-range': range }).end(bytes.subarray(start));
  });
  origin = `http://127.0.0.1:${await listen(server, 0)}`;
});
afterAll(() => close(server));

beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'jars-'));
  asked = [];
  faults = [];
  hold = undefined;
  published = signedList();
});
afterEach(async () => {
  // stop still writes to the folder, so it has to end before the folder is removed.
  await Promise.all(opened.splice(0).map((cache) => cache.stop()));
  rmSync(root, { recursive: true, force: true });
});

function open(options: Partial<JarAssetCacheOptions> = {}) {
  const cache = createJarAssetCache({
    root,
    origin,
    publicKey: key,
    manifest: signedList(),
    ...options,
  });
  opened.push(cache);
  return cache;
}

// Only the first two fail at the signature; the others are signed properly and are refused for
// what they contain.
test.each([
  ['another hand', { ...signedList(), payload: '{}' }, 'Chữ ký thư viện Hũ không hợp lệ'],
  ['no list', undefined, 'Chữ ký thư viện Hũ không hợp lệ'],
  ['a later form', signedList({ minAppVersion: '2.5.5' }), 'Manifest Hũ không tương thích'],
  ['no revision', signedList({ revision: 0 }), 'Manifest Hũ không tương thích'],
  ['too small a picture', signedList({}, { size: 19 }), 'Đường ảnh Hũ không hợp lệ'],
  [
    'another address',
    signedList({}, { url: `${BUILD.serviceBase}/x.webp` }),
    'Đường ảnh Hũ không hợp lệ',
  ],
  [
    'a way out',
    signedList({ assets: { '/shared/jars/variants/v3/../x.webp': {} } }),
    'Đường ảnh Hũ không hợp lệ',
  ],
])('a list is refused: %s', (_, manifest, reason) => {
  expect(() => open({ manifest })).toThrow(reason);
});

test('a picture is fetched once, by whoever asks, and found again after a restart', async () => {
  const cache = open();
  const [file, same] = await Promise.all([cache.get(pathOf('jade')), cache.get(pathOf('jade'))]);
  expect(file).toBe(same);
  expect(await cache.get('/shared/jars/variants/v3/gourd/rose.webp')).toBeUndefined();
  await cache.stop();
  await expect(cache.get(pathOf('jade'))).rejects.toThrow('Ứng dụng đang đóng');

  const next = open();
  await next.get(pathOf('jade'));
  expect(asked).toEqual(['jade']);
  // The second cache counts from zero and finds the file on disk: one hit and nothing from the
  // network.
  expect(next.snapshot()).toMatchObject({ hits: 1, misses: 0, networkBytes: 0 });
});

// wrong sends zeros of the right length, so only the digest gives it away, and the next try starts
// from 0 instead of resuming.
test.each([
  ['goes on where the line broke', ['cut'], ['jade', 'jade from 100']],
  ['begins anew when the service does', ['cut', 'whole'], ['jade', 'jade from 100']],
  ['throws a wrong one away', ['wrong', 'refuse'], ['jade', 'jade', 'jade']],
] as const)('a download %s', async (_, wrongs, calls) => {
  faults = [...wrongs];
  const cache = open();
  expect(await cache.get(pathOf('jade'))).toBeDefined();
  expect(asked).toEqual(calls);
  expect(cache.snapshot()).toMatchObject({ retries: calls.length - 1, errors: 0 });
});

test('after three tries the failure is told, and the account keeps the set that it had', async () => {
  const cache = open({ maxBytes: 0 });
  const account = 'a'.repeat(64);
  await cache.pin(account, [pathOf('ice')]);
  faults = ['refuse', 'refuse', 'refuse'];
  await expect(cache.pin(account, [pathOf('jade')])).rejects.toThrow('Không tải được ảnh Hũ');
  // Each failed try counts as a retry, the third too, while the picture counts as one error.
  expect(cache.snapshot()).toMatchObject({ retries: 3, errors: 1 });

  // With maxBytes 0 whatever isn't pinned has to go when jade-back arrives. ice needs no new
  // request, so the refused set has not displaced it.
  const before = asked.length;
  await cache.get(pathOf('jade-back'));
  await cache.get(pathOf('ice'));
  expect(asked.slice(before)).toEqual(['jade-back']);
});

test('a set that comes late does not hold up the next one, nor take its place', async () => {
  const cache = open({ maxBytes: 0 });
  const account = 'a'.repeat(64);
  const late = Promise.withResolvers<void>();
  hold = late.promise;
  const first = cache.pin(account, [pathOf('jade')]);
  // The double and the unlisted path drop out, which leaves a count of 1 even while jade is still
  // held back.
  expect(await cache.pin(account, [pathOf('ice'), pathOf('ice'), '/none'])).toEqual({
    ready: true,
    count: 1,
  });
  late.resolve();
  await first;
  // Another arrival makes the cache clear up: jade, whose set was overtaken, goes, and ice stays
  // pinned.
  await cache.get(pathOf('jade-back'));
  await vi.waitFor(() =>
    expect(readdirSync(join(root, 'objects'))).toContain(`${digest(bytesOf('ice'))}.webp`),
  );
  expect(existsSync(join(root, 'objects', `${digest(bytesOf('jade'))}.webp`))).toBe(false);
});

test('pictures of this machine are taken when they are the right ones', async () => {
  const folder = join(root, 'public/shared/jars/variants/v3/gourd');
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, 'jade.webp'), bytesOf('jade'));
  // ice.webp holds jade's bytes, so its digest is wrong and ice is fetched after all.
  writeFileSync(join(folder, 'ice.webp'), bytesOf('jade'));
  const cache = open({ publicRoot: join(root, 'public') });
  await Promise.all([cache.get(pathOf('jade')), cache.get(pathOf('ice'))]);
  expect(asked).toEqual(['ice']);
});

test('a picture that no page can show is none', async () => {
  const cache = open({ decodeImage: async () => false });
  await expect(cache.get(pathOf('jade'))).rejects.toThrow('Không giải mã được ảnh Hũ');
});

test('only a newer list counts, after a restart, too', async () => {
  const cache = open();
  expect(await cache.refresh()).toBe('one');
  published = signedList({ version: 'two', revision: 2, assets: {} });
  expect(await cache.refresh()).toBe('two');
  expect(cache.has(pathOf('jade'))).toBe(false);

  const next = open();
  // An unlisted path is answered before the stored list has been read, so the version has to be
  // waited for.
  await next.get('');
  await vi.waitFor(() => expect(next.snapshot().version).toBe('two'));
  published = { ...signedList({ revision: 3 }), signature: '' };
  // A higher revision doesn't help a list whose signature fails, and the current one stays.
  await expect(next.refresh()).rejects.toThrow('Chữ ký thư viện Hũ không hợp lệ');
  expect(next.snapshot().version).toBe('two');
});
