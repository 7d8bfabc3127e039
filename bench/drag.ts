/**
 * A drag on a full stage in Chromium: 25 widgets, 50 icons and decor, the settings beside it. Five widgets move for ten
 * seconds while the service takes its time, and once more while its previews hang. Printed are the time from a move of
 * the pointer until it is on screen, beside that of a pointer that drags nothing; from the release until all is saved;
 * and the answer to another command meanwhile.
 */
import type { Page } from 'playwright-core';
import { type DeskWindow, openDesk } from '../e2e/deskWindow.ts';
import { WIDGETS } from '../src/widgets/catalogue.ts';
import { rulesOf, settingsOf } from '../standins/service/settings.ts';

const DRAGGED = ['gift-jar', 'goal', 'rocket', 'pet', 'poll'];
const SECONDS = 10;

function fillStage({ service }: DeskWindow): void {
  const account = service.account('lan-live');
  const places = WIDGETS.map(({ id }, index) => [
    id,
    {
      enabled: true,
      width: 150,
      height: 120,
      position: { preset: 'custom', x: 12 + (index % 5) * 18, y: 12 + Math.floor(index / 5) * 18 },
      config:
        id === 'gift-jar'
          ? {
              decorLayers: Array.from({ length: 25 }, (_, layer) => ({
                id: `d${layer}`,
                type: 'text',
                text: '⭐',
                x: (layer % 5) / 5,
                y: layer / 25,
              })),
            }
          : {},
    },
  ]);
  settingsOf(account).app_widgets_settings = JSON.stringify(Object.fromEntries(places));
  const [rule] = rulesOf(account).rules;
  rulesOf(account).rules = Array.from({ length: 25 }, (_, index) => ({
    ...Object(rule),
    id: `tg-${index}`,
    giftId: String(5000 + index),
  }));
}

/** Notes for every move of the pointer how long it takes until the frame with it is on screen. */
const watchMoves = (page: Page) =>
  page.evaluate(() => {
    const times: number[] = [];
    Object.assign(globalThis, { moves: times });
    addEventListener(
      'pointermove',
      () => {
        const start = performance.now();
        requestAnimationFrame(() => {
          const { port1, port2 } = new MessageChannel();
          port2.onmessage = () => times.push(performance.now() - start);
          port1.postMessage('painted');
        });
      },
      { capture: true },
    );
  });

/** How many there were since the last call, and their 95th percentile. */
const takeMoves = (page: Page) =>
  page.evaluate(() => {
    const times: number[] = Reflect.get(globalThis, 'moves');
    const sorted = times.splice(0).sort((a, b) => a - b);
    return { count: sorted.length, p95: sorted[Math.floor(sorted.length * 0.95)] ?? Number.NaN };
  });

async function movePointer(page: Page, seconds: number): Promise<void> {
  const end = performance.now() + seconds * 1000;
  for (let step = 0; performance.now() < end; step += 1) {
    const next = performance.now() + 1000 / 60;
    await page.mouse.move(700 + 60 * Math.sin(step / 20), 450 + 60 * Math.cos(step / 20));
    await new Promise((done) => setTimeout(done, Math.max(0, next - performance.now())));
  }
}

async function answerTimes(page: Page, until: Promise<unknown>): Promise<readonly number[]> {
  let isOver = false;
  until.then(() => (isOver = true));
  const times: number[] = [];
  while (!isOver) {
    times.push(
      await page.evaluate(async () => {
        const start = performance.now();
        await fetch('/local/preferences', { method: 'POST', body: '{}' });
        return performance.now() - start;
      }),
    );
    await page.waitForTimeout(200);
  }
  return times.sort((a, b) => a - b);
}

/** Tells how much of the processor's time the page has taken, in milliseconds. */
async function watchWork(page: Page): Promise<() => Promise<number>> {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  return async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN) * 1000;
  };
}

const ms = (value = Number.NaN) => `${value.toFixed(1)} ms`;

/** What a move costs while the pointer goes about: the page's own work, and the time until it shows. */
async function measureMoves(page: Page, seconds: number): Promise<string> {
  await takeMoves(page);
  const workSoFar = await watchWork(page);
  const before = await workSoFar();
  await movePointer(page, seconds);
  const work = (await workSoFar()) - before;
  const { count, p95 } = await takeMoves(page);
  return `${ms(work / count)} of work, on screen after ${ms(p95)} (p95)`;
}

async function drag({ page }: DeskWindow, what: string): Promise<void> {
  await page.mouse.move(700, 450);
  const idle = await measureMoves(page, 2);

  const box = await page.locator('[data-node="goal"]').boundingBox();
  await page.mouse.move((box?.x ?? 0) + 20, (box?.y ?? 0) + 20);
  await page.mouse.down();
  const moving = measureMoves(page, SECONDS);
  const answers = await answerTimes(page, moving);
  const busy = await moving;
  const released = performance.now();
  await page.mouse.up();
  await page.waitForSelector('#saveStatusBadge[data-state="saved"]', { timeout: 30_000 });
  const saved = performance.now() - released;
  console.log(`${what}:
  a move with five widgets: ${busy}
  a move without any: ${idle}
  saved ${ms(saved)} after the release; another command answered after ${ms(answers.at(-1))} at most`);
}

const window = await openDesk();
const { page, service, desk, signIn } = window;
fillStage(window);
await page.setViewportSize({ width: 1380, height: 880 });
await signIn('lan');
await page.waitForSelector('#panel');
await desk.command('/local/onboarding', { skipped: true });
await page.keyboard.press('Escape');
await page.waitForSelector('[data-overlay="on"]');
const [first, ...others] = DRAGGED;
await page.click(`[data-wid="${first}"] > button`);
for (const id of others) {
  await page.click(`[data-wid="${id}"] > button`, { modifiers: ['Control'] });
}
await watchMoves(page);

service.trouble('/lan-live/api/*', { kind: 'delay', ms: 200 });
await drag(window, 'The service takes 200 ms');
service.trouble('/lan-live/api/tiktok/*-preview', { kind: 'hold' });
await drag(window, 'Previews hang');
service.calm();
await window.close();
