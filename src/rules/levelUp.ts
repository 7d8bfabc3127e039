import type { Fields } from '../lib/read.ts';
import { type LayerSettings, readSettings } from '../widgets/layerSettings.ts';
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

  // A setting that was emptied is none: the banner needs every one.
  const made = Object.entries(config).filter(([, value]) => value !== '');
  const settings = readSettings(OWNER, Object.fromEntries(made));
  const generated = KINDS.map((kind) => levelUpRule(kind, settings, widget));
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
  settings: LayerSettings<typeof OWNER>,
  widget: LevelUpStage,
) {
  const url = settings[`${levelType}MediaUrl`];
  const chromaKeyMode = settings[`${levelType}ChromaKeyMode`];
  return {
    id: `vlu-${levelType}-default`,
    name,
    enabled: true,
    sourceWidget: OWNER,
    cooldownSec: Math.max(0, settings.levelUpCooldownSeconds),
    trigger: {
      type: eventType,
      minLevel: 1,
      maxLevel: 999,
      levelSourceMode: settings[`${levelType}SourceMode`],
    },
    conditions: [],
    actions: [
      {
        type: 'overlay_video',
        sourceWidget: OWNER,
        levelType,
        levelUpPreset: settings[`${levelType}Preset`],
        url,
        mediaUrl: url,
        mediaKind: /\.(webm|mp4|mov)(\?|$)/i.test(url) ? 'video' : 'image',
        chromaKey: chromaKeyMode === 'green' || chromaKeyMode === 'black',
        chromaKeyMode,
        x: widget.x ?? 50,
        y: widget.y ?? 50,
        size: widget.width ?? settings.captionFrameSize,
        holdSeconds: settings.vipJoinHoldSeconds,
        motionPreset: settings.vipJoinMotion,
        captionFont: settings.captionFont,
        captionFontSize: settings.captionFontSize,
        captionFontWeight: settings.captionFontWeight,
        captionNameColor: settings.captionNameColor,
      },
    ],
  } as const satisfies EventRule;
}
