import { type Fields, numberOf, textOf } from '../lib/read.ts';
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
    matchLevelSource(trigger, event) &&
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

/** A key that is missing, empty or 0 asks for nothing. */
export function matchCondition(
  condition: EventRuleCondition | undefined,
  event: RuleEvent,
  { userRank }: EventRuleContext,
): boolean {
  if (!condition) return true;

  const { user = {}, payload = {}, type } = event;
  const { topRank } = condition;
  const level = levelOf(event);
  const teamLevel = type === 'team_level_up' ? level : user.teamMemberLevel;
  const gifterLevel = type === 'gifter_level_up' ? level : user.gifterLevel;

  return (
    textOf(payload.text).includes(textOf(condition.textIncludes)) &&
    reaches(payload.likeCount, condition.minCount) &&
    reaches(payload.giftValue, condition.minGiftValue) &&
    reaches(payload.giftCount, condition.minGiftCount) &&
    reaches(payload.totalLikeCount, condition.minTotalLikeCount) &&
    matchLevelSource(condition, event) &&
    matchLevelRange(condition, 'minTeamMemberLevel', 'maxTeamMemberLevel', teamLevel) &&
    matchLevelRange(condition, 'minGifterLevel', 'maxGifterLevel', gifterLevel) &&
    matchLevelRange(condition, 'minLevel', 'maxLevel', level) &&
    (condition.requireGuardian !== true || user.isGuardian === true) &&
    isViewerWanted(condition, user) &&
    isGiftWanted(condition, payload) &&
    (!topRank || (!!userRank && userRank <= topRank))
  );
}

/** Both bounds count, and a level that TikTok didn't send is in no range. */
export function matchLevelRange(
  record: Fields,
  minKey: string,
  maxKey: string,
  level: unknown,
): boolean {
  const min = record[minKey] ?? '';
  const max = record[maxKey] ?? '';
  if (min === '' && max === '') return true;

  const value = levelNumber(level);
  return (min === '' || value >= levelNumber(min)) && (max === '' || value <= levelNumber(max));
}

/** Text without the blanks around it, in lower case: how names of viewers and gifts compare. */
export function plain(value: unknown): string {
  return textOf(value).trim().toLowerCase();
}

/** What is no whole number from 1 compares with nothing. */
function levelNumber(value: unknown): number {
  const level = numberOf(value);
  return Number.isSafeInteger(level) && level >= 1 ? level : Number.NaN;
}

/** The level that the event is about, else the viewer's. */
function levelOf({ type, user, payload }: RuleEvent): number | undefined {
  return payload?.level ?? (type === 'team_level_up' ? user?.teamMemberLevel : user?.gifterLevel);
}

function matchLevelSource(asked: EventRuleTrigger | EventRuleCondition, event: RuleEvent): boolean {
  return asked.levelSourceMode !== 'tiktok_only' || event.payload?.levelSource !== 'observed';
}

/** A bound that is no number is none. */
function reaches(value: number | undefined, bound: unknown): boolean {
  return !bound || !((value ?? 0) < numberOf(bound));
}

function isViewerWanted({ usernameIn, uniqueIdIn }: EventRuleCondition, user: Partial<LiveUser>) {
  const names = entriesOf(usernameIn);
  const handles = entriesOf(uniqueIdIn);
  if (names.length === 0 && handles.length === 0) return true;

  const handle = plainHandle(user.uniqueId);
  const known = [plain(user.name), plain(user.id), handle];
  const isAmong = (own: readonly string[]) => (entry: string) => {
    const wanted = plainHandle(entry);
    return wanted !== '' && own.includes(wanted);
  };
  return (
    (names.length === 0 || names.some(isAmong(known))) &&
    (handles.length === 0 || handles.some(isAmong([handle])))
  );
}

function isGiftWanted({ giftNameIn, giftIdIn }: EventRuleCondition, payload: Partial<LivePayload>) {
  const names = entriesOf(giftNameIn);
  const ids = entriesOf(giftIdIn);
  return (
    (names.length === 0 || names.some((name) => plain(name) === plain(payload.giftName))) &&
    (ids.length === 0 || ids.some((id) => textOf(id).trim() === textOf(payload.giftId).trim()))
  );
}

/** A handle may be written with its "@". */
function plainHandle(value: unknown): string {
  return plain(value).replace(/^@/, '');
}
