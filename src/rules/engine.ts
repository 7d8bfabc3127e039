import { performAction } from './actions.ts';
import {
  type EventRuleContext,
  matchesEventConditions,
  matchTrigger,
  type RuleEvent,
} from './matching.ts';
import { isCoveredBy } from './overlap.ts';
import { type EventRule, type EventRuleAction, entriesOf } from './rule.ts';

/**
 * What the overlays do for one live event, in order. Reads no clock and keeps no cooldowns: whoever
 * performs the actions does.
 */
export function evaluateEventRules(
  event: RuleEvent,
  rules: readonly EventRule[],
  context: EventRuleContext = {},
): readonly EventRuleAction[] {
  const acting: EventRule[] = [];
  const actions: EventRuleAction[] = [];

  entriesOf(rules).forEach((rule, position) => {
    if (!rule || rule.enabled === false || !matchTrigger(rule.trigger, event)) return;
    if (!matchesEventConditions(rule.conditions, event, context)) return;
    if (acting.some((earlier) => isCoveredBy(rule, earlier))) return;

    acting.push(rule);
    entriesOf(rule.actions).forEach((action, index) => {
      if (action?.type) actions.push(...performAction(action, { event, rule, position, index }));
    });
  });
  return actions;
}
