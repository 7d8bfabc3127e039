import { desk } from '../../interface/ui/desk.ts';
import { openDialog } from '../../interface/ui/dialogs.ts';
import { createPendingEdits } from '../../interface/ui/pendingEdits.ts';
import { localApi } from '../../interface/ui/request.ts';
import { whenSignedIn } from '../../interface/ui/store.ts';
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
  openDialog({ kind: 'onboarding' });
}

/** An address with "?onboarding=1" opens the guide, once, whoever has seen it before. */
let isAskedFor = new URLSearchParams(location.search).get('onboarding') === '1';

whenSignedIn(() => {
  const { autoShow, completed, skipped } = desk.get().onboarding;
  if (isAskedFor || (autoShow && !completed && !skipped)) openDialog({ kind: 'onboarding' });
  isAskedFor = false;
});
