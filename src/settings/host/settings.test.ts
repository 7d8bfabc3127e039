/*
 * Checks the settings store against real files in temporary folders, with the start-with-Windows
 * entry played by a plain object. Opening the same folder twice plays a restart: whatever the
 * second store knows came from the disk. One test also goes through the local routes, to see what
 * a caller is told while the disk refuses. The last table tries the guide's patch rules without
 * any store.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { startTestDesk } from '../../../standins/desk/testDesk.ts';
import { NEW_ONBOARDING, patchOnboarding } from '../preferences.ts';
import { createSettings } from './settings.ts';

function open(folder = mkdtempSync(join(tmpdir(), 'settings-'))) {
  // `refuses` makes the setter do nothing and raise no error, so the store can notice it only by
  // reading the entry back.
  const entry = { enabled: false, refuses: false };
  const onSaved = vi.fn();
  const settings = createSettings({
    folder,
    getAutoLaunch: () => entry.enabled,
    setAutoLaunch(enabled) {
      if (!entry.refuses) entry.enabled = enabled;
    },
    onSaved,
    reportFailure: vi.fn(),
  });
  return { folder, entry, onSaved, settings };
}

test('preferences survive a restart; what the desk reads itself keeps its meaning', () => {
  const { folder, settings, onSaved } = open();
  // `pink` and `no` are not values that the desk can use, so the defaults stay. The collapsed
  // sidebar and the tabs are taken over as given.
  const patch = { theme: 'pink', closeToTray: 'no', sidebarCollapsed: true, tabs: ['a'] };
  const saved = settings.savePreferences({ ...patch, autoLaunch: true });
  expect(saved).toMatchObject({
    theme: 'dark',
    closeToTray: true,
    sidebarCollapsed: true,
    tabs: ['a'],
    autoLaunch: true,
  });
  expect(onSaved).toHaveBeenCalledWith(saved);
  // The start-with-Windows entry is the system's, not the file's.
  expect(open(folder).settings.preferences()).toEqual({ ...saved, autoLaunch: false });
});

test('when Windows refuses the start entry, nothing of the patch is saved', () => {
  const { entry, settings } = open();
  entry.refuses = true;
  // The entry is tried before the rest of the patch is applied, which is why the theme stays dark
  // as well.
  expect(() => settings.savePreferences({ autoLaunch: true, theme: 'light' })).toThrow('Windows');
  expect(settings.preferences()).toMatchObject({ autoLaunch: false, theme: 'dark' });
});

test('what can not be written is no success, holds, and is written when there is room', async () => {
  const { folder, settings } = open();
  const file = join(folder, 'preferences.json');
  // A folder that is not empty lies where the file belongs, so writing fails until it is removed.
  mkdirSync(join(file, 'in the way'), { recursive: true });
  const desk = await startTestDesk(() => settings.routes);
  const save = async (theme: string) => {
    const answer = await desk.ask('/local/preferences', {
      method: 'POST',
      body: JSON.stringify({ theme }),
    });
    return answer.json();
  };

  // The failing save starts the wait for the next try, so the clock must be replaced before it.
  // Only `setTimeout` is, which leaves the other timers to the desk's requests.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const error = expect.stringContaining('ổ đĩa');
  const preferences = expect.objectContaining({ theme: 'light' });
  expect(await save('light')).toEqual({ success: false, error, preferences });
  expect(settings.trouble()).toEqual(error);

  rmSync(file, { recursive: true });
  // The wait between tries is 5,000 ms. The way was cleared before, so this one try succeeds.
  vi.advanceTimersByTime(5_000);
  vi.useRealTimers();
  // The late write is asynchronous and still under way when the timer has fired, hence the
  // polling.
  await vi.waitFor(() => expect(settings.trouble()).toBe(''));
  expect(open(folder).settings.preferences()).toMatchObject({ theme: 'light' });
  expect(await save('dark')).toMatchObject({ success: true });
  await desk.stop();
});

// One file is cut off in the middle of its JSON; the other is valid JSON but holds a list instead
// of a record.
test('a broken file gives the defaults', () => {
  const folder = mkdtempSync(join(tmpdir(), 'settings-'));
  writeFileSync(join(folder, 'preferences.json'), '{"theme": "lig');
  writeFileSync(join(folder, 'onboarding.json'), '[]');
  const { settings } = open(folder);
  expect(settings.preferences().theme).toBe('dark');
  expect(settings.onboarding()).toEqual(NEW_ONBOARDING);
});

// Step 9 is held to the last step, 5, and the text `3` counts as a number. A blank or null keeps
// step 2, though `Number` would make 0 of either. The text `true` is no boolean, finished steps
// are added to the earlier ones, and `autoShow` can not be patched.
test.each([
  [{ currentStep: 9 }, { currentStep: 5 }],
  [{ currentStep: '3' }, { currentStep: 3 }],
  [{ currentStep: ' ' }, { currentStep: 2 }],
  [{ currentStep: null }, { currentStep: 2 }],
  [
    { completed: 'true', skipped: true },
    { completed: false, skipped: true },
  ],
  [{ stepsDone: { overlay: true } }, { stepsDone: { connect: true, overlay: true } }],
  [{ autoShow: false, other: 1 }, { autoShow: true }],
])('the guide takes %j as %j', (patch, changes) => {
  const current = { ...NEW_ONBOARDING, currentStep: 2, stepsDone: { connect: true } };
  expect(patchOnboarding(current, patch)).toEqual({ ...current, ...changes });
});
