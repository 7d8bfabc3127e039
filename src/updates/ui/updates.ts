import { READ_UPDATER, UPDATER } from '../../desk/calls.ts';
import type { Command } from '../../interface/ui/command.ts';
import { desk, takeUpdater } from '../../interface/ui/desk.ts';
import { showNotice } from '../../interface/ui/notices.ts';
import { localApi } from '../../interface/ui/request.ts';

/** Reads how far an update is. What can't be read now comes with the next try. */
export async function readUpdater(): Promise<void> {
  const reply = await localApi(READ_UPDATER).catch(() => undefined);
  takeUpdater(reply?.updater);
}

export async function checkForUpdates(): Promise<void> {
  const reply = await localApi(UPDATER, { action: 'check' }).catch(() => undefined);
  takeUpdater(reply?.updater);
  // The feed is slow: the card shows how the check ends.
  if (reply?.updater?.status === 'checking') return;
  if (reply?.success && reply.updater.status !== 'error') {
    showNotice('🔄 Đã kiểm tra phiên bản cập nhật mới nhất.', 'success');
  } else {
    const reason = reply?.updater?.error || 'Không kiểm tra được bản cập nhật lúc này.';
    showNotice(reason, 'error');
  }
}

async function installUpdate(): Promise<void> {
  const reply = await localApi(UPDATER, { action: 'install' }).catch(() => undefined);
  takeUpdater(reply?.updater);
  if (!reply?.success) {
    showNotice(reply?.error || 'Không thể cài đặt bản cập nhật lúc này.', 'error');
  }
}

/** Puts a version that is loaded in place, which ends a live that runs. */
export const install: Command = {
  cannot: () =>
    desk.get().updater?.blockedByLive &&
    'Hãy ngắt kết nối TikTok LIVE trước khi khởi động lại cập nhật',
  run: installUpdate,
};

/** The user has read that the new version is running. */
export async function dismissUpdateNotice(): Promise<void> {
  const reply = await localApi(UPDATER, { action: 'dismiss' }).catch(() => undefined);
  takeUpdater(reply?.updater);
}
