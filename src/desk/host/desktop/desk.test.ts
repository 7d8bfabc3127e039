import { randomUUID } from 'node:crypto';
import { existsSync, mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  createRecordingShell,
  type RecordingShellOptions,
} from '../../../../standins/desk/recordingShell.ts';
import { readJsonFile } from '../../../lib/host/jsonFile.ts';
import { DEFAULT_PREFERENCES, type PublicPreferences } from '../../../settings/preferences.ts';
import type { Updater } from '../../../updates/updater.ts';
import type { Controller, ControllerOptions } from '../controller.ts';
import { createDesk } from './desk.ts';

const ORIGIN = 'http://127.0.0.1:5000';
const SERVICE = 'https://app.quorvela.example';

let userData = '';
beforeEach(() => {
  userData = mkdtempSync(join(tmpdir(), 'desk-'));
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

interface SetUp extends RecordingShellOptions {
  readonly args?: readonly string[];
  readonly preferences?: Partial<PublicPreferences>;
  readonly startFails?: Error;
}

/** A desk on a recorded desktop, with a controller whose stop lasts until the test ends it. */
async function startDesk({ args = [], preferences = {}, startFails, ...desktop }: SetUp = {}) {
  const shell = createRecordingShell({ userData, ...desktop });
  let saved: PublicPreferences = { ...DEFAULT_PREFERENCES, autoLaunch: false, ...preferences };
  let finishStop = () => {};
  const stop = vi.fn(() => new Promise<void>((done) => (finishStop = done)));
  let host: ControllerOptions['host'];
  let updater: Updater | undefined;

  function createController(options: ControllerOptions): Controller {
    host = options.host;
    const made = options.createUpdater({ isLiveActive: () => false, onStateChange: () => {} });
    updater = made;
    return {
      launchSecret: 'secret',
      getPreferences: () => saved,
      savePreferences(patch) {
        saved = { ...saved, ...patch };
        options.host?.preferencesChanged?.(saved);
        return saved;
      },
      getLiveSnapshot: () => {
        throw new Error('Nobody asks here.');
      },
      getUpdaterSnapshot: made.snapshot,
      async start() {
        if (startFails) throw startFails;
        return 5000;
      },
      stop,
    };
  }

  const desk = createDesk({
    shell,
    appFolder: userData,
    createController,
    args,
    environment: {},
  });
  void desk.start();
  await vi.advanceTimersByTimeAsync(0);
  return {
    ...desk,
    shell,
    stop,
    finishStop: async () => {
      finishStop();
      await vi.advanceTimersByTimeAsync(0);
    },
    host: host ?? {},
    updater,
    preferences: () => saved,
    /** The main window. */
    get window() {
      const [window] = shell.windows;
      if (!window) throw new Error('The desk has no window.');
      return window;
    },
  };
}

test('the main window opens with the key to the local server, and a second start shows it', async () => {
  const { shell, window } = await startDesk();
  expect(window.loads).toEqual([`${ORIGIN}/?launch=secret`]);
  expect(window.options.title).toBe('Quorvela Desktop 2.5 — Bàn Điều Khiển & Thiết Kế Trực Quan');
  window.hide();
  shell.startAgain();
  expect(window.isVisible).toBe(true);

  const second = await startDesk({ isFirst: false });
  expect(second.shell.exitCode).toBe(0);
  expect(second.shell.windows).toEqual([]);
});

test('a start removes what a crash has left half written, and nothing else', async () => {
  const crashed = join(userData, `session.bin.tmp-${randomUUID()}`);
  const others = ['session.bin', 'notes.tmp-1'].map((name) => join(userData, name));
  for (const file of [crashed, ...others]) writeFileSync(file, '');
  await startDesk();
  expect([crashed, ...others].map((file) => existsSync(file))).toEqual([false, true, true]);
});

test.each([
  ['at login', ['--hidden'], {}, false],
  ['at login, spelled otherwise', ['/Background'], {}, false],
  ['by hand', [], {}, true],
  ['at login, but to be shown', ['--hidden', '--show'], {}, true],
  ['at login without a tray', ['--hidden'], { hasTray: () => false }, true],
  ['by the installer of an update', ['--hidden', '--updated'], {}, true],
])('a start %s: window in sight %#', async (_, args, desktop, isVisible) => {
  const { window } = await startDesk({ args, ...desktop });
  expect(window.isVisible).toBe(isVisible);
});

test('closing the window hides it in the tray, which is explained once for good', async () => {
  const { shell, window, preferences } = await startDesk();
  window.clickClose();
  shell.tray?.click();
  expect(window.isVisible).toBe(true);
  window.clickClose();
  expect(window.isVisible).toBe(false);
  expect(shell.tray?.balloons).toEqual(['Quorvela Desktop vẫn đang chạy ngầm']);
  expect(preferences().trayHintShown).toBe(true);
  expect(shell.exitCode).toBe(null);
});

test.each([
  ['without a tray', { hasTray: () => false }],
  ['by the user’s wish', { preferences: { closeToTray: false } }],
])('closing the window quits %s', async (_, options) => {
  const { shell, window, stop, finishStop } = await startDesk(options);
  window.clickClose();
  expect(stop).toHaveBeenCalledOnce();
  await finishStop();
  expect(shell.exitCode).toBe(0);
});

test('every quit waits until the live is handed over', async () => {
  const { shell, window, stop, finishStop } = await startDesk();
  shell.quit();
  expect(window.isAlive()).toBe(false);
  expect(shell.tray).toBe(null);
  shell.quit();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(shell.exitCode).toBe(null);
  expect(stop).toHaveBeenCalledOnce();
  expect(shell.startAgain()).toBe('leaving');
  await finishStop();
  expect(shell.exitCode).toBe(0);
});

test('after an unexpected error the desk stops in order while the message stands, but not for ever', async () => {
  const { shell, stop, finishStop, handleUnexpectedError } = await startDesk();
  handleUnexpectedError(new Error('first'));
  handleUnexpectedError(new Error('second'));
  expect(stop).toHaveBeenCalledOnce();
  expect(shell.messages).toHaveLength(1);
  await finishStop();
  expect(shell.exitCode).toBe(null);
  await vi.advanceTimersByTimeAsync(5000);
  expect(shell.exitCode).toBe(1);
});

test('a start that fails says why, and ends as a failure', async () => {
  const { shell, finishStop } = await startDesk({ startFails: new Error('Cổng bị chặn') });
  expect(shell.messages).toEqual(['Lỗi khởi động ứng dụng Quorvela: Cổng bị chặn']);
  expect(shell.exitCode).toBe(null);
  shell.readMessage();
  await vi.advanceTimersByTimeAsync(0);
  await finishStop();
  expect(shell.exitCode).toBe(1);
});

test('a page that crashes is reloaded three times, later each time', async () => {
  const { window } = await startDesk();
  for (const [times, delayMs] of [
    [1, 600],
    [2, 1200],
    [3, 1800],
  ] as const) {
    window.options.on?.crashed?.();
    await vi.advanceTimersByTimeAsync(delayMs - 1);
    expect(window.reloads).toBe(times - 1);
    await vi.advanceTimersByTimeAsync(1);
    expect(window.reloads).toBe(times);
  }
  window.options.on?.crashed?.();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(window.reloads).toBe(3);
});

test('a desk page that does not load is tried again with its key, then reported', async () => {
  const { shell, window } = await startDesk({
    load: () => Promise.reject(new Error('ERR_CONNECTION_REFUSED')),
  });
  await vi.advanceTimersByTimeAsync(2400);
  expect(window.loads).toEqual(Array(4).fill(`${ORIGIN}/?launch=secret`));
  expect(shell.messages).toEqual(['Lỗi mở trang Quorvela: Error: ERR_CONNECTION_REFUSED']);
});

test('a page opens windows of the desk and of the service, and nothing else', async () => {
  const { shell, window } = await startDesk({ isInstalled: true });
  for (const url of [
    `${ORIGIN}/legacy`,
    `${SERVICE}/lan/admin/?studio=1`,
    `${SERVICE}/lan/overlay/`,
    'http://127.0.0.1:9999/',
    'https://example.com/',
    'javascript:alert(1)',
  ]) {
    window.options.on?.windowRequested?.(url);
  }
  await vi.advanceTimersByTimeAsync(0);
  expect(shell.windows.slice(1).map(({ loads }) => loads[0])).toEqual([
    `${ORIGIN}/legacy`,
    `${ORIGIN}/lan/admin/?studio=1`,
    `${SERVICE}/lan/overlay/`,
  ]);
  expect(window.options.mayNavigate(`${ORIGIN}/legacy`)).toBe(true);
  expect(window.options.mayNavigate(`${SERVICE}/lan/admin/`)).toBe(false);
});

test('the window comes back where it was, also after it was hidden by command', async () => {
  const first = await startDesk();
  const bounds = { x: 40, y: 30, width: 1200, height: 800 };
  first.window.set({ placement: { bounds, state: 'maximized' } });
  first.host.appControl?.('hide');
  expect(first.window.isVisible).toBe(false);

  first.window.set({ placement: { bounds: { ...bounds, x: -32_000 }, state: 'minimized' } });
  first.window.options.on?.placed?.();
  await vi.advanceTimersByTimeAsync(250);
  expect(readJsonFile(join(userData, 'window-bounds.json'))).toEqual({
    ...bounds,
    isMaximized: true,
  });
  const workArea = { x: 0, y: 0, width: 1920, height: 1040 };
  const again = await startDesk({ workAreas: { all: [workArea], primary: workArea } });
  expect(again.window.options).toMatchObject({
    width: 1200,
    height: 800,
    position: { x: 40, y: 30 },
    maximized: true,
  });
});

test('a tray that comes up late gets its icon', async () => {
  let isUp = false;
  const { shell, host } = await startDesk({
    args: ['--hidden'],
    hasTray: () => {
      if (!isUp) throw new Error('no notification area');
      return true;
    },
  });
  expect(() => host.appControl?.('hide')).toThrow('Khay hệ thống chưa sẵn sàng.');
  isUp = true;
  await vi.advanceTimersByTimeAsync(1000);
  expect(shell.tray).not.toBe(null);
});

test('a due update shows the window once, however often it reports', async () => {
  writeFileSync(
    join(userData, 'update-state.json'),
    JSON.stringify({ schema: 1, version: '99.0.0', phase: 'ready', at: '' }),
  );
  const { window, host, updater } = await startDesk({ args: ['--hidden'] });
  expect(window.isVisible).toBe(true);
  window.hide();
  if (updater) host.updaterChanged?.(updater.snapshot());
  expect(window.isVisible).toBe(false);
});
