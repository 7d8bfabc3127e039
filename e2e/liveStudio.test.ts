import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { type Fields, fieldsOf, listOf } from '../src/lib/read.ts';
import { startWholeDesk, type WholeDesk } from '../standins/desk/wholeDesk.ts';
import { type StudioStandin, startStudioStandin } from '../standins/live-studio/studio.ts';
import { startServiceStandin } from '../standins/service/service.ts';
import type { ServiceStandin } from '../standins/service/standin.ts';
import {
  environmentFor,
  startTikTokStandin,
  type TikTokStandin,
} from '../standins/tiktok/tiktok.ts';

const OVERLAY = 'https://app.quorvela.example/lan-live/overlay/#overlay_token=secret';
/** It goes into LIVE Studio letter for letter. */
const NAME = "Mới $& '/*QUORVELA_REQUEST*/";
/** LIVE Studio's windows open in a real Chromium, on a machine that does more than that. */
const SOON = { timeout: 30_000, interval: 200 };

let service: ServiceStandin;
let tiktok: TikTokStandin;
let studio: StudioStandin;
let desk: WholeDesk;

beforeAll(async () => {
  [service, tiktok] = await Promise.all([startServiceStandin(), startTikTokStandin()]);
  Object.assign(process.env, environmentFor(tiktok.url));
});
afterAll(() => Promise.all([service.stop(), tiktok.stop()]));

beforeEach(async () => {
  studio = await startStudioStandin({
    service: service.url,
    scenes: [
      {
        id: 'open',
        name: 'Cảnh dọc',
        sources: [
          { name: 'Camera' },
          { id: 'first', name: 'Overlay', url: OVERLAY, width: 1080, height: 1920 },
          { id: 'second', name: 'Mục tiêu', url: OVERLAY, width: 1080, height: 1920 },
        ],
      },
    ],
  });
  // The address is put into the environment before the desk starts, as each studio is a new one
  // and may have another address than the last.
  process.env.QUORVELA_LIVE_STUDIO = studio.url;
  desk = await startWholeDesk({ baseUrl: service.url });
  await desk.signIn();
});
afterEach(async () => {
  // The desk goes first, so that it does not lose the studio while it is still running.
  await desk.remove();
  await studio.stop();
});

const ask = (action: string, asked: Fields = {}) =>
  desk.command('/local/studio-source', { action, ...asked });
const state = async () => fieldsOf(await (await desk.ask('/local/studio-source')).json());
/**
 * Keyed by entryId, so that an expectation can name "first" or "second" without depending on the
 * order of the list.
 */
const sourcesOf = (answer: Fields) =>
  Object.fromEntries(
    listOf(answer.sources)
      .map(fieldsOf)
      .map((source) => [source.entryId, source]),
  );
/**
 * Reads what the studio itself holds, as a check on what the desk reports about it. The memory can
 * be undefined, hence the question mark.
 */
const inStudio = (id: string) => fieldsOf(studio.memory?.source(id));
const moved = () => ({ translateX: 120, translateY: 340, scaleX: 0.5, scaleY: 0.5 });

test('LIVE Studio opens with the desk, takes sizes and sources, and keeps them where they are moved to', async () => {
  expect(await ask('open-connect')).toMatchObject({ mode: 'live-cdp', currentScene: 'open' });

  // A key is made of scene and source. Only "first" is selected, so it turns from 1080×1920 to
  // 1920×1080, changedCount is 1 and "second" keeps its width of 1080.
  const landscape = { width: 1920, height: 1080, fit: false, selectedKeys: ['open/first'] };
  const turned = await ask('resolution', landscape);
  expect(turned).toMatchObject({ changedCount: 1, message: expect.stringContaining('1920×1080') });
  expect(sourcesOf(turned)).toMatchObject({
    first: { width: 1920, actualWidth: 1920, actualHeight: 1080, custom: true },
    second: { width: 1080, actualWidth: 1080 },
  });

  // The name holds $&, which String.replace would expand in a replacement text, as well as a quote
  // and comment marks. It must come back unchanged.
  const added = await ask('add', { url: OVERLAY, name: NAME, fillScene: false });
  const [, , fresh] = listOf(added.sources).map(fieldsOf);
  expect(fresh).toMatchObject({ name: NAME, width: 1080, actualHeight: 1920 });
  // The overlay address that was just sent carries a token. The answer may describe the source but
  // not repeat that token.
  expect(JSON.stringify(added)).not.toContain('secret');
  expect(readFileSync(studio.sceneFile, 'utf8')).toContain(`qvl_studio_source=${fresh?.marker}`);

  // The streamer moves the source; later LIVE Studio drops its size.
  const source = inStudio('first');
  // Only the position and the scale change; the other fields of the transform and of the source
  // are carried over.
  const transform = { ...fieldsOf(source.transform), ...moved() };
  studio.memory?.updateSources('open', { first: { ...source, transform } });
  studio.memory?.forgetSize('first');
  // No command sets the size again. The state is polled until the 1920 chosen earlier is back,
  // both as the wanted and as the actual width.
  await vi.waitFor(async () => {
    expect(sourcesOf(await state())).toMatchObject({ first: { width: 1920, actualWidth: 1920 } });
  }, SOON);
  // Bringing the size back must not undo the move: the source stays at 120/340 with a scale of
  // 0.5.
  expect(inStudio('first').transform).toMatchObject(moved());
  expect(sourcesOf(await state())).toMatchObject({ second: { width: 1080 } });
});

test('a LIVE Studio that ends in the middle of a change leaves nothing half done', async () => {
  await ask('open-connect');
  const settings = () =>
    readFileSync(join(studio.folder, 'Local/Quorvela/StudioSourceTool/settings.json'), 'utf8');
  const before = [readFileSync(studio.sceneFile, 'utf8'), settings()];
  studio.manners.endsOnChange = true;

  expect(await ask('resolution', { width: 720, height: 1280 })).toMatchObject({
    success: false,
    error: expect.stringContaining('LIVE Studio đã đóng giữa chừng'),
  });
  // Both files are compared as text, so a mere change of formatting would fail here as well.
  expect([readFileSync(studio.sceneFile, 'utf8'), settings()]).toEqual(before);
  expect(await state()).toMatchObject({ mode: 'file', studioRunning: false, backupCount: 0 });
});

test('one that fails to load its scenes is opened again, but never during a LIVE', async () => {
  studio.manners.isBroken = true;
  studio.manners.splashMs = 2_000;
  expect(await ask('open-connect')).toMatchObject({ crashState: true });
  // A studio started from now on can load its scenes, so the refusal below comes from the LIVE and
  // not from another failed start.
  studio.manners.isBroken = false;

  const room = tiktok.room('lan.live');
  await desk.command('/local/live-connector', { action: 'start', tiktokUsername: 'lan.live' });
  // The capture must really be connected before the next request, or there would be no LIVE yet to
  // refuse for.
  await vi.waitFor(() => expect(room.connections).toBe(1), SOON);
  expect(await ask('open-connect')).toMatchObject({
    success: false,
    error: expect.stringContaining('đang phát LIVE'),
  });
  expect(studio.memory).toBeDefined();

  await desk.command('/local/live-connector', { action: 'stop' });
  expect(await ask('open-connect')).toMatchObject({ crashState: false, sceneLoaded: true });
  // One kill over all three calls: it belongs to the reopening after the LIVE, and another during
  // the LIVE would make it two.
  expect(studio.commands.filter((command) => command.startsWith('taskkill'))).toHaveLength(1);
});
