/** 500 rules × 10,000 mixed events, beside a plain loop that only reads the same fields. */
import { evaluateEventRules } from '../src/rules/engine.ts';
import type { RuleEvent } from '../src/rules/matching.ts';
import type { EventRule } from '../src/rules/rule.ts';

const TYPES = ['gift', 'like', 'comment', 'join', 'follow', 'share', 'gifter_level_up'] as const;
const WIDGETS = ['vip-gift-video', 'vip-join-effect', 'vip-level-up', 'time-game', ''];

/**
 * Wraps round the end of the list, so a large index still picks something: 9 in the seven TYPES
 * gives 'comment'.
 */
const pick = <T>(list: readonly T[], index: number): T | undefined => list[index % list.length];

const rules = Array.from({ length: 500 }, (_, index): EventRule => {
  const type = pick(TYPES, index) ?? 'gift';
  // Chosen by index whatever the rule's type, so rule 1 is a 'like' rule that asks for a gift
  // name. With four conditions and seven types, the pairs repeat after 28 rules.
  const conditions = [
    {},
    { giftNameIn: [`Gift ${index % 40}`], minGiftCount: 2 },
    { usernameIn: [`viewer.${index}`, `@Viewer.${index + 1}`] },
    { minGifterLevel: 10, maxGifterLevel: 30 },
  ];
  return {
    id: `rule-${index}`,
    sourceWidget: pick(WIDGETS, index * 3) ?? '',
    trigger: { type },
    conditions: [pick(conditions, index) ?? {}],
    actions: [
      { type: 'time_game_delta', seconds: 30 },
      { type: 'tts', text: 'Cảm ơn {name}' },
    ],
  };
});

/**
 * Stepping by 5 through seven types still reaches each of them. Gift names run up to 59 but no
 * rule names one above 39, and counts run from 0 to 4 against a minimum of 2, so part of the gifts
 * can't fit.
 */
const events = Array.from(
  { length: 10_000 },
  (_, index): RuleEvent => ({
    type: pick(TYPES, index * 5) ?? 'gift',
    id: String(index),
    user: {
      id: String(index % 900),
      name: `Người xem ${index % 900}`,
      uniqueId: `viewer.${index % 900}`,
      gifterLevel: index % 40,
    },
    payload: { giftName: `Gift ${index % 60}`, giftCount: index % 5, giftValue: 10 },
  }),
);

/** The least that any engine must do: find the event's type in each rule and look at its conditions. */
function plainLoop(event: RuleEvent): number {
  let read = 0;
  for (const rule of rules) {
    // A rule without `enabled` counts as switched on, as those built above do.
    if (rule.enabled === false || rule.trigger?.type !== event.type) continue;
    for (const condition of rule.conditions ?? []) {
      if (condition.giftNameIn || condition.usernameIn || condition.minGifterLevel) read += 1;
    }
  }
  return read;
}

function eventsPerSecond(handle: (event: RuleEvent) => unknown): number {
  let best = Number.POSITIVE_INFINITY;
  // The fastest of seven passes counts, since warming up and pauses only make a pass slower.
  for (let round = 0; round < 7; round += 1) {
    const start = performance.now();
    for (const event of events) handle(event);
    best = Math.min(best, performance.now() - start);
  }
  // From milliseconds for a pass to events a second: 10,000 events in 50 ms give 200,000.
  return Math.round((events.length / best) * 1000);
}

const engine = eventsPerSecond((event) => evaluateEventRules(event, rules));
const floor = eventsPerSecond(plainLoop);
console.log(`${rules.length} rules: ${engine} events/s; plain loop ${floor} events/s`);
