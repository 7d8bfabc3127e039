/**
 * The interface in Chromium: an edit of a full stage until it shows, beside a box that is moved by hand; the first paint
 * in a new browser, beside a page that shows the same without a program; a command while the service hangs, beside the
 * host's sign of life; and the memory of an hour of polling.
 */
import { createServer } from 'node:http';
import type { Page } from 'playwright-core';
import { createServer as createVite } from 'vite';
import { openBrowser } from '../e2e/browser.ts';
import { type DeskWindow, openDesk } from '../e2e/deskWindow.ts';
import { close, listen } from '../src/lib/host/listen.ts';
import { compare, type Figures } from './compare.ts';

/**
 * Takes the interface's figures in two stages, one after the other. The first opens a page from a
 * Vite server and reads the figures that page leaves on globalThis. The second opens one desk and
 * uses its window for everything else: the first paint, then the heap over an hour of polling,
 * then a command. The order counts: the first paint needs the login still on show, and the service
 * may hang only once the polling is over.
 */
const ms = (value: number) => `${value.toFixed(1)} ms`;

async function measureStage(): Promise<void> {
  // Port 0 lets the system pick a free port, so the address can be read from resolvedUrls only
  // after listen.
  const server = await createVite({ server: { port: 0, host: '127.0.0.1' }, logLevel: 'error' });
  await server.listen();
  const browser = await openBrowser();
  const page = await browser.newPage();
  await page.goto(`${server.resolvedUrls?.local[0]}bench/stage.html`);
  const figures = await page.waitForFunction(() => Reflect.get(globalThis, 'figures'));
  const { store, bare, redraws } = await figures.jsonValue();
  console.log(
    `An edit among 75 items, p95: ${ms(store)} until it shows, ${redraws} view redrawn; by hand ${ms(bare)}`,
  );
  await browser.close();
  await server.close();
}

/** In a browser that has just been started and knows no page yet. */
async function firstPaint(url: string): Promise<Figures> {
  const browser = await openBrowser();
  const page = await browser.newPage();
  await page.goto(url);
  // There is no such entry until something is painted, and undefined keeps the wait going. The
  // time counts from the navigation, so starting the browser is not in it.
  const paint = await page.waitForFunction(
    () => performance.getEntriesByName('first-contentful-paint')[0]?.startTime,
  );
  const time = Number(await paint.jsonValue());
  await browser.close();
  return { 'first paint': time };
}

/** What the page shows by now, without its program. */
function stillOf(page: Page): Promise<string> {
  return page.evaluate(() => {
    for (const script of document.querySelectorAll('script')) script.remove();
    // All rules go into one style element, so the copy has no style sheet to fetch.
    const rules = [...document.styleSheets].flatMap((sheet) => [...sheet.cssRules]);
    const styles = rules.map((rule) => rule.cssText).join('\n');
    return `<!doctype html><style>${styles}</style>${document.body.outerHTML}`;
  });
}

async function measureFirstPaint({ desk, page }: DeskWindow): Promise<void> {
  await page.waitForSelector('#login');
  const still = await stillOf(page);
  const server = createServer(({ url }, response) => {
    response.setHeader('content-type', 'text/html');
    // Other paths, such as an icon the browser asks for by itself, get an empty answer.
    response.end(url === '/' ? still : '');
  });
  const bare = `http://127.0.0.1:${await listen(server, 0)}`;
  await compare(
    11,
    async () => ({ desk: await firstPaint(desk.launchUrl) }),
    async () => ({ least: await firstPaint(bare) }),
  );
  await close(server);
}

async function heap(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page);
  // Without this, garbage not yet collected would count as growth.
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  await session.detach();
  return usedSize / 1024 / 1024;
}

async function measureDesk(): Promise<void> {
  const window = await openDesk();
  await measureFirstPaint(window);
  const { service, desk, page, signIn } = window;
  // Installed before the page loads again, so that its timers run on this clock and an hour passes
  // quickly.
  await page.clock.install();
  await page.goto(desk.url);
  await signIn('lan');
  await page.waitForSelector('#panel');
  const pollFor = async (minutes: number) => {
    // One poll every five seconds makes twelve a minute: 60 for five minutes, 720 for the hour.
    for (let polls = minutes * 12; polls > 0; polls -= 1) {
      // The wait starts before the clock moves, or a quick answer could be missed.
      const answered = page.waitForResponse(/\/local\/state$/);
      await page.clock.runFor(5_000);
      await answered;
    }
  };
  // Five minutes first, so that what the page builds up once is not taken for growth.
  await pollFor(5);
  const before = await heap(page);
  await pollFor(60);
  const after = await heap(page);
  console.log(`An hour of polling: ${before.toFixed(2)} MB before, ${after.toFixed(2)} MB after`);

  service.trouble('/*', { kind: 'hold' });
  await page.clock.runFor(60_000);
  await page.keyboard.press('Alt+t');
  const timeOf = (path: string, method: string) =>
    page.evaluate(
      async ([url, verb]) => {
        const start = performance.now();
        // fetch refuses a body with GET, so only POST gets one; spreading false adds nothing.
        await fetch(url, { method: verb, ...(verb === 'POST' && { body: '{}' }) });
        return performance.now() - start;
      },
      [path, method] as const,
    );
  // Both turns use this one name, because compare looks up the least under the name of the desk's
  // figure.
  const name = 'a command while the service hangs';
  await compare(
    15,
    async () => ({
      desk: { [name]: await timeOf('/local/preferences', 'POST') },
    }),
    async () => ({ least: { [name]: await timeOf('/health', 'GET') } }),
  );
  service.calm();
  await window.close();
}

await measureStage();
await measureDesk();
