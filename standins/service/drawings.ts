import { ACCESSORIES } from '../../src/gift-jar/art/accessories.ts';
import { drawJar } from '../../src/gift-jar/art/jar.ts';
import { VARIANT_IDS } from '../../src/gift-jar/art/variants.ts';
import { GIFT_JAR_STYLES_CATALOG } from '../../src/widgets/schemas/jarStyles.ts';

const SIZE = 1024;

/** One of them, always the same for the same words. */
function choose<One>(all: readonly One[], words: string): One | undefined {
  const sum = [...words].reduce(
    (total, sign) => (total * 31 + (sign.codePointAt(0) ?? 0)) % 9973,
    7,
  );
  return all[sum % all.length];
}

async function onColour(svg: string, height: number, background: string): Promise<Buffer> {
  const { default: sharp } = await import('sharp');
  const subject = await sharp(Buffer.from(svg)).resize({ height }).png().toBuffer();
  return sharp({ create: { width: SIZE, height: SIZE, channels: 3, background } })
    .composite([{ input: subject }])
    .png()
    .toBuffer();
}

/** A jar as image services like to draw it: on opaque white. */
export function drawStudioJar(prompt: string): Promise<Buffer> {
  const style = choose(Object.keys(GIFT_JAR_STYLES_CATALOG), prompt) ?? 'glass';
  return onColour(drawJar(style, choose(VARIANT_IDS, prompt)).full, 860, 'white');
}

/** The jar that was sent, in other colours. What was clear stays clear. */
export async function recolour(picture: Buffer, description: string): Promise<Buffer> {
  const { default: sharp } = await import('sharp');
  const hue = choose([60, 120, 180, 240, 300], description) ?? 120;
  return sharp(picture).modulate({ hue, saturation: 1.2 }).png().toBuffer();
}

/** A subject on one flat colour. */
export function drawSticker(description: string): Promise<Buffer> {
  const subject = choose(Object.values(ACCESSORIES), description) ?? '';
  return onColour(subject, 820, '#2fd17a');
}
