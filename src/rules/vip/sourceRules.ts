/** The rules of one widget among those of the account. */
import { fieldsOf, listOf, textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { type EventRule, entriesOf, ownerOf } from '../rule.ts';
import type { VipRuleRow } from './row.ts';

const isOf = (source: string) => (rule: EventRule) => ownerOf(rule ?? {}) === source;

/**
 * The whole list with these rules as the widget's own, in one block where its first one stood. Rules of the
 * effect studio that are not among them follow: only the studio's assignments remove those.
 */
export function mergeRulesForSource(
  allRules: readonly EventRule[],
  source: string,
  sourceRules: readonly EventRule[],
): readonly EventRule[] {
  const rules = entriesOf(allRules);
  const written = new Set(sourceRules.map(({ id }) => id));
  const old = rules.filter(isOf(source));
  const studioRules = old.filter((rule) => rule.effectStudioModule && !written.has(rule.id));
  const block = [...sourceRules, ...studioRules];

  const [first] = old;
  if (!first) return [...rules, ...block];
  return rules.flatMap((rule) => {
    if (rule === first) return block;
    return old.includes(rule) ? [] : [rule];
  });
}

/** Asks the service, and fails on any refusal. */
export type ServiceRequest = (
  path: string,
  method?: 'GET' | 'PUT' | 'DELETE',
  body?: object,
) => Promise<unknown>;

/**
 * Switches and removes the studio's rules as the rows say: the service rewrites them by their assignments.
 * Resolves whether there was anything to do; then the list of rules has changed, too.
 */
export async function syncStudioRuleAssignments(
  source: string,
  rows: readonly VipRuleRow[],
  rules: readonly EventRule[],
  request: ServiceRequest,
): Promise<boolean> {
  const studioRows = rows.filter((row) => row._studioRule);
  const shown = new Set(studioRows.map(({ id }) => id));
  const removed = entriesOf(rules)
    .filter(isOf(source))
    .filter(({ id, effectStudioModule }) => effectStudioModule && !shown.has(textOf(id)));
  const switched = studioRows.filter(
    ({ enabled, _studioRule }) => (enabled !== false) !== (_studioRule?.enabled !== false),
  );
  if (removed.length === 0 && switched.length === 0) return false;

  const path = '/api/effect-studio/assignments';
  const answer = fieldsOf(await request(path));
  if (answer.success !== true || !Array.isArray(answer.assignments)) {
    throw new Refusal(502, 'Không tải được gán AI; chưa lưu luật.');
  }
  const assignments = listOf(answer.assignments).map(fieldsOf);
  const pathOf = (ruleId: unknown) => {
    const assignment = assignments.find((one) => textOf(one.ruleId) === textOf(ruleId));
    return assignment && `${path}/${encodeURIComponent(textOf(assignment.id))}`;
  };

  for (const { id } of removed) {
    const assignment = pathOf(id);
    if (assignment) await request(assignment, 'DELETE');
  }
  for (const { id, enabled } of switched) {
    const assignment = pathOf(id);
    if (assignment) await request(assignment, 'PUT', { enabled: enabled !== false });
  }
  return true;
}
