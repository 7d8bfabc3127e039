import { fileURLToPath } from 'node:url';
import type { Shell } from '../../shell/shell.ts';
import { createController } from './controller.ts';
import { createDesk } from './desktop/desk.ts';

/** The folder above the source tree, or above the packaged host. */
const appFolder = fileURLToPath(
  new URL(import.meta.url.endsWith('.ts') ? '../../..' : '../..', import.meta.url),
);

/** Starts the desk in the desktop program that this process belongs to. */
export async function runDesk(): Promise<void> {
  const args = process.argv.slice(1);
  const desk = createDesk({
    shell: await findShell(args),
    appFolder,
    createController,
    args,
    environment: process.env,
  });
  // A terminal that was closed reads no more log, which is no reason to end a live.
  for (const log of [process.stdout, process.stderr]) log.on('error', () => {});
  process.on('uncaughtException', desk.handleUnexpectedError);
  process.on('unhandledRejection', desk.handleUnexpectedError);
  // Nobody waits for it: Electron gets ready only when its main module has ended.
  void desk.start();
}

async function findShell(args: readonly string[]): Promise<Shell> {
  if (process.versions.electron) {
    return (await import('../../shell/host/electronShell.ts')).createElectronShell();
  }
  const { createBrowserShell } = await import('../../shell/host/browserShell.ts');
  const named = args.find((argument) => argument.startsWith(DATA_FOLDER));
  return createBrowserShell(named?.slice(DATA_FOLDER.length) || `${appFolder}/.data`);
}

/** The same switch as Electron's own. */
const DATA_FOLDER = '--user-data-dir=';
