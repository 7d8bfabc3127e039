/*
 * Drives createAutoUpdater through whole launches with a scripted update package, a real state
 * file and fake timers. A test tells the package what to report through feedSays, advances the
 * clock, then reads the snapshot, the install count or the receipt. The state file lives in a
 * folder made fresh for each test, so a second setUp in one test acts as the next launch and finds
 * what the first left there. Delays count from setUp: 4000 ms to the first check, then 1500 ms
 * from a due download to its install.
 */
import { mkdtempSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fieldsOf, parseJson } from '../../lib/read.ts';
import type { UpdaterSnapshot } from '../updater.ts';
import { type AutoUpdaterOptions, createAutoUpdater } from './autoUpdater.ts';
import type { UpdateEvents } from './updatePackage.ts';

const LIVE = 'Đang trong phiên phát LIVE trực tiếp.';

let folder = '';
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'updater-'));
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/** An updater of version 2.5.7 whose package does what the test says. */
function setUp(receipt?: object, options: Partial<AutoUpdaterOptions> = {}) {
  const stateFile = join(folder, 'update-state.json');
  // Without a receipt the file is left as it is, which lets a later setUp in the same test pick up
  // what an earlier updater saved.
  if (receipt) writeFileSync(stateFile, JSON.stringify({ schema: 1, at: '', ...receipt }));

  const desk = { isLive: false, installs: 0, checks: 0, seen: [] as UpdaterSnapshot[] };
  // Until feedSays replaces it, the feed ends its check without reporting an event.
  let feed = async (_on: UpdateEvents) => {};
  const updater = createAutoUpdater({
    currentVersion: '2.5.7',
    isPackaged: true,
    stateFile,
    cacheDir: folder,
    wasUpdated: false,
    feedUrl: 'https://feed.example/',
    isLiveActive: () => desk.isLive,
    onStateChange: (snapshot) => desk.seen.push(snapshot),
    loadPackage: async (_, on) => ({
      check() {
        desk.checks++;
        return feed(on);
      },
      install: () => desk.installs++,
    }),
    ...options,
  });
  return {
    ...updater,
    desk,
    feedSays: (answer: (on: UpdateEvents) => void | Promise<void>) => {
      feed = async (on) => answer(on);
    },
    receipt: () => {
      const { phase, version } = fieldsOf(parseJson(readFileSync(stateFile, 'utf8')));
      return `${phase} ${version}`;
    },
  };
}

const offer = (version: string) => ({ version, releaseNotes: 'Nhanh hơn', releaseDate: '' });

function downloadOf(version: string) {
  return (on: UpdateEvents) => {
    on.available(offer(version));
    on.downloaded(version);
  };
}

// The running version is 2.5.7. A receipt for 2.5.8 is still ahead: 'ready' makes it due,
// 'installing' means that install never finished. One for 2.5.7 has been reached, so it shows
// success unless acknowledged. '2.5' lacks a third number, so the receipt is dropped and the start
// is idle.
test.each([
  ['ready', '2.5.8', { status: 'idle', availableVersion: '2.5.8', installOnStartup: true }],
  ['installing', '2.5.8', { status: 'error', availableVersion: '2.5.8', installOnStartup: false }],
  ['ready', '2.5.7', { status: 'installed', installedVersion: '2.5.7', installOnStartup: false }],
  ['acknowledged', '2.5.7', { status: 'idle', installationSucceeded: false }],
  ['ready', '2.5', { status: 'idle', installOnStartup: false }],
])('a start that finds the receipt "%s %s"', (phase, version, expected) => {
  expect(setUp({ phase, version }).snapshot()).toMatchObject(expected);
});

test('a new version is downloaded in the background and installed at the next launch', async () => {
  const first = setUp();
  first.feedSays((on) => {
    on.available(offer('2.6.0'));
    on.progress({ percent: 41.6, transferred: 5, total: 12, bytesPerSecond: Number.NaN });
    on.downloaded('2.6.0');
  });
  await vi.advanceTimersByTimeAsync(4000);
  expect(first.desk.seen.map((seen) => [seen.status, seen.progressPercent])).toEqual([
    ['checking', 0],
    ['available', 0],
    ['downloading', 42],
    ['downloaded', 100],
  ]);
  expect(first.desk.installs).toBe(0);
  expect(first.receipt()).toBe('ready 2.6.0');
  // A finished download that isn't due counts as settled, so this call returns the snapshot
  // without asking the feed again.
  await first.checkForUpdates();
  expect(first.desk.checks).toBe(1);
  first.stopSchedule();

  const next = setUp();
  next.feedSays(downloadOf('2.6.0'));
  // The check at 4000 ms reports the download and the install follows 1500 ms later, at 5500.
  await vi.advanceTimersByTimeAsync(5600);
  expect(next.desk.installs).toBe(1);
  expect(next.receipt()).toBe('installing 2.6.0');
});

test.each([
  [
    'its download is gone',
    (on: UpdateEvents) => on.progress({ percent: 1, transferred: 1, total: 9, bytesPerSecond: 1 }),
  ],
  ['the feed hangs', () => new Promise<void>(() => {})],
  ['the feed fails', () => Promise.reject(new Error('offline'))],
])('a due install lets the desk start when %s', async (_, answer) => {
  const updater = setUp({ phase: 'ready', version: '2.6.0' });
  updater.feedSays(answer);
  // 4000 ms to the first check plus the 20,000 ms that a silent feed is given. Giving up on the
  // install writes nothing, so the receipt stays 'ready' and the next launch tries again.
  await vi.advanceTimersByTimeAsync(24_000);
  expect(updater.snapshot().installOnStartup).toBe(false);
  expect(updater.desk.installs).toBe(0);
  expect(updater.receipt()).toBe('ready 2.6.0');
});

test('nothing is installed during a live, and the due install waits for the next launch', async () => {
  const updater = setUp({ phase: 'ready', version: '2.6.0' });
  updater.desk.isLive = true;
  updater.feedSays(downloadOf('2.6.0'));
  // quitAndInstall runs at 5500 ms and refuses because of the live, without touching the receipt.
  await vi.advanceTimersByTimeAsync(6000);
  expect(updater.desk.installs).toBe(0);
  expect(updater.snapshot()).toMatchObject({ installOnStartup: false, blockedByLive: true });
  expect(updater.receipt()).toBe('ready 2.6.0');
  expect(updater.quitAndInstall()).toMatchObject({
    success: false,
    blockedByLive: true,
    error: expect.stringContaining(LIVE),
  });
});

test('an install begins once, after the answer, and only with a finished download', async () => {
  const updater = setUp();
  expect(updater.quitAndInstall()).toMatchObject({ success: false });
  updater.feedSays(downloadOf('2.6.0'));
  await updater.checkForUpdates();

  expect(updater.quitAndInstall()).toMatchObject({ success: true, restarting: true });
  // A second request gets the same answer and must not start a second installer.
  expect(updater.quitAndInstall()).toMatchObject({ success: true, restarting: true });
  expect(updater.desk.installs).toBe(0);
  await vi.advanceTimersByTimeAsync(1);
  expect(updater.desk.installs).toBe(1);
});

test('a desk that stops first keeps the download for the next launch', async () => {
  const updater = setUp();
  updater.feedSays(downloadOf('2.6.0'));
  await updater.checkForUpdates();
  updater.quitAndInstall();
  // The receipt already says 'installing' here. The pending install sees the stop and writes
  // 'ready' back; otherwise the next launch would report a failed install.
  updater.stopSchedule();
  await vi.advanceTimersByTimeAsync(1);
  expect(updater.desk.installs).toBe(0);
  expect(updater.receipt()).toBe('ready 2.6.0');
});

test.each(['2.5.7-beta', '2.5.6'])('%s is no update, whatever the feed says', async (version) => {
  const updater = setUp();
  updater.feedSays(downloadOf(version));
  expect(await updater.checkForUpdates()).toMatchObject({
    status: 'not-available',
    availableVersion: '',
    installOnNextLaunch: false,
  });
});

test('the success notice stays until the user has closed it', () => {
  expect(setUp(undefined, { wasUpdated: true }).snapshot().installationSucceeded).toBe(true);
  // No flag this time: the notice comes from the 'installed' receipt that the first start wrote.
  const again = setUp();
  expect(again.snapshot().installationSucceeded).toBe(true);
  expect(again.dismissNotice()).toMatchObject({
    installationSucceeded: false,
    revision: expect.any(Number),
  });
  expect(setUp().snapshot().installationSucceeded).toBe(false);
});

test('a development build never asks the feed', async () => {
  const updater = setUp(undefined, { isPackaged: false });
  // Long enough for the first check and one six-hour check, had they been scheduled.
  await vi.advanceTimersByTimeAsync(7 * 60 * 60 * 1000);
  expect(await updater.checkForUpdates()).toMatchObject({ status: 'not-available', error: '' });
  expect(updater.desk.checks).toBe(0);
});
