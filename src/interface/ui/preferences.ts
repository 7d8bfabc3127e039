/*
 * Saves preferences at the host and shows a change before the host has answered. The patch lies
 * over the desk's stored record while the request runs and is taken off afterwards, whether it
 * worked or not.
 */
import { SAVE_PREFERENCES } from '../../settings/calls.ts';
import type { PublicPreferences } from '../../settings/preferences.ts';
import { desk } from './desk.ts';
import { settle, showNotice } from './notices.ts';
import { createPendingEdits } from './pendingEdits.ts';
import { localApi } from './request.ts';

const FAILED = 'Không lưu được tuỳ chọn lúc này.';

const edits = createPendingEdits<PublicPreferences>(
  () => desk.get().preferences,
  (now, patch) => ({ ...now, ...patch }),
);

export const shownPreferences = edits.shown;

/** Answers whether the host took them; if not, it has said why. What it holds now shows in any case. */
export function savePreferences(patch: Partial<PublicPreferences>): Promise<boolean> {
  return edits.during(patch, () => send(patch));
}

async function send(patch: Partial<PublicPreferences>): Promise<boolean> {
  try {
    const reply = await localApi(SAVE_PREFERENCES, patch);
    const { preferences } = reply;
    // Stored before the patch is taken off, so the old value does not flash up in between. A
    // refusal that brings preferences is merged as well.
    if (preferences) desk.set((now) => ({ preferences: { ...now.preferences, ...preferences } }));
    if (reply.success) settle('preferences');
    else showNotice(reply.error || FAILED, 'error', 'preferences');
    return reply.success;
  } catch {
    showNotice(FAILED, 'error', 'preferences');
    return false;
  }
}
