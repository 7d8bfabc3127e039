/** Pictures as pixels, and back. */

export async function decode(picture: Blob): Promise<ImageBitmap> {
  try {
    return await createImageBitmap(picture);
  } catch (failure) {
    // The decoder's own error stays reachable as the cause, while the message is fit to be shown.
    throw new Error('Không đọc được ảnh.', { cause: failure });
  }
}

interface Box {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

function canvasOf(width: number, height: number) {
  const canvas = new OffscreenCanvas(width, height);
  // The hint suits canvases whose pixels are read back, as `pixelsOf` does.
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('Không xử lý được ảnh.');
  return { canvas, context };
}

/** The picture, or a part of it, at this size. */
export function pixelsOf(
  picture: ImageBitmap,
  width: number,
  height: number,
  { x, y, ...part }: Box = { x: 0, y: 0, width: picture.width, height: picture.height },
) {
  const { context } = canvasOf(width, height);
  // Cuts and scales at once: the part of the picture is stretched over the whole canvas, so its
  // proportions change if the two shapes differ.
  context.drawImage(picture, x, y, part.width, part.height, 0, 0, width, height);
  return context.getImageData(0, 0, width, height).data;
}

export function pngOf(data: Uint8ClampedArray<ArrayBuffer>, width: number): Promise<Blob> {
  // Four bytes make a pixel, so the height follows from the length: 800 bytes at a width of 10
  // give 20 rows.
  const { canvas, context } = canvasOf(width, data.length / 4 / width);
  context.putImageData(new ImageData(data, width), 0, 0);
  return canvas.convertToBlob({ type: 'image/png' });
}

/** The picture in the middle of a clear square. */
export function inSquare(picture: ImageBitmap, size: number, box: Box): Promise<Blob> {
  const { canvas, context } = canvasOf(size, size);
  // The box alone decides place and size; whatever it leaves uncovered stays transparent.
  context.drawImage(picture, box.x, box.y, box.width, box.height);
  return canvas.convertToBlob({ type: 'image/png' });
}

export function dataUrlOf(picture: Blob): Promise<string> {
  return new Promise((done, fail) => {
    const reader = new FileReader();
    // After `readAsDataURL` the result is a string; `String` only settles its wider type.
    reader.onload = () => done(String(reader.result));
    reader.onerror = () => fail(new Error('Không đọc được ảnh.'));
    reader.readAsDataURL(picture);
  });
}
