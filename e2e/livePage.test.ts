import { afterAll, beforeAll, expect, test } from 'vitest';
import { chat, gift } from '../standins/tiktok/messages.ts';
import type { StandinRoom } from '../standins/tiktok/room.ts';
import { faintTexts } from './contrast.ts';
import { type DeskWindow, openDesk } from './deskWindow.ts';

let window: DeskWindow;
let room: StandinRoom;

beforeAll(async () => {
  window = await openDesk();
  room = window.tiktok.room('lan.live');
  await window.signIn('lan');
  await window.page.click('#btnSkipOnboarding');
  await window.page.keyboard.press('Alt+2');
});

afterAll(() => window.close());

const mai = { id: '7001', name: 'Mai', uniqueId: 'mai.xinh' };

const tallyIs = (state: string) => window.page.waitForSelector(`#panel > [data-state="${state}"]`);
const seen = (text: string) => window.page.waitForSelector(`#directEventFeed >> text=${text}`);

test('a newcomer names the account, presses start and watches events arrive', async () => {
  const { page } = window;
  await page.fill('#tiktok-user', '@lan.live');
  await page.click('[data-act="start-live"]');
  await tallyIs('on');

  room.send(chat(mai, 'Chào Lan'));
  const sentAt = Date.now();
  await seen('Mai: Chào Lan');
  expect(Date.now() - sentAt).toBeLessThan(2_000);
  // However many messages gift() returns, they belong to one streak: the feed must end at ×3 while
  // the gift counter below stays at 1.
  room.send(...gift(mai, { id: '5655', name: 'Rose', coins: 1, streak: true }, 3));
  await seen('Mai: tặng Rose ×3');
  expect([await page.textContent('#stComments'), await page.textContent('#stGifts')]).toEqual([
    '1',
    '1',
  ]);
});

test('who reads further down keeps the row in sight while others arrive', async () => {
  const { page } = window;
  const say = async (from: number, to: number) => {
    for (let number = from; number <= to; number += 1) room.send(chat(mai, `Câu số ${number}.`));
    // The newest row stands first, so the wait looks there for the last number. The full stop
    // matters: without it "Câu số 3" would also match "Câu số 30.".
    await page.locator('#directEventFeed p').first().getByText(`Câu số ${to}.`).waitFor();
  };
  const placeOf = async (text: string) => (await page.getByText(text).boundingBox())?.y ?? 0;
  const feed = page.locator('#directEventFeed');

  await say(1, 30);
  // Five pixels down still counts as the top, so the arrival of 31 and 32 must pull the list back
  // to 0.
  await feed.evaluate((list) => list.scrollTo(0, 5));
  await say(31, 32);
  expect(await feed.evaluate((list) => list.scrollTop)).toBe(0);

  await feed.evaluate((list) => list.scrollTo(0, 200));
  const before = await placeOf('Câu số 24.');
  // Five new rows go in above row 24. It may move by less than 2 pixels, so the scroll position
  // has to grow by their height.
  await say(33, 37);
  expect(Math.abs((await placeOf('Câu số 24.')) - before)).toBeLessThan(2);
});

test('who is signed out in the middle of a live sees on the login screen that it goes on, and can stop it', async () => {
  const { page, service, signIn } = window;
  service.sessions.clear();
  await page.waitForSelector('#liveGoesOn[data-state="on"]');
  expect([await page.textContent('#err'), await faintTexts(page)]).toEqual([
    'Phiên hết hạn. Đăng nhập lại.',
    [],
  ]);
  await page.click('#btnStopLeftLive');
  await page.waitForSelector('#liveGoesOn', { state: 'detached' });
  // Removing the notice is not enough: the connection to the room must be closed too.
  expect(room.connections).toBe(0);

  await signIn('lan');
  await tallyIs('off');
});

test('another account finds its own page; the first one’s capture has ended', async () => {
  const { page, desk } = window;
  // The account changes through the desk and not through the page, which has to notice it by
  // itself.
  await desk.signIn('minh');
  await page.waitForSelector('#who >> text=minh');
  await page.waitForSelector('#directEventFeed >> text=Chưa có sự kiện');
  expect(await page.inputValue('#tiktok-user')).toBe('');
  await tallyIs('off');
  expect(room.connections).toBe(0);

  await page.fill('#tiktok-user', 'lan.live');
  await page.click('#btnDirectStartLive');
  await tallyIs('on');
  await page.click('#btnDirectStopLive');
  await tallyIs('off');
  expect(await page.isEnabled('#btnDirectStartLive')).toBe(true);
});
