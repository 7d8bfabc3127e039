/*
 * Fails when the build hasn't put the interface's page in place.
 */
import { existsSync } from 'node:fs';
import { expect, test } from 'vitest';

test('the interface is built', () => {
  expect(existsSync('dist/ui/index.html')).toBe(true);
});
