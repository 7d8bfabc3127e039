import { globSync } from 'node:fs';
import { basename } from 'node:path';

/**
 * The source files that each become a file of the same name in one folder of `dist/`. Refuses two of one name, since
 * the second would take the place of the first. Tests beside them stay out.
 */
export function entriesOf(pattern: string, cwd = '.'): Readonly<Record<string, string>> {
  const entries: Record<string, string> = {};
  for (const file of globSync(pattern, { cwd }).sort()) {
    if (file.endsWith('.test.ts')) continue;
    const name = basename(file, '.ts');
    const other = entries[name];
    if (other)
      throw new Error(`${other} and ${file} would both be built as ${name}.js: rename one.`);
    entries[name] = file;
  }
  return entries;
}
