import { fieldsOf, isFields, own } from '../../lib/read.ts';
import { keyedRules } from '../../rules/rule.ts';
import { valueEqual } from '../merge.ts';
import type { RemoteBaseSnapshot } from './remoteBase.ts';
import type { OwnWrite, Stage } from './stage.ts';

type Part = 'settings' | 'rules';

/**
 * Tells the desk's own writes from edits of the web. When a save fails halfway, or its answer is lost, only the next
 * look at the service shows what of it arrived.
 */
export interface OwnWrites {
  /** Sends a write, and gives the sentence of its refusal; empty when it was saved. */
  send(part: Part, write: OwnWrite, request: () => Promise<string>): Promise<string>;
  /** What the service holds now settles what became of a save that failed. */
  settle(part: Part, now: RemoteBaseSnapshot): void;
  /** The whole save has succeeded. */
  forget(part: Part): void;
}

export function createOwnWrites(stage: Stage): OwnWrites {
  const unsure = new Map<Part, OwnWrite>();
  return {
    async send(part, write, request) {
      unsure.set(part, write);
      const refusal = await request();
      if (refusal) unsure.delete(part);
      return refusal;
    },
    settle(part, now) {
      const write = unsure.get(part);
      if (write) stage.noteOwnWrite({ ...write, after: arrivedPart(write, now) });
      unsure.delete(part);
    },
    forget(part) {
      unsure.delete(part);
    },
  };
}

/** What the desk knew, with as much of its write as the service shows. */
function arrivedPart({ before, after }: OwnWrite, now: RemoteBaseSnapshot): RemoteBaseSnapshot {
  const known = new Map(keyedRules(before.timeGameRules));
  const shown = new Map(keyedRules(now.timeGameRules));
  return {
    ...before,
    widgets: arrivedFields(before.widgets, after.widgets, now.widgets),
    appConfigs: arrivedFields(before.appConfigs, after.appConfigs, now.appConfigs),
    donateEffects: arrivedFields(before.donateEffects, after.donateEffects, now.donateEffects),
    timeGameRules: keyedRules(after.timeGameRules).flatMap(([key, rule]) => {
      const arrived = valueEqual(rule, shown.get(key)) ? rule : known.get(key);
      return arrived ? [arrived] : [];
    }),
  };
}

/** A record within the record arrives field by field, too. */
function arrivedFields<Side extends object>(before: Side, after: Side, now: Side, depth = 1): Side {
  const fields = Object.entries(after).map(([key, value]) => {
    const [known, shown] = [before, now].map((side) => own(fieldsOf(side), key));
    return depth > 0 && isFields(value)
      ? [key, arrivedFields(fieldsOf(known), value, fieldsOf(shown), depth - 1)]
      : [key, valueEqual(value, shown) ? value : known];
  });
  return { ...before, ...Object.fromEntries(fields) };
}
