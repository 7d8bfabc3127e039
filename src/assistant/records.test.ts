/*
 * Covers how stored settings are laid over the defaults, for the persona and for reading aloud.
 */
import { expect, test } from 'vitest';
import { TIKTOK_AI_DEFAULTS } from './defaults.ts';
import { readPersona, readReadingSettings } from './records.ts';

test('a persona is read in both spellings, whole, and without anything else', () => {
  // The snake case spelling is looked up first, so 'Na' wins over 'cũ'; giftLeaderboardTopN is
  // found by its second spelling. 'abc' is no number, so the cooldown stays at 15.
  const persona = readPersona({
    ai_name: 'Na',
    aiName: 'cũ',
    streamerName: 'Lan',
    auto_reply_enabled: 0,
    cooldown_seconds: 'abc',
    delay_seconds: '5',
    voice_listen_max_words: 7,
    giftLeaderboardTopN: 3,
    other: 1,
  });
  expect(persona).toEqual({
    ...TIKTOK_AI_DEFAULTS,
    aiName: 'Na',
    streamerName: 'Lan',
    autoReplyEnabled: false,
    delaySeconds: 5,
    voiceListenMaxWords: 7,
    giftLeaderboardTopN: 3,
  });
});

test('reading settings: a sentence is never empty, and brackets are read unless hidden', () => {
  // The missing hideBrackets gives false although its default is true.
  expect(readReadingSettings({ template: '', bannedWords: ['a', 7], volume: null })).toMatchObject({
    template: '{message}',
    bannedWords: ['a', '7'],
    volume: 100,
    hideBrackets: false,
    aiRepliesEnabled: true,
  });
});
