import { readFileSync, renameSync } from 'node:fs';
import { join } from 'node:path';
import { writeFileAtomicSync } from '../../lib/host/atomicFile.ts';
import { readJsonFile } from '../../lib/host/jsonFile.ts';
import { type Fields, isFields, parseJson } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { readStudioSettings, type StudioSourceSettings } from './sourceSettings.ts';

/** What the desk keeps of LIVE Studio's sources, in its files. */
export interface StudioSettings {
  read(): StudioSourceSettings;
  /** Reads, changes and writes in one step, so that no change takes another back. */
  change(next: (settings: StudioSourceSettings) => StudioSourceSettings): StudioSourceSettings;
  /** Whether the user lets the desk change sources with other people's links. */
  allowsExternal(): boolean;
  allowExternal(allowed: boolean): void;
}

export function createStudioSettings(folder: string): StudioSettings {
  const settingsFile = join(folder, 'settings.json');
  const preferencesFile = join(folder, 'desktop-preferences.json');

  function write(file: string, record: object): void {
    try {
      writeFileAtomicSync(file, JSON.stringify(record, null, 2));
    } catch (cause) {
      const sentence = 'Chưa ghi được cài đặt nguồn LIVE Studio (ổ đĩa đầy hoặc bị khoá).';
      throw new Refusal(503, sentence, { cause });
    }
  }

  return {
    read: () => readStudioSettings(readJsonFile(settingsFile)),
    change(next) {
      const current = readStudioSettings(takeOver(settingsFile));
      const changed = next(current);
      if (changed !== current) write(settingsFile, changed);
      return changed;
    },
    allowsExternal: () => readJsonFile(preferencesFile).allowExternal === true,
    allowExternal: (allowExternal) => write(preferencesFile, { allowExternal }),
  };
}

/** The file's record, to be written anew. What can't be read is set aside: it may hold all that the user has set. */
function takeOver(file: string): Fields {
  let text: string;
  try {
    text = readFileSync(file, 'utf8');
  } catch (cause) {
    if (cause instanceof Error && 'code' in cause && cause.code === 'ENOENT') return {};
    throw new Refusal(503, 'Chưa đọc được cài đặt nguồn LIVE Studio (file đang bị khoá).', {
      cause,
    });
  }
  const record = parseJson(text);
  if (isFields(record)) return record;
  renameSync(file, `${file}.unreadable-${Date.now()}`);
  return {};
}
