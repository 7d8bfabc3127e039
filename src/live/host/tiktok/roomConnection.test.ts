/*
 * Loads the client library in a fresh Node process, because the key has to be gone before the
 * library's first import.
 */
import { execFileSync } from 'node:child_process';
import { expect, test } from 'vitest';

test('no signing key of the environment reaches the client library', () => {
  const program = `
    await import(${JSON.stringify(import.meta.resolve('./connectionManager.ts'))});
    console.log((await import('tiktok-live-connector')).SignConfig.apiKey);`;
  const output = execFileSync(process.execPath, ['--input-type=module', '-e', program], {
    env: { ...process.env, SIGN_API_KEY: 'from-outside' },
    encoding: 'utf8',
  });
  // The child prints a missing key as this word.
  expect(output.trim()).toBe('undefined');
});
