/*
 * Follows VIP rules from storage into a form row and back. A row that was read from a rule
 * remembers it, so writing the row may change only what the user changed: generated rules with odd
 * values check this broadly, and a table of single edits checks it in detail. Rows without such a
 * memory are written from their fields alone, which the tests of new rules and of the gift
 * catalogue rely on. The conversion of old welcomes has its own test at the end, but the first
 * property depends on it, too.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import type { EventRule } from '../rule.ts';
import { vgvCreateRow } from './createRow.ts';
import { migrateLegacyAppVipRules } from './legacyRules.ts';
import { vgvRowFromRule } from './readRule.ts';
import type { VipRuleRow } from './row.ts';
import { vgvRuleFromRow } from './writeRule.ts';

const GIFT = 'vip-gift-video';
const JOIN = 'vip-join-effect';
const LEVEL = 'vip-level-up';

/**
 * The spread keeps _originalRule and _originalRow in the row, so the writer compares with the
 * stored rule instead of building a new one.
 */
const edited = (rule: EventRule, changes: Partial<VipRuleRow>) =>
  vgvRuleFromRow({ ...vgvRowFromRule(rule), ...changes });

const name = fc.constantFrom('lan', '@mai', 'Bảo Anh', '');
/**
 * Sometimes gives the key with the value undefined, which is a different case from a key that is
 * absent.
 */
const maybe = (value: fc.Arbitrary<unknown>) => fc.option(value, { nil: undefined });
const junk = fc.constantFrom<unknown>(null, '', 0, 7, '12', -3, 5000, 'x', true, [], {});
/**
 * With no required keys, a condition may lack some of them or be empty. No field of the row stands
 * for "later", so it shows whether keys that the form doesn't know survive.
 */
const conditions = fc.array(
  fc.record(
    {
      usernameIn: fc.array(name),
      uniqueIdIn: fc.array(name),
      topRank: fc.constantFrom(0, 3, 5),
      minGifterLevel: junk,
      maxLevel: junk,
      giftNameIn: fc.array(name),
      later: junk,
    },
    { requiredKeys: [] },
  ),
  { maxLength: 3 },
);
const actions = fc.array(
  fc.record(
    {
      type: fc.constantFrom('overlay_video', 'play_gif', 'tts', 'effect', 'vip_join_banner', 'new'),
      url: junk,
      volume: junk,
      captionEnabled: fc.boolean(),
      captionText: junk,
      captionFrames: fc.array(fc.record({ url: name, size: junk })),
      position: junk,
      later: junk,
    },
    { requiredKeys: [] },
  ),
  { maxLength: 3 },
);
const anyRule = fc.record({
  id: fc.constant('r1'),
  sourceWidget: fc.constantFrom(GIFT, JOIN, LEVEL),
  enabled: fc.boolean(),
  trigger: maybe(
    fc.record({ type: fc.constantFrom('join', 'gift', 'team_level_up'), minLevel: junk }),
  ),
  conditions: maybe(conditions),
  actions: maybe(actions),
  cooldownSec: junk,
}) as fc.Arbitrary<EventRule>;

test('a rule that nobody edited is written as it was stored, whatever it holds', () => {
  fc.assert(
    fc.property(anyRule, (rule) => {
      // Reading converts an old welcome on the way, so the result is compared with the converted
      // rule and not with the generated one.
      const [stored] = migrateLegacyAppVipRules([rule]).rules;
      expect(vgvRuleFromRow(vgvRowFromRule(rule))).toEqual(stored);
    }),
  );
});

test('after a change of the audience, the rule is for the new one alone', () => {
  const audience = fc.constantFrom(
    { userType: 'any', userValue: '' },
    { userType: 'username', userValue: 'new.handle' },
  );
  fc.assert(
    fc.property(anyRule, audience, (rule, changes) => {
      // The written rule is read once more because an old name, id or rank left in some condition
      // would then show up in the audience again.
      const written = vgvRowFromRule(edited(rule, changes));
      // A gift rule keeps its viewers as a list, so a single handle reads back as "userIdOrName";
      // the other two widgets give "username" back.
      const isList = rule.sourceWidget === GIFT && changes.userValue !== '';
      expect(written).toMatchObject(isList ? { ...changes, userType: 'userIdOrName' } : changes);
    }),
  );
});

/**
 * The volume of 150 lies above the form's limit of 100 and must still survive an edit elsewhere.
 * The minimum level stands in two conditions, so emptying it has to clear both; the second then
 * has no keys left and is dropped.
 */
const stored: EventRule = {
  id: 'r1',
  name: 'Ngôi sao',
  sourceWidget: GIFT,
  trigger: { type: 'gift' },
  conditions: [{ minGifterLevel: 5, later: 1 }, { minGifterLevel: 7 }, { giftNameIn: ['Rose'] }],
  actions: [{ type: 'play_video', url: '/a.webm', volume: 150, later: 2 }, { type: 'glow' }],
};
/**
 * The trigger holds the range here, while a changed bound is written as a condition. Lowering the
 * start from 10 to 5 must therefore take minLevel out of the trigger, or level 7 would still not
 * match; maxLevel stays at 50.
 */
const levelUp: EventRule = {
  id: 'r1',
  sourceWidget: LEVEL,
  trigger: { type: 'team_level_up', minLevel: 10, maxLevel: 50 },
  actions: [
    { type: 'overlay_video', sourceWidget: LEVEL },
    { type: 'tts', text: 'Chúc mừng!' },
  ],
};

test.each<[string, EventRule, Partial<VipRuleRow>, object]>([
  [
    'a caption leaves the volume that no form allows',
    stored,
    { captionEnabled: true, captionText: '{name}' },
    {
      actions: [{ url: '/a.webm', volume: 150, later: 2, captionText: '{name}' }, { type: 'glow' }],
    },
  ],
  [
    'an emptied bound is gone from every condition',
    stored,
    { userLevelFrom: '' },
    { conditions: [{ later: 1 }, { giftNameIn: ['Rose'] }] },
  ],
  [
    'another effect takes the place of the first',
    stored,
    { actionType: 'play_gif' },
    { actions: [{ type: 'play_gif', url: '/a.webm', durationMs: 4000 }, { type: 'glow' }] },
  ],
  [
    'the effect of a level-up that came with the widget keeps its kind',
    levelUp,
    { vipJoinHoldSeconds: '8' },
    { actions: [{ type: 'overlay_video', vipJoinHoldSeconds: 8 }, { type: 'tts' }] },
  ],
  [
    'a sentence that was emptied is not read any more',
    levelUp,
    { aiVoiceText: ' ' },
    { actions: [{ type: 'overlay_video' }] },
  ],
  [
    'a lower level counts, though the trigger held the old one',
    levelUp,
    { levelFrom: '5' },
    { trigger: { type: 'team_level_up', maxLevel: 50 }, conditions: [{ minLevel: 5 }] },
  ],
])('%s', (_, rule, changes, written) => {
  // The edited parts are laid over the stored rule, so damage to an untouched part fails as well.
  // Extra keys in an object pass toMatchObject, but arrays must have the same length, which
  // catches a leftover action or condition.
  expect(edited(rule, changes)).toMatchObject({ ...rule, enabled: true, ...written });
});

test('a gift that the catalogue knows goes by its id alone', () => {
  const row = vgvCreateRow(GIFT, { giftName: 'Rose', giftId: '5655', minDiamond: '10' });
  // Each filter becomes a condition of its own, and the typed "10" is stored as a number.
  const byId = [{ giftIdIn: ['5655'] }, { minGiftValue: 10 }];
  expect(vgvRuleFromRow(row).conditions).toEqual([{ giftNameIn: ['Rose'] }, ...byId]);

  const giftCatalog = [
    { id: 5655, nameEn: 'Rose' },
    { id: 6064, nameEn: 'Donut' },
  ];
  // The catalogue has numbers for ids and the row has text: 5655 must be found for "5655", or the
  // name would stay beside the id.
  expect(vgvRuleFromRow(row, { giftCatalog }).conditions).toEqual(byId);

  // The name that was stored without the catalogue would keep the next gift from matching.
  const changed = { ...vgvRowFromRule(vgvRuleFromRow(row)), giftName: 'Donut', giftId: '6064' };
  // The old name and id are gone, the minimum value keeps its place, and the new filter is added
  // at the end.
  expect(vgvRuleFromRow(changed, { giftCatalog }).conditions).toEqual([
    { minGiftValue: 10 },
    { giftIdIn: ['6064'] },
  ]);
});

test.each([
  [GIFT, 'gift', 'play_video', {}],
  [JOIN, 'join', 'vip_join_banner', { vipJoinMotion: 'left', joinCooldownSeconds: 0 }],
  [LEVEL, 'gifter_level_up', 'vip_level_up_banner', { vipJoinMotion: 'zoom', url: '' }],
])('a new rule of %s reads as it was made', (source, type, effect, action) => {
  // All three widgets get the motion "zoom", yet a welcome is expected to be written with "left".
  const row = vgvCreateRow(source, { vipJoinMotion: 'zoom' });
  const rule = vgvRuleFromRow(row);
  expect(rule).toMatchObject({
    id: row.id,
    trigger: { type },
    actions: [{ type: effect, ...action }],
  });

  // Without the remembered originals, the rule is built from the fields that were read. With them,
  // an unedited row would give back what was stored and hide a field that was misread.
  const { _originalRow, _originalRule, ...read } = vgvRowFromRule(rule);
  const written = vgvRuleFromRow(read);
  expect(written).toEqual(rule);
});

// The hold time of 0 becomes 5 seconds, the rule's cooldown of 20 is handed to the banner, and the
// video turns into the caption's frame. The second action stays as it was.
test('a welcome of the old kind becomes a banner, off until somebody has looked at it', () => {
  const old = {
    id: 'old',
    sourceWidget: JOIN,
    cooldownSec: 20,
    actions: [{ type: 'overlay_video', url: '/a.webm', holdSeconds: 0 }, { type: 'glow' }],
  };
  // The level-up rule has the same old shape but must pass through unchanged, since the conversion
  // is for welcomes.
  const others = [
    { ...old, sourceWidget: LEVEL },
    { id: 'x', sourceWidget: GIFT },
  ];
  const { rules, migratedCount, migratedIds } = migrateLegacyAppVipRules([old, ...others]);
  expect([migratedCount, migratedIds]).toEqual([1, ['old']]);
  expect(rules.slice(1)).toEqual(others);
  expect(rules[0]).toMatchObject({
    enabled: false,
    _migratedFromLegacyApp: true,
    trigger: { type: 'join' },
    actions: [
      {
        type: 'vip_join_banner',
        vipJoinHoldSeconds: 5,
        vipJoinMotion: 'left',
        joinCooldownSeconds: 20,
        captionFrameUrl: '/a.webm',
      },
      { type: 'glow' },
    ],
  });
});
