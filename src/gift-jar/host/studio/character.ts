import { firstText } from '../../../lib/otherwise.ts';
import { finiteNumberOf, isFields } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { clamp } from '../../../widgets/geometry.ts';
import {
  type ReferenceMime,
  TOO_LARGE,
  validateReferenceImageBuffer,
} from '../../engine/referenceImage.ts';

/** Also what one layer of a jar may weigh. */
export const MAX_REFERENCE_IMAGE_BYTES = 6 * 1024 * 1024;

/** The picture of somebody who is to stand beside the jar. */
export interface Character {
  readonly bytes: Buffer;
  readonly mime: ReferenceMime;
  readonly fileName: string;
  /** A colour that goes with it. */
  readonly accent: readonly [red: number, green: number, blue: number];
}

/** The character picture of an order: a data URL, bare base64, or a record around one. Refuses what is no picture. */
export function parseAndValidateReferenceImage(input: unknown): Character | undefined {
  const { name, fileName, dataUrl, base64, data, sizeBytes } = isFields(input)
    ? input
    : { data: input };
  const text = firstText(dataUrl, base64, data).trim();
  if (!text && !isFields(input)) return;

  // A page that finds the file too large sends its size alone.
  const isTooLarge = !text && (finiteNumberOf(sizeBytes) ?? 0) > MAX_REFERENCE_IMAGE_BYTES;
  const bytes = Buffer.from(text.replace(/^data:[^,]*,/i, ''), 'base64');
  const checked = isTooLarge
    ? TOO_LARGE
    : validateReferenceImageBuffer(bytes, MAX_REFERENCE_IMAGE_BYTES);
  if (!checked.ok) throw new Refusal(422, checked.error, { code: checked.code });
  return {
    bytes,
    mime: checked.mime,
    fileName: firstText(name, fileName).replace(/\s+/g, ' ').slice(0, 120),
    accent: accentOf(bytes),
  };
}

/** From bytes all over the file: it only has to be the same colour for the same picture. */
function accentOf(bytes: Buffer): Character['accent'] {
  const step = Math.max(1, Math.floor(bytes.length / 64));
  const samples: number[] = [];
  for (let at = 16; at + 2 < bytes.length; at += step) samples.push(at);
  if (samples.length === 0) return [255, 168, 212];
  const mean = (channel: number) => {
    const sum = samples.reduce((total, at) => total + (bytes[at + channel] ?? 0), 0);
    return clamp(Math.round(sum / samples.length), 70, 255);
  };
  return [mean(0), mean(1), mean(2)];
}
