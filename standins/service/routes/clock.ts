/*
 * Adds the seconds sent to two routes to one counter per account, which starts at 0. The event
 * route also accepts other event types, which leave the counter alone.
 */
import { finiteNumberOf, textOf } from '../../../src/lib/read.ts';
import { Refusal } from '../../../src/lib/refusal.ts';
import { accountData } from '../accounts.ts';
import type { StandinRoute } from '../route.ts';

/** What was added to the running clock of the time game, in seconds. */
export const clockOf = accountData('clock', () => ({ added: 0 }));

export const routes: readonly StandinRoute[] = [
  {
    route: 'POST /:slug/api/tiktok/simulate-event',
    auth: 'device',
    handle({ body }, account) {
      const seconds = finiteNumberOf(body.deltaSeconds);
      if (!textOf(body.type)) throw new Refusal(400, 'Thiếu loại sự kiện');
      if (body.type === 'time_game_adjust') {
        // Zero is refused like a missing number. Negative values pass and take time off: 90
        // followed by -30 leaves 60.
        if (!seconds) throw new Refusal(400, 'Thiếu số giây');
        clockOf(account).added += seconds;
      }
      return { success: true };
    },
  },
  {
    route: 'POST /:slug/api/tiktok/time-game-manual-delta',
    auth: 'device',
    handle({ body }, account) {
      const seconds = finiteNumberOf(body.seconds);
      // `actionId` must be present but is not stored.
      if (!seconds || !textOf(body.actionId)) throw new Refusal(400, 'Thiếu số giây');
      clockOf(account).added += seconds;
      return { success: true };
    },
  },
];
