import { type Fields, listOf, numberOf, textOf } from '../lib/read.ts';
import type { LiveEventType, LivePayload, LiveUser } from '../live/event.ts';
import { type EventRuleCondition, type EventRuleTrigger, entriesOf } from './rule.ts';

/** What rules look at: every live event, and a test event too. */
export interface RuleEvent {
  readonly type: LiveEventType;
  /** Each overlay picks the same effect for the same id. */
  readonly id?: string;
  readonly eventId?: string;
  readonly user?: Partial<LiveUser>;
  readonly payload?: Partial<LivePayload> & {
    /** "observed" when the level was inferred, not reported by TikTok. */
    readonly levelSource?: string;
    readonly previousLevel?: number;
  };
}

export interface EventRuleContext {
  /** The viewer's place on the board of top gifters; 1 is the first. */
  readonly userRank?: number;
}

export function matchTrigger(trigger: EventRuleTrigger | undefined, event: RuleEvent): boolean {
  return (
    !!trigger?.type &&
    trigger.type === event.type &&
    isLevelSource(trigger.levelSourceMode, event) &&
    matchLevelRange(trigger, 'minLevel', 'maxLevel', levelOf(event))
  );
}

/** Every condition must hold; no condition at all holds too. */
export function matchesEventConditions(
  conditions: readonly EventRuleCondition[] | undefined,
  event: RuleEvent,
  context: EventRuleContext,
): boolean {
  return entriesOf(conditions).every((condition) => matchCondition(condition, event, context));
}

export function matchCondition(
  condition: EventRuleCondition | undefined,
  event: RuleEvent,
  context: EventRuleContext,
): boolean {
  for (const key in condition) {
    const wanted = condition[key] ?? '';
    const holds = wanted === '' ? undefined : CONDITION_TESTS.get(key);
    if (holds && !holds(wanted, event, context)) return false;
  }
  return true;
}

type ConditionTest = (wanted: unknown, event: RuleEvent, context: EventRuleContext) => boolean;

const CONDITION_TESTS: ReadonlyMap<string, ConditionTest> = new Map<string, ConditionTest>([
  ['textIncludes', (text, { payload }) => textOf(payload?.text).includes(textOf(text))],
  ['minCount', (min, { payload }) => reaches(payload?.likeCount, min)],
  ['minGiftValue', (min, { payload }) => reaches(payload?.giftValue, min)],
  ['minGiftCount', (min, { payload }) => reaches(payload?.giftCount, min)],
  ['minTotalLikeCount', (min, { payload }) => reaches(payload?.totalLikeCount, min)],
  ['levelSourceMode', isLevelSource],
  ['minLevel', (min, event) => isFrom(min, levelOf(event))],
  ['maxLevel', (max, event) => isUpTo(max, levelOf(event))],
  ['minTeamMemberLevel', (min, event) => isFrom(min, teamLevelOf(event))],
  ['maxTeamMemberLevel', (max, event) => isUpTo(max, teamLevelOf(event))],
  ['minGifterLevel', (min, event) => isFrom(min, gifterLevelOf(event))],
  ['maxGifterLevel', (max, event) => isUpTo(max, gifterLevelOf(event))],
  ['requireGuardian', (wanted, { user }) => wanted !== true || user?.isGuardian === true],
  ['usernameIn', (list, { user }) => isListed(list, plainHandle, namesOf(user))],
  ['uniqueIdIn', (list, { user }) => isListed(list, plainHandle, handlesOf(user))],
  ['giftNameIn', (list, { payload }) => isListed(list, plain, [plain(payload?.giftName)])],
  ['giftIdIn', (list, { payload }) => isListed(list, trimmed, [trimmed(payload?.giftId)])],
  ['topRank', (rank, _, { userRank }) => !rank || (!!userRank && userRank <= numberOf(rank))],
]);

/** Both bounds count, and a level that TikTok didn't send is in no range. */
export function matchLevelRange(
  record: Fields,
  minKey: string,
  maxKey: string,
  level: unknown,
): boolean {
  const min = record[minKey] ?? '';
  const max = record[maxKey] ?? '';
  return (min === '' || isFrom(min, level)) && (max === '' || isUpTo(max, level));
}

/** Text without the blanks around it, in lower case: how the names of viewers and gifts compare. */
export function plain(value: unknown): string {
  return trimmed(value).toLowerCase();
}

function trimmed(value: unknown): string {
  return textOf(value).trim();
}

/** A handle may be written with its "@". */
function plainHandle(value: unknown): string {
  return plain(value).replace(/^@/, '');
}

/** An empty text is nobody's name. */
function handlesOf(user: RuleEvent['user']): readonly string[] {
  return [plainHandle(user?.uniqueId)].filter(Boolean);
}

function namesOf(user: RuleEvent['user']): readonly string[] {
  return [plain(user?.name), plain(user?.id), ...handlesOf(user)].filter(Boolean);
}

/** An empty list asks for nothing. */
function isListed(list: unknown, read: (entry: unknown) => string, names: readonly string[]) {
  const entries = listOf(list);
  return entries.length === 0 || entries.some((entry) => names.includes(read(entry)));
}

/** The level that the event is about, else the viewer's. */
function levelOf({ type, user, payload }: RuleEvent): number | undefined {
  return payload?.level ?? (type === 'team_level_up' ? user?.teamMemberLevel : user?.gifterLevel);
}

function teamLevelOf(event: RuleEvent): number | undefined {
  return event.type === 'team_level_up' ? levelOf(event) : event.user?.teamMemberLevel;
}

function gifterLevelOf(event: RuleEvent): number | undefined {
  return event.type === 'gifter_level_up' ? levelOf(event) : event.user?.gifterLevel;
}

function isFrom(min: unknown, level: unknown): boolean {
  return levelNumber(level) >= levelNumber(min);
}

function isUpTo(max: unknown, level: unknown): boolean {
  return levelNumber(level) <= levelNumber(max);
}

/** What is no whole number from 1 is neither above nor below anything. */
function levelNumber(value: unknown): number {
  const level = numberOf(value);
  return Number.isSafeInteger(level) && level >= 1 ? level : Number.NaN;
}

function isLevelSource(mode: unknown, { payload }: RuleEvent): boolean {
  return mode !== 'tiktok_only' || payload?.levelSource !== 'observed';
}

/** A bound that is no number is none. */
function reaches(value: number | undefined, min: unknown): boolean {
  return !((value ?? 0) < numberOf(min));
}
