const WINDOW = 1024 * 1024;
/** From the start of the word "stsd" to the end of the first format behind it, and a little more. */
const OVERLAP = 24;

const STSD = [...'stsd'].map((letter) => letter.charCodeAt(0));
const FORMAT_AT = 16;

/** Whether a list of sample formats in these bytes begins with HEVC. */
function namesHevc(bytes: Uint8Array): boolean {
  const [first = 0] = STSD;
  for (let at = bytes.indexOf(first); at >= 0; at = bytes.indexOf(first, at + 1)) {
    if (!STSD.every((code, index) => bytes[at + index] === code)) continue;
    const format = String.fromCharCode(...bytes.subarray(at + FORMAT_AT, at + FORMAT_AT + 4));
    if (format === 'hvc1' || format === 'hev1') return true;
  }
  return false;
}

/** Whether an MP4 or QuickTime file holds HEVC video, which browser sources play without a picture. */
export async function hasHevcCodec(file: File): Promise<boolean> {
  if (!/\.(mp4|mov|m4v)$/i.test(file.name)) return false;

  const reader = file.stream().getReader({ mode: 'byob' });
  // The same memory for each piece: otherwise garbage of the file's size piles up.
  let memory = new ArrayBuffer(OVERLAP + WINDOW);
  let kept = 0;
  while (true) {
    const { value, done } = await reader.read(new Uint8Array(memory, kept, WINDOW));
    if (done) return false;

    memory = value.buffer;
    const bytes = new Uint8Array(memory, 0, kept + value.length);
    if (namesHevc(bytes)) {
      await reader.cancel();
      return true;
    }
    kept = Math.min(OVERLAP, bytes.length);
    bytes.copyWithin(0, bytes.length - kept);
  }
}
