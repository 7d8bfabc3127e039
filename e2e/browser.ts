import { type Browser, chromium } from 'playwright-core';
import { findBrowser } from '../src/shell/host/browserProgram.ts';

/** A browser without a window. Each of its contexts is a profile of its own. */
export function openBrowser(): Promise<Browser> {
  const isRoot = process.getuid?.() === 0;
  return chromium.launch({
    executablePath: findBrowser(),
    chromiumSandbox: !isRoot,
    // A page waits for a picture from a host that nobody answers for: outside this machine, there is none.
    args: ['--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1, EXCLUDE localhost'],
  });
}
