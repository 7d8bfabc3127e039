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
  expect(rules[1]).toMatchObject({
    enabled: true,
    cooldownSec: 0,
    trigger: { type: 'gifter_level_up', minLevel: 1, maxLevel: 999, levelSourceMode: 'both' },
    actions: [{ mediaKind: 'video', chromaKey: false, x: 40, y: 50, size: 640, holdSeconds: 5 }],
  });
  expect(rules[2]).toMatchObject({ cooldownSec: 0, actions: [{ levelType: 'team', url: '' }] });
});

test('the settings change only what is theirs, and bring nothing back', () => {
  const [generated] = mergeNativeLevelUpRules([], {});
  const edited: EventRule = {
    ...generated,
    enabled: false,
    trigger: { ...generated?.trigger, minLevel: 20 },
    conditions: [{ minGiftValue: 5 }],
    actions: [{ type: 'tts' }, { ...generated?.actions?.[0], captionEffect: 'glow' }],
  };
  const turned: EventRule = { ...edited, trigger: { type: 'team_level_up' } };

  const config = { gifterPreset: '07', gifterSourceMode: 'tiktok_only', levelUpCooldownSeconds: 9 };
  const [refreshed, ...rest] = mergeNativeLevelUpRules([edited, turned, other], config);
  expect(rest).toEqual([turned, other]);
  expect(refreshed).toEqual({
    ...edited,
    cooldownSec: 9,
    trigger: { ...edited.trigger, levelSourceMode: 'tiktok_only' },
    actions: [{ type: 'tts' }, { ...edited.actions?.[1], levelUpPreset: '07' }],
  });
});
