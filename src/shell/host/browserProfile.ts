import { spawn } from 'node:child_process';
import { existsSync, mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { type BrowserContext, chromium, type Page } from 'playwright-core';
import { findBrowser } from './browserProgram.ts';

/** An empty page that opens as an app window, without tabs and address bar. */
const EMPTY_APP = '--app=data:text/html,';

export interface BrowserProfile {
  openPage(): Promise<Page>;
  close(): Promise<void>;
}

/** A browser with cookies and storage of its own. It runs while it has a window. */
export function createBrowserProfile(folder: string, isHeadless: boolean): BrowserProfile {
  const program = findBrowser();
  const isRoot = process.getuid?.() === 0;
  // Chromium refuses its sandbox to root, and complains about that in every window.
  const flags = isRoot ? ['--no-sandbox', '--test-type'] : [];
  let running: Promise<BrowserContext> | undefined;
  let closing: Promise<void> | undefined;

  async function launch(): Promise<BrowserContext> {
    writeFirstSettings(folder);
    const context = await chromium.launchPersistentContext(folder, {
      executablePath: program,
      headless: isHeadless,
      chromiumSandbox: !isRoot,
      args: [EMPTY_APP, '--autoplay-policy=no-user-gesture-required', ...flags],
      ignoreDefaultArgs: ['--enable-automation'],
      // The desk quits in its own order.
      handleSIGINT: false,
      handleSIGTERM: false,
      handleSIGHUP: false,
      // What tests want fixed belongs to the user here: size, colours, questions and downloads.
      viewport: null,
      colorScheme: null,
      reducedMotion: null,
      forcedColors: null,
      contrast: null,
    });
    context.once('close', () => {
      running = undefined;
    });
    if (!isHeadless) context.on('dialog', () => {});
    const [page] = context.pages();
    if (page) {
      const protocol = await context.newCDPSession(page);
      await protocol.send('Browser.setDownloadBehavior', { behavior: 'default' });
    }
    // Everything else that a page may ask for is refused.
    await context.grantPermissions(['clipboard-write']);
    return context;
  }

  async function close(): Promise<void> {
    const context = await running?.catch(() => undefined);
    await context?.close();
  }

  return {
    async openPage() {
      if (!running) {
        running = launch();
        running.catch(() => {
          running = undefined;
        });
        const [first] = (await running).pages();
        if (first) return first;
      }
      const context = await running;
      if (isHeadless) return context.newPage();

      // A second start of the program hands its window over to the running one.
      const opened = context.waitForEvent('page');
      spawn(program, [`--user-data-dir=${folder}`, EMPTY_APP, ...flags], { stdio: 'ignore' });
      return opened;
    },
    /** Whoever asks again waits for the same end: a browser that is killed meanwhile leaves its profile locked. */
    close() {
      closing ??= close().finally(() => {
        closing = undefined;
      });
      return closing;
    },
  };
}

/** What a browser offers about other people's pages has no place in the desk's own windows. */
const FIRST_SETTINGS = { credentials_enable_service: false, translate: { enabled: false } };

function writeFirstSettings(folder: string): void {
  const file = join(folder, 'Default', 'Preferences');
  if (existsSync(file)) return;
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, JSON.stringify(FIRST_SETTINGS));
}
