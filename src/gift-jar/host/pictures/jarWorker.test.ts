/*
 * Runs real worker threads and looks at what comes back across the thread border: a jar with three
 * readable layers and a sensible geometry, a refusal that still has its message or code, or an
 * abort. The input is drawn and rendered on the spot, so no picture files are needed.
 */
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { drawJar } from '../../art/jar.ts';
import { makeJarInWorker } from './jarWorker.ts';
import { inspectPngBuffer } from './pngHeader.ts';

/**
 * Flattening takes all transparency away, so the worker gets an opaque picture on white and has to
 * find the glass by itself.
 */
const onWhite = async (svg: string) =>
  sharp(Buffer.from(svg))
    .resize({ width: 512, height: 512, fit: 'contain', background: 'white' })
    .flatten({ background: 'white' })
    .png()
    .toBuffer();

test('the picture of an image service becomes a jar that gifts can fall into', async () => {
  const jar = await makeJarInWorker({ file: await onWhite(drawJar('kawaii-fox', 'jade').full) });
  expect(jar).toMatchObject({ width: 512, height: 512 });
  // A layer arrives as a plain Uint8Array, while the inspection needs the reading methods of a
  // Buffer.
  for (const layer of [jar.full, jar.back, jar.front]) {
    expect(inspectPngBuffer(Buffer.from(layer))).toEqual({ width: 512, height: 512 });
  }
  const { mouth, donorBounds } = jar.geometry;
  expect(mouth.right - mouth.left).toBeGreaterThan(0.25);
  expect(donorBounds.x).toBeGreaterThan(mouth.left);
  expect(jar.transparentRatio).toBeGreaterThan(0.4);
});

// The second file has 60 bytes, enough to pass the check of the length and fail at the signature.
test.each([
  [
    'no jar in it',
    () => onWhite('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>'),
    { code: 'INVALID_JAR_GEOMETRY' },
  ],
  [
    'no picture',
    async () => Buffer.from('<html>'.repeat(10)),
    { message: 'Chữ ký PNG không hợp lệ.' },
  ],
])('a file with %s is refused', async (_, file, refusal) => {
  await expect(makeJarInWorker({ file: await file() })).rejects.toMatchObject(refusal);
});

test('the worker ends with the signal', async () => {
  const words = { prompt: '', styleSuggestion: '' };
  // Aborted before the call, so the wait for a message fails at once, though these words could be
  // drawn.
  const signal = AbortSignal.abort();
  await expect(makeJarInWorker({ words }, signal)).rejects.toThrow('aborted');
});
