import { randomUUID } from 'node:crypto';
import { readFileSync, renameSync } from 'node:fs';
import { readFile, rm, writeFile } from 'node:fs/promises';
import { renameWithRetry } from '../../../lib/host/atomicFile.ts';
import { pause } from '../../../lib/pause.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { parseStudioConfig, type SceneFile } from './sceneFile.ts';

/** LIVE Studio's own scene file. It writes there whenever it runs, and knows nothing of the desk. */
export interface SceneFileStore {
  /** Undefined when there is none. */
  read(): Promise<SceneFile | undefined>;
  /** Puts the next text in the place of the file that it was made from. Refuses when that is no longer there. */
  atomicWriteConfig(original: SceneFile, next: string): Promise<void>;
}

/** Half a file is one that is just being written: a moment later it is whole. */
const READINGS = 4;
const READING_PAUSE_MS = 100;

/** `isRunning` tells whether LIVE Studio runs; undefined when the system doesn't say. */
export function createSceneFileStore(
  file: string,
  isRunning: () => Promise<boolean | undefined>,
): SceneFileStore {
  async function read(): Promise<SceneFile | undefined> {
    for (let reading = 1; ; reading++) {
      try {
        return parseStudioConfig(await readFile(file));
      } catch (failure) {
        if (codeOf(failure) === 'ENOENT') return undefined;
        if (reading === READINGS) {
          throw asRefusal(failure, 'Chưa đọc được file cấu hình LIVE Studio (đang bị khoá).');
        }
      }
      await pause(READING_PAUSE_MS);
    }
  }

  async function requireClosed(): Promise<void> {
    const running = await isRunning();
    if (running === undefined) {
      throw new Refusal(
        503,
        'Windows chưa cho biết TikTok LIVE Studio đã tắt hay chưa, nên file cấu hình được giữ nguyên. Thử lại sau ít giây.',
      );
    }
    if (running) {
      throw new Refusal(
        409,
        "Hãy tắt TikTok LIVE Studio trước khi ghi file cấu hình (hoặc bấm 'Mở / Kết nối LIVE Studio' để chỉnh trực tiếp khi đang mở).",
      );
    }
  }

  return {
    read,
    async atomicWriteConfig(original, next) {
      JSON.parse(next);
      const temporary = `${file}.${randomUUID().slice(0, 8)}.tmp`;
      try {
        await writeFile(temporary, next, { flush: true });
        // As late as can be: the system takes its time to answer.
        await requireClosed();
        await renameWithRetry(temporary, file, async () => {
          // In one step with the rename: whatever LIVE Studio saves in between would be gone.
          if (!readFileSync(file).equals(original.bytes)) throw changed();
          renameSync(temporary, file);
        });
      } catch (failure) {
        throw asRefusal(failure, 'Chưa ghi được file cấu hình LIVE Studio (đang bị khoá).');
      } finally {
        await rm(temporary, { force: true }).catch(() => undefined);
      }
    },
  };
}

const codeOf = (failure: unknown) =>
  failure instanceof Error && 'code' in failure ? failure.code : undefined;

const asRefusal = (cause: unknown, sentence: string) =>
  cause instanceof Refusal ? cause : new Refusal(503, sentence, { cause });

const changed = () =>
  new Refusal(
    409,
    'File cấu hình LIVE Studio vừa thay đổi trên ổ đĩa; hãy bấm Quét lại nguồn trước khi áp dụng.',
  );
