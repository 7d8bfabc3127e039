import { type Fields, fieldsOf, isFields, own } from '../../lib/read.ts';
import { keyedRules } from '../../rules/rule.ts';
import { valueEqual } from '../merge.ts';

/**
 * The base with what has arrived of earlier saves, although they failed or lost their answers. That tells the desk's own
 * writes from edits of the web, and an edit can be taken back that nobody knew to be written.
 */
export function withArrived<Side extends object>(
  base: Side,
  tried: readonly Partial<Side>[],
  now: Side,
): Side {
  return tried.reduce<Side>((known, written) => arrived(known, written, now), base);
}

/** What was known, with as much of the write as the service shows. */
function arrived<Side extends object>(known: Side, written: Partial<Side>, shown: Side): Side {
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
