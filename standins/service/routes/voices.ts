/*
 * Offers a fixed list of voices and answers speech with a tone instead of words. The place of a
 * voice in `VOICES` sets the pitch that `tone` turns into a WAV file, so voices can be told apart
 * by ear. The last route makes no sound: it fills the template with the donation's values and
 * returns the sentence.
 */
import { fieldsOf, textOf } from '../../../src/lib/read.ts';
import { Refusal } from '../../../src/lib/refusal.ts';
import { fillTemplate } from '../../../src/speech/template.ts';
import type { StandinRoute } from '../route.ts';

/**
 * `more` is spread last and adds fields that just some voices carry, such as a category.
 */
const voice = (id: string, name: string, gender: string, provider: string, more = {}) => ({
  id,
  name,
  gender,
  provider,
  ...more,
});

/**
 * The order carries meaning: the first voice speaks when none is named, and moving an entry
 * changes its pitch.
 */
export const VOICES = [
  voice('edge-thao-nhi', 'Thảo Nhi', 'Nữ', 'edge'),
  voice('edge-nam-minh', 'Nam Minh', 'Nam', 'edge'),
  voice('zero-quang-huy', 'Quang Huy', 'Nam', 'zerotts'),
  voice('zero-cua-toi', 'Giọng của tôi', 'Nữ', 'zerotts', { category: 'Giọng cá nhân' }),
  voice('google-a', 'vi-VN-Wavenet-A', 'Nữ', 'google'),
  voice('eleven-mai', 'Mai Chi', 'Nữ', 'elevenlabs'),
  voice('vibi-bao', 'Bảo Ngọc', 'Nữ', 'vibi', { vibi_model_id: 'speech-2.8-hd' }),
  voice('capcut-cu', 'Cú Có Gai', 'Nam', 'capcut'),
];

const RATE = 8_000;

/** Half a second of a soft tone, as a sound file. */
export function tone(pitch: number): Buffer<ArrayBuffer> {
  // Half of 8000 samples is 4000, and each takes one byte, so this is also the size of the sound
  // data.
  const samples = RATE / 2;
  const head = Buffer.alloc(44);
  // The four spaces after `RIFF` hold the place of the size, which the next line writes: 36 + 4000
  // = 4036.
  head.write('RIFF    WAVEfmt ');
  head.writeUInt32LE(36 + samples, 4);
  head.writeUInt32LE(16, 16);
  head.writeUInt16LE(1, 20);
  head.writeUInt16LE(1, 22);
  head.writeUInt32LE(RATE, 24);
  // The byte rate equals the sample rate because one channel of 8 bits takes one byte per sample.
  head.writeUInt32LE(RATE, 28);
  head.writeUInt16LE(1, 32);
  head.writeUInt16LE(8, 34);
  head.write('data', 36);
  head.writeUInt32LE(samples, 40);
  // A sine that fades in a straight line: full strength at the start, half at sample 2000, nearly
  // nothing at the end, so the tone does not break off sharply.
  const wave = (at: number) => Math.sin((2 * Math.PI * pitch * at) / RATE) * (1 - at / samples);
  // Samples of 8 bits are unsigned with their middle at 128. A swing of 40 stays between 88 and
  // 168, so no value leaves the range of a byte.
  return Buffer.concat([
    head,
    Buffer.from(Array.from({ length: samples }, (_, at) => 128 + 40 * wave(at))),
  ]);
}

export const routes: readonly StandinRoute[] = [
  {
    route: 'GET /:slug/api/voices',
    auth: 'device',
    handle: () => ({ success: true, voices: VOICES }),
  },
  {
    route: 'POST /:slug/api/tts',
    auth: 'device',
    handle({ body }) {
      const wanted = textOf(body.voice_id);
      // An unknown voice gives -1 and is refused below. The place found sets the pitch: `vibi-bao`
      // stands at 6, and 330 + 55 * 6 makes 660 Hz.
      const at = wanted ? VOICES.findIndex(({ id }) => id === wanted) : 0;
      // Checked before the voice, so a request that lacks its text and names an unknown voice gets
      // the 400.
      if (!textOf(body.text)) throw new Refusal(400, 'Thiếu câu cần đọc');
      if (at < 0) throw new Refusal(404, 'Không tìm thấy giọng đọc');
      // Each voice has a pitch of its own.
      return new Response(tone(330 + 55 * at), {
        headers: { 'content-type': 'audio/wav', 'x-tts-provider': `${VOICES[at]?.provider}` },
      });
    },
  },
  {
    route: 'POST /:slug/api/speech',
    auth: 'device',
    handle({ body }) {
      const { template, name, amount, message } = fieldsOf(body);
      // The Vietnamese format groups thousands with dots: 50000 becomes `50.000đ`.
      const values = {
        name: textOf(name),
        amount: `${Number(amount).toLocaleString('vi')}đ`,
        message: textOf(message),
      };
      return { success: true, text: fillTemplate(textOf(template), values) };
    },
  },
];
