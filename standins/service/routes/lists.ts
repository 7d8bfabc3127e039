/*
 * Keeps the lists that a channel edits: wheel rewards, sound rules, and the words for reading
 * aloud. `listRoutes` builds the same four routes for rewards and sound rules, given a path and a
 * way to reach the account's list. Changes put a new array into the account's object instead of
 * altering the old one, so later requests read the new array through the same object. The trial
 * spin at the end reads the rewards that those routes edit.
 */
import { randomUUID } from 'node:crypto';
import { type Fields, textOf } from '../../../src/lib/read.ts';
import { Refusal } from '../../../src/lib/refusal.ts';
import { accountData, type StandinAccount } from '../accounts.ts';
import type { StandinRoute } from '../route.ts';

/**
 * The array sits inside an object so that a route can swap it for a new one while the account
 * keeps the same holder.
 */
type List = { rows: readonly Fields[] };

/** What can be won at the wheel. */
export const rewardsOf = accountData<List>('rewards', () => ({
  rows: [
    { id: 'r1', icon: '🎤', name: 'Hát một bài', color: '#8d9bff', weight: 50, enabled: true },
    { id: 'r2', icon: '💃', name: 'Nhảy 30 giây', color: '#ff66aa', weight: 30, enabled: true },
    { id: 'r3', icon: '🎁', name: 'Tặng quà', color: '#ffd54a', weight: 20, enabled: true },
  ],
}));

/** Which sound a donation of that size plays. */
export const audioRulesOf = accountData<List>('audioRules', () => ({
  rows: [
    {
      id: 'a1',
      name: 'Mốc 1',
      min_amount: 10_000,
      max_amount: 50_000,
      audio_url: '/r2/media/chuong.mp3',
      volume: 100,
      enabled: true,
    },
  ],
}));

/** A list with a route for each of its entries. */
function listRoutes(path: string, listOf: (account: StandinAccount) => List): StandinRoute[] {
  // Gives back the very object from the list, which lets the callers find it again by identity. An
  // unknown id ends in a 404.
  const requireRow = (account: StandinAccount, id: string | undefined) => {
    const row = listOf(account).rows.find((one) => textOf(one.id) === id);
    if (!row) throw new Refusal(404, 'Không tìm thấy mục này');
    return row;
  };
  const route = `/:slug/api/${path}` as const;
  return [
    {
      route: `GET ${route}`,
      auth: 'device',
      handle: (_, account) => ({ success: true, data: listOf(account).rows }),
    },
    {
      route: `POST ${route}`,
      auth: 'device',
      handle({ body }, account) {
        const id = randomUUID();
        const list = listOf(account);
        // The new id comes after the body, so an `id` sent by the client does not survive.
        list.rows = [...list.rows, { ...body, id }];
        return { success: true, id };
      },
    },
    {
      route: `PUT ${route}/:id`,
      auth: 'device',
      handle({ body, params }, account) {
        // The row is looked up before the list is touched, so an unknown id changes nothing.
        const [list, row] = [listOf(account), requireRow(account, params.id)];
        // Fields that the body leaves out stay, and so does the place in the list: `{ weight: 10
        // }` for `r1` changes the weight from 50 to 10 and keeps its name and colour.
        list.rows = list.rows.map((one) => (one === row ? { ...row, ...body } : one));
        return { success: true };
      },
    },
    {
      route: `DELETE ${route}/:id`,
      auth: 'device',
      handle({ params }, account) {
        const [list, row] = [listOf(account), requireRow(account, params.id)];
        // Compares by identity, which holds because `requireRow` took the row from this same
        // array.
        list.rows = list.rows.filter((one) => one !== row);
        return { success: true };
      },
    },
  ];
}

/** What is not read aloud, and what is read in another way. */
export const textRulesOf = accountData<{
  filterWords: readonly string[];
  dictionary: readonly { readonly key: string; readonly value: string }[];
}>('textRules', () => ({
  filterWords: ['lừa đảo', 'web đen'],
  dictionary: [{ key: 'k', value: 'nghìn' }],
}));

const TEXT_RULES = '/:slug/api/text-rules';

export const routes: readonly StandinRoute[] = [
  ...listRoutes('lucky/rewards', rewardsOf),
  ...listRoutes('audio-rules', audioRulesOf),
  {
    route: `GET ${TEXT_RULES}`,
    auth: 'device',
    handle: (_, account) => ({ success: true, ...textRulesOf(account) }),
  },
  {
    // Several words come between commas.
    route: `POST ${TEXT_RULES}/filter-words`,
    auth: 'device',
    handle({ body }, account) {
      const rules = textRulesOf(account);
      // The set drops repeats and keeps the order of first appearance: `a,b,a` adds `a` and `b`
      // once, behind the words already there.
      rules.filterWords = [...new Set([...rules.filterWords, ...textOf(body.word).split(',')])];
      return { success: true, ...rules };
    },
  },
  {
    route: `DELETE ${TEXT_RULES}/filter-words`,
    auth: 'device',
    handle({ body }, account) {
      const rules = textRulesOf(account);
      // Takes away one word by exact comparison. A word that is not in the list leaves it as it
      // was, and the answer is still a success.
      rules.filterWords = rules.filterWords.filter((word) => word !== body.word);
      return { success: true, ...rules };
    },
  },
  {
    route: `POST ${TEXT_RULES}/dictionary`,
    auth: 'device',
    handle({ body }, account) {
      const rules = textRulesOf(account);
      const [key, value] = [textOf(body.key), textOf(body.value)];
      // The old entry goes before the new one is added, so saving a key again replaces its reading
      // and moves it to the end. Without the filter the key would stand there twice.
      rules.dictionary = [...rules.dictionary.filter((one) => one.key !== key), { key, value }];
      return { success: true, ...rules };
    },
  },
  {
    route: `DELETE ${TEXT_RULES}/dictionary`,
    auth: 'device',
    handle({ body }, account) {
      const rules = textRulesOf(account);
      rules.dictionary = rules.dictionary.filter(({ key }) => key !== body.key);
      return { success: true, ...rules };
    },
  },
  {
    route: 'POST /:slug/api/lucky/test-spin',
    auth: 'device',
    handle(_, account) {
      // The first row that is not switched off wins, whatever its weight; with the rows above that
      // is `r1`. A row without `enabled` counts as switched on. When no row is left, spreading
      // undefined adds nothing and the answer has no `reward`.
      const [reward] = rewardsOf(account).rows.filter(({ enabled }) => enabled !== false);
      return { success: true, ...(reward && { reward }) };
    },
  },
];
