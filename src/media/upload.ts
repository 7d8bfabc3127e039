import { type Fields, fieldsOf, textOf } from '../lib/read.ts';
import { hasHevcCodec } from './hevc.ts';
import { isVideoFile, type UploadKind, uploadLimit } from './mediaFile.ts';
import { type ProcessingMode, type WaitOptions, waitForProcessedUpload } from './processing.ts';

export interface UploadOptions extends WaitOptions {
  readonly kind?: UploadKind;
  /** Without one, the service decides. */
  readonly processingMode?: ProcessingMode | '';
  /** Takes the place of the limit for the kind. */
  readonly maxBytes?: number | undefined;
  /** Tried on the file's type. */
  readonly acceptMimeRegex?: RegExp;
  readonly disallowAlphaForImage?: boolean;
  readonly checkHevc?: boolean;
  readonly alwaysSendProcessingMode?: boolean;
  /** A mode that nobody took up is a failure. */
  readonly requireProcessing?: boolean;
  /** So is one that left the file as it was. */
  readonly requireNewProcessedUrl?: boolean;
  readonly uploadUrl?: string;
  readonly uploadRequest?: (url: string, form: FormData) => Promise<unknown>;

  readonly sizeErrorMessage?: string;
  readonly typeErrorMessage?: string;
  readonly hevcErrorMessage?: string;
  readonly missingProcessorMessage?: string;
}

export interface MediaUploadResult {
  /** What to store: the processed file, else the uploaded one. */
  readonly url: string;
  readonly originalUrl: string;
  readonly processingMode: string;
  readonly hasHevc: boolean;
  /** The service's answer, with the `mediaId` of the file that counts. */
  readonly uploaded: Fields;
  readonly job: Fields;
}

/** For these kinds the service wants to be told that the file stays as it is. */
const NAMES_EVERY_MODE: readonly UploadKind[] = [
  'gift-jar-sticker',
  'vip-gift-frame',
  'leaderboard-frame',
];

const HEVC = 'Video HEVC/H.265 chỉ phát tiếng trên OBS Chromium.';
const USE_ANOTHER = 'Hãy đổi sang MP4 H.264/AVC hoặc WebM';

const postForm = async (url: string, body: FormData): Promise<unknown> =>
  (await fetch(url, { method: 'POST', body })).json();

function checkFile(file: File, kind: UploadKind, isVideo: boolean, options: UploadOptions): void {
  const limit = options.maxBytes || uploadLimit(kind, file);
  if (file.size > limit) {
    const megabytes = Math.round(limit / (1024 * 1024));
    throw new Error(
      options.sizeErrorMessage || `Tệp vượt quá dung lượng cho phép (tối đa ${megabytes} MB).`,
    );
  }
  if (options.acceptMimeRegex && !options.acceptMimeRegex.test(file.type)) {
    throw new Error(options.typeErrorMessage || 'Định dạng tệp không hợp lệ.');
  }
  if (options.processingMode === 'alpha' && !isVideo && options.disallowAlphaForImage) {
    throw new Error('Tách Alpha/VAP chỉ dùng cho video; ảnh/GIF chọn xóa phông xanh hoặc đen.');
  }
}

/**
 * Checks a file, sends it to the service and waits until its background is removed, if that was asked for. Every
 * failure carries a sentence for the user.
 */
export async function uploadMediaFile(
  file: File | null | undefined,
  options: UploadOptions = {},
): Promise<MediaUploadResult> {
  if (!file) throw new Error('Chưa chọn tệp để tải lên');
  const { kind = 'widget-image', onStatus, signal } = options;
  const { uploadUrl = '/api/upload', uploadRequest = postForm } = options;
  const mode = options.processingMode ?? '';
  const changesFile = mode !== '' && mode !== 'none';
  const isVideo = isVideoFile(file);
  checkFile(file, kind, isVideo, options);

  const hasHevc = isVideo && options.checkHevc !== false && (await hasHevcCodec(file));
  if (hasHevc && !changesFile) {
    throw new Error(options.hevcErrorMessage || `${HEVC} ${USE_ANOTHER} trước khi upload.`);
  }

  onStatus?.(
    changesFile ? '⏳ Đang tải và xử lý nền tệp (có thể vài phút)...' : '⏳ Đang tải tệp lên...',
    'uploading',
  );
  const form = new FormData();
  form.append('file', file);
  form.append('kind', kind);
  const namesMode =
    changesFile || options.alwaysSendProcessingMode || NAMES_EVERY_MODE.includes(kind);
  if (mode && namesMode) form.append('processingMode', mode);

  signal?.throwIfAborted();
  const answer = fieldsOf(await uploadRequest(uploadUrl, form));
  const originalUrl = textOf(answer.url);
  if (!answer.success || !originalUrl) {
    throw new Error(textOf(answer.error) || 'Không thể tải tệp lên');
  }
  if (options.requireProcessing && changesFile && !answer.processing) {
    throw new Error(
      options.missingProcessorMessage ||
        "Máy xử lý video (VPS Connector) chưa nhận được tác vụ — kiểm tra VPS rồi thử lại, hoặc chọn 'Giữ nguyên'.",
    );
  }

  const job = await waitForProcessedUpload(answer, options);
  const url = textOf(job.url) || originalUrl;
  if (url === originalUrl && changesFile && options.requireNewProcessedUrl) {
    throw new Error('Tách nền chưa tạo file mới. Hãy kiểm tra tác vụ xử lý rồi tải lại.');
  }
  if (url === originalUrl && hasHevc) {
    throw new Error(
      `Video HEVC chưa được chuyển đổi nên không hiện hình trên OBS Chromium. ${USE_ANOTHER}.`,
    );
  }
  return {
    url,
    originalUrl,
    processingMode: textOf(job.processingMode) || textOf(answer.processingMode) || mode || 'none',
    hasHevc,
    uploaded: { ...answer, mediaId: answer.mediaId || job.mediaId },
    job,
  };
}
