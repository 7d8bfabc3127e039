import { useEffect, useRef, useState } from 'preact/hooks';
import { tenantPathPrefix } from '../../interface/ui/desk.ts';
import { showShortcutToast } from '../../interface/ui/notices.ts';
import { sendForm, serviceApi } from '../../interface/ui/request.ts';
import { accountSignal } from '../../interface/ui/store.ts';
import { type MediaUploadResult, type UploadOptions, uploadMediaFile } from '../upload.ts';

const IDLE = { name: '', busy: false, failed: false, text: '' };

function sentenceOf(failure: unknown): string {
  // The browser's own words for a broken connection.
  if (failure instanceof TypeError) return 'Mất kết nối khi tải tệp. Hãy thử lại.';
  return (failure instanceof Error && failure.message) || 'Tải tệp thất bại';
}

/** One upload at a time to the account's channel. It ends with the view that began it. */
export function useUpload() {
  const [state, setState] = useState(IDLE);
  const running = useRef<AbortController>(undefined);
  useEffect(() => () => running.current?.abort(), []);

  /**
   * `take` hears of the result unless it is stale, and answers whether it still had a use for it, or in words what has
   * become of it.
   */
  async function upload(
    file: File,
    options: UploadOptions,
    take: (result: MediaUploadResult) => boolean | string,
  ): Promise<void> {
    const run = new AbortController();
    // Nobody asks for the old account's job with the new account's rights.
    const signal = AbortSignal.any([run.signal, accountSignal()]);
    running.current = run;
    const say = (text: string) =>
      signal.aborted || setState({ ...IDLE, name: file.name, busy: true, text });
    const api = `${tenantPathPrefix()}/api`;
    say('⏳ Đang chuẩn bị tải tệp...');
    try {
      const result = await uploadMediaFile(file, {
        ...options,
        signal,
        onStatus: say,
        uploadUrl: `${api}/upload`,
        uploadRequest: (url, form) => sendForm(url, form, signal),
        statusUrlPrefix: `${api}/video-processing/`,
        fetchJson: (url) => serviceApi(url, undefined, signal),
      });
      signal.throwIfAborted();
      const taken = take(result);
      setState({ ...IDLE, text: taken ? '✅ Đã tải tệp thành công.' : '' });
      if (taken) showShortcutToast(taken === true ? 'Đã tải tệp lên thành công' : taken);
    } catch (failure) {
      if (run.signal.aborted) return;
      const text = signal.aborted ? '' : sentenceOf(failure);
      setState({ ...IDLE, name: file.name, failed: true, text });
      showShortcutToast(text);
    }
  }

  return {
    ...state,
    upload,
    cancel() {
      running.current?.abort();
      setState({ ...IDLE, text: 'Đã hủy tải tệp.' });
    },
    forget: () => setState(IDLE),
  };
}
