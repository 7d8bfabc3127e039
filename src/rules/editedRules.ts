import { valueEqual } from '../layout/merge.ts';
import type { EventRule } from './rule.ts';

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
  const [remote, base, next] = [byId(remoteRules), byId(baseRules), byId(nextRules)];

  const edited = new Set(
    [...base].filter(([id, rule]) => !valueEqual(next.get(id), rule)).map(([id]) => id),
  );
  if ([...edited].some((id) => !valueEqual(remote.get(id), base.get(id)))) {
    throw new Error('Luật đã thay đổi trên Web; tải lại trước khi lưu để không ghi đè.');
  }

  const added = nextRules.filter(({ id }) => !base.has(String(id)));
  if (added.some(({ id }) => remote.has(String(id)))) {
    throw new Error('ID luật đã tồn tại; tải lại danh sách trước khi lưu.');
  }

  const kept = remoteRules.flatMap((rule): readonly EventRule[] => {
    const id = String(rule.id);
    const successor = edited.has(id) ? next.get(id) : rule;
    return successor ? [successor] : [];
  });
  return [...kept, ...added];
}

function byId(rules: readonly EventRule[]): ReadonlyMap<string, EventRule> {
  return new Map(rules.map((rule) => [String(rule.id), rule]));
}
