/** The rules of one VIP widget while they are edited, beside the account's list as it was when that began. */
import { valueEqual } from '../../layout/merge.ts';
import type { Fields } from '../../lib/read.ts';
import { type EventRule, type KeyedRule, keyedRules, ownerOf } from '../rule.ts';
import { changesBetween } from '../ruleChanges.ts';
import { inNewOrder } from '../ruleOrder.ts';
import { vgvRowFromRule } from './readRule.ts';
import type { VipRuleRow } from './row.ts';
import { mergeRulesForSource } from './sourceRules.ts';
import { vgvRuleFromRow } from './writeRule.ts';

export type KeyedRow = readonly [key: string, row: VipRuleRow];

export interface EditedRows {
  readonly start: readonly EventRule[];
  readonly rows: readonly KeyedRow[];
}

function rulesOf(source: string, rules: readonly EventRule[]): readonly KeyedRule[] {
  return keyedRules(rules).filter(([, rule]) => ownerOf(rule) === source);
}

export function readRows(source: string, start: readonly EventRule[]): EditedRows {
  const rows = rulesOf(source, start).map(([key, rule]): KeyedRow => [key, vgvRowFromRule(rule)]);
  return { start, rows };
}

/** A rule that nobody edited stays as it is. */
function ruleOf(row: VipRuleRow): EventRule {
  const isEdited = Object.keys(changedFields(row)).length > 0;
  return (!isEdited && row._originalRule) || vgvRuleFromRow(row);
}

const written = new WeakMap<VipRuleRow, EventRule>();

/** Worked out once for each row: a key that is typed changes only one of them. */
function withItsRule([key, row]: KeyedRow): KeyedRule {
  const rule = written.get(row) ?? ruleOf(row);
  written.set(row, rule);
  return [key, rule];
}

/** The account's list with the rows in place of the widget's rules. */
export function writeRows(source: string, { start, rows }: EditedRows): readonly EventRule[] {
  const rules = rows.map((row) => withItsRule(row)[1]);
  return mergeRulesForSource(start, source, rules);
}

export interface UnsavedRows {
  /** Whether a save would change anything: also the order, or a rule that is gone. */
  readonly any: boolean;
  readonly keys: ReadonlySet<string>;
}

export function unsavedRows(source: string, { start, rows }: EditedRows): UnsavedRows {
  const [stored, edited] = [rulesOf(source, start), rows.map(withItsRule)];
  const before = new Map(stored);
  const changed = edited.filter(([key, rule]) => !valueEqual(rule, before.get(key)));
  return { any: !valueEqual(edited, stored), keys: new Set(changed.map(([key]) => key)) };
}

/** What the form has changed since the row was read. */
function changedFields(row: VipRuleRow, before = row._originalRow): Fields {
  const changes = before ? Object.entries(changesBetween({ ...before }, { ...row })) : [];
  return Object.fromEntries(changes.filter(([key]) => !key.startsWith('_')));
}

/**
 * The same edits on another state of the account's list: what was changed here stays, field by field, and everything
 * else is as it is there. After a save, only what differs from the rows as they were sent is still an edit.
 */
export function rowsOnto(
  source: string,
  { start, rows }: EditedRows,
  rules: readonly EventRule[],
  sent: readonly KeyedRow[] = [],
): EditedRows {
  const [before, latest, mine] = [rulesOf(source, start), rulesOf(source, rules), new Map(rows)];
  const [rulesBefore, rulesNow] = [new Map(before), new Map(latest)];
  const [asSent, asStored] = [new Map(sent), new Map(readRows(source, rules).rows)];

  function rowFor(key: string): VipRuleRow | undefined {
    const [row, stored] = [mine.get(key), asStored.get(key)];
    if (!row) {
      // What was deleted here stays away, unless the web has changed it since.
      const isDeleted = asSent.has(key) || valueEqual(rulesBefore.get(key), rulesNow.get(key));
      return isDeleted ? undefined : stored;
    }
    const edits = changedFields(row, asSent.get(key));
    if (stored) return { ...stored, ...edits };
    const isGone = rulesBefore.has(key) && Object.keys(edits).length === 0;
    return isGone ? undefined : row;
  }

  const added = rows.map(withItsRule).filter(([key]) => !rulesNow.has(key));
  const order = inNewOrder([...latest, ...added], before, rows.map(withItsRule));
  const merged = order.flatMap(([key]): readonly KeyedRow[] => {
    const row = rowFor(key);
    return row ? [[key, row]] : [];
  });
  return { start: rules, rows: merged };
}
