import { Refusal } from '../../../lib/refusal.ts';
import { checkJarPicture, NO_JAR } from '../../engine/jarCheck.ts';
import type { JarGeometry } from '../../engine/jarLayout.ts';
import type { Picture } from '../../engine/picture.ts';
import { measureJarInteriorFromAlpha } from './jarInterior.ts';
import { splitJarLayers } from './jarLayers.ts';
import { inspectPngBuffer } from './pngHeader.ts';
import { decodePngBufferToRgba } from './pngReader.ts';
import { encodeRgbaToPngBuffer } from './pngWriter.ts';
import { type JarWords, renderProceduralJarRgba } from './proceduralJar.ts';
import { ensureJarAlphaTransparency, withoutReflections } from './transparency.ts';

/** The picture that an image service has drawn, or the words for the desk's own drawing. */
export type JarSource = { readonly file: Uint8Array } | { readonly words: JarWords };

export interface MadeJar {
  readonly width: number;
  readonly height: number;
  /** PNG files: the whole jar, what lies behind the gifts, and what lies before them. */
  readonly full: Uint8Array;
  readonly back: Uint8Array;
  readonly front: Uint8Array;
  /** The same as data URLs, in ASCII: long texts would hold up whoever puts them into an answer. */
  readonly urls: Readonly<Record<'full' | 'back' | 'front', Uint8Array>>;
  readonly geometry: JarGeometry;
  readonly transparentRatio: number;
  readonly interiorAreaRatio: number;
}

/** How the making ends, as the worker tells it. */
export type MakeJarAnswer =
  | { readonly jar: MadeJar }
  | { readonly failure: { readonly message: string; readonly code: string | undefined } };

/** Turns a picture into a jar that gifts can fall into. Takes about a second: for a worker. */
export function makeJar(source: JarSource): MadeJar {
  const picture = pictureOf(source);
  const { geometry: seen, ...areas } = checkJarPicture(picture);
  const geometry = measureJarInteriorFromAlpha(withoutReflections(picture)) ?? seen;
  if (!geometry) throw new Refusal(422, NO_JAR, { code: 'INVALID_JAR_GEOMETRY' });

  const layers = splitJarLayers(picture, geometry.interiorPolygon);
  const full = encodeRgbaToPngBuffer(picture);
  const back = encodeRgbaToPngBuffer(layers.back);
  const front = encodeRgbaToPngBuffer(layers.front);
  return {
    ...inspectPngBuffer(full),
    full,
    back,
    front,
    urls: { full: dataUrl(full), back: dataUrl(back), front: dataUrl(front) },
    geometry,
    ...areas,
  };
}

const dataUrl = (png: Buffer) =>
  Buffer.from(`data:image/png;base64,${png.toString('base64')}`, 'latin1');

function pictureOf(source: JarSource): Picture {
  if ('words' in source) return renderProceduralJarRgba(source.words);
  return ensureJarAlphaTransparency(decodePngBufferToRgba(Buffer.from(source.file)));
}
