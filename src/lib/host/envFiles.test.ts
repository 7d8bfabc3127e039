import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { loadEnvFiles, parseEnvText } from './envFiles.ts';

test.each([
  ['export KEY=1', { KEY: '1' }],
  ["KEY = 'a b'", { KEY: 'a b' }],
  ['KEY="a', { KEY: '"a' }],
  ['KEY="', { KEY: '"' }],
  ['KEY=a # b', { KEY: 'a # b' }],
  ['KEY=1\r\nKEY=2', { KEY: '2' }],
  ['=1\n# KEY=1\nKEY', {}],
])('the text %j', (text, settings) => {
  expect(Object.fromEntries(parseEnvText(text))).toEqual(settings);
});

test('a file fills what is not set, and never steers Node.js or the shell', () => {
  const folder = mkdtempSync(join(tmpdir(), 'env-'));
  writeFileSync(
    join(folder, '.env'),
    'SET=file\nEMPTY=file\nFREE=file\nNODE_OPTIONS=--require=./x.js\nelectron_run_as_node=1',
  );
  const environment = { SET: 'shell', EMPTY: '' };
  loadEnvFiles(folder, environment);
  expect(environment).toEqual({ SET: 'shell', EMPTY: '', FREE: 'file' });
});

test('a folder without a file changes nothing', () => {
  const environment = {};
  loadEnvFiles(join(tmpdir(), 'no-such-folder'), environment);
  expect(environment).toEqual({});
});
