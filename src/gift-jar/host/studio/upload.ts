/*
 * Checks a jar that the user brings along and turns it into the same Artwork that a job produces,
 * so the studio can keep both in one way. The full picture is read first, because its size is the
 * measure for the variant's fields and for the two layers. What is wrong with a picture or the
 * outline ends in a Refusal, while most descriptive fields fall back on a default. Nothing is
 * written here; the id and the files come later.
 */
import { readFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { choiceOr, countOr, firstText } from '../../../lib/otherwise.ts';
import { type Fields, fieldsOf, textOf } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { readVariantMetadata } from '../../aiVariant.ts';
import { DEFAULT_JAR } from '../../engine/stockSkins.ts';
import { normalizeJarTitle } from '../../engine/texts.ts';
import type { JarPoint } from '../../geometry.ts';
import { inspectPngBuffer } from '../pictures/pngHeader.ts';
import type { Artwork } from './artwork.ts';
import { MAX_REFERENCE_IMAGE_BYTES } from './character.ts';
import { sanitizeNormBounds, sanitizeNormMouth } from './jarFit.ts';
import { TITLE_MODES } from './storedSkin.ts';

/** A jar that the user brings along, once its pictures and fields have passed. */
export interface ReadUpload extends Artwork {
  /**
   * The studio compares it with those of its jars to recognise an upload that is sent again.
   */
  readonly variantRequestId: string | undefined;
}

export async function readUpload(upload: Fields, folder: string): Promise<ReadUpload> {
  const full = await readPicture(upload, folder);
  // Width and height are taken from the PNG itself, not from fields of the request.
  const { width, height } = inspectPngBuffer(full);
  const variant = readVariantMetadata(upload, width, height);
  const layers = {
    full,
    back: readLayer(upload.backImageDataUrl, full, width, height),
    front: readLayer(upload.frontImageDataUrl, full, width, height),
  };
  const titleText = normalizeJarTitle(firstText(upload.titleText, upload.name), 'Hũ Tải Lên');
  // The served addresses and the variant's fields are spread last, so what they bring replaces the
  // values above them.
  return {
    variantRequestId: variant?.variantRequestId,
    layers,
    skin: {
      name: titleText,
      kind: 'custom',
      source: 'uploaded',
      badge: 'Hũ tải lên',
      status: 'ready',
      titleText,
      titleMode: choiceOr(upload.titleMode, TITLE_MODES, 'editable'),
      prompt: textOf(upload.prompt).slice(0, 200) || 'Ảnh hũ PNG tải lên trực tiếp',
      styleSuggestion: 'PNG tải lên',
      hasReferenceImage: false,
      width,
      height,
      mouth: sanitizeNormMouth(upload.mouth, DEFAULT_JAR.mouth),
      titleBounds: sanitizeNormBounds(upload.titleBounds, DEFAULT_JAR.titleBounds),
      donorBounds: sanitizeNormBounds(upload.donorBounds, DEFAULT_JAR.donorBounds),
      interiorPolygon: readOutline(upload.interiorPolygon),
      transparentRatio: countOr(upload.transparentRatio, 0.35),
      interiorAreaRatio: countOr(upload.interiorAreaRatio, 0.4),
      demoMode: false,
      provider: 'direct-png-upload',
      createdAt: Date.now(),
      archived: false,
      ...servedAddresses(upload),
      ...variant,
    },
  };
}

const PNG_URL = /^data:image\/png;base64,/i;
/**
 * Base64 turns 3 bytes into 4 characters, and 32 more are allowed. A limit of 10 bytes would give
 * 4 groups, 16 characters, and 48 with the allowance.
 */
const LONGEST_BASE64 = Math.ceil(MAX_REFERENCE_IMAGE_BYTES / 3) * 4 + 32;

async function readPicture(upload: Fields, folder: string): Promise<Buffer> {
  const { imageDataUrl, image } = upload;
  // The picture may come as imageDataUrl, as image, or as the dataUrl inside an image object. The
  // first that is a text counts.
  const text = firstText(imageDataUrl, image, fieldsOf(image).dataUrl).trim();
  const [head = ''] = PNG_URL.exec(text) ?? [];
  // Measured on the text, before decoding, so that an oversized picture takes no second buffer.
  if (text.length - head.length > LONGEST_BASE64) {
    throw new Refusal(413, 'File PNG vượt quá giới hạn 6 MB.');
  }
  // A text without the PNG head is taken for the address of a picture in the folder.
  const file = head ? Buffer.from(text.slice(head.length), 'base64') : await readOwn(text, folder);
  // An empty payload, a foreign address and a file that can't be read all arrive here as an empty
  // buffer and get the same answer.
  if (file.length === 0) {
    throw new Refusal(
      400,
      'Ảnh tải lên phải ở định dạng PNG tách nền (data:image/png;base64,...).',
    );
  }
  // Needed besides the check on the text: that one lets a few bytes too many through, and says
  // nothing of a file read from the folder.
  if (file.length > MAX_REFERENCE_IMAGE_BYTES) {
    throw new Refusal(400, 'File PNG vượt quá giới hạn 6 MB.');
  }
  return file;
}

/** A picture that the account's folder has already, by its address. */
async function readOwn(address: string, folder: string): Promise<Buffer> {
  // Only the last part of the address is used: "/jars/custom-1.png" and "../../custom-1.png" both
  // mean custom-1.png in this folder. A name with a query behind it fails the pattern.
  const name = basename(address);
  if (!/^[\w-]+\.png$/i.test(name)) return Buffer.alloc(0);
  return readFile(join(folder, name)).catch(() => Buffer.alloc(0));
}

/** A jar without this layer takes the whole picture for it. */
function readLayer(url: unknown, full: Buffer, width: number, height: number): Buffer {
  const text = textOf(url);
  // An ordinary address, too, counts as no layer here. Only data URLs are decoded.
  if (!PNG_URL.test(text)) return full;
  const layer = Buffer.from(text.replace(PNG_URL, ''), 'base64');
  const size = inspectPngBuffer(layer);
  // A full picture of 800 by 600 refuses a layer of 800 by 601.
  if (layer.length > MAX_REFERENCE_IMAGE_BYTES || size.width !== width || size.height !== height) {
    throw new Refusal(400, 'Các lớp PNG phải có cùng kích thước, tối đa 6 MB mỗi lớp.');
  }
  return layer;
}

function readOutline(given: unknown): readonly JarPoint[] {
  // Only a missing outline gets the default. Null or a text becomes a list without points and is
  // refused below.
  if (given === undefined) return DEFAULT_JAR.interiorPolygon;
  const points = Array.isArray(given) ? given.map(fieldsOf) : [];
  const outline = points.flatMap(({ x, y }) => {
    const isInPicture = [x, y].every(
      (value) => typeof value === 'number' && value >= 0 && value <= 1,
    );
    return isInPicture ? { x: Number(x), y: Number(y) } : [];
  });
  // Points outside 0 to 1 were dropped above, so a shorter list means that one was bad. Five
  // points with one x of 1.2 leave four, which would be enough, but 4 is not 5 and the outline is
  // refused.
  if (outline.length !== points.length || outline.length < 4 || outline.length > 128) {
    throw new Refusal(400, 'Vùng lòng hũ phải có 4–128 điểm hợp lệ trong ảnh.');
  }
  return outline;
}

/** An address of the service, as its uploads answer with it. */
const SERVED = /^(?:https:\/\/|\/(?!\/))\S+$/;

function servedAddresses(upload: Fields) {
  const { servedArtworkUrl, servedBackUrl, servedFrontUrl } = upload;
  // All three addresses count or none does. With none, the studio gives the jar addresses under
  // its own prefix.
  const addresses = [servedArtworkUrl, servedBackUrl, servedFrontUrl].map(textOf);
  // An overlay that found only some of the layers would show half a jar.
  if (!addresses.every((address) => SERVED.test(address))) return {};
  const [artwork = '', back = '', front = ''] = addresses;
  return { servedArtworkUrl: artwork, servedBackUrl: back, servedFrontUrl: front };
}
