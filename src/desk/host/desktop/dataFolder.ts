import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { loadDeviceId } from '../../../account/host/deviceId.ts';
import { removeUnfinishedWrites } from '../../../lib/host/atomicFile.ts';

const FULL = ['ENOSPC', 'EDQUOT'];
const LOCKED = ['EACCES', 'EPERM', 'EROFS', 'EBUSY'];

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
    const code = failure instanceof Error && 'code' in failure ? String(failure.code) : '';
    if (FULL.includes(code)) {
      throw new Error(`Ổ đĩa đã đầy. Hãy xoá bớt tệp rồi mở lại ứng dụng.\n${folder}`);
    }
    if (LOCKED.includes(code)) {
      throw new Error(
        `Không ghi được vào thư mục dữ liệu. Hãy kiểm tra quyền ghi rồi mở lại ứng dụng.\n${folder}`,
      );
    }
    throw failure;
  }
}
