import { saveEventRulesMerged } from '../../../interface/ui/eventRules.ts';
import { showNotice } from '../../../interface/ui/notices.ts';
import { postToPreviews } from '../../../interface/ui/previewFrames.ts';
import { messageOf } from '../../../lib/failure.ts';
import type { EventRule } from '../../../rules/rule.ts';

/** Saves an edit of what gifts do to the clock, and tells how it went. Undefined when the account has changed. */
export async function saveGiftRules(
  edit: (rules: readonly EventRule[]) => readonly EventRule[],
  done: string,
): Promise<boolean | undefined> {
  try {
    const saved = await saveEventRulesMerged(edit);
    if (!saved) return undefined;
    postToPreviews({ type: 'qv-studio-refresh-config', layerId: 'time-game' });
    showNotice(done, 'success');
    return true;
  } catch (failure) {
    showNotice(messageOf(failure) || 'Lỗi khi lưu luật sự kiện', 'error');
    return false;
  }
}
