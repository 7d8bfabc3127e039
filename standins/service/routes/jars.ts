/*
 * Answers for jar pictures in three ways: as files under the public folder, as addresses that a
 * manifest lists, and as drawings made on request. Both file routes end in `bytesOf`, which turns
 * a missing file into a 404; the listed route first asks `listedPath` which file stands behind the
 * address. The drawing route chooses a drawing from the fields of the body and remembers it in a
 * map that lives as long as the program.
 */
import { readFile } from 'node:fs/promises';
import { extname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type Fields, fieldsOf, parseJson, textOf } from '../../../src/lib/read.ts';
import { Refusal } from '../../../src/lib/refusal.ts';
import { findFile } from '../../../src/server/host/files.ts';
import { drawSticker, drawStudioJar, recolour } from '../drawings.ts';
import type { StandinRoute } from '../route.ts';

/** What a release publishes on the service: the pictures as this source draws them. */
const PUBLIC = fileURLToPath(new URL('../../../public/', import.meta.url));

const TYPES: Readonly<Record<string, string>> = {
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.webp': 'image/webp',
};

async function bytesOf(path: string): Promise<Uint8Array<ArrayBuffer>> {
  const file = await findFile(PUBLIC, path);
  if (!file) throw new Refusal(404, 'Không tìm thấy tệp');
  return new Uint8Array(await readFile(file.path));
}

/** The path of the picture that the signed list names with this address. */
async function listedPath(address: string): Promise<string> {
  // The manifest is JSON whose `payload` is again JSON written as a text, so it is parsed twice
  // before the assets can be read.
  const list = fieldsOf(
    parseJson(new TextDecoder().decode(await bytesOf('/shared/jars/desktop-manifest.json'))),
  );
  const { assets } = fieldsOf(parseJson(textOf(list.payload)));
  // The keys of `assets` are file paths and the values carry the `url`. A listed url may begin
  // with a host while the request brings just a pathname, hence the comparison of endings.
  const found = Object.entries(fieldsOf(assets)).find(([, asset]) =>
    textOf(fieldsOf(asset).url).endsWith(address),
  );
  if (!found) throw new Refusal(404, 'Không tìm thấy tệp');
  return found[0];
}

const pictures = new Map<string, Buffer>();

function draw(body: Fields): Promise<Buffer> {
  const { imagePurpose, stickerDescription, variantBaseStyle, variantDescription } = body;
  // The sticker is decided before the prompt is checked, so it needs no prompt. Without
  // `variantBaseStyle` a new jar is drawn from the prompt; with it the reference picture is
  // recoloured, and the prompt must still be there.
  if (imagePurpose === 'gift-jar-sticker') return drawSticker(textOf(stickerDescription));
  if (!textOf(body.prompt)) throw new Refusal(400, 'Thiếu mô tả ảnh');
  if (!variantBaseStyle) return drawStudioJar(textOf(body.prompt));
  const reference = Buffer.from(textOf(body.referenceBase64), 'base64');
  return recolour(reference, textOf(variantDescription));
}

export const routes: readonly StandinRoute[] = [
  {
    route: 'GET /shared/jars/*',
    auth: 'none',
    async handle({ url: { pathname } }) {
      const type = TYPES[extname(pathname)] ?? 'application/octet-stream';
      return new Response(await bytesOf(pathname), { headers: { 'content-type': type } });
    },
  },
  {
    route: 'GET /r2/jar-assets/*',
    auth: 'none',
    async handle({ url: { pathname }, headers }) {
      const bytes = await bytesOf(await listedPath(pathname));
      const type = { 'content-type': 'image/webp' };
      // Understands the open form `bytes=400-`. Another form, or no header, leaves `start`
      // undefined and the whole file goes out with 200. The text "0" counts as a start, so
      // `bytes=0-` gets a 206.
      const [, start] = /^bytes=(\d+)-$/.exec(headers.get('range') ?? '') ?? [];
      if (!start || Number(start) >= bytes.length) return new Response(bytes, { headers: type });

      // Positions count from zero and the last one is included: 1000 bytes from 400 give `bytes
      // 400-999/1000`, which is 600 bytes.
      const range = `bytes ${start}-${bytes.length - 1}/${bytes.length}`;
      return new Response(bytes.slice(Number(start)), {
        status: 206,
        headers: { ...type, 'content-range': range },
      });
    },
  },
  {
    route: 'GET /:slug/api/tiktok/gift-jar-image-settings',
    auth: 'bearer',
    handle: () => ({ success: true, settings: { configured: true } }),
  },
  {
    route: 'POST /:slug/api/tiktok/gift-jar-image',
    auth: 'bearer',
    async handle({ body }, account) {
      // The slug is part of the key, so two channels that use the same request id get pictures of
      // their own.
      const request = `${account.slug} ${textOf(body.requestId)}`;
      // Whoever asks again with the same id pays only once.
      const picture = pictures.get(request) ?? (await draw(body));
      // Reached after the drawing has succeeded, so a refused request leaves nothing behind and
      // its id can be used again.
      pictures.set(request, picture);
      return new Response(new Uint8Array(picture), { headers: { 'content-type': 'image/png' } });
    },
  },
];
