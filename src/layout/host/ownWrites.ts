import { type Fields, fieldsOf, isFields, own } from '../../lib/read.ts';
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
      if (write) stage.noteOwnWrite({ ...write, after: arrived(write.before, write.after, now) });
      unsure.delete(part);
    },
    forget(part) {
      unsure.delete(part);
    },
  };
}

/** What the desk knew, with as much of its write as the service shows. */
function arrived<Side extends object>(known: Side, written: Side, shown: Side): Side {
  const keys = Object.keys({ ...known, ...written });
  const fields = keys.map((key) => {
    const [before, after, now] = [known, written, shown].map((side) => own(fieldsOf(side), key));
    return [key, arrivedValue(before, after, now)];
  });
  return { ...known, ...Object.fromEntries(fields) };
}

/** Of a list of records, single entries arrive. */
function arrivedValue(known: unknown, written: unknown, shown: unknown): unknown {
  if (isFields(written) && isFields(shown)) return arrived(fieldsOf(known), written, shown);
  if (!areRecords(written) || !areRecords(shown)) {
    return valueEqual(written, shown) ? written : known;
  }
  const [before, after, now] = [areRecords(known) ? known : [], written, shown].map((list) =>
    Object.fromEntries(keyedRules(list)),
  );
  return Object.values(arrived({ ...before }, { ...after }, { ...now })).filter(isFields);
}

function areRecords(value: unknown): value is readonly Fields[] {
  return Array.isArray(value) && value.every(isFields);
}
