/*
 * Answers whether the page engine can turn a file into a bitmap: the bytes go as a data address
 * into a script that runs in a hidden window. Calls share one window, opened by the first that
 * needs it, and a count of running calls decides when the idle timer is set to destroy it. A
 * missing file, a page error and a page that stays silent all end as false.
 */
import { readFile, stat } from 'node:fs/promises';
import { withTimeLimit } from '../../../lib/timeLimit.ts';
import type { Shell, ShellWindow } from '../../../shell/shell.ts';

export interface JarImageDecoder {
  /** Whether the file is a picture that a page can show. Never fails. */
  decode(file: string): Promise<boolean>;
  close(): Promise<void>;
}

/**
 * Compared with the size on disk before the file is read, since base64 makes the text a third
 * longer: 16 MiB becomes about 21.3 MiB inside the script.
 */
const MOST_BYTES = 16 * 1024 * 1024;
const ANSWER_MS = 15_000;
const EMPTY_PAGE = 'data:text/html;charset=utf-8,';

/** Tries WebP pictures where they will be shown: in a page, whose window stays for a moment after the last one. */
export function createJarImageDecoder(
  openWindow: Shell['openWindow'],
  idleMs = 5_000,
): JarImageDecoder {
  let window: Promise<ShellWindow> | undefined;
  let running = 0;
  let idle: NodeJS.Timeout | undefined;
  let isClosed = false;

  function forget(): void {
    window = undefined;
  }

  async function openPage(): Promise<ShellWindow> {
    const opened = await openWindow({
      title: 'Quorvela',
      width: 32,
      height: 32,
      hidden: true,
      mayNavigate: (url) => url === EMPTY_PAGE,
      on: { closed: forget },
    });
    await opened.load(EMPTY_PAGE);
    return opened;
  }

  function checkWindow(): Promise<ShellWindow> {
    if (!window) {
      window = openPage();
      // Callers that come while the page is opening wait for the same promise. A failed opening is
      // forgotten, or each later picture would meet the old failure again.
      window.catch(forget);
    }
    return window;
  }

  async function close(): Promise<void> {
    clearTimeout(idle);
    const opened = window;
    forget();
    (await opened?.catch(() => undefined))?.destroy();
  }

  async function isPicture(file: string): Promise<boolean> {
    if (isClosed || (await stat(file)).size > MOST_BYTES) return false;
    const address = `data:image/webp;base64,${await readFile(file, 'base64')}`;
    const page = await checkWindow();
    const script = `(async () => {
      const answer = await fetch(${JSON.stringify(address)});
      const { width, height } = await createImageBitmap(await answer.blob());
      return width > 0 && height > 0;
    })()`;
    return (await withTimeLimit(page.run(script), ANSWER_MS, 'The page gives no answer')) === true;
  }

  return {
    async decode(file) {
      clearTimeout(idle);
      running += 1;
      try {
        return await isPicture(file);
      } catch {
        return false;
      } finally {
        running -= 1;
        if (running === 0) idle = setTimeout(close, idleMs).unref();
      }
    },
    close() {
      isClosed = true;
      return close();
    },
  };
}
