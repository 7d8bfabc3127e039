import type { Fields } from '../../lib/read.ts';
import { TEST_EVENT } from '../../live/calls.ts';
import { tenantPathPrefix } from './desk.ts';
import { showNotice } from './notices.ts';
import { localApi, serviceApi } from './request.ts';
import { createSlice, forAccount } from './store.ts';
import { view } from './view.ts';

const ROSE = { giftId: '5655', giftName: 'Rose', giftValue: 1 };

/** Whoever tries something out looks at the overlay now: what comes later would only confuse. */
const TEST_LIMIT_MS = 8_000;

/** Lets the gift jar on the overlays do something, and answers whether it heard. */
export async function sendJarCommand(
  command: Fields,
  success: string,
  failure = 'Không gửi được lệnh điều khiển Hũ quà.',
): Promise<boolean> {
  const path = `${tenantPathPrefix()}/api/tiktok/gift-jar-command`;
  const answer = serviceApi(path, command, AbortSignal.timeout(TEST_LIMIT_MS));
  const reply = await forAccount(answer.catch(() => ({ success: false, error: '' })));
  if (!reply) return false;
  if (!reply.success) {
    showNotice(reply.error || failure, 'error');
    return false;
  }
  view.set({ testedEventOnce: true });
  showNotice(success, 'success');
  return true;
}

/** Whether a test gift is on its way. */
export const testGift = createSlice({ sending: false });

/** Sends test roses to the gift jar, and the same ones as an event of the room to everything else. */
export async function sendTestGift(giftCount: number, success: string): Promise<void> {
  const roses = { ...ROSE, giftCount };
  testGift.set({ sending: true });
  const command = { action: 'test', ...roses };
  const heard = await sendJarCommand(command, success, 'Không gửi được sự kiện thử.');
  testGift.set({ sending: false });
  if (!heard) return;
  // The jar has them already; the other overlays and the desk's own feed are a bonus.
  const simulated = { action: 'simulate', eventType: 'gift', payload: roses } as const;
  localApi(TEST_EVENT, simulated).catch(() => undefined);
}
