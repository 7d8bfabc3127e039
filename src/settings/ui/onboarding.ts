import { desk } from '../../interface/ui/desk.ts';
import { createPendingEdits } from '../../interface/ui/pendingEdits.ts';
import { localApi } from '../../interface/ui/request.ts';
import { view } from '../../interface/ui/view.ts';
import { SAVE_ONBOARDING } from '../calls.ts';
import { type Onboarding, patchOnboarding } from '../preferences.ts';

const lay = (onboarding: Onboarding, patch: Partial<Onboarding>) =>
  patchOnboarding(onboarding, { ...patch });

const edits = createPendingEdits<Onboarding>(() => desk.get().onboarding, lay);

export const shownOnboarding = edits.shown;

/** Notes how far the user has come. It shows at once; the host keeps it for the next start if it can. */
export function saveOnboarding(patch: Partial<Onboarding>): Promise<void> {
  return edits.during(patch, async () => {
    await localApi(SAVE_ONBOARDING, patch).catch(() => undefined);
    desk.set(({ onboarding }) => ({ onboarding: lay(onboarding, patch) }));
  });
}

/** The guide from its first step, as for a newcomer. */
export function reopenOnboarding(): void {
  saveOnboarding({ completed: false, skipped: false, currentStep: 1 });
  view.set({ showOnboarding: true });
}
