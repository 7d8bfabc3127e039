import { desk } from '../../interface/ui/desk.ts';
import { localApi } from '../../interface/ui/request.ts';
import { view } from '../../interface/ui/view.ts';
import { type Onboarding, patchOnboarding } from '../preferences.ts';

/** Notes how far the user has come. It shows at once; the host keeps it for the next start if it can. */
export function saveOnboarding(patch: Partial<Onboarding>): void {
  desk.set(({ onboarding }) => ({ onboarding: patchOnboarding(onboarding, { ...patch }) }));
  localApi('/local/onboarding', patch).catch(() => undefined);
}

/** The guide from its first step, as for a newcomer. */
export function reopenOnboarding(): void {
  saveOnboarding({ completed: false, skipped: false, currentStep: 1 });
  view.set({ showOnboarding: true });
}
