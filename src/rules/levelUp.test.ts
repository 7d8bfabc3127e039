/*
 * Runs the merge of the level-up widget's quick settings on small rule lists and checks what comes
 * back. The first test starts without a rule of the widget, so both defaults are made whole. The
 * second feeds a generated rule back in after edits by hand.
 */
import { expect, test } from 'vitest';
import { mergeNativeLevelUpRules } from './levelUp.ts';
import type { EventRule } from './rule.ts';

const other: EventRule = { id: 'tg-1', sourceWidget: 'time-game' };

test('an account without level-up rules gets both, at the end', () => {
  const rules = mergeNativeLevelUpRules(
    [other],
    {
      gifterEnabled: false,
      gifterMediaUrl: '/r2/a.WEBM?v=2',
      gifterChromaKeyMode: 'alpha',
      levelUpCooldownSeconds: '-5',
      captionFrameSize: 640,
    },
    { x: 40 },
  );
  expect(rules.map(({ id }) => id)).toEqual(['tg-1', 'vlu-gifter-default', 'vlu-team-default']);
  // The cooldown of -5 is raised to 0, the media address counts as a video despite its capitals
  // and query, and size takes the 640 of the settings because the stage gives no width.
  expect(rules[1]).toMatchObject({
    enabled: true,
    cooldownSec: 0,
    trigger: { type: 'gifter_level_up', minLevel: 1, maxLevel: 999, levelSourceMode: 'both' },
    actions: [{ mediaKind: 'video', chromaKey: false, x: 40, y: 50, size: 640, holdSeconds: 5 }],
  });
  expect(rules[2]).toMatchObject({ cooldownSec: 0, actions: [{ levelType: 'team', url: '' }] });
});

test('only the settings that changed are written, and nothing is brought back', () => {
  const [generated] = mergeNativeLevelUpRules([], {});
  const edited: EventRule = {
    ...generated,
    enabled: false,
    cooldownSec: 60,
    trigger: { ...generated?.trigger, minLevel: 20 },
    conditions: [{ minGiftValue: 5 }],
    actions: [{ type: 'tts' }, { ...generated?.actions?.[0], captionFontSize: 50 }],
  };
  // Same id and owner but another trigger type, so the merge must pass it through untouched.
  const turned: EventRule = { ...edited, trigger: { type: 'team_level_up' } };

  // Equal in both configs, so the edited 50 and 60 survive.
  const written = { captionFontSize: 40, levelUpCooldownSeconds: 9 };
  const config = { ...written, gifterPreset: '07', gifterSourceMode: 'tiktok_only' };
  const rules = [edited, turned, other];
  const [refreshed, ...rest] = mergeNativeLevelUpRules(rules, config, { x: 30 }, written);
  expect(rest).toEqual([turned, other]);
  expect(refreshed).toEqual({
    ...edited,
    trigger: { ...edited.trigger, levelSourceMode: 'tiktok_only' },
    actions: [{ type: 'tts' }, { ...edited.actions?.[1], levelUpPreset: '07', x: 30 }],
  });
});
