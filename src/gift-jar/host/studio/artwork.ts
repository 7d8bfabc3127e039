/*
 * Turns an order into a finished jar: texts and reference picture are normalised first, a master
 * prompt is built from them, a painter chosen by the order's source draws a file, and a worker
 * makes the layers and measures from it. A procedural order asks no painter, and the worker then
 * goes by the words alone. The id and the fields of picturesOf are left for the caller to add.
 */
import { normalizeJarPrompt, normalizeJarTitle } from '../../engine/texts.ts';
import type { CustomSkin } from '../../skin.ts';
import { makeJarInWorker } from '../pictures/jarWorker.ts';
import { buildGiftJarMasterPrompt } from '../pictures/masterPrompt.ts';
import type { ImageRequest } from '../serviceImages.ts';
import { parseAndValidateReferenceImage } from './character.ts';
import type { JarOrder } from './jarOrder.ts';
import type { JobWork } from './jobs.ts';
import type { SkinLayers } from './libraryFiles.ts';
import type { picturesOf } from './storedSkin.ts';

interface PaintRequest extends ImageRequest {
  readonly confirmedRisk: boolean;
  /**
   * Optional in ImageRequest but required here, so that a cancelled job or its deadline can reach
   * each painter.
   */
  readonly signal: AbortSignal;
}

/** Those who draw a picture after a prompt and give it as a PNG file. */
export type JarPainters = Readonly<
  Record<Exclude<JarOrder['source'], 'procedural'>, (request: PaintRequest) => Promise<Uint8Array>>
>;

export const PROVIDERS: Readonly<Record<JarOrder['source'], string>> = {
  procedural: 'local-procedural-rgba-demo',
  'openai-api': 'openai-api-gpt-image-1',
  'chatgpt-web': 'chatgpt-web-automation',
};

export interface Artwork {
  readonly skin: Omit<CustomSkin, 'id' | keyof ReturnType<typeof picturesOf>> &
    Pick<CustomSkin, 'servedArtworkUrl' | 'servedBackUrl' | 'servedFrontUrl'>;
  readonly layers: SkinLayers;
}

export interface NewArtwork extends Artwork {
  /** The layers as data URLs, in ASCII. */
  readonly urls: Readonly<Record<keyof SkinLayers, Uint8Array>>;
}

/** Has a jar drawn, and cuts it into the layers that gifts fall between. */
export async function generateJarArtwork(
  order: JarOrder,
  painters: JarPainters,
  { signal, tell }: JobWork,
): Promise<NewArtwork> {
  const { source, titleMode, styleSuggestion, confirmedRisk } = order;
  const titleText = normalizeJarTitle(order.titleText, 'Hũ Quà Tặng');
  const prompt = normalizeJarPrompt(order.prompt);
  // Throws a 422 refusal for a bad picture before a painter is asked, so no drawing is spent on
  // it.
  const character = parseAndValidateReferenceImage(order.referenceImage);
  const masterPrompt = buildGiftJarMasterPrompt({
    prompt,
    styleSuggestion,
    titleText,
    titleMode,
    character: character?.fileName,
  });

  const file =
    source === 'procedural'
      ? undefined
      : await painters[source]({
          prompt: masterPrompt,
          ...(character && { referenceBuffer: character.bytes, referenceMime: character.mime }),
          confirmedRisk,
          signal,
        });
  // The queue has told 10 and 30 before this and tells 100 once the jar has its id, so 80 keeps
  // the progress rising.
  tell(80, 'Đang phân tách 3 lớp 3D và ghi thư viện file nhị phân...');
  const words = { prompt, styleSuggestion, accent: character?.accent };
  const jar = await makeJarInWorker(file ? { file } : { words }, signal);

  const { full, back, front, urls, geometry, width, height, transparentRatio, interiorAreaRatio } =
    jar;
  const areas = { transparentRatio, interiorAreaRatio };
  // Geometry and area ratios stand twice in the skin, flat and under `geometry`, so a new measure
  // has to go into both.
  return {
    layers: { full, back, front },
    urls,
    skin: {
      name: titleText,
      kind: 'custom',
      badge: 'Hũ riêng',
      status: 'ready',
      titleText,
      titleMode,
      prompt,
      masterPrompt,
      styleSuggestion,
      hasReferenceImage: character !== undefined,
      width,
      height,
      ...geometry,
      ...areas,
      ...{ geometry: { ...geometry, ...areas, ok: true, valid: true } },
      demoMode: source === 'procedural',
      provider: PROVIDERS[source],
      createdAt: Date.now(),
      archived: false,
    },
  };
}
