import { valueEqual } from '../layout/merge.ts';
import { Refusal } from '../lib/refusal.ts';
import { type EventRule, type KeyedRule, keyedRules } from './rule.ts';
import { inNewOrder } from './ruleOrder.ts';

/**
 * The service's rules with the edits that were made on the base, the list as it was when the editing began.
 * Fails with a sentence for the user when the web has changed the same rule in another way: then nothing may be
 * written. What the service holds already is no conflict, so a save whose answer was lost can be repeated.
 */
export function mergeEditedEventRules(
  remoteRules: readonly EventRule[],
  baseRules: readonly EventRule[],
  nextRules: readonly EventRule[],
): readonly EventRule[] {
  if (![remoteRules, baseRules, nextRules].every(Array.isArray)) {
    throw new Refusal(502, 'Không đọc được danh sách luật hiện tại.');
  }
  const lists = [baseRules, remoteRules, nextRules].map((rules) => keyedAs(baseRules, rules));
  const [baseList = [], remoteList = [], nextList = []] = lists;
  const [base, remote, next] = [new Map(baseList), new Map(remoteList), new Map(nextList)];

  const isEdited = (key: string) =>
    !isStudioRule(base.get(key) ?? next.get(key)) && !valueEqual(next.get(key), base.get(key));
  const edited = new Set([...base.keys(), ...next.keys()].filter(isEdited));
  for (const key of edited) {
    const theirs = remote.get(key);
    if (valueEqual(theirs, base.get(key)) || valueEqual(theirs, next.get(key))) continue;
    throw new Refusal(
      409,
      base.has(key)
        ? 'Luật đã thay đổi trên Web; tải lại trước khi lưu để không ghi đè.'
        : 'ID luật đã tồn tại; tải lại danh sách trước khi lưu.',
    );
  }

  const added = nextList.filter(([key]) => edited.has(key) && !remote.has(key));
  const merged = [...remoteList, ...added].flatMap(([key, rule]): readonly KeyedRule[] => {
    const successor = edited.has(key) ? next.get(key) : rule;
    return successor ? [[key, successor]] : [];
  });
  return inNewOrder(merged, baseList, nextList).map(([, rule]) => rule);
}

/** The effect studio's rules follow its assignments: nobody else writes them. */
function isStudioRule(rule: EventRule | undefined): boolean {
  return Boolean(rule?.effectStudioModule);
}

/** Under the keys of the base, also when other rules without an id have come or gone before them. */
function keyedAs(
  baseRules: readonly EventRule[],
  rules: readonly EventRule[],
): readonly KeyedRule[] {
  const free = new Map(keyedRules(baseRules).filter(([, rule]) => !rule.id));
  const takeKey = (isRight: (known: EventRule) => boolean) => {
    const key = [...free].find(([, known]) => isRight(known))?.[0];
    if (key) free.delete(key);
    return key;
  };

  const nameless = rules.filter((rule) => !rule.id);
  const unchanged = new Map(
    nameless.map((rule) => [rule, takeKey((known) => valueEqual(known, rule))]),
  );
  const keyOf = (rule: EventRule) => unchanged.get(rule) ?? takeKey(() => true);
  return keyedRules(rules).map(([key, rule]) => [
    rule.id ? key : (keyOf(rule) ?? `new-${key}`),
    rule,
  ]);
}
