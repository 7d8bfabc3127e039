import { finiteOr } from '../lib/numbers.ts';
import { type Fields, textOf } from '../lib/read.ts';
import type { StudioWidget } from '../widgets/widget.ts';
import { type EventRule, type EventRuleAction, entriesOf } from './rule.ts';

const OWNER = 'vip-level-up';

interface LevelKind {
  readonly levelType: 'gifter' | 'team';
  readonly name: string;
  readonly eventType: 'gifter_level_up' | 'team_level_up';
}

const KINDS: readonly LevelKind[] = [
  {
    levelType: 'gifter',
    name: 'Chúc mừng Lên LV (Cấp Tài Khoản)',
    eventType: 'gifter_level_up',
  },
  {
    levelType: 'team',
    name: 'Chúc mừng Cấp Đội Lên Cấp (Fan Club)',
    eventType: 'team_level_up',
  },
];

type LevelUpStage = Partial<Pick<StudioWidget, 'x' | 'y' | 'width'>>;

/**
 * The account's rules with the level-up widget's quick settings in them. The settings own two rules
 * and only what they can set there: everything else stays as the rule editors left it.
 */
export function mergeNativeLevelUpRules(
  rules: readonly EventRule[],
  config: Fields = {},
  widget: LevelUpStage = {},
): readonly EventRule[] {
  if (!Array.isArray(rules)) throw new Error('Không tải được danh sách luật hiện tại');

  const generated = KINDS.map((kind) => levelUpRule(kind, config, widget));
  // Whoever deleted one of the two on purpose still has another: it must not come back.
  if (!rules.some((rule) => rule?.sourceWidget === OWNER)) return [...rules, ...generated];

  return rules.map((rule) => {
    const fresh = generated.find(
      ({ id, trigger }) =>
        rule?.id === id && rule.sourceWidget === OWNER && rule.trigger?.type === trigger.type,
    );
    return fresh ? refreshed(rule, fresh) : rule;
  });
}

type GeneratedRule = ReturnType<typeof levelUpRule>;

function refreshed(rule: EventRule, fresh: GeneratedRule): EventRule {
  const [action] = fresh.actions;
  const isOurs = (one: EventRuleAction) => one?.type === action.type && one.sourceWidget === OWNER;
  return {
    ...rule,
    cooldownSec: fresh.cooldownSec,
    trigger: { ...rule.trigger, levelSourceMode: fresh.trigger.levelSourceMode },
    actions: entriesOf(rule.actions).map((one) => (isOurs(one) ? { ...one, ...action } : one)),
  };
}

function levelUpRule(
  { levelType, name, eventType }: LevelKind,
  config: Fields,
  widget: LevelUpStage,
) {
  const own = (setting: string) => config[levelType + setting];
  const number = (value: unknown, otherwise: number) =>
    value === '' || value === null ? otherwise : finiteOr(value, otherwise);
  const text = (value: unknown, otherwise: string) => textOf(value) || otherwise;

  const url = text(own('MediaUrl'), '');
  const chromaKeyMode = text(own('ChromaKeyMode'), 'none');
  return {
    id: `vlu-${levelType}-default`,
    name,
    enabled: true,
    sourceWidget: OWNER,
    cooldownSec: Math.max(0, number(config.levelUpCooldownSeconds, 15)),
    trigger: {
      type: eventType,
      minLevel: 1,
      maxLevel: 999,
      levelSourceMode: own('SourceMode') === 'tiktok_only' ? 'tiktok_only' : 'both',
    },
    conditions: [],
    actions: [
      {
        type: 'overlay_video',
        sourceWidget: OWNER,
        levelType,
        levelUpPreset: text(own('Preset'), '01'),
        url,
        mediaUrl: url,
        mediaKind: /\.(webm|mp4|mov)(\?|$)/i.test(url) ? 'video' : 'image',
        chromaKey: chromaKeyMode === 'green' || chromaKeyMode === 'black',
        chromaKeyMode,
        x: number(widget.x, 50),
        y: number(widget.y, 50),
        size: number(widget.width, number(config.captionFrameSize, 920)),
        holdSeconds: number(config.vipJoinHoldSeconds, 5),
        motionPreset: text(config.vipJoinMotion, 'zoom'),
        captionFont: text(config.captionFont, "'Montserrat', sans-serif"),
        captionFontSize: number(config.captionFontSize, 32),
        captionFontWeight: number(config.captionFontWeight, 800),
        captionNameColor: text(config.captionNameColor, '#ffffff'),
      },
    ],
  } as const satisfies EventRule;
}
