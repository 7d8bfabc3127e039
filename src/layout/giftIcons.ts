/** The gift icons of the time game: read from its rules, and written back into them. */

import { clampOr, roundTo } from '../lib/numbers.ts';
import { type Fields, numberOf, own, textOf } from '../lib/read.ts';
import { type EventRule, entriesOf, firstListed, keyedRules, ownerOf } from '../rules/rule.ts';
import { clockActionOf, isTimeGameAction } from '../rules/timeGame.ts';
import type { LayerSettings } from '../widgets/layerSettings.ts';
import type { GiftIconItem, SubItemPatch } from './layout.ts';
import { diffAgainstBase } from './merge.ts';

/** What an edit on the stage can change, under the names that the rules use. */
interface IconFields {
  readonly iconX: number;
  readonly iconY: number;
  readonly iconSize: number;
  readonly labelText: string;
}

const ICON_KEYS = ['iconX', 'iconY', 'iconSize', 'labelText'] as const;
const [SMALLEST, LARGEST] = [16, 96];

type ClockSettings = Pick<LayerSettings<'time-game'>, 'legendBubbleEnabled' | 'legendIconSize'>;

/** Where the service has the picture of a gift. */
export function giftPictureUrl(giftId: string): string {
  return /^[\w-]+$/.test(giftId) ? `/shared/tiktok/gift-icons/${giftId}.png` : '';
}

/** The icons of a whole rule list, in its order. */
export function giftIcons(
  rules: readonly EventRule[],
  clock: ClockSettings,
): readonly GiftIconItem[] {
  return keyedRules(rules).flatMap(([key, rule]) =>
    isTimeGameRule(rule) && rule.enabled !== false
      ? [giftIcon(rule, key, shownIcon(rule, clock), clock.legendBubbleEnabled)]
      : [],
  );
}

function giftIcon(
  rule: EventRule,
  ruleId: string,
  { iconX, iconY, iconSize, labelText }: IconFields,
  isBubble: boolean,
): GiftIconItem {
  const giftId = (textOf(rule.giftId) || firstListed(rule, 'giftIdIn')).trim();
  const giftName = (
    textOf(rule.giftName) ||
    firstListed(rule, 'giftNameIn') ||
    (giftId && textOf(clockActionOf(rule).giftDisplayName))
  ).trim();
  return {
    id: `tg-icon-${ruleId}`,
    ruleId,
    parentId: 'time-game',
    subType: 'tg-icon',
    icon: '🫧',
    name: `${giftName || 'Quà bất kỳ'} (${labelText})`,
    giftName,
    giftId,
    labelText,
    iconUrl: giftPictureUrl(giftId),
    iconSize,
    x: iconX,
    y: iconY,
    ...iconBox(iconSize, isBubble),
    enabled: true,
  };
}

/** How large an icon is on the stage, with its label and, around it, its bubble. */
export function iconBox(
  iconSize: number,
  isBubble: boolean,
): Pick<GiftIconItem, 'width' | 'height'> {
  const side = iconSide(iconSize, isBubble);
  return { width: Math.max(28, side), height: Math.max(28, side + 18) };
}

/** The icon's own room: the bubble is larger than what is in it. */
export const iconSide = (iconSize: number, isBubble: boolean) =>
  isBubble ? Math.round((iconSize * 56) / 34) : iconSize;

/** The icon that fills a box of this width. */
export function iconSizeIn(width: number, isBubble: boolean): number {
  const size = isBubble ? (width * 34) / 56 : width;
  return clampOr(Math.round(size), SMALLEST, LARGEST, SMALLEST);
}

/**
 * The rule with what the posted icon changes. What merely came along is not written: the icon as it stood under the
 * game's settings, or under those that are posted beside it.
 */
export function applyTgIconSubItemToRule(
  rule: EventRule,
  entry: SubItemPatch,
  clock: ClockSettings,
  newClock = clock,
): EventRule {
  const shown = shownIcon(rule, clock);
  const posted: IconFields = {
    iconX: roundTo(clampOr(entry.x, 0, 100, shown.iconX), 1),
    iconY: roundTo(clampOr(entry.y, 0, 100, shown.iconY), 1),
    iconSize: Math.round(clampOr(entry.iconSize, SMALLEST, LARGEST, shown.iconSize)),
    labelText: entry.labelText ?? shown.labelText,
  };
  const edits = diffAgainstBase(posted, shown);
  return withIconFields(rule, diffAgainstBase(edits, shownIcon(rule, newClock)));
}

/** The service's rules with the icons that the desk has edited since the base. */
export function keepUnsavedTimeGameIcons(
  remoteRules: readonly EventRule[],
  localRules: readonly EventRule[],
  baseRules: readonly EventRule[],
  clock: ClockSettings,
): readonly EventRule[] {
  const [local, base] = [new Map(keyedRules(localRules)), new Map(keyedRules(baseRules))];
  return keyedRules(remoteRules).map(([key, rule]) => {
    const [edited, known] = [local.get(key), base.get(key)];
    if (!isTimeGameRule(rule) || !edited || !known || edited === known) return rule;

    // An icon without a stored place stands at its default one: putting it there is no edit.
    const otherwise = defaultIcon(edited, clock);
    const [now, before] = [edited, known].map((one) => ({ ...otherwise, ...storedIcon(one) }));
    return withIconFields(rule, diffAgainstBase(now, before));
  });
}

/** Rules without an owner are the time game's too: the service's oldest ones name none. */
function isTimeGameRule(rule: EventRule): boolean {
  return ['', 'time-game'].includes(ownerOf(rule));
}

/** The icon fields that the rule holds. */
function storedIcon(rule: EventRule): Fields {
  const holder = clockActionOf(rule);
  const held = ICON_KEYS.filter((key) => (own(holder, key) ?? null) !== null);
  return Object.fromEntries(held.map((key) => [key, holder[key]]));
}

function defaultIcon(rule: EventRule, clock: ClockSettings): IconFields {
  return {
    iconX: 50,
    iconY: 35,
    iconSize: clampOr(clock.legendIconSize || 34, SMALLEST, LARGEST, SMALLEST),
    labelText: timeLabel(clockActionOf(rule)),
  };
}

function shownIcon(rule: EventRule, clock: ClockSettings): IconFields {
  const otherwise = defaultIcon(rule, clock);
  const { iconX, iconY, iconSize, labelText } = storedIcon(rule);
  const size = numberOf(iconSize) > 0 ? iconSize : otherwise.iconSize;
  return {
    iconX: roundTo(clampOr(iconX, 0, 100, otherwise.iconX), 1),
    iconY: roundTo(clampOr(iconY, 0, 100, otherwise.iconY), 1),
    iconSize: Math.round(clampOr(size, SMALLEST, LARGEST, otherwise.iconSize)),
    labelText: textOf(labelText) || otherwise.labelText,
  };
}

/** Writes the fields where the rule keeps them: into each of its time-game actions, else into itself. */
export function withIconFields(rule: EventRule, fields: Fields): EventRule {
  if (Object.keys(fields).length === 0) return rule;
  if (!entriesOf(rule.actions).some(isTimeGameAction)) return { ...rule, ...fields };

  const actions = entriesOf(rule.actions).map((action) =>
    isTimeGameAction(action) ? { ...action, ...fields } : action,
  );
  return { ...rule, actions };
}

/** What the icon says when nobody gave it a label. */
function timeLabel(action: Fields): string {
  const { type, actionType, seconds, deltaSeconds, secondsPerDiamond, deltaSecondsPerDiamond } =
    action;
  if (type === 'time_game_end' || actionType === 'time_game_end') return 'Kết thúc';

  const perDiamond = numberOf(secondsPerDiamond ?? deltaSecondsPerDiamond);
  return perDiamond > 0
    ? `${fmtDeltaLabel(perDiamond)}/xu`
    : fmtDeltaLabel(seconds ?? deltaSeconds ?? 0);
}

/** "+2 giờ", "-5 phút" or "+90 giây": the largest unit that fits without a rest. */
function fmtDeltaLabel(seconds: unknown): string {
  const number = numberOf(seconds) || 0;
  const sign = number >= 0 ? '+' : '-';
  const amount = Math.round(Math.abs(number));
  if (amount > 0 && amount % 3600 === 0) return `${sign}${amount / 3600} giờ`;
  if (amount > 0 && amount % 60 === 0) return `${sign}${amount / 60} phút`;
  return `${sign}${amount} giây`;
}
