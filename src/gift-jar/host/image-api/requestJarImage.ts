import { fieldsOf, listOf, parseJson, textOf } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { PNG_SIGNATURE } from '../pictures/pngWriter.ts';
import type { ImageRequest } from '../serviceImages.ts';
import type { ImageApi } from './imageApi.ts';

const LIMIT_MS = 180_000;
const MOST_TEXT = 16 * 1024 * 1024;
const MOST_PIXELS = 1080;

/** Has an image API draw one jar. It may cost money: nothing is tried twice. */
export async function requestJarImage(request: ImageRequest, api: ImageApi): Promise<Buffer> {
  if (!api.apiKey) throw new Refusal(502, 'Chưa cấu hình OpenAI tại Superadmin → Desktop.');
  const answer = await send(request, api);
  if (!answer.ok) {
    // Its text may hold keys and private prompts.
    await answer.body?.cancel();
    const problem =
      answer.status >= 500
        ? `Máy chủ OpenAI đang gặp sự cố tạm thời (${answer.status}).`
        : `OpenAI tạo ảnh lỗi HTTP ${answer.status}.`;
    throw new Refusal(
      502,
      `${problem} Kiểm tra key, quyền model và hạn mức trong Superadmin → Desktop.`,
    );
  }
  return readPicture(await answer.text());
}

async function send({ signal, ...request }: ImageRequest, api: ImageApi): Promise<Response> {
  const late = AbortSignal.timeout(LIMIT_MS);
  const { path, headers, body } = bodyOf(request, api);
  try {
    return await fetch(api.baseUrl + path, {
      method: 'POST',
      redirect: 'error',
      headers: { ...headers, Authorization: `Bearer ${api.apiKey}` },
      body,
      signal: AbortSignal.any(signal ? [signal, late] : [late]),
    });
  } catch (cause) {
    if (signal?.aborted) throw new Refusal(502, 'Đã hủy kết nối tạo ảnh OpenAI.', { cause });
    throw new Refusal(
      502,
      late.aborted
        ? 'Hết thời gian chờ OpenAI (timeout).'
        : 'Lỗi kết nối tới OpenAI. Kiểm tra mạng rồi thử lại.',
      { cause },
    );
  }
}

function bodyOf(
  { prompt, referenceBuffer, referenceMime = 'image/png' }: ImageRequest,
  { model, quality }: ImageApi,
) {
  const fields = {
    model,
    quality,
    prompt: prompt.slice(0, 4000),
    n: 1,
    size: '1024x1024',
    background: 'transparent',
    output_format: 'png',
  };
  if (!referenceBuffer?.length) {
    const headers = { 'Content-Type': 'application/json' };
    return { path: '/images/generations', headers, body: JSON.stringify(fields) };
  }
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, String(value));
  if (model === 'gpt-image-1.5') form.append('input_fidelity', 'high');
  const ending = { 'image/jpeg': 'jpg', 'image/webp': 'webp' }[referenceMime] ?? 'png';
  const file = new Blob([new Uint8Array(referenceBuffer)], { type: referenceMime });
  form.append('image', file, `reference.${ending}`);
  return { path: '/images/edits', headers: {}, body: form };
}

function readPicture(text: string): Buffer {
  const answer = parseJson(text);
  if (answer === undefined) {
    throw new Refusal(
      502,
      'Không thể phân tích phản hồi JSON của OpenAI thành dữ liệu ảnh hợp lệ.',
    );
  }
  const [first] = listOf(fieldsOf(answer).data);
  const base64 = textOf(fieldsOf(first).b64_json);
  if (!base64 || base64.length > MOST_TEXT) {
    throw new Refusal(
      502,
      'OpenAI không trả dữ liệu hình ảnh b64_json hợp lệ hoặc ảnh vượt 12 MB.',
    );
  }
  const file = Buffer.from(base64, 'base64');
  if (file.length < 45 || !file.subarray(0, 8).equals(PNG_SIGNATURE)) {
    throw new Refusal(502, 'Dữ liệu trả về không phải là tệp PNG hợp lệ.');
  }
  const sides = [file.readUInt32BE(16), file.readUInt32BE(20)];
  if (!sides.every((side) => side > 0 && side <= MOST_PIXELS)) {
    throw new Refusal(502, 'API phải trả ảnh 1K, tối đa 1080 × 1080 pixel.');
  }
  return file;
}
