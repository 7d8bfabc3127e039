/*
 * Manages the effects that VIP viewers can have, and which viewer has which. Effects, profiles and
 * the reset count live together in one object per account. Saving turns the request's field names
 * into the stored ones through `storedEffect`, and routes that name an existing effect go through
 * `requireEffect`, which refuses unknown ids. Assigning links a profile to an effect by its id.
 */
import { randomUUID } from 'node:crypto';
import { type Fields, textOf } from '../../../src/lib/read.ts';
import { Refusal } from '../../../src/lib/refusal.ts';
import { accountData, type StandinAccount } from '../accounts.ts';
import type { StandinRoute } from '../route.ts';

/** What VIP viewers get, and the room's top donors. */
export const vipOf = accountData<{
  effects: readonly Fields[];
  profiles: readonly Fields[];
  /** How often the rocket was sent back to its start. */
  resets: number;
}>('vip', () => ({
  effects: [
    { id: 'e1', name: 'Galaxy', video_url: '', popup_text: 'Chào đại gia {name}!' },
    { id: 'e2', name: 'Phượng hoàng', video_url: '', particle_key: 'confetti' },
  ],
  profiles: [
    { tiktok_user_id: '77', display_name: 'Lan Anh 💎', total_diamond: 128_500 },
    { tiktok_user_id: '78', username: 'chu.ba', total_diamond: 9_900, selected_effect_id: 'e1' },
  ],
  resets: 0,
}));

/** It is asked in one way of writing and answers in another. */
function storedEffect({ id, name, ...more }: Fields): Fields {
  // These pairs are written on each save, with the name in the request first and the stored one
  // second. `{ videoUrl: 'a.mp4' }` is kept as `video_url`. Fields of the body that are neither
  // listed here nor `id` or `name` are dropped.
  const names = [
    ['videoUrl', 'video_url'],
    ['mp3Url', 'mp3_url'],
    ['particleKey', 'particle_key'],
    ['popupText', 'popup_text'],
    ['aiVoiceText', 'ai_voice_text'],
  ] as const;
  const fields = names.map(([asked, stored]) => [stored, textOf(more[asked])]);
  // An id from the request is kept, which lets a save replace an effect. An absent or empty one
  // gets a new id.
  return { id: id || randomUUID(), name, ...Object.fromEntries(fields) };
}

function requireEffect(account: StandinAccount, id: unknown): Fields {
  // The comparison is strict, so the id has to be a text like the stored ones. The result is the
  // object from the list, and the callers compare against it by identity.
  const effect = vipOf(account).effects.find((one) => one.id === id);
  if (!effect) throw new Refusal(404, 'Không tìm thấy hiệu ứng');
  return effect;
}

export const routes: readonly StandinRoute[] = [
  {
    route: 'GET /:slug/api/vip/effects',
    auth: 'device',
    handle: (_, account) => ({ success: true, effects: vipOf(account).effects }),
  },
  {
    route: 'POST /:slug/api/vip/effects',
    auth: 'device',
    handle({ body }, account) {
      const [vip, effect] = [vipOf(account), storedEffect(body)];
      // An id means a change and must exist already, or the request ends in a 404 before the list
      // changes. Without an id the effect is new.
      const known = body.id ? requireEffect(account, body.id) : undefined;
      // A changed effect is replaced as a whole and keeps its place; a new one goes to the end.
      vip.effects = known
        ? vip.effects.map((one) => (one === known ? effect : one))
        : [...vip.effects, effect];
      return { success: true };
    },
  },
  {
    route: 'DELETE /:slug/api/vip/effects/:id',
    auth: 'device',
    handle({ params }, account) {
      const [vip, effect] = [vipOf(account), requireEffect(account, params.id)];
      vip.effects = vip.effects.filter((one) => one !== effect);
      return { success: true };
    },
  },
  {
    route: 'GET /:slug/api/vip/profiles',
    auth: 'device',
    handle: (_, account) => ({ success: true, profiles: vipOf(account).profiles }),
  },
  {
    route: 'POST /:slug/api/vip/assign-effect',
    auth: 'device',
    handle({ body }, account) {
      const vip = vipOf(account);
      // Looked up before the profiles are touched, so a profile is not given an effect that does
      // not exist.
      const { id } = requireEffect(account, body.effectId);
      // Profiles are matched by the same strict comparison. When no viewer has the id, the
      // profiles keep their contents and the answer is still a success.
      vip.profiles = vip.profiles.map((profile) =>
        profile.tiktok_user_id === body.tiktokUserId
          ? { ...profile, selected_effect_id: id }
          : profile,
      );
      return { success: true };
    },
  },
  {
    route: 'POST /:slug/api/vip/rocket-reset',
    auth: 'device',
    handle(_, account) {
      // The number only grows here, so whoever remembers the last one can tell that another reset
      // has come.
      vipOf(account).resets += 1;
      return { success: true };
    },
  },
];
