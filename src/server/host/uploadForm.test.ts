/*
 * Runs the upload reader against multipart bodies. The first table lets the platform encode a real
 * form, cuts the bytes into pieces and expects the same fields, files and content whatever the
 * piece size. The second feeds malformed bodies written by hand and expects the refusal from
 * `end()`.
 */
import { expect, test } from 'vitest';
import { createUploadFormReader } from './uploadForm.ts';

/** A form as the platform writes it, cut into pieces of one size. */
async function readForm(form: FormData, pieceSize: number) {
  const response = new Response(form);
  const body = Buffer.from(await response.arrayBuffer());
  const reader = createUploadFormReader(response.headers.get('content-type') ?? '');
  for (let at = 0; at < body.length; at += pieceSize) reader.add(body.subarray(at, at + pieceSize));
  return reader.end();
}

test.each([1, 7, 64, 1000, 1_000_000])('a form in pieces of %i bytes', async (pieceSize) => {
  // The content is full of `\r\n--`, the start of a border, and ends with one right before the
  // real border. Pieces of 1 or 7 bytes split the borders, so they must be found across seams.
  const content = `\r\n--${'almost a border\r\n--'.repeat(50)}`;
  const form = new FormData();
  form.append('processingMode', 'green');
  form.append('file', new File([content], 'quà "1".mp4', { type: 'video/mp4' }));
  form.append('empty', new File([], 'none'));
  form.append('tên', 'nhiều\r\ndòng');

  const { fields, files } = await readForm(form, pieceSize);
  expect(fields).toEqual([
    { name: 'processingMode', value: 'green' },
    { name: 'tên', value: 'nhiều\r\ndòng' },
  ]);
  // The platform writes a quote in a file name as `%22`, and the reader leaves it so.
  expect(files).toMatchObject([
    { field: 'file', name: 'quà %221%22.mp4', type: 'video/mp4', size: content.length },
    { field: 'empty', size: 0 },
  ]);
  expect(Buffer.concat([...(files[0]?.chunks() ?? [])]).toString()).toBe(content);
});

// The last body has 500 borders, above the reader's limit of 200.
test.each([
  ['no boundary', 'multipart/form-data', '--x\r\n\r\n\r\n--x--'],
  ['another boundary', 'multipart/form-data; boundary=y', '--x\r\n\r\n\r\n--x--'],
  ['a part without an end of its head', 'multipart/form-data; boundary=x', '--x\r\nabc\r\n--x--'],
  ['countless parts', 'multipart/form-data; boundary=x', '\r\n--x\r\n\r\n'.repeat(500)],
])('a form with %s is refused', (_, contentType, body) => {
  const reader = createUploadFormReader(contentType);
  reader.add(Buffer.from(body));
  expect(() => reader.end()).toThrow('Dữ liệu upload không hợp lệ');
});
