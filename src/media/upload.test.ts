/*
 * Runs `uploadMediaFile` against a service made of plain functions, so no request leaves the
 * process. `uploadTo` collects the forms that were sent and turns a failure into its message,
 * which lets a test check in one go what the user reads and that a refused file was never sent.
 */
import { expect, test } from 'vitest';
import type { Fields } from '../lib/read.ts';
import { type UploadOptions, uploadMediaFile } from './upload.ts';

const MIB = 1024 * 1024;
/**
 * Names no job, so an upload with this answer is done at once.
 */
const STORED = { success: true, url: '/r2/media/1' };

/** A file that claims a size without having it. */
function fileOf(name: string, type = '', size = 100): File {
  // An own property hides the getter of `File`, so one byte can pass for 100 MiB without taking
  // the memory.
  return Object.defineProperty(new File(['x'], name, { type }), 'size', { value: size });
}

/** A movie whose list of sample formats stands at the given place. */
function movie(name: string, format: string, at = 40): File {
  // Twelve bytes after the four of "stsd" put the format 16 bytes behind the start of the word,
  // where the search looks for it. The 3 MiB at the end make the file longer than one window.
  return new File(['.'.repeat(at), 'stsd', '.'.repeat(12), format, '.'.repeat(3 * MIB)], name);
}

/** Uploads to a service that gives these answers, and tells what it was sent. */
async function uploadTo(
  { answer = STORED, jobs = [] }: { answer?: Fields; jobs?: readonly Fields[] },
  file: File,
  options: UploadOptions = {},
) {
  // The fields of each form, without the file. An empty list proves that nothing was sent.
  const sent: Fields[] = [];
  // A copy, because each status request takes one job off the list and the test's own list must
  // stay whole.
  const left = [...jobs];
  const result = uploadMediaFile(file, {
    // No real wait, so even a job that uses up its 300 attempts ends quickly.
    sleep: async () => undefined,
    uploadRequest: async (_, form) => {
      sent.push(Object.fromEntries([...form].filter(([name]) => name !== 'file')));
      return answer;
    },
    // Once the list is empty the job stays in processing forever, which is how a test gets one
    // that never ends.
    fetchJson: async () => ({ success: true, job: left.shift() ?? { status: 'processing' } }),
    ...options,
  });
  // The `catch` makes a refusal an ordinary value, so a test reads both outcomes from `result`.
  return { sent, result: await result.catch((failure: Error) => failure.message) };
}

// The last column is true for a file that passes, or else a part of the refusal. Exactly 10 MiB
// still passes and one byte more does not. The kind goes before the type: a video of 15 MiB as a
// widget image is held to 10. The sound is neither a video nor of a video kind, so it gets the 20
// MiB of pictures.
test.each([
  ['a widget image', fileOf('a.png', 'image/png', 10 * MIB), {}, true],
  ['one byte more', fileOf('a.png', 'image/png', 10 * MIB + 1), {}, 'tối đa 10 MB'],
  ['a video as widget image', fileOf('a.mp4', '', 15 * MIB), {}, 'tối đa 10 MB'],
  [
    'a video as sticker',
    fileOf('a.webm', '', 30 * MIB),
    { kind: 'gift-jar-sticker' },
    'tối đa 20 MB',
  ],
  ['a video for an effect', fileOf('a.webm', '', 100 * MIB), { kind: 'vip-effect' }, true],
  ['a sound for an effect', fileOf('a.mp3', '', 21 * MIB), { kind: 'vip-effect' }, 'tối đa 20 MB'],
  ['a limit of the caller', fileOf('a.png', '', 5_000_001), { maxBytes: 5_000_000 }, 'tối đa 5 MB'],
  ['another type', fileOf('a.txt', 'text/plain'), { acceptMimeRegex: /^image/ }, 'Định dạng'],
  [
    'alpha for a picture',
    fileOf('a.png', 'image/png'),
    { processingMode: 'alpha', disallowAlphaForImage: true },
    'chỉ dùng cho video',
  ],
] as const)('%s', async (_, file, options, passes) => {
  const { sent, result } = await uploadTo({}, file, options);
  if (passes === true) expect(result).toMatchObject({ url: '/r2/media/1' });
  else expect([sent, result]).toEqual([[], expect.stringContaining(passes)]);
});

// "none" is normally left out of the form; a frame for a VIP gift or `alwaysSendProcessingMode`
// makes it go along.
test.each([
  [{}, undefined],
  [{ processingMode: 'none' }, undefined],
  [{ processingMode: 'none', kind: 'vip-gift-frame' }, 'none'],
  [{ processingMode: 'none', alwaysSendProcessingMode: true }, 'none'],
  [{ processingMode: 'green' }, 'green'],
] as const)('with %o the service hears the mode %s', async (options, processingMode) => {
  const { sent } = await uploadTo({}, fileOf('a.png'), options);
  expect(sent[0]?.processingMode).toBe(processingMode);
});

test('HEVC is found wherever it stands, and goes nowhere unless it is converted', async () => {
  // Places around the end of the first 1 MiB window. At 20 before it the format ends exactly with
  // the window; at 10 the word is inside and the format outside; at 2 the word itself is cut. When
  // a read fills the window, the 24 bytes kept from it bring both together: for 10, the word lands
  // at index 14 and the format at 30.
  for (const at of [40, MIB - 30, MIB - 20, MIB - 10, MIB - 2]) {
    const { sent, result } = await uploadTo({}, movie('a.mov', 'hvc1', at), { kind: 'vip-effect' });
    expect([sent, result]).toEqual([[], expect.stringMatching('HEVC/H.265')]);
  }
  // With a conversion ahead the file may be sent, and the job's link replaces the stored one.
  const green = { kind: 'vip-effect', processingMode: 'green' } as const;
  const answer = { ...STORED, processing: true, processingJobId: 'j' };
  const converted = { status: 'completed', url: '/r2/media/2' };
  const hevc = movie('a.mp4', 'hev1');
  expect((await uploadTo({ answer, jobs: [converted] }, hevc, green)).result).toMatchObject({
    url: '/r2/media/2',
    originalUrl: '/r2/media/1',
    hasHevc: true,
  });
  // The same file, but the service starts no job, so the result would still be HEVC and is
  // refused.
  expect((await uploadTo({}, hevc, green)).result).toMatch('chưa được chuyển đổi');
  expect((await uploadTo({}, movie('a.mp4', 'avc1'))).result).toMatchObject({ hasHevc: false });
  // Passes although the bytes name HEVC, because the search reads only files that end in mp4, mov
  // or m4v.
  expect((await uploadTo({}, movie('a.webm', 'hvc1'))).result).toMatchObject({ hasHevc: false });
});

test('a job is followed to its end, in words', async () => {
  const told: string[] = [];
  const answer = {
    ...STORED,
    processing: true,
    processingJobId: 'a/b',
    processingMode: 'green',
    processingLocation: 'desktop',
  };
  // The queued job before it is neither failed nor completed, so it only leads to another request
  // and adds no status text.
  const job = { status: 'completed', url: '/r2/media/2', mediaId: 'm2' };
  const { result } = await uploadTo(
    { answer, jobs: [{ status: 'queued' }, job] },
    fileOf('a.png'),
    { processingMode: 'green', onStatus: (text, phase) => told.push(`${phase} ${text}`) },
  );
  expect(result).toMatchObject({ url: '/r2/media/2', uploaded: { mediaId: 'm2' }, job });
  // The first text comes from the upload, the other two from the wait for the job. Only the middle
  // one names this machine, because `processingLocation` is "desktop".
  expect(told).toEqual([
    'uploading ⏳ Đang tải và xử lý nền tệp (có thể vài phút)...',
    'processing Đang xóa phông xanh trên máy này và tối ưu tệp...',
    'completed Đã xóa phông xanh',
  ]);
});

// Each row is a way to end without a new file. The job that never ends uses up 300 attempts of 2
// seconds, the 10 minutes of its message.
test.each([
  [
    'the service refuses',
    { answer: { success: false, error: 'Hết dung lượng' } },
    'Hết dung lượng',
  ],
  ['the answer is no answer', { answer: {} }, 'Không thể tải tệp lên'],
  ['nobody takes the job', {}, 'chưa nhận được tác vụ'],
  [
    'the job fails',
    { answer: { ...STORED, processing: true, processingJobId: 'j' }, jobs: [{ status: 'failed' }] },
    'Tách nền tệp thất bại',
  ],
  [
    'the job changes nothing',
    { answer: { ...STORED, processing: true }, jobs: [] },
    'chưa tạo file mới',
  ],
  [
    'the job never ends',
    { answer: { ...STORED, processing: true, processingJobId: 'j' } },
    'quá 10 phút',
  ],
])('%s', async (_, service, sentence) => {
  // These demands turn a plain stored answer, elsewhere a success, into a failure: the first asks
  // for a job, the second for a link that differs from the stored one.
  const options = {
    processingMode: 'black',
    requireProcessing: true,
    requireNewProcessedUrl: true,
  } as const;
  expect((await uploadTo(service, fileOf('a.png'), options)).result).toMatch(sentence);
});
