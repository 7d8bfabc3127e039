/** Pictures that the service's image AI paints for the account. */

import { desk, tenantPathPrefix } from '../../../interface/ui/desk.ts';
import { askService, sendForm } from '../../../interface/ui/request.ts';
import { fieldsOf, parseJson, textOf } from '../../../lib/read.ts';
import { uploadMediaFile } from '../../../media/upload.ts';

const LIMIT_MS = 200_000;
const MOST_BYTES = 12 * 1024 * 1024;

interface Texts {
  /** When the service says no without a reason, and when its picture is too large. */
  readonly refused: string;
  readonly tooLarge: string;
}

/** The same `requestId` gives the same picture, and is paid for only once. */
export async function askPicture(
  request: { readonly requestId: string },
  signal: AbortSignal,
  { refused, tooLarge }: Texts,
): Promise<Blob> {
  const limit = AbortSignal.timeout(LIMIT_MS);
  const path = `${tenantPathPrefix()}/api/tiktok/gift-jar-image`;
  try {
    const answer = await askService(path, request, AbortSignal.any([signal, limit]));
    if (!answer.ok) {
      throw new Error(textOf(fieldsOf(parseJson(await answer.text())).error) || refused);
    }
    const picture = await answer.blob();
    if (picture.size > MOST_BYTES) throw new Error(tooLarge);
    return picture;
  } catch (failure) {
    if (limit.aborted && !signal.aborted) {
      throw new Error('Máy chủ tạo ảnh quá lâu chưa trả lời. Bấm “Nhận lại kết quả” để thử lại.');
    }
    throw failure;
  }
}

/** Keeps a picture on the service, where every overlay finds it. */
export async function keepOnService(
  picture: Blob,
  name: string,
  signal: AbortSignal,
): Promise<string> {
  const api = `${tenantPathPrefix()}/api`;
  const { url } = await uploadMediaFile(new File([picture], name, { type: 'image/png' }), {
    kind: 'gift-jar-sticker',
    processingMode: 'none',
    uploadUrl: `${api}/upload`,
    uploadRequest: (path, form) => sendForm(path, form, signal),
    statusUrlPrefix: `${api}/video-processing/`,
    signal,
  });
  return url;
}

/** What was asked for and not taken yet. It outlives a reload of the window. */
export interface Wish {
  readonly description: string;
  readonly requestId: string;
  /** Of a variant: the colour that it is painted from. */
  readonly variantId?: string;
}

/** Where the account's unfinished wish is kept. */
export function wishStore(name: string, style = '') {
  const key = [`quorvela.${name}.pending`, desk.get().tenantScope, style].filter(Boolean).join(':');
  return {
    read(): Wish | undefined {
      try {
        const stored = fieldsOf(parseJson(sessionStorage.getItem(key) ?? ''));
        const { description, requestId, variantId } = stored;
        const isWhole =
          typeof description === 'string' &&
          description.length <= 1200 &&
          /^[\w-]{8,100}$/.test(textOf(requestId));
        if (!isWhole) return;
        return { description, requestId: textOf(requestId), variantId: textOf(variantId) };
      } catch {
        return;
      }
    },
    keep(wish: Wish): void {
      try {
        sessionStorage.setItem(
          key,
          JSON.stringify({ ...wish, ...(style && { baseStyle: style }) }),
        );
      } catch {
        // Without it, only a reload loses the way back to the picture.
      }
    },
    forget(): void {
      try {
        sessionStorage.removeItem(key);
      } catch {
        // As above.
      }
    },
  };
}
