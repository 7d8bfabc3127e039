/*
 * Ties each local settings path to the types of its patch and answer, so that both ends of a call
 * share one definition; a save takes some of the fields and answers with the whole record.
 */
import { commandCall, readCall } from '../server/call.ts';
import type { Onboarding, PublicPreferences } from './preferences.ts';

interface PreferencesAnswer {
  readonly preferences: PublicPreferences;
}

export const READ_PREFERENCES = readCall<PreferencesAnswer>('/local/preferences');
/** A refusal tells the preferences, too. */
export const SAVE_PREFERENCES = commandCall<Partial<PublicPreferences>, PreferencesAnswer>(
  '/local/preferences',
);

interface OnboardingAnswer {
  readonly onboarding: Onboarding;
}

export const READ_ONBOARDING = readCall<OnboardingAnswer>('/local/onboarding');
export const SAVE_ONBOARDING = commandCall<Partial<Onboarding>, OnboardingAnswer>(
  '/local/onboarding',
);
