/*
 * Runs events through the engine and looks at the actions that come back. Many cases use one gift,
 * three Roses worth 10 each, and rules whose popup text is their own id, so the texts tell which
 * rules acted and in what order. Later cases check what is added to actions on the way: counted
 * seconds, waits, a chosen effect and its sentence.
 */
import { expect, test } from 'vitest';
import { evaluateEventRules } from './engine.ts';
import type { RuleEvent } from './matching.ts';
import type { EventRule, EventRuleCondition } from './rule.ts';

const rose: RuleEvent = {
  type: 'gift',
  id: 'event-1',
  user: { id: '77', name: 'Lan Anh', uniqueId: 'lan.anh', gifterLevel: 12, teamMemberLevel: 0 },
  payload: { giftId: '5655', giftName: 'Rose', giftValue: 10, giftCount: 3 },
};

const onGift = (id: string, more: EventRule = {}): EventRule => ({
  id,
  trigger: { type: 'gift' },
  actions: [{ type: 'popup', text: id }],
  ...more,
});

const acting = (event: RuleEvent, rules: readonly EventRule[]) =>
  evaluateEventRules(event, rules).map(({ text }) => text);

// Three pieces are worth 30, but one only 10, so a minimum of 11 fails. A team level of 0 counts
// as not sent, and a limit of 12.5 fails although 12 lies below it.
test.each<[string, EventRuleCondition, boolean]>([
  ['nothing', {}, true],
  ['a gift by its name, whatever the case', { giftNameIn: [' rose '] }, true],
  ['another gift', { giftIdIn: ['5656'] }, false],
  ['the value of one piece', { minGiftValue: 11 }, false],
  ['a handle with its sign', { usernameIn: ['@Lan.Anh'] }, true],
  ['a display name', { usernameIn: ['lan anh'] }, true],
  ['a display name in place of a handle', { uniqueIdIn: ['lan anh'] }, false],
  ['an empty name', { usernameIn: [''] }, false],
  ["the viewer's level", { minGifterLevel: 12, maxLevel: 12 }, true],
  ['a level that TikTok did not send', { minTeamMemberLevel: 1 }, false],
  ['a level that is no whole number', { maxGifterLevel: 12.5 }, false],
  ['a place on the board', { topRank: 3 }, false],
  ['a guardian', { requireGuardian: true }, false],
])('a condition on %s', (_, condition, holds) => {
  // The empty condition holds by itself, so the rows that expect nothing also show that one
  // holding condition is not enough.
  expect(acting(rose, [onGift('a', { conditions: [{}, condition] })])).toEqual(holds ? ['a'] : []);
});

test('a level range on the trigger means the level that the event is about', () => {
  const rule: EventRule = {
    trigger: { type: 'team_level_up', minLevel: 5 },
    actions: [{ type: 'popup', text: 'a' }],
  };
  // The viewer keeps gifter level 12 from `rose`; the refusals below show that it does not stand
  // in for a payload level that is too low or missing.
  const levelUp: RuleEvent = { ...rose, type: 'team_level_up', payload: { level: 5 } };
  expect(acting(levelUp, [rule])).toEqual(['a']);
  expect(acting({ ...levelUp, payload: { level: 4 } }, [rule])).toEqual([]);
  expect(acting({ ...levelUp, payload: {} }, [rule])).toEqual([]);
});

const forUsers = (id: string, ...usernameIn: string[]): EventRule =>
  onGift(id, { conditions: [{ usernameIn }] });

// In the second case b overlaps a through 77 and is left out, so it cannot hold back c, with which
// it shares `lan anh`. In the last, an empty `sourceWidget` and none at all count as the same
// owner.
test.each<[string, readonly EventRule[], readonly string[]]>([
  [
    'one video at a time, beside other widgets',
    [
      onGift('off', { sourceWidget: 'vip-gift-video', enabled: false }),
      onGift('a', { sourceWidget: 'vip-gift-video', conditions: [{ giftNameIn: ['Rose'] }] }),
      onGift('b', { sourceWidget: 'vip-gift-video', conditions: [{ usernameIn: ['77'] }] }),
      onGift('c', { sourceWidget: 'time-game' }),
    ],
    ['a', 'c'],
  ],
  [
    'a rule that stays silent covers nothing',
    [forUsers('a', '77'), forUsers('b', '77', 'lan anh'), forUsers('c', 'lan anh')],
    ['a', 'c'],
  ],
  [
    'a rule for any gift covers one for a named gift',
    [onGift('a'), onGift('b', { conditions: [{ giftNameIn: ['Rose'] }] })],
    ['a'],
  ],
  [
    'rules for the gift by name and by id are for the same gift',
    [
      onGift('a', { sourceWidget: '', conditions: [{ giftIdIn: ['5655'] }] }),
      onGift('b', { conditions: [{ giftNameIn: ['Rose'] }] }),
    ],
    ['a'],
  ],
])('%s', (_, rules, expected) => {
  expect(acting(rose, rules)).toEqual(expected);
});

// For the Roses, 30 × 3 = 90; a rate per diamond gives 2 × 10 × 3 = 60 and overrides the 30. A
// like has no diamonds, so its rate gives 0, and without a rate its own -30 stays.
test.each<[string, RuleEvent, EventRule, number]>([
  ['every piece of a gift', rose, { seconds: 30 }, 90],
  ['every diamond', rose, { seconds: 30, secondsPerDiamond: 2 }, 60],
  ['no diamonds in a like', { type: 'like' }, { secondsPerDiamond: 2 }, 0],
  ['a like', { type: 'like' }, { seconds: -30 }, -30],
])('the time game counts %s', (_, event, action, seconds) => {
  const rule: EventRule = {
    trigger: { type: event.type },
    actions: [{ type: 'popup' }, { type: 'time_game_delta', ...action }],
  };
  // The rule has no id, so the key takes its position, 1 after the empty rule, and the action's
  // index, 1 after the popup.
  expect(evaluateEventRules(event, [{}, rule])[1]).toMatchObject({
    seconds,
    timeGameActionKey: '1:1',
  });
});

// Waits are cut to whole seconds: 5900 ms gives 5. A join passes over a 0 to the older
// milliseconds, whereas a level-up takes 0 as set and turns to the rule's 15 only when the action
// has no wait.
test.each<[string, RuleEvent['type'], EventRule, object]>([
  [
    'an older field in milliseconds',
    'join',
    { type: 'sound', cooldownSeconds: 0, cooldownMs: 5900 },
    { joinCooldownSeconds: 5, cooldownMs: 0 },
  ],
  ['at most a day', 'join', { joinCooldownSeconds: 100_000 }, { joinCooldownSeconds: 86_400 }],
  ["the rule's own", 'team_level_up', {}, { levelUpCooldownSeconds: 15, levelType: 'team' }],
  ['0 as set', 'gifter_level_up', { cooldownSeconds: 0 }, { levelUpCooldownSeconds: 0 }],
])('the wait of a VIP action: %s', (_, type, action, expected) => {
  const rule: EventRule = {
    id: 'vip',
    sourceWidget: 'vip-join-effect',
    cooldownSec: 15,
    trigger: { type },
    actions: [{ type: 'popup', ...action }],
  };
  expect(evaluateEventRules({ type, payload: { level: 0 } }, [rule])[0]).toMatchObject({
    ruleId: 'vip',
    cooldownSeconds: 0,
    ...expected,
  });
});

/**
 * The text starts with a blank and runs past 300 characters, to exercise trimming and cutting;
 * `{name}` stays literal, as no `$` precedes it.
 */
const effect = (name: string, more = {}) => ({
  effectProjectId: 'project',
  effectVersionId: name,
  effectManifest: {
    effectId: name,
    audio: { tts: { enabled: true, text: ` Cảm ơn {name}${'!'.repeat(400)}` } },
  },
  ...more,
});

test('an event plays the same of several effects on every overlay, and the effect speaks', () => {
  const rule: EventRule = {
    id: 'vgv-1',
    sourceWidget: 'vip-gift-video',
    effectStudioModule: 'module_26_gift_vip_video',
    trigger: { type: 'gift' },
    actions: [
      {
        type: 'play_video',
        effectChoices: [
          effect('never', { effectVersionId: '' }),
          ...['a', 'b', 'c', 'd', 'e'].map((name) => effect(name)),
        ],
      },
    ],
  };
  const played = (id: string, rules: readonly EventRule[]) =>
    evaluateEventRules({ ...rose, id }, rules)[0]?.effectVersionId;

  const ids = Array.from({ length: 40 }, (_, index) => `732${index}`);
  const first = ids.map((id) => played(id, [rule]));
  // The draw's key is event id, rule id and action index, as in `7320:vgv-1:0`. A rule put in
  // front changes only the position, so the picks stay the same.
  expect(ids.map((id) => played(id, [{ id: 'other' }, rule]))).toEqual(first);
  // `never` is absent because a choice with an empty version id is dropped before the draw.
  expect(new Set(first)).toEqual(new Set(['a', 'b', 'c', 'd', 'e']));
  // The overlay pages reckon this too.
  expect(first[0]).toBe('d');

  const [, sentence] = evaluateEventRules(rose, [rule]);
  expect(sentence).toMatchObject({ type: 'tts', ruleId: 'vgv-1' });
  expect(sentence?.text).toHaveLength(300);
});

test('rules that hold anything at all break nothing', () => {
  const broken: readonly EventRule[] = JSON.parse(`[null, 5, {"trigger": "gift"},
    {"trigger": {"type": "gift"}, "conditions": {"a": 1}, "actions": "none"},
    {"trigger": {"type": "gift"}, "conditions": [null, {"usernameIn": "77", "giftNameIn": [null, "Rose"]}],
      "sourceWidget": 7, "actions": [null, {}, {"type": "play_video", "effectChoices": [null]}, {"type": "popup"}]}]`);
  // Only the last rule yields an action: `null` and `{}` have no type, the video has no playable
  // effect, and the popup passes unchanged.
  expect(evaluateEventRules(rose, broken)).toEqual([{ type: 'popup' }]);
  expect(evaluateEventRules(rose, JSON.parse('{"rules": []}'))).toEqual([]);
});
