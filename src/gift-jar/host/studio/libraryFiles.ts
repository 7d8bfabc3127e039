import { readdirSync, readFileSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { foldVietnamese } from '../../../lib/foldVietnamese.ts';
import { removeFile, writeFileAtomic, writeFileAtomicSync } from '../../../lib/host/atomicFile.ts';
import { fieldsOf, parseJson } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';

export const STATE_FILE = 'studio-state.json';

export interface SkinLayers {
  readonly full: Uint8Array;
  readonly back: Uint8Array;
  readonly front: Uint8Array;
}

/** Writes the three pictures of a jar, or none of them. */
export async function writeSkinLayers(
  folder: string,
  skinId: string,
  layers: SkinLayers,
): Promise<void> {
  const files = [
    [join(folder, `${skinId}.png`), layers.full],
    [join(folder, `${skinId}-back.png`), layers.back],
    [join(folder, `${skinId}-front.png`), layers.front],
  ] as const;
  try {
    for (const [file, layer] of files) await writeFileAtomic(file, layer);
  } catch (cause) {
    for (const [file] of files) await rm(file, { force: true });
    throw new Refusal(503, 'Không lưu được các lớp ảnh. Hũ hiện tại được giữ nguyên.', { cause });
  }
}

/** The name under which a picture of this name is kept and served: letters, digits and hyphens. */
export function sanitizeFileName(name: string): string {
  const plain = foldVietnamese(name.replace(/\.png$/i, '')).replace(/[^a-z0-9_]+/g, '-');
  return `${plain.replace(/^-+|-+$/g, '') || 'custom-jar'}.png`;
}

/** Removes what a crash in the middle of a write has left. For when nothing is being written there. */
export function cleanOrphanedTmpFiles(folder: string): void {
  for (const name of namesIn(folder)) {
    if (/\.tmp(?:[.-]|$)/.test(name)) removeFile(join(folder, name));
  }
}

function namesIn(folder: string): readonly string[] {
  try {
    return readdirSync(folder);
  } catch {
    return [];
  }
}

const SECRETS = ['payload', 'aiConfig', 'apiKey', 'token', 'secret'];

/** Older versions kept what a jar was ordered with, keys included: takes that out of every account's file. */
export function scrubLegacyGiftJarJobs(root: string): void {
  const accounts = namesIn(join(root, 'accounts')).filter((name) => /^[0-9a-f]{64}$/.test(name));
  for (const folder of [root, ...accounts.map((name) => join(root, 'accounts', name))]) {
    scrub(join(folder, STATE_FILE));
  }
}

function scrub(file: string): void {
  try {
    const state = fieldsOf(parseJson(readFileSync(file, 'utf8')));
    if (!Array.isArray(state.jobs)) return;
    const jobs = state.jobs.map((job: unknown) =>
      Object.fromEntries(Object.entries(fieldsOf(job)).filter(([name]) => !SECRETS.includes(name))),
    );
    if (JSON.stringify(jobs) === JSON.stringify(state.jobs)) return;
    writeFileAtomicSync(file, JSON.stringify({ ...state, jobs }, null, 2));
  } catch {
    // There is none, or it is busy: the next start tries again.
  }
}
