import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { startTestDesk, type TestDesk } from '../../../standins/desk/testDesk.ts';
import { startServiceStandin } from '../../../standins/service/service.ts';
import { signInTo } from '../../../standins/service/signIn.ts';
import type { ServiceStandin } from '../../../standins/service/standin.ts';
import { accountKey } from '../../account/host/accountKey.ts';
import { createAccounts } from '../../account/host/accounts.ts';
import { type Fields, fieldsOf, listOf } from '../../lib/read.ts';
import type { Room } from '../../server/host/room.ts';
import { createGiftJar } from './giftJar.ts';
import { encodeRgbaToPngBuffer } from './pictures/pngWriter.ts';
import { renderProceduralJarRgba } from './pictures/proceduralJar.ts';

let service: ServiceStandin;
let desk: TestDesk;
let room: Room;
let data: string;
/**
 * The folder of the signed-in account, worked out from its session, so tests can look at the files
 * without asking the room.
 */
let library: string;

beforeAll(async () => {
  service = await startServiceStandin();
});
afterAll(() => service.stop());

beforeEach(async () => {
  data = mkdtempSync(join(tmpdir(), 'jars-'));
  const session = await signInTo(service);
  library = join(data, 'gift-jar-library/accounts', accountKey(session));
  await open({ session });
});
afterEach(async () => {
  service.calm();
  await close();
  rmSync(data, { recursive: true });
});

/**
 * The session is read through the object by a function, so the accounts get what it holds at the
 * time of the read, not a copy from the start.
 */
async function open(account: { session: TestDesk['session'] }) {
  const folders = { data, public: join(data, 'public'), pageScripts: join(data, 'page') };
  const accounts = createAccounts({ read: () => account.session });
  const log = () => undefined;
  room = createGiftJar({ accounts, folders, baseUrl: service.url, isPackaged: false, log });
  desk = await startTestDesk(() => room.routes, account);
}
async function close() {
  // The room stops before the desk, and both before a test touches the state file or the folder is
  // deleted.
  await room.stop?.();
  await desk.stop();
}
/**
 * The new room shares only the folder and the session with the old one, so what it still knows was
 * not merely in memory.
 */
async function openAgain() {
  const { session } = desk;
  await close();
  await open({ session });
}

const STUDIO = '/local/gift-jar-studio';

/**
 * The HTTP status joins the fields of the answer as http, so one comparison can cover both.
 */
async function act(action: string, fields: Fields = {}): Promise<Fields> {
  const answer = await desk.ask(STUDIO, {
    method: 'POST',
    body: JSON.stringify({ action, ...fields }),
  });
  return { http: answer.status, ...fieldsOf(await answer.json()) };
}
const list = async () => fieldsOf(await (await desk.ask(STUDIO)).json());
const own = async () =>
  listOf((await list()).items)
    .map(fieldsOf)
    .filter(({ kind }) => kind === 'custom');

/** The job once it has ended. */
function ended(jobId: unknown): Promise<Fields> {
  // Asks every 50 ms. The callback gives false while the job runs and the status itself once it
  // has ended, well or badly, and waitUntil hands on that first truthy value. After 20 seconds the
  // test fails.
  return vi.waitUntil(
    async () => {
      const status = await act('job-status', { jobId });
      return ['XONG', 'LOI'].includes(String(status.state)) && status;
    },
    { timeout: 20_000, interval: 50 },
  );
}

test('the service draws a jar, which is in use, on disk and in the next run', async () => {
  const wish = { requestId: 'one', titleText: 'Hũ Của Lan', prompt: 'mèo', aiMode: 'openai-api' };
  const begun = await act('generate', wish);
  expect(begun).toMatchObject({ success: true, state: 'DANG_CHAY', progress: 30 });
  // The same requestId while the job still runs leads to the same job. The count of service
  // requests further down proves that no second drawing was ordered.
  expect(await act('generate', wish)).toMatchObject({ deduplicated: true, jobId: begun.jobId });

  const done = await ended(begun.jobId);
  expect(done).toMatchObject({ state: 'XONG', progress: 100, skin: { width: 1024 } });
  // Whoever has ordered it gets the pictures themselves, once.
  const { image } = fieldsOf(done.skin);
  expect(image).toMatch(/^data:image\/png;base64,/);
  const { activeSkin: newest, ...rest } = await list();
  expect(newest).toMatchObject({ image });
  // Only the active skin may carry the picture itself; the rest of the list has to do without
  // embedded images.
  expect(JSON.stringify(rest)).not.toContain('data:image');
  expect(service.requests.filter(({ path }) => path.endsWith('/gift-jar-image'))).toHaveLength(1);

  await openAgain();
  const { activeSkinId, activeSkin, jobs } = await list();
  const { frontImage, name } = fieldsOf(activeSkin);
  expect([activeSkinId, name]).toEqual([done.skinId, 'Hũ Của Lan']);
  expect(jobs).toMatchObject([{ state: 'XONG', skin: { id: done.skinId } }]);
  const layer = await fetch(desk.origin + frontImage);
  expect(layer.headers.get('content-type')).toBe('image/png');
  // One jar leaves exactly three PNG files, so neither the repeated request nor the restart has
  // added any.
  expect(readdirSync(library).filter((file) => file.endsWith('.png'))).toHaveLength(3);
});

test('a job tells in full why it has failed, and can be tried again', async () => {
  service.trouble('/:slug/api/tiktok/gift-jar-image', {
    kind: 'refuse',
    status: 500,
    error: 'Hết lượt',
  });
  const wish = { requestId: 'one', prompt: 'Hũ sk-1234567890abcdef', aiMode: 'openai-api' };
  const { jobId } = await act('generate', wish);
  expect(await ended(jobId)).toMatchObject({ state: 'LOI', error: 'Hết lượt', skin: null });
  // Without retry, the same requestId gives the stored failure again, now as status 422. With
  // retry set, as below, the job runs anew.
  expect(await act('generate', wish)).toMatchObject({
    http: 422,
    success: false,
    error: 'Hết lượt',
  });

  service.calm();
  const again = await act('generate', { ...wish, retry: true });
  expect(await ended(again.jobId)).toMatchObject({ state: 'XONG' });
  await close();
  // The prompt held a word in the form of an API key, which must not be found in the stored state.
  expect(readFileSync(join(library, 'studio-state.json'), 'utf8')).not.toContain('sk-1234');
  await open({ session: desk.session });
});

test('a title that is refused at once answers with a job that has failed', async () => {
  // The request itself succeeds although the title is blank: the failure is in the job, with its
  // own code. An unknown job likewise answers with status 200 and success false.
  expect(await act('generate', { titleText: ' ' })).toMatchObject({
    success: true,
    job: { state: 'LOI', errorCode: 'MISSING_TITLE', progress: 10 },
  });
  expect(await act('job-status', { jobId: 'none' })).toMatchObject({ http: 200, success: false });
});

const picture = renderProceduralJarRgba({ prompt: '', styleSuggestion: '' });
const png = `data:image/png;base64,${encodeRgbaToPngBuffer(picture).toString('base64')}`;
/**
 * The same pixels under a height of 255, so that this layer does not match the size of the others.
 */
const smaller = encodeRgbaToPngBuffer({ ...picture, height: 255 }).toString('base64');
const walls = {
  left: [
    [20, 10],
    [20, 90],
  ],
  right: [
    [80, 10],
    [80, 90],
  ],
  floor: [
    [20, 90],
    [80, 90],
  ],
};
const variant = {
  imageDataUrl: png,
  backImageDataUrl: png,
  frontImageDataUrl: png,
  variantBaseStyle: 'gourd-gold',
  variantGeometry: { aspect: 1, rimY: 14, walls },
  variantRequestId: 'request-1',
  variantName: 'Ngọc',
};

test('a brought-along variant is kept once, with the addresses that overlays elsewhere need', async () => {
  const served = {
    servedArtworkUrl: '/r2/media/1.png',
    servedBackUrl: '/r2/media/2.png',
    servedFrontUrl: '/r2/media/3.png',
  };
  const first = await act('upload-custom-skin', { ...variant, ...served, autoSelect: false });
  expect(first.skin).toMatchObject({
    badge: 'Biến thể AI',
    name: 'Ngọc',
    image: '/r2/media/1.png',
  });
  // The repeat leaves out the served addresses and autoSelect, and still has to count as the same
  // jar. It must not select the jar either, which the next line checks.
  expect(await act('upload-custom-skin', variant)).toMatchObject({ deduplicated: true });
  expect(await list()).toMatchObject({ activeSkinId: 'cute' });
  expect(await own()).toHaveLength(1);
  // The answer must not tell a page where the files lie on this machine.
  expect(JSON.stringify(first)).not.toContain(data);
});

test.each([
  ['no PNG', { imageDataUrl: 'data:image/gif;base64,R0' }, 400, 'Ảnh tải lên phải ở định dạng PNG'],
  [
    'too large',
    { imageDataUrl: `data:image/png;base64,${'A'.repeat(9_000_000)}` },
    413,
    'File PNG vượt quá',
  ],
  [
    'a smaller layer',
    { frontImageDataUrl: `data:image/png;base64,${smaller}` },
    400,
    'Các lớp PNG phải có cùng',
  ],
  ['no inside', { interiorPolygon: [{ x: 0, y: 0 }] }, 400, 'Vùng lòng hũ phải có 4–128 điểm'],
  ['no shape', { variantBaseStyle: 'gourd' }, 400, 'Khung xương bình không hợp lệ.'],
])('a brought-along jar is refused: %s', async (_, wrong, http, reason) => {
  // The wrong fields come last and so replace the good picture where a case brings its own. The
  // 9,000,000 base64 characters of the large one stand for 6,750,000 bytes.
  const answer = await act('upload-custom-skin', { imageDataUrl: png, ...wrong });
  expect(answer).toMatchObject({ http, error: expect.stringContaining(reason) });
  // A refused upload must leave no jar behind.
  expect(await own()).toEqual([]);
});

test('jars are chosen, corrected, put away and brought back', async () => {
  const { skin } = await act('upload-custom-skin', { imageDataUrl: png, titleText: 'Của tôi' });
  const skinId = fieldsOf(skin).id;
  // These values are out of order and out of range, and are corrected instead of refused: left 0.9
  // becomes 0.8, right 0.1 becomes 0.94 and y 0.9 becomes 0.65, which puts right beyond left
  // again.
  const mouth = { left: 0.9, right: 0.1, y: 0.9 };
  expect(await act('update-metadata', { skinId, patch: { mouth, name: 'Mới' } })).toMatchObject({
    skin: { name: 'Mới', mouth: { left: 0.8, right: 0.94, y: 0.65 } },
  });
  // The uploaded jar was active, so deleting it falls back to the default one. It can not be
  // selected until it is restored, and the default itself can not be deleted.
  expect(await act('delete', { skinId })).toMatchObject({ switchedToDefault: 'cute' });
  expect(await act('select', { skinId })).toMatchObject({ http: 404 });
  expect(await act('restore', { skinId, reselect: true })).toMatchObject({
    snapshot: { activeSkinId: skinId },
  });
  expect(await act('delete', { skinId: 'cute' })).toMatchObject({ http: 400 });

  await act('update-metadata', { skinId: 'lotus', patch: { titleBounds: { x: 0.5 } } });
  await openAgain();
  // The correction to a jar that was not uploaded has to survive the restart as well. The 49.5 is
  // rounded to 50, and the title is still the one that came with the upload.
  expect(await act('select', { skinId: 'lotus', config: { maxObjects: 49.5 } })).toMatchObject({
    activeSkin: { titleBounds: { x: 0.5 } },
    snapshot: { config: { maxObjects: 50, titleText: 'Của tôi' } },
  });
  for (const id of [skinId, 'lotus']) {
    const file = await desk.ask(`${STUDIO}?action=download&skinId=${id}`);
    // Bytes 1 to 3 of a PNG file spell its name; byte 0 is not a letter and is left out.
    expect(Buffer.from(await file.arrayBuffer()).toString('latin1', 1, 4)).toBe('PNG');
  }
});

test('a state that can not be read is set aside before anything takes its place', async () => {
  await act('save-config', { config: { jarWidth: 333 } });
  await close();
  const file = join(library, 'studio-state.json');
  // Without its last 40 characters the JSON no longer parses, but the saved width near the front
  // stays readable for the check at the end.
  writeFileSync(file, readFileSync(file, 'utf8').slice(0, -40));
  await open({ session: desk.session });
  expect(await list()).toMatchObject({ config: { jarWidth: 280 } });
  // Reading alone changes nothing on the disk: the defaults are shown and the damaged file is
  // still the only one. The copy is made at the next save, before that overwrites it.
  expect(readdirSync(library)).toHaveLength(1);

  await act('save-config', { config: {} });
  const [copy = ''] = readdirSync(library).filter((name) => name.includes('damaged'));
  expect(readFileSync(join(library, copy), 'utf8')).toContain('"jarWidth": 333');
});

test('no gift is lost when the desk quits right after it', async () => {
  const gift = (eventId: string) => ({ user: { id: 'an' }, payload: { eventId, giftValue: 5 } });
  // Three gifts arrive at once, but two share an eventId and count as one: 2 gifts of 5 make 10
  // coins and 2 balls.
  await Promise.all(['1', '2', '1'].map((id) => act('record-gift', { event: gift(id) })));
  await openAgain();
  expect(await list()).toMatchObject({ ledgerSnapshot: { coins: 10, balls: 2 } });
});

test('every account has jars of its own, and pages reach only those of their channel', async () => {
  const path = '/lan-live/api/tiktok/gift-jar-studio';
  await act('save-config', { config: { titleText: 'Lan' } });
  expect(await (await fetch(desk.origin + path)).json()).toMatchObject({
    config: { titleText: 'Lan' },
  });
  // A plain fetch without the desk's own access may read the channel's jar, as above, but not
  // change it.
  const foreign = await fetch(desk.origin + path, { method: 'POST', body: '{}' });
  expect(foreign.status).toBe(403);

  desk.session = await signInTo(service, 'minh');
  // The path still names the first account's channel, so the second account gets a conflict there,
  // and its own list shows the default title.
  expect((await desk.ask(path)).status).toBe(409);
  expect(await list()).toMatchObject({ config: { titleText: 'Hũ Quà Tặng' } });
});

test('a library file is served under the name that it was kept with', async () => {
  const [, base64 = ''] = png.split(',');
  const kept = await act('save-library-file', { filename: '../../Hũ của Lan.PNG', data: base64 });
  // The folders in the name are dropped, the accents removed, spaces turned into hyphens and the
  // ending put in lower case.
  expect(kept).toMatchObject({ filename: 'hu-cua-lan.png' });
  expect((await desk.ask(String(kept.url))).status).toBe(200);
  // These four characters decode to three zero bytes, which are no PNG.
  expect(await act('save-library-file', { data: 'AAAA' })).toMatchObject({ http: 400 });
  // The state file lies in the same folder as the pictures, yet the address of a library file must
  // not lead to it.
  expect(
    (await desk.ask(`${kept.url}`.replace('hu-cua-lan.png', 'studio-state.json'))).status,
  ).toBe(404);
  expect(existsSync(join(library, 'hu-cua-lan.png'))).toBe(true);
});
