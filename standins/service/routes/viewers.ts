/*
 * Reads and changes a channel's settings for its top viewers, kept as named parts in one object
 * per account. A change is merged part by part, and the answer carries the whole result.
 */
import { type Fields, fieldsOf, isFields } from '../../../src/lib/read.ts';
import { Refusal } from '../../../src/lib/refusal.ts';
import { accountData } from '../accounts.ts';
import type { StandinRoute } from '../route.ts';

/** How the channel honours its top viewers. */
export const viewerRanksOf = accountData<{ config: Fields }>('viewerRanks', () => ({
  config: {
    leaderboard: { title: '👑 BẢNG VINH DANH', rows: 10 },
    mainOverlay: { commentsEnabled: true },
    entrance: { enabled: true },
    topWidget: { enabled: false },
  },
}));

export const routes: readonly StandinRoute[] = [
  {
    route: 'GET /:slug/api/tiktok/viewer-ranks',
    auth: 'device',
    handle: (_, account) => ({ success: true, config: viewerRanksOf(account).config }),
  },
  {
    // Each part keeps what the request does not name.
    route: 'POST /:slug/api/tiktok/viewer-ranks/config',
    auth: 'device',
    handle({ body }, account) {
      // The shape is checked before the account's settings are fetched, so a refused request
      // changes nothing.
      if (!isFields(body.config)) throw new Refusal(400, 'Thiếu cài đặt');
      const ranks = viewerRanksOf(account);
      // The merge goes one level into a part: `{ leaderboard: { rows: 5 } }` changes 10 to 5 and
      // keeps the title. A value nested deeper is replaced whole. A part without earlier settings
      // begins with just the fields sent.
      const parts = Object.entries(body.config).map(([name, part]) => [
        name,
        { ...fieldsOf(ranks.config[name]), ...fieldsOf(part) },
      ]);
      // Parts that the request does not mention come from the old settings; the merged ones are
      // laid over them.
      ranks.config = { ...ranks.config, ...Object.fromEntries(parts) };
      return { success: true, config: ranks.config };
    },
  },
];
