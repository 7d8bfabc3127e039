/*
 * Fills a temporary folder step by step and checks which of its files `entriesOf` picks, and that
 * it refuses two of one name.
 */
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';
import { entriesOf } from './entries.ts';

test('each file is built under its own name: no test, and no two of one name', () => {
  const folder = mkdtempSync(join(tmpdir(), 'entries-'));
  const add = (file: string) => {
    mkdirSync(dirname(join(folder, file)), { recursive: true });
    writeFileSync(join(folder, file), '');
  };
  // A function, so that the folder is searched anew at each call and `toThrow` can catch the
  // error.
  const entries = () => entriesOf('*/page/*.ts', folder);

  add('media/page/upload.ts');
  add('media/page/upload.test.ts');
  add('games/page/board.ts');
  expect(entries()).toEqual({ upload: 'media/page/upload.ts', board: 'games/page/board.ts' });

  add('games/page/upload.ts');
  // Files are taken in sorted order, so the one under games is named first although it was added
  // last.
  expect(entries).toThrow('games/page/upload.ts and media/page/upload.ts');
});
