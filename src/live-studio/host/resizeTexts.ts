import { type SourceSize, sizeText } from '../sourceSize.ts';

/** What the user reads of a new size, in LIVE Studio and in its scene file. */
export interface ResizeTexts {
  /** Nothing was chosen in the open scene, or in the scene file. */
  readonly noneOpen: string;
  readonly none: string;
  readonly waiting: string;
  readonly applied: string;
  readonly saved: (count: number) => string;
}

const OTHERS_STAY = '(các nguồn ngoài Quorvela được giữ nguyên)';
const WHEN_READY =
  "Hãy bấm 'Mở tiếp' trong TikTok LIVE Studio — ứng dụng sẽ tự động áp dụng ngay khi cảnh mở ổn định!";

export function resolutionTexts(target: SourceSize): ResizeTexts {
  const size = sizeText(target);
  return {
    noneOpen: `Chọn ít nhất một nguồn Quorvela thuộc Scene đang mở trong LIVE Studio để áp dụng ${OTHERS_STAY}.`,
    none: `Chọn ít nhất một nguồn Quorvela hợp lệ để áp dụng ${size} ${OTHERS_STAY}.`,
    waiting: `⏳ Đã lưu cài đặt ${size}. ${WHEN_READY}`,
    applied: `Đã áp dụng ${size} trực tiếp vào LIVE Studio.`,
    saved: (count) =>
      `Đã lưu ${size} cho ${count} nguồn Quorvela vào cấu hình LIVE Studio (có bản sao lưu hoàn tác).`,
  };
}

export function fullSceneTexts(target: SourceSize): ResizeTexts {
  const size = sizeText(target);
  return {
    noneOpen:
      'Chọn ít nhất một nguồn Quorvela thuộc Scene đang mở trong LIVE Studio để giãn toàn khung.',
    none: `Chọn ít nhất một nguồn Quorvela hợp lệ để giãn toàn khung dọc ${OTHERS_STAY}.`,
    waiting: `⏳ Đã lưu cài đặt toàn khung ${size}. ${WHEN_READY}`,
    applied: `Đã đặt toàn khung scene ${size} trực tiếp trong LIVE Studio.`,
    saved: (count) =>
      `Đã đặt ${count} nguồn Quorvela khớp toàn khung scene ${size} trong file cấu hình.`,
  };
}
