/**
 * The interface in Chromium: an edit of a full stage until it shows, beside the same box moved by hand; the first paint,
 * beside an empty page of the same server; a command while the service hangs; and the memory of an hour of polling.
 */
import type { Page } from 'playwright-core';
import { createServer } from 'vite';
import { openBrowser } from '../e2e/browser.ts';
import { openDesk } from '../e2e/deskWindow.ts';
import { median } from './compare.ts';

const ms = (value: number) => `${value.toFixed(1)} ms`;

async function measureStage(): Promise<void> {
  const server = await createServer({ server: { port: 0, host: '127.0.0.1' }, logLevel: 'error' });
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

async function firstPaint(page: Page, url: string): Promise<number> {
  await page.goto(url);
  const paint = await page.waitForFunction(
    () => performance.getEntriesByName('first-contentful-paint')[0]?.startTime,
  );
  return Number(await paint.jsonValue());
}

async function heap(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  await session.detach();
  return usedSize / 1024 / 1024;
}

async function measureDesk(): Promise<void> {
  const { service, desk, page, signIn, close } = await openDesk();
  const paints: { desk: number; empty: number }[] = [];
  for (let round = 0; round < 11; round += 1) {
    paints.push({
      empty: await firstPaint(page, `${desk.url}/health`),
      desk: await firstPaint(page, desk.launchUrl),
    });
  }
  const [first, empty] = [paints.map((paint) => paint.desk), paints.map((paint) => paint.empty)];
  console.log(`First paint: ${ms(median(first))}; of an empty page ${ms(median(empty))}`);

  await page.clock.install();
  await page.goto(desk.url);
  await signIn('lan');
  await page.waitForSelector('#panel');
  const pollFor = async (minutes: number) => {
    for (let polls = minutes * 12; polls > 0; polls -= 1) {
      const answered = page.waitForResponse(/\/local\/state$/);
      await page.clock.runFor(5_000);
      await answered;
    }
  };
  await pollFor(5);
  const before = await heap(page);
  await pollFor(60);
  const after = await heap(page);
  console.log(`An hour of polling: ${before.toFixed(2)} MB before, ${after.toFixed(2)} MB after`);

  service.trouble('/*', { kind: 'hold' });
  await page.clock.runFor(60_000);
  await page.keyboard.press('Alt+t');
  const command = await page.evaluate(async () => {
    const start = performance.now();
    await fetch('/local/preferences', { method: 'POST', body: '{}' });
    return performance.now() - start;
  });
  console.log(`A command while the service hangs: ${ms(command)}`);
  service.calm();
  await close();
}

await measureStage();
await measureDesk();
