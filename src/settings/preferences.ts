import { type Fields, finiteNumberOf, isFields } from '../lib/read.ts';
import type { CanvasRatio } from '../widgets/widget.ts';
import { ONBOARDING_STEPS } from './onboardingSteps.ts';

export type ThemeChoice = 'dark' | 'light' | 'system';

export interface Preferences {
  readonly theme: ThemeChoice;
  readonly sidebarCollapsed: boolean;
  readonly closeToTray: boolean;
  readonly trayHintShown: boolean;
  readonly autoResumeLive: boolean;
  /** How the stage is turned: the service keeps everything of it but this. */
  readonly stageRatio: CanvasRatio;
}

/** As they lie in `preferences.json`: keys that the desk doesn't know stay as they came. */
export type StoredPreferences = Preferences & Fields;

/** With the start-with-Windows entry, which only the operating system keeps. */
export interface PublicPreferences extends Preferences {
  readonly autoLaunch: boolean;
}

export const DEFAULT_PREFERENCES: StoredPreferences = {
  theme: 'dark',
  sidebarCollapsed: false,
  closeToTray: true,
  trayHintShown: false,
  autoResumeLive: true,
  stageRatio: '9:16',
};

const THEMES: readonly ThemeChoice[] = ['dark', 'light', 'system'];
const RATIOS: readonly CanvasRatio[] = ['9:16', '16:9'];

/** Lays a patch over the preferences. What the desk itself reads keeps its value when the new one makes no sense. */
export function patchPreferences(current: StoredPreferences, patch: Fields): StoredPreferences {
  const { autoLaunch: _, ...kept } = patch;
  const flag = (key: 'sidebarCollapsed' | 'closeToTray' | 'trayHintShown' | 'autoResumeLive') => {
    const value = patch[key];
    return typeof value === 'boolean' ? value : current[key];
  };
  return {
    ...current,
    ...kept,
    theme: THEMES.find((theme) => theme === patch.theme) ?? current.theme,
    sidebarCollapsed: flag('sidebarCollapsed'),
    closeToTray: flag('closeToTray'),
    trayHintShown: flag('trayHintShown'),
    autoResumeLive: flag('autoResumeLive'),
    stageRatio: RATIOS.find((ratio) => ratio === patch.stageRatio) ?? current.stageRatio,
  };
}

/** How far the user has come in the guide; kept in `onboarding.json`. */
export interface Onboarding {
  readonly completed: boolean;
  readonly skipped: boolean;
  readonly currentStep: number;
  readonly stepsDone: Readonly<Record<string, unknown>>;
  readonly updatedAt: string;
  /** The interface may show the guide by itself. */
  readonly autoShow: boolean;
}

export const NEW_ONBOARDING: Onboarding = {
  completed: false,
  skipped: false,
  currentStep: 1,
  stepsDone: {},
  updatedAt: '',
  autoShow: true,
};

/** Takes over what the patch says of the guide's progress, step by step. */
export function patchOnboarding(current: Onboarding, patch: Fields): Onboarding {
  const { completed, skipped, stepsDone } = patch;
  const step = finiteNumberOf(patch.currentStep) ?? current.currentStep;
  return {
    ...current,
    completed: typeof completed === 'boolean' ? completed : current.completed,
    skipped: typeof skipped === 'boolean' ? skipped : current.skipped,
    currentStep: Math.min(Math.max(step, 1), ONBOARDING_STEPS.length),
    stepsDone: isFields(stepsDone) ? { ...current.stepsDone, ...stepsDone } : current.stepsDone,
  };
}
