/*
 * Turns the level-up widget's quick settings into one rule for each kind of level and merges them
 * into the account's list. Each rule is built twice, from the present settings and from those last
 * written, and the difference goes into the stored rule. A list without a rule of the widget gets
 * both rules appended instead. The given list and its rules are not altered; changed rules are new
 * objects.
 */
import type { Fields } from '../lib/read.ts';
import { Refusal } from '../lib/refusal.ts';
import { type LayerSettings, readSettings } from '../widgets/layerSettings.ts';
import type { StudioWidget } from '../widgets/widget.ts';
import { type EventRule, type EventRuleAction, entriesOf } from './rule.ts';
import { changesBetween } from './ruleChanges.ts';

const OWNER = 'vip-level-up';

interface LevelKind {
  readonly levelType: 'gifter' | 'team';
  readonly name: string;
  readonly eventType: 'gifter_level_up' | 'team_level_up';
}

/**
 * Both generated lists are mapped from this one, so an index means the same kind in each. Appended
 * rules take this order too.
 */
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
 * The account's rules with what has changed in the level-up widget's quick settings since they were last written.
 * The settings own two rules and only what they can set there: everything else stays as the rule editors left it.
 * The banner always takes its place on the stage.
 */
export function mergeNativeLevelUpRules(
  rules: readonly EventRule[],
  config: Fields = {},
  widget: LevelUpStage = {},
  writtenConfig: Fields = {},
): readonly EventRule[] {
  // Going on as if the list were empty would return the two defaults alone, in place of the
  // account's rules.
  if (!Array.isArray(rules)) throw new Refusal(502, 'Không tải được danh sách luật hiện tại');

  const made = KINDS.map((kind) => levelUpRule(kind, madeSettings(config), widget));
  // Whoever deleted one of the two on purpose still has another: it must not come back.
  if (!rules.some((rule) => rule?.sourceWidget === OWNER)) return [...rules, ...made];

  // Built with the present stage as well, so a move on the stage never shows as a difference here;
  // refreshed() sets the place itself.
  const written = KINDS.map((kind) => levelUpRule(kind, madeSettings(writtenConfig), widget));
  return rules.map((rule) => {
    // Id, owner and trigger type must all fit. Otherwise the index is -1, both lookups give
    // undefined and the rule is returned as it is.
    const index = made.findIndex(
      ({ id, trigger }) =>
        rule?.id === id && rule.sourceWidget === OWNER && rule.trigger?.type === trigger.type,
    );
    const [before, next] = [written[index], made[index]];
    return before && next ? refreshed(rule, before, next) : rule;
  });
}

/** A setting that was emptied is none: the banner needs every one. */
function madeSettings(config: Fields): LayerSettings<typeof OWNER> {
  // Only the empty text is dropped; 0, false and null still reach readSettings.
  const filled = Object.entries(config).filter(([, value]) => value !== '');
  return readSettings(OWNER, Object.fromEntries(filled));
}

type GeneratedRule = ReturnType<typeof levelUpRule>;

/**
 * The stored rule is the base. With a cooldown of 9 written and 9 now, a stored 60 stays; with 12
 * now, it becomes 12. Name, enabled and conditions are not compared at all.
 */
function refreshed(rule: EventRule, before: GeneratedRule, next: GeneratedRule): EventRule {
  const [[oldAction], [action]] = [before.actions, next.actions];
  const { x, y, size } = action;
  // These three stand last and uncompared: a stored x of 10 becomes 30 when the stage says 30,
  // even if no setting changed.
  const changes = { ...changesBetween(oldAction, action), x, y, size };
  // Other actions of the rule, such as a spoken text, keep their place and content.
  const isOurs = (one: EventRuleAction) => one?.type === action.type && one.sourceWidget === OWNER;
  return {
    ...rule,
    ...(before.cooldownSec !== next.cooldownSec && { cooldownSec: next.cooldownSec }),
    trigger: { ...rule.trigger, ...changesBetween(before.trigger, next.trigger) },
    actions: entriesOf(rule.actions).map((one) => (isOurs(one) ? { ...one, ...changes } : one)),
  };
}

/**
 * Picks the settings of its kind by prefix, such as gifterPreset or teamPreset. The level range is
 * fixed, so it never counts as changed and an edited minLevel stays.
 */
function levelUpRule(
  { levelType, name, eventType }: LevelKind,
  settings: LayerSettings<typeof OWNER>,
  widget: LevelUpStage,
) {
  // A webm, mp4 or mov ending, also before a query, makes the action a video. Everything else is
  // an image, an empty address included.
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
