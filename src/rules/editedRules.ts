import { valueEqual } from '../layout/merge.ts';
import { type EventRule, keyedRules } from './rule.ts';

/**
 * The service's rules with the edits that were made on the base, the list as it was when the editing began.
 * Fails with a sentence for the user when the web has touched the same rule: then nothing may be written.
 */
export function mergeEditedEventRules(
  remoteRules: readonly EventRule[],
  baseRules: readonly EventRule[],
  nextRules: readonly EventRule[],
): readonly EventRule[] {
  if (![remoteRules, baseRules, nextRules].every(Array.isArray)) {
    throw new Error('Không đọc được danh sách luật hiện tại.');
  }
  const [remote, base, next] = [byKey(remoteRules), byKey(baseRules), byKey(nextRules)];

  const edited = new Set(
    [...base].filter(([key, rule]) => !valueEqual(next.get(key), rule)).map(([key]) => key),
  );
  if ([...edited].some((key) => !valueEqual(remote.get(key), base.get(key)))) {
    throw new Error('Luật đã thay đổi trên Web; tải lại trước khi lưu để không ghi đè.');
  }

  const added = keyedRules(nextRules).filter(([key]) => !base.has(key));
  if (added.some(([key]) => remote.has(key))) {
    throw new Error('ID luật đã tồn tại; tải lại danh sách trước khi lưu.');
  }

  const kept = keyedRules(remoteRules).flatMap(([key, rule]): readonly EventRule[] => {
    const successor = edited.has(key) ? next.get(key) : rule;
    return successor ? [successor] : [];
  });
  return [...kept, ...added.map(([, rule]) => rule)];
}

const byKey = (rules: readonly EventRule[]) => new Map(keyedRules(rules));
