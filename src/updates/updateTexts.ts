/*
 * Turns an updater snapshot into Vietnamese text for the interface: a status sentence, a progress
 * report with title, text and optional percentage, and a download size. The functions are pure and
 * read nothing but the snapshot, so the same state gives the same words.
 */
import type { UpdaterSnapshot } from './updater.ts';

/** The updater's state in a sentence. */
export function updateStatusText(updater: UpdaterSnapshot): string {
  const { status, availableVersion, progressPercent, error } = updater;
  switch (status) {
    case 'downloaded':
      return `Đã tải xong v${availableVersion} — Tự cài ở lần mở App kế tiếp`;
    case 'downloading':
      return `Đang tải bản cập nhật (${progressPercent}%)...`;
    case 'available':
      return `Có bản mới v${availableVersion}`;
    case 'checking':
      return 'Đang kiểm tra...';
    case 'installing':
      return 'Đang mở trình cài đặt...';
    case 'error':
      return error || 'Không kiểm tra được cập nhật';
    // Covers idle, not-available and installed.
    default:
      return 'Đang ở bản ổn định mới nhất';
  }
}

export interface UpdateProgress {
  readonly title: string;
  readonly text: string;
  /** In percent; without it nobody knows how far it is. */
  readonly value?: number;
  /** Why it has ended without the new version. */
  readonly failure?: string;
  /** Nothing else can be done meanwhile. */
  readonly isInstalling: boolean;
}

const MB = 1_048_576;

/** What an update on its way tells by itself; nothing while there is none. */
export function updateProgress(updater: UpdaterSnapshot): UpdateProgress | null {
  const { status, availableVersion, installedVersion, error, progressPercent } = updater;
  // An install that is due at start counts already, whatever the status says; it can still be
  // idle.
  const isInstalling = updater.installOnStartup || status === 'installing';
  const isComing = ['available', 'downloading', 'downloaded'].includes(status);

  // The success flag can outlast the install it tells of, so it gives way as soon as another
  // version is coming or being installed.
  if (updater.installationSucceeded && !isInstalling && !isComing) {
    return {
      title: `✅ Cập nhật thành công · v${installedVersion}`,
      text: 'App đã mở lại bằng phiên bản mới. Bạn có thể tiếp tục sử dụng.',
      value: 100,
      isInstalling,
    };
  }
  // A failed check knows no version and installs nothing. It passes by here and ends as null
  // further down, so it isn't reported as a broken update.
  if (status === 'error' && (availableVersion || isInstalling)) {
    return { title: '⚠️ Chưa hoàn tất cập nhật', text: '', failure: error, isInstalling };
  }
  // Stands before the downloaded case: a loaded version that is due at start is told as being
  // installed, not as waiting for the next one.
  if (isInstalling) {
    return {
      title: `⬇️ Đang cài bản mới · v${availableVersion}`,
      text: 'Đang kiểm tra bộ cài. Cửa sổ tiến độ cài đặt sẽ mở; App tự mở lại khi hoàn tất.',
      isInstalling,
    };
  }
  if (status === 'downloaded') {
    return {
      title: `⬇️ Đã tải xong · v${availableVersion}`,
      text: 'App đang dùng tiếp tục chạy bình thường. Bản mới sẽ tự cài ở lần mở App kế tiếp.',
      value: 100,
      isInstalling,
    };
  }
  // What remains after this is available or downloading, and just the latter has a percentage to
  // show.
  if (!isComing) return null;
  return {
    title: `⬇️ Đang tải bản mới · v${availableVersion}`,
    text: 'Bạn có thể tiếp tục sử dụng App trong lúc tải.',
    ...(status === 'downloading' && { value: progressPercent }),
    isInstalling,
  };
}

/** "38.4 / 91.2 MB" while something is downloaded. */
export function downloadedSize({ status, transferred, total }: UpdaterSnapshot): string {
  // The total can be 0 while a download has begun; without this check the text would read "1.0 /
  // 0.0 MB".
  if (status !== 'downloading' || total <= 0) return '';
  return `${(transferred / MB).toFixed(1)} / ${(total / MB).toFixed(1)} MB`;
}
