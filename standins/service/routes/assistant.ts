/*
 * Keeps each account's persona, reading settings, reply rules and log, and lets the desk read and
 * change them. Saving the persona or settings merges into what is stored, while saving rules
 * replaces the whole list. A test comment gets a reply built from the persona, which goes to the
 * head of the log and is returned with the path of a sound. That sound is a fixed tone, whatever
 * the reply says.
 */
import { snakeCase } from '../../../src/assistant/records.ts';
import { DEFAULT_AI_REPLY_RULES } from '../../../src/assistant/replyRules.ts';
import { textOf } from '../../../src/lib/read.ts';
import { Refusal } from '../../../src/lib/refusal.ts';
import { accountData, type StandinAccount } from '../accounts.ts';
import type { StandinRoute } from '../route.ts';
import { tone, VOICES } from './voices.ts';

interface Assistant {
  /** As the web has it: in snake case, with keys that the desk does not know. */
  persona: Record<string, unknown> | null;
  /**
   * Null until the first save. Unlike the persona, these keep the keys exactly as the desk sends
   * them.
   */
  settings: Record<string, unknown> | null;
  rules: readonly unknown[];
  /**
   * Newest first: the test route adds to the front and trims the end.
   */
  logs: readonly unknown[];
}

/**
 * Builds a log entry dated `secondsAgo` before the present; 0 means now. Entries that got no
 * spoken answer keep an empty `response`.
 */
const logged = (
  secondsAgo: number,
  type: string,
  name: string,
  payload: object,
  action: string,
  response = '',
) => ({
  at: new Date(Date.now() - secondsAgo * 1_000).toISOString(),
  event: { type, user: { name }, payload },
  action,
  response,
});

/**
 * A function rather than a constant, so the ages count back from the call and not from when the
 * module was loaded.
 */
const liveOf = (): readonly unknown[] => [
  logged(
    20,
    'comment',
    'Mai Anh',
    { text: 'Bé Heo hát bài gì đi' },
    'AI',
    'Dạ em hát dở lắm, để chị Lan hát cho anh/chị nghe nha!',
  ),
  logged(
    41,
    'gift',
    'Hải Đăng',
    { giftName: 'Sư Tử' },
    'AI',
    'Em cảm ơn anh Hải Đăng tặng Sư Tử, quá xịn luôn ạ!',
  ),
  logged(63, 'comment', 'Trà Sữa Ít Đường', { text: '❤️❤️❤️' }, 'IGNORE'),
  logged(85, 'follow', 'Phương Uyên', {}, 'QUEUE_DEFER'),
  logged(
    112,
    'comment',
    'Văn Toàn',
    { text: 'chị Lan ơi cho em xin tên bài hát với' },
    'AI',
    'Dạ để em hỏi chị Lan rồi báo anh Toàn liền nha!',
  ),
  logged(134, 'gift', 'Bé Na', { giftName: 'Hoa hồng' }, 'QUEUE_DEFER'),
];

/** Lan's channel has an assistant; any other one has never saved any. */
export const assistantOf = accountData<Assistant>('assistant', ({ slug }) =>
  slug === 'lan-live'
    ? {
        persona: {
          auto_reply_enabled: true,
          ai_name: 'Bé Heo',
          streamer_name: 'Chị Lan',
          prompt:
            'Bạn là trợ lý ảo ngọt ngào, dễ thương, luôn gọi khán giả là anh/chị và xưng em. Luôn cảm ơn nhiệt tình khi có người bình luận hoặc tặng quà.',
          reply_mode: 'mention_either',
          voice_id: 'edge-thao-nhi',
          volume: 85,
          gift_leaderboard_title: 'Đại gia của Lan',
          voice_listen_max_words: 120,
        },
        settings: {
          enabled: false,
          cooldownSeconds: 8,
          bannedWords: ['quảng cáo', 'lừa đảo', 'link'],
          voiceId: 'zero-quang-huy',
          aiVoiceId: 'edge-thao-nhi',
          hideBrackets: true,
          aiRepliesEnabled: true,
          template: '{name} nói {message}',
          giftsEnabled: true,
          giftsTemplate: '{name} đã tặng {gift}',
          volume: 100,
        },
        rules: DEFAULT_AI_REPLY_RULES,
        logs: liveOf(),
      }
    : { persona: null, settings: null, rules: [], logs: [] },
);

/** Which voice speaks the answers: the desk's reading settings go before the persona. */
function speakerOf(account: StandinAccount) {
  const { persona, settings } = assistantOf(account);
  // An empty `aiVoiceId` falls through to the persona's `voice_id`. The settings' other key,
  // `voiceId`, plays no part: Lan's first settings name "zero-quang-huy" there, yet her answers
  // use "edge-thao-nhi".
  const chosen = textOf(settings?.aiVoiceId) || textOf(persona?.voice_id);
  // An id that is not in the list falls back to the first voice.
  return VOICES.find(({ id }) => id === chosen) ?? VOICES[0];
}

/**
 * Picks one of two sentences by whether the comment contains a question mark. For Lan's first
 * persona, "Mai" asking "Hát không?" gets "Dạ Mai ơi, để Bé Heo hỏi Chị Lan rồi báo liền nha!".
 * Without a persona the names become "em" and "Chủ phòng".
 */
function answerTo(account: StandinAccount, name: string, comment: string): string {
  const { ai_name, streamer_name } = assistantOf(account).persona ?? {};
  const streamer = textOf(streamer_name) || 'Chủ phòng';
  return comment.includes('?')
    ? `Dạ ${name} ơi, để ${textOf(ai_name) || 'em'} hỏi ${streamer} rồi báo liền nha!`
    : `Cảm ơn ${name} nha! Chúc bạn xem live của ${streamer} thật vui!`;
}

export const routes: readonly StandinRoute[] = [
  {
    route: 'GET /:slug/api/tiktok/persona',
    auth: 'device',
    handle: (_, account) => ({ success: true, persona: assistantOf(account).persona }),
  },
  {
    route: 'POST /:slug/api/tiktok/persona',
    auth: 'device',
    handle({ body }, account) {
      // The check looks at the request, not at the stored persona, so every save must carry the
      // prompt even when only another field changes.
      if (!textOf(body.prompt)) throw new Refusal(400, 'Hãy mô tả tính cách của AI');
      // Keys must be turned to snake case before the merge. Otherwise a saved voice would sit
      // beside `voice_id`, the key that `speakerOf` reads, instead of replacing it.
      const entries = Object.entries(body).map(([key, value]) => [snakeCase(key), value]);
      const assistant = assistantOf(account);
      // Spreading null adds nothing, so the same line serves the first save. Keys that the request
      // leaves out keep their values.
      assistant.persona = { ...assistant.persona, ...Object.fromEntries(entries) };
      return { success: true };
    },
  },
  {
    route: 'GET /:slug/api/tiktok/read-comments-settings',
    auth: 'device',
    handle: (_, account) => ({ success: true, settings: assistantOf(account).settings }),
  },
  {
    route: 'POST /:slug/api/tiktok/read-comments-settings',
    auth: 'device',
    handle({ body }, account) {
      // A partial save is enough: sending only `volume: 50` for Lan changes the volume and leaves
      // `cooldownSeconds` at 8.
      assistantOf(account).settings = { ...assistantOf(account).settings, ...body };
      return { success: true };
    },
  },
  {
    route: 'GET /:slug/api/tiktok/rules',
    auth: 'device',
    handle: (_, account) => ({ success: true, rules: assistantOf(account).rules }),
  },
  {
    route: 'POST /:slug/api/tiktok/rules',
    auth: 'device',
    handle({ body }, account) {
      // An empty array passes and clears the rules; only a missing or different value is refused.
      if (!Array.isArray(body.rules)) throw new Refusal(400, 'Thiếu danh sách luật');
      assistantOf(account).rules = body.rules;
      return { success: true };
    },
  },
  {
    route: 'GET /:slug/api/tiktok/logs',
    auth: 'device',
    handle: (_, account) => ({ success: true, logs: assistantOf(account).logs }),
  },
  {
    route: 'GET /:slug/api/tiktok/voice-info',
    auth: 'device',
    handle(_, account) {
      const voice = speakerOf(account);
      return {
        success: true,
        actualVoiceId: voice?.id,
        actualVoiceName: voice?.name,
        actualVoiceProvider: voice?.provider,
      };
    },
  },
  {
    route: 'POST /:slug/api/tiktok/test',
    auth: 'device',
    handle({ body }, account) {
      const [name, text] = [textOf(body.username), textOf(body.comment)];
      if (!text) throw new Refusal(400, 'Thiếu bình luận');
      const reply = answerTo(account, name, text);
      const assistant = assistantOf(account);
      // The new entry goes in front before the cut, so with 50 entries stored the oldest one drops
      // out.
      assistant.logs = [logged(0, 'comment', name, { text }, 'AI', reply), ...assistant.logs].slice(
        0,
        50,
      );
      // The path carries the channel's slug because it leads to the `reply.wav` route below, which
      // asks for the same device credentials.
      return { success: true, reply, ttsUrl: `/${account.slug}/api/tiktok/reply.wav` };
    },
  },
  {
    route: 'GET /:slug/api/tiktok/reply.wav',
    auth: 'device',
    handle: () => new Response(tone(440), { headers: { 'content-type': 'audio/wav' } }),
  },
];
