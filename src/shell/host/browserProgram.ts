import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const ON_PATH = ['chromium', 'chromium-browser', 'google-chrome', 'microsoft-edge'];

/** Beside the folders of the search path, where installers put it. */
const INSTALLED: Partial<Record<NodeJS.Platform, readonly string[]>> = {
  darwin: [
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    '/Applications/Chromium.app/Contents/MacOS/Chromium',
  ],
  win32: ['ProgramFiles', 'ProgramFiles(x86)'].flatMap((folder) =>
    ['Google\\Chrome\\Application\\chrome.exe', 'Microsoft\\Edge\\Application\\msedge.exe'].map(
      (file) => join(process.env[folder] ?? '', file),
    ),
  ),
};

/** The Chromium of this machine: the one that `CHROMIUM_PATH` names, else the first that is found. */
export function findBrowser(): string {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const places = [
    ...ON_PATH.flatMap((name) => folders.map((folder) => join(folder, name))),
    ...(INSTALLED[process.platform] ?? []),
  ];
  const found = process.env.CHROMIUM_PATH || places.find((place) => existsSync(place));
  if (!found) throw new Error('No Chromium found: install one, or name it in CHROMIUM_PATH.');
  return found;
}
