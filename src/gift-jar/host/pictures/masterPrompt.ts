import type { TitleMode } from '../../skin.ts';

export interface JarOrder {
  readonly prompt: string;
  readonly styleSuggestion: string;
  readonly titleText: string;
  readonly titleMode: TitleMode;
  /** The file name of the character picture, empty when it has none; nothing without a picture. */
  readonly character?: string | undefined;
}

/** Tells an image service what a jar must look like, so that the studio can measure it and cut it into layers. */
export function buildGiftJarMasterPrompt(order: JarOrder): string {
  const description = order.prompt || 'A luxurious crystal gift jar';
  const style = order.styleSuggestion || 'premium glossy 3D';
  return [
    'Create ONE 3D gift jar illustration. Output: square 1024x1024 PNG RGBA with a 100% transparent background (alpha=0). No frame, no floor, no drop shadow touching the edges.',
    `JAR BODY (x 18%–78%, y 22%–88%): ${description}. Style: ${style}.`,
    'The belly / interior must be genuinely see-through clear glass or crystal with very low alpha (alpha < 100), so that objects dropped inside are visible. Rim, neck, side walls and base must be thick, crisp, fully opaque 3D (alpha >= 220).',
    titleLine(order),
    characterLine(order.character),
    'Keep the left half of the jar body unobstructed.',
  ].join('\n');
}

function titleLine({ titleText, titleMode }: JarOrder): string {
  if (titleMode === 'editable') {
    return 'TITLE AREA (y 8%–26%): add an EMPTY decorative nameplate at the neck or rim with absolutely no letters and no hard-coded text. Leave the title region clean for the dynamic SVG overlay.';
  }
  // As JSON, a title can't end its line and add an order of its own.
  const title = JSON.stringify(titleText.normalize('NFC').trim());
  return `TITLE (y 8%–26%): engrave or emboss EXACTLY this Vietnamese text, with correct diacritics, on a nameplate at the neck or rim: ${title}. Large, legible, with a luxurious glow, and no other text.`;
}

function characterLine(character: string | undefined): string {
  if (character === undefined) {
    return 'No character. Keep the jar centered and symmetric without side characters.';
  }
  const reference = character ? `in reference (${character})` : 'in the attached reference image';
  return `CHARACTER: turn the person or character ${reference} into a cute 3D chibi with the same hairstyle, hair colour, outfit, accessories and expression, standing or seated and hugging the bottom-right edge of the jar (center ≈ x 84%, y 76%), without covering the clear glass centre.`;
}
