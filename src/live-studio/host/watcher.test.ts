/*
 * Drives the watcher by hand with a fake clock and a fake LIVE Studio, and counts the changes it
 * asks for. Its timer is never started: each step moves the clock and calls look once. The tests
 * replace the shared scan to play what LIVE Studio would show next, and everything but the server
 * is set anew before each test.
 */
import { mkdtempSync } from 'node:fs';
import { createServer } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { close, listen } from '../../lib/host/listen.ts';
import type { LiveScan, StudioLive } from './program/studioLive.ts';
import { createStudioSettings } from './studioSettings.ts';
import { createStudioWatcher, type StudioWatcher } from './watcher.ts';

/**
 * The watcher probes the port for real before it asks the connection, so something has to listen
 * there.
 */
const server = createServer();
let port = 0;
beforeAll(async () => {
  port = await listen(server, 0);
});
afterAll(() => close(server));

/**
 * At 800×600 this source has drifted from the 1080×1920 that the fresh settings ask for.
 */
const source = {
  SceneId: 'open',
  EntryId: 'own',
  Key: 'open/own',
  SceneName: '',
  Name: 'Overlay',
  Url: 'https://app.quorvela.example/lan-live/overlay/',
  Width: 800,
  Height: 600,
  Custom: false,
  Visible: true,
  Supported: true,
  Marker: '',
};
let scan: LiveScan;
let now = 0;
const change = vi.fn<StudioLive['change']>();
let settings: ReturnType<typeof createStudioSettings>;
let watcher: StudioWatcher;

beforeEach(() => {
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  // The clock must not start at 0, because the watcher takes a readySince of 0 for a scene that is
  // not ready yet.
  now = 1_000_000;
  scan = {
    port,
    openScene: 'open',
    scenes: [],
    rows: [source],
    sceneLoaded: true,
    isBroken: false,
  };
  change.mockReset().mockResolvedValue({ message: '', refs: [] });
  settings = createStudioSettings(join(mkdtempSync(join(tmpdir(), 'studio-'))));
  settings.change((current) => ({ ...current, ControlPort: port }));
  const connection = { ask: async () => scan, find: async () => ({ live: scan }) };
  const live = { scan: async () => scan, change };
  watcher = createStudioWatcher({ settings, connection, live });
});

/**
 * Returns the total of changes so far, not those of this look alone.
 */
async function after(ms: number): Promise<number> {
  now += ms;
  await watcher.look();
  return change.mock.calls.length;
}

test('a scene settles first; what never takes is tried three times, and then told', async () => {
  expect(await after(0)).toBe(0);
  expect(await after(1_000)).toBe(0);
  // 2,000 ms after the scene was first seen, past the 1,200 ms of settling; the look before, at
  // 1,000 ms, came too early.
  expect(await after(1_000)).toBe(1);
  expect(await after(10_000)).toBe(1);
  expect(await after(10_000)).toBe(2);
  expect(await after(20_000)).toBe(3);
  expect(await after(20_000)).toBe(3);
  expect(watcher.news()).toContain("không giữ 1080×1920 cho 'Overlay' sau 3 lần");

  // Once it was right, it counts anew.
  scan = { ...scan, rows: [{ ...source, Width: 1080, Height: 1920, Custom: true }] };
  expect(await after(2_000)).toBe(3);
  // The last repair is 22,000 ms old by now, past the 20,000 ms for which it is news, and no
  // source is given up any more.
  expect(watcher.news()).toBe('');
  scan = { ...scan, rows: [source] };
  expect(await after(2_000)).toBe(4);
});

test('a scene that waits for the user gets its sizes as soon as it is there, also when nobody watches', async () => {
  settings.change((current) => ({ ...current, Watch: false }));
  scan = { ...scan, sceneLoaded: false };
  const size = { width: 1080, height: 1920 };
  const asked = { op: 'fullscreen', sceneId: 'open', sources: [], ...size } as const;
  watcher.applyWhenReady(asked);
  expect(await after(5_000)).toBe(0);
  scan = { ...scan, sceneLoaded: true };
  // Settling counts from the first look that finds the scene loaded, so the 5,000 ms before it
  // don't help.
  expect(await after(5_000)).toBe(0);
  expect(await after(2_000)).toBe(1);
  expect(change).toHaveBeenLastCalledWith(port, asked);
  // The held-back change took a whole look for itself; the saved sizes follow in this one. After
  // that nothing is pending, and with Watch off the next look just stops.
  expect(await after(2_000)).toBe(2);
  expect(await after(60_000)).toBe(2);
});

test("a change by the user ends the watcher's own, and keeps it out meanwhile", async () => {
  await after(0);
  const done = vi.fn();
  await watcher.whileResting(async () => {
    expect(await after(60_000)).toBe(0);
    done();
  });
  expect(done).toHaveBeenCalled();
  // Resting doesn't restart the settling: the scene was first seen 60,000 ms ago, so this look
  // repairs at once.
  expect(await after(0)).toBe(1);
});
