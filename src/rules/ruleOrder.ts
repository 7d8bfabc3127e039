import { valueEqual } from '../layout/merge.ts';
import { type KeyedRule, ownerOf } from './rule.ts';

/**
 * Of a widget's rules that match an event, the first one plays. Where the next list has them in another order than
 * the base, they take it, in the places that the widget's rules have among the others.
 */
export function inNewOrder(
  rules: readonly KeyedRule[],
  base: readonly KeyedRule[],
  next: readonly KeyedRule[],
): readonly KeyedRule[] {
  const owners = new Set(next.map(([, rule]) => ownerOf(rule)));
  return [...owners].reduce((list, owner) => {
    const order = keysOf(next, owner);
    const known = keysOf(base, owner).filter((key) => order.includes(key));
    const unmoved = [...known, ...order.filter((key) => !known.includes(key))];
    return valueEqual(order, unmoved) ? list : moved(list, owner, order);
  }, rules);
}

function keysOf(rules: readonly KeyedRule[], owner: string): readonly string[] {
  return rules.filter(([, rule]) => ownerOf(rule) === owner).map(([key]) => key);
}

/** A rule that the order does not know stays behind the one that it stood behind. */
function moved(rules: readonly KeyedRule[], owner: string, order: readonly string[]) {
  const own = new Map(rules.filter(([, rule]) => ownerOf(rule) === owner));
  const keys = order.filter((key) => own.has(key));
  let before = '';
  for (const key of own.keys()) {
    if (!order.includes(key)) keys.splice(keys.indexOf(before) + 1, 0, key);
    before = key;
  }

  const line = keys.values();
  return rules.map((entry): KeyedRule => {
    const key = ownerOf(entry[1]) === owner ? line.next().value : undefined;
    const rule = key === undefined ? undefined : own.get(key);
    return key !== undefined && rule ? [key, rule] : entry;
  });
}
