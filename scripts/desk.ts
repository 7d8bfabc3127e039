/**
 * Runs the whole desk from its source: the interface and the page scripts, built again on every
 * change, and the host. What is missing of the gift jar's pictures is drawn beside it. Stand-ins play the web service and
 * TikTok unless `QUORVELA_BASE_URL` names a service, and TikTok LIVE Studio unless `QUORVELA_LIVE_STUDIO` is "own".
 * Arguments go to the desk.
 */
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { constants, setPriority } from 'node:os';
import { resolve } from 'node:path';
import { build, type InlineConfig, mergeConfig } from 'vite';
import type { StudioStandin } from '../standins/live-studio/studio.ts';
import { startTrialStudio } from '../standins/live-studio/trial.ts';
import { startTrialService } from '../standins/service/trial.ts';
import { startLivelyTikTok } from '../standins/tiktok/scenes.ts';
import { environmentFor } from '../standins/tiktok/tiktok.ts';
import { PAGE_BUILDS } from '../vite.pages.ts';

/** Ends with the first build, and goes on building. What is there stays: a window may be using it. */
async function keepBuilt(config: InlineConfig): Promise<void> {
  const watching = { logLevel: 'warn', build: { watch: {}, emptyOutDir: false } };
  const watcher = await build(mergeConfig(config, watching));
  if (!('on' in watcher)) return;
  await new Promise<void>((done) => {
    watcher.on('event', (event) => {
      if (event.code === 'END') done();
      if (event.code === 'ERROR') {
        console.error(event.error.message);
        done();
      }
    });
  });
}

/** A session remembers its service's address, so the stand-in gets the same one at every start. */
function servicePort(): number {
  const folder = createHash('sha256').update(process.cwd()).digest();
  return 20_000 + (folder.readUInt16BE() % 10_000);
}

/** Names them in the environment: the desk finds them there, and the service its signer. */
async function startOutside(): Promise<void> {
  if (process.env.QUORVELA_BASE_URL) return;
  const file = '.data/service.json';
  const service = await startTrialService({ port: servicePort(), file }).catch(() =>
    startTrialService({ file }),
  );
  const tiktok = await startLivelyTikTok();
  Object.assign(process.env, environmentFor(tiktok.url), { QUORVELA_BASE_URL: service.url });
}

/** Whoever works on the desk may be on air with a LIVE Studio of their own. */
async function startStudio(): Promise<void> {
  if (process.env.QUORVELA_LIVE_STUDIO) return;
  studio = await startTrialStudio(
    resolve('.data/live-studio'),
    process.env.QUORVELA_BASE_URL ?? '',
  );
  process.env.QUORVELA_LIVE_STUDIO = studio.url;
}
let studio: StudioStandin | undefined;

await Promise.all([startOutside().then(startStudio), ...[{}, ...PAGE_BUILDS].map(keepBuilt)]);

const desk = spawn(process.execPath, ['src/main.ts', ...process.argv.slice(2)], {
  stdio: 'inherit',
});
const jars = spawn(process.execPath, ['scripts/jars.ts'], { stdio: 'inherit' });
if (jars.pid) setPriority(jars.pid, constants.priority.PRIORITY_LOW);

// The desk quits in its own order, which needs the stand-ins: they end after it.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
  process.on(signal, () => desk.kill(signal));
}
desk.on('exit', async (code) => {
  jars.kill();
  await studio?.stop();
  process.exit(code ?? 1);
});
