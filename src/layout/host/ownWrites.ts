import { type Fields, fieldsOf, own } from '../../lib/read.ts';
import { DONATE_SECTIONS } from '../../widgets/donateEffects.ts';
import { diffAgainstBase, valueEqual } from '../merge.ts';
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
  const rules = new Map(now.timeGameRules.map((rule) => [rule.id, rule]));
  const sections = DONATE_SECTIONS.map((name) => [
    name,
    arrivedFields(before.donateEffects[name], after.donateEffects[name], now.donateEffects[name]),
  ]);
  return {
    ...before,
    widgets: arrivedRecords(before.widgets, after.widgets, now.widgets),
    appConfigs: arrivedRecords(before.appConfigs, after.appConfigs, now.appConfigs),
    donateEffects: {
      ...arrivedFields({ ...before.donateEffects }, after.donateEffects, now.donateEffects),
      ...Object.fromEntries(sections),
    },
    timeGameRules: after.timeGameRules.filter((rule) => valueEqual(rule, rules.get(rule.id))),
  };
}

type Table<Entry> = Readonly<Record<string, Entry>>;

function arrivedRecords<Entry extends Fields>(
  before: Table<Entry>,
  after: Table<Entry>,
  now: Table<Entry>,
): Table<Entry> {
  const records = Object.entries(after).map(([id, record]) => [
    id,
    arrivedFields(own(before, id) ?? {}, record, own(now, id)),
  ]);
  return Object.fromEntries(records);
}

function arrivedFields<Entry extends Fields>(before: Entry, after: unknown, now: unknown): Entry {
  const arrived = Object.entries(diffAgainstBase(after, before)).filter(([key, value]) =>
    valueEqual(own(fieldsOf(now), key), value),
  );
  return { ...before, ...Object.fromEntries(arrived) };
}
