/*
 * Bundles the overlay's entry point with Vite in memory, writing nothing to disk, and hands out
 * its code.
 */
import { join } from 'node:path';
import { build } from 'vite';

let script: Promise<string> | undefined;

async function bundle(): Promise<string> {
  const built = await build({
    configFile: false,
    logLevel: 'error',
    publicDir: false,
    oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
    build: {
      write: false,
      rollupOptions: { input: join(import.meta.dirname, '../overlay/main.tsx') },
    },
  });
  // `build` may return one result or an array; `flat` makes both a list.
  const [result] = [built].flat();
  const [chunk] = result && 'output' in result ? result.output : [];
  if (chunk?.type !== 'chunk') throw new Error('The overlay page has no script');
  return chunk.code;
}

/** What the overlay page runs. Built when it is first asked for. */
export function overlayScript(): Promise<string> {
  // Keeping the promise, not the text, lets calls made during the build share it.
  script ??= bundle();
  return script;
}
