import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { Drawing } from './plan.ts';

export interface DrawnFile {
  readonly sha256: string;
  readonly size: number;
}

interface Entry extends DrawnFile {
  /** The digest of what the file was made from. */
  readonly source: string;
}

export const digest = (content: string | Buffer) =>
  createHash('sha256').update(content).digest('hex');

/** In place at once, whole: a desk may be reading. */
export function replaceFile(file: string, content: string | Buffer, mode = 0o644): void {
  mkdirSync(dirname(file), { recursive: true });
  const next = `${file}.${process.pid}.tmp`;
  writeFileSync(next, content, { mode });
  renameSync(next, file);
}

/** The folder of the pictures, which remembers what each was made from. */
export function openFolder(folder: string, memory: string) {
  const known: Record<string, Entry> = existsSync(memory)
    ? JSON.parse(readFileSync(memory, 'utf8'))
    : {};
  const isThere = (name: string, source: string) =>
    known[name]?.source === source && existsSync(join(folder, name));

  return {
    /** Makes the drawing's files unless they are there already; tells whether it had to. */
    async draw({ names, source, make }: Drawing): Promise<boolean> {
      const origin = digest(source);
      if (names.every((name) => isThere(name, origin))) return false;

      const contents = await make();
      for (const [index, name] of names.entries()) {
        const content = Buffer.from(contents[index] ?? '');
        replaceFile(join(folder, name), content);
        known[name] = { source: origin, sha256: digest(content), size: content.length };
      }
      return true;
    },
    /** What is drawn of these files. */
    drawn: (names: readonly string[]): ReadonlyMap<string, DrawnFile> =>
      new Map(
        names.flatMap((name) =>
          known[name] && existsSync(join(folder, name)) ? [[name, known[name]]] : [],
        ),
      ),
    remember: () => replaceFile(memory, JSON.stringify(known)),
  };
}
