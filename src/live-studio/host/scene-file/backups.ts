import {
  createCipheriv,
  createDecipheriv,
  randomBytes,
  randomUUID,
  type ScryptOptions,
  scrypt,
} from 'node:crypto';
import { readdir, readFile, rename, rm } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { promisify } from 'node:util';
import { writeFileAtomic } from '../../../lib/host/atomicFile.ts';
import { fieldsOf, parseJson, textOf } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import type { StudioBackup } from './backup.ts';

const ENVELOPE = 'Quorvela-StudioBackup-Protected-v1';
const KEPT = 30;

export interface BackupsOptions {
  readonly folder: string;
  /** The scene file whose changes can be undone. */
  readonly configPath: string;
  /** Only who has both can read a backup. */
  readonly passPhrase: string;
  readonly salt: string;
}

/** The changes that can be undone, each in an enciphered file: they hold links with their keys. */
export interface StudioBackups {
  /** Gives the new backup's file. */
  save(backup: StudioBackup): Promise<string>;
  /** The backups of this scene file, newest first. */
  list(): Promise<readonly string[]>;
  /** What a backup holds, as it was stored. */
  read(file: string): Promise<unknown>;
  /** Of a change that never happened. */
  discard(file: string): Promise<void>;
  /** Its change has been undone: the next undo takes the one before. */
  markRestored(file: string): Promise<void>;
}

const deriveKey = promisify<string, string, number, ScryptOptions, Buffer>(scrypt);

export function createStudioBackups(options: BackupsOptions): StudioBackups {
  const { folder, configPath, passPhrase, salt } = options;
  let key: Promise<Buffer> | undefined;
  /** For which scene file each backup is; its file never changes. */
  const scenePaths = new Map<string, string>();

  function backupCipherKey(): Promise<Buffer> {
    key ??= deriveKey(passPhrase, salt, 32, { N: 16_384, r: 8, p: 1 });
    return key;
  }

  async function encodeBackupEnvelope(backup: StudioBackup) {
    const iv = randomBytes(12);
    const cipher = createCipheriv('aes-256-gcm', await backupCipherKey(), iv);
    const text = Buffer.concat([cipher.update(JSON.stringify(backup), 'utf8'), cipher.final()]);
    return {
      Kind: ENVELOPE,
      InnerKind: backup.Kind,
      ConfigPath: backup.ConfigPath,
      CreatedUtc: backup.CreatedUtc,
      Iv: iv.toString('base64'),
      Tag: cipher.getAuthTag().toString('base64'),
      Ciphertext: text.toString('base64'),
    };
  }

  /** One that an earlier version has stored in the clear is read as it is. */
  async function decodeBackupEnvelope(stored: unknown): Promise<unknown> {
    const { Kind, Iv, Tag, Ciphertext } = fieldsOf(stored);
    if (Kind !== ENVELOPE) return stored;
    const bytes = (text: unknown) => Buffer.from(textOf(text), 'base64');
    try {
      const iv = bytes(Iv);
      const decipher = createDecipheriv('aes-256-gcm', await backupCipherKey(), iv, {
        authTagLength: 16,
      }).setAuthTag(bytes(Tag));
      const text = Buffer.concat([decipher.update(bytes(Ciphertext)), decipher.final()]);
      return parseJson(text.toString('utf8'));
    } catch {
      throw new Refusal(
        409,
        'Không mở được bản sao lưu gần nhất: nó thuộc người dùng Windows khác, hoặc đã hỏng.',
      );
    }
  }

  async function names(): Promise<readonly string[]> {
    const files = await readdir(folder).catch(() => []);
    return files.filter((name) => /^backup-.*\.json$/.test(name)).sort((a, b) => (a < b ? 1 : -1));
  }

  /** Undefined for a file that is no backup. */
  async function scenePathOf(name: string): Promise<string | undefined> {
    const known = scenePaths.get(name);
    if (known !== undefined) return known;
    const stored = parseJson(await readFile(join(folder, name), 'utf8').catch(() => ''));
    if (stored === undefined) return undefined;
    const path = textOf(fieldsOf(stored).ConfigPath);
    scenePaths.set(name, path);
    return path;
  }

  return {
    async save(backup) {
      const time = new Date().toISOString().replace(/[:.]/g, '-');
      const file = join(folder, `backup-${time}-${randomUUID().slice(0, 8)}.json`);
      const envelope = JSON.stringify(await encodeBackupEnvelope(backup), null, 2);
      try {
        await writeFileAtomic(file, envelope);
      } catch (cause) {
        const sentence = 'Chưa ghi được bản sao lưu (ổ đĩa đầy hoặc bị khoá), nên chưa đổi gì.';
        throw new Refusal(503, sentence, { cause });
      }
      for (const name of (await names()).slice(KEPT)) {
        await rm(join(folder, name), { force: true }).catch(() => undefined);
      }
      return file;
    },
    async list() {
      const own = resolve(configPath).toLowerCase();
      const files: string[] = [];
      for (const name of await names()) {
        const path = await scenePathOf(name);
        if (path === '' || (path && resolve(path).toLowerCase() === own)) {
          files.push(join(folder, name));
        }
      }
      return files;
    },
    read: async (file) => decodeBackupEnvelope(parseJson(await readFile(file, 'utf8'))),
    discard: (file) => rm(file, { force: true }),
    markRestored: (file) => rename(file, `${file}.restored`),
  };
}
