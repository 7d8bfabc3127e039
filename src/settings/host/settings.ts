import { join } from 'node:path';
import { readJsonFile } from '../../lib/host/jsonFile.ts';
import { type Fields, textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import type { Room } from '../../server/host/room.ts';
import { serve } from '../../server/host/serve.ts';
import { READ_ONBOARDING, READ_PREFERENCES, SAVE_ONBOARDING, SAVE_PREFERENCES } from '../calls.ts';
import {
  DEFAULT_PREFERENCES,
  NEW_ONBOARDING,
  type Onboarding,
  type PublicPreferences,
  patchOnboarding,
  patchPreferences,
} from '../preferences.ts';
import { createRecordFile } from './recordFile.ts';

const UNWRITTEN =
  'Chưa ghi được tuỳ chọn vào ổ đĩa (đầy hoặc bị khoá). Ứng dụng vẫn giữ và sẽ tự ghi lại.';

export interface SettingsOptions {
  /** Where `preferences.json` and `onboarding.json` lie. */
  readonly folder: string;
  /** The start-with-Windows entry: only the operating system keeps it. */
  readonly getAutoLaunch: () => boolean;
  readonly setAutoLaunch: (enabled: boolean) => void;
  readonly onSaved: (preferences: PublicPreferences) => void;
  readonly reportFailure: (failure: unknown) => void;
}

export interface Settings extends Room {
  preferences(): PublicPreferences;
  /** Fails when the start-with-Windows entry did not take the asked value; then nothing is saved. */
  savePreferences(patch: Fields): PublicPreferences;
  onboarding(): Onboarding;
  /** Says that something would be gone at the next start; empty when all is on the disk. */
  trouble(): string;
}

/** The user's preferences and the progress of the guide, in memory and in their files. */
export function createSettings(options: SettingsOptions): Settings {
  const { folder, getAutoLaunch, setAutoLaunch, onSaved, reportFailure } = options;
  const preferencesPath = join(folder, 'preferences.json');
  const onboardingPath = join(folder, 'onboarding.json');
  const preferencesFile = createRecordFile(preferencesPath, reportFailure);
  const onboardingFile = createRecordFile(onboardingPath, reportFailure);

  const storedOnboarding = readJsonFile(onboardingPath);
  let preferences = patchPreferences(DEFAULT_PREFERENCES, readJsonFile(preferencesPath));
  let onboarding: Onboarding = {
    ...patchOnboarding(NEW_ONBOARDING, storedOnboarding),
    updatedAt: textOf(storedOnboarding.updatedAt),
    autoShow: storedOnboarding.autoShow !== false,
  };

  const trouble = () => (preferencesFile.isBehind() || onboardingFile.isBehind() ? UNWRITTEN : '');

  /** What was asked holds from now on. It is no success while the next start would not know of it. */
  function written<T extends Fields>(fields: T): T {
    if (trouble()) throw new Refusal(503, trouble(), { fields });
    return fields;
  }

  const publicPreferences = () => ({ ...preferences, autoLaunch: getAutoLaunch() });

  function savePreferences(patch: Fields): PublicPreferences {
    const { autoLaunch } = patch;
    if (typeof autoLaunch === 'boolean') {
      setAutoLaunch(autoLaunch);
      if (getAutoLaunch() !== autoLaunch) {
        throw new Error('Windows chưa áp dụng tuỳ chọn khởi động cùng máy.');
      }
    }
    preferences = patchPreferences(preferences, patch);
    preferencesFile.write(preferences);
    const saved = publicPreferences();
    onSaved(saved);
    return saved;
  }

  function saveOnboarding(patch: Fields): Onboarding {
    onboarding = { ...patchOnboarding(onboarding, patch), updatedAt: new Date().toISOString() };
    onboardingFile.write(onboarding);
    return onboarding;
  }

  return {
    preferences: publicPreferences,
    savePreferences,
    onboarding: () => onboarding,
    trouble,
    stop() {
      preferencesFile.stop();
      onboardingFile.stop();
    },
    routes: [
      serve(READ_PREFERENCES, () => ({ preferences: publicPreferences() })),
      serve(SAVE_PREFERENCES, (patch) => {
        try {
          savePreferences(patch);
        } catch (failure) {
          reportFailure(failure);
          throw new Refusal(
            503,
            'Không lưu được tuỳ chọn. Với tự chạy cùng Windows, hãy kiểm tra Startup Apps trong Windows và thử lại.',
            { fields: { preferences: publicPreferences() } },
          );
        }
        return written({ preferences: publicPreferences() });
      }),
      serve(READ_ONBOARDING, () => ({ onboarding })),
      serve(SAVE_ONBOARDING, (patch) => written({ onboarding: saveOnboarding(patch) })),
    ],
  };
}
