import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { loadDeviceId } from '../../../account/host/deviceId.ts';
import { removeUnfinishedWrites } from '../../../lib/host/atomicFile.ts';

const FULL = ['ENOSPC', 'EDQUOT'];

/**
 * Makes the folder ready for a run, and gives this machine's id. Without that there is no desk: a failure says in the
 * user's language what to do.
 */
export function openDataFolder(folder: string): { readonly deviceId: string } {
  try {
    mkdirSync(folder, { recursive: true });
    removeUnfinishedWrites(folder);
    return { deviceId: loadDeviceId(join(folder, 'device-id')) };
  } catch (failure) {
    const isFull =
      failure instanceof Error && 'code' in failure && FULL.includes(`${failure.code}`);
    const reason = isFull
      ? 'Ổ đĩa đã đầy. Hãy xoá bớt tệp rồi mở lại ứng dụng.'
      : 'Không ghi được vào thư mục dữ liệu. Hãy kiểm tra quyền ghi rồi mở lại ứng dụng.';
    throw new Error(`${reason}\n${folder}`, { cause: failure });
  }
}
