import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createFakeHost } from '../../../standins/desk/fakeHost.ts';
import { desk } from './desk.ts';
import { notices } from './notices.ts';
import { sendTestGift } from './testGift.ts';

const JAR = '/lan-live/api/tiktok/gift-jar-command';
const ROSES = { giftId: '5655', giftName: 'Rose', giftValue: 1, giftCount: 5 };

let host: ReturnType<typeof createFakeHost>;

beforeEach(() => {
  host = createFakeHost();
  desk.set({ tenantSlug: 'lan-live' });
});

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test('a test gift is the same one for the jar and for the other overlays', async () => {
  // Not awaited yet: it settles only after the jar's request is answered below.
  const sent = sendTestGift(5, 'Đã gửi');
  const jar = await host.asked(JAR);
  expect(jar.body).toEqual({ action: 'test', ...ROSES });
  jar.answer({ success: true });
  await sent;
  const event = await host.asked('/local/live-connector');
  expect(event.body).toEqual({ action: 'simulate', eventType: 'gift', payload: ROSES });
});

test('a test gift that hangs is given up, and nothing follows it', async () => {
  const limit = new AbortController();
  // The time limit comes from AbortSignal.timeout, so a signal held here ends the wait at once
  // instead of after eight seconds.
  vi.spyOn(AbortSignal, 'timeout').mockReturnValue(limit.signal);
  const sent = sendTestGift(5, 'Đã gửi');
  await host.asked(JAR);
  limit.abort();
  await sent;
  expect(notices.get().error).toBe('Không gửi được sự kiện thử.');
  expect(host.open()).toEqual([]);
});
