/** Lets the user hear a voice, a sentence or a sound before it goes on air. */
import { fieldsOf, textOf } from '../../lib/read.ts';
import { fillTemplate } from '../../speech/template.ts';
import { tenantPathPrefix } from './desk.ts';
import {
  beginPreview,
  cancelledPreviewResult,
  type PreviewResult,
  playAudioBuffer,
  volumePercentToGain,
} from './previewAudio.ts';
import { askService, serviceApi } from './request.ts';

interface Voice {
  /** None is the channel's own. */
  readonly voiceId?: string;
  /** Speaks where the channel has none. */
  readonly fallbackVoiceId?: string;
  /** In percent. */
  readonly volume?: number;
  readonly rate?: number;
}

/** What is shorter is no sound. */
const LEAST_BYTES = 64;

/** A newer preview ends this one without a sound. That is no failure. */
async function preview(
  play: (overtaken: AbortSignal) => Promise<PreviewResult>,
): Promise<PreviewResult> {
  const overtaken = beginPreview();
  try {
    return await play(overtaken);
  } catch (failure) {
    if (overtaken.aborted) return cancelledPreviewResult();
    throw failure;
  }
}

type Spoken =
  | { readonly sound: ArrayBuffer; readonly provider: string }
  | { readonly sound?: never; readonly reason: string };

async function speakOnService(
  text: string,
  voiceId: string,
  overtaken: AbortSignal,
): Promise<Spoken> {
  const asked = { text, voice_id: voiceId.trim() };
  const answer = await askService(`${tenantPathPrefix()}/api/tts`, asked, overtaken).catch(() => {
    throw new Error('Không phát thử được giọng đọc');
  });
  const isSound = /^audio\/|octet-stream/i.test(answer.headers.get('content-type') ?? '');
  if (answer.ok && isSound) {
    const sound = await answer.arrayBuffer().catch(() => new ArrayBuffer());
    const provider = answer.headers.get('x-tts-provider') || 'server';
    if (sound.byteLength > LEAST_BYTES) return { sound, provider };
  }
  const refusal = isSound ? {} : fieldsOf(await answer.json().catch(() => null));
  return { reason: textOf(refusal.error) || `Không tạo được giọng đọc (${answer.status})` };
}

/** The system's voices sometimes say neither that they speak nor that they can't. */
const SILENCE_MS = 5_000;

/** Lets this machine read the text in Vietnamese. Answers whether it is heard. */
function speakWithBrowserVoice(
  text: string,
  { volume, rate = 1 }: Voice,
  overtaken: AbortSignal,
): Promise<boolean> {
  const { speechSynthesis: system, SpeechSynthesisUtterance: Utterance } = globalThis;
  if (!system || !Utterance) return Promise.resolve(false);

  const speech = new Utterance(text);
  speech.lang = 'vi-VN';
  speech.volume = volumePercentToGain(volume);
  speech.rate = Math.min(2, Math.max(0.5, rate || 1));
  speech.voice =
    system.getVoices().find(({ lang, name }) => /vi/i.test(lang) || /viet/i.test(name)) ?? null;
  return new Promise((resolve) => {
    const settle = (isHeard: boolean) => {
      clearTimeout(silence);
      resolve(isHeard);
    };
    const stop = () => {
      system.cancel();
      settle(false);
    };
    const silence = setTimeout(stop, SILENCE_MS);
    speech.onstart = () => settle(true);
    speech.onerror = () => settle(false);
    overtaken.addEventListener('abort', stop);
    system.speak(speech);
  });
}

async function speak(given: string, voice: Voice, overtaken: AbortSignal): Promise<PreviewResult> {
  const text = given.trim() || 'Xin chào, cảm ơn bạn đã ủng hộ kênh!';
  const { voiceId = '', fallbackVoiceId = '' } = voice;
  let spoken = await speakOnService(text, voiceId, overtaken);
  if (!spoken.sound && !voiceId && fallbackVoiceId) {
    spoken = await speakOnService(text, fallbackVoiceId, overtaken);
  }
  overtaken.throwIfAborted();
  if (spoken.sound) {
    const heard = await playAudioBuffer(spoken.sound, voice);
    const { provider } = spoken;
    return heard.ok ? { ...heard, provider, message: '🔊 Đang phát giọng đọc thử!' } : heard;
  }
  const isHeard = await speakWithBrowserVoice(text, voice, overtaken);
  overtaken.throwIfAborted();
  if (!isHeard) throw new Error(spoken.reason);
  return {
    ok: true,
    provider: 'browser-fallback',
    message: `🔊 Đang phát thử bằng giọng hệ thống (${spoken.reason})`,
  };
}

/**
 * Reads the text aloud with a voice of the service, or with one of this machine when it fails. Resolves as soon as it
 * is heard; the message says who speaks.
 */
export function playVoiceTest({
  text = 'Xin chào, đây là giọng đọc thử nghiệm trên ứng dụng Quorvela!',
  ...voice
}: Voice & { readonly text?: string }): Promise<PreviewResult> {
  return preview((overtaken) => speak(text, voice, overtaken));
}

const THANKS = 'Cảm ơn {name} đã donate {amount} với lời nhắn {message}';
const SAMPLE = { name: 'Khán Giả VIP', message: 'Chúc Idol buổi live bùng nổ mắt xem nhé' };

/** Only the service knows all that can stand in a sentence. Whoever waits for it wants to hear something soon. */
const SENTENCE_LIMIT_MS = 5_000;

/** Reads aloud what a donation would sound like. */
export function playSpeechTemplateTest({
  template = THANKS,
  ...voice
}: Voice & { readonly template?: string }): Promise<PreviewResult> {
  return preview(async (overtaken) => {
    const limit = AbortSignal.any([overtaken, AbortSignal.timeout(SENTENCE_LIMIT_MS)]);
    const path = `${tenantPathPrefix()}/api/speech`;
    const asked = { template, ...SAMPLE, amount: 50_000 };
    const reply = await serviceApi(path, asked, limit).catch(() => undefined);
    overtaken.throwIfAborted();
    const made = reply?.success ? textOf(reply.text) : '';
    const sentence = made || fillTemplate(template || THANKS, { ...SAMPLE, amount: '50.000đ' });
    return speak(sentence, voice, overtaken);
  });
}

/** The page may play sounds from anywhere, and read only the desk's own: where it can't, the browser plays them. */
async function readSound(url: string, signal: AbortSignal): Promise<ArrayBuffer> {
  const answer = await fetch(url, { credentials: 'same-origin', signal });
  const sound = await answer.arrayBuffer();
  if (!answer.ok || sound.byteLength <= LEAST_BYTES) throw new Error('No sound');
  return sound;
}

/** Plays a sound file. */
export async function playAudioFileTest(url: string, volume = 100): Promise<PreviewResult> {
  const address = url.trim();
  if (!address) throw new Error('Chưa có đường dẫn file âm thanh (MP3/WAV) để nghe thử');

  return preview(async (overtaken) => {
    const heard = await readSound(address, overtaken)
      .then((sound) => playAudioBuffer(sound, { volume }))
      .catch(() => undefined);
    overtaken.throwIfAborted();
    if (heard) return heard;

    const player = new Audio(address);
    player.volume = volumePercentToGain(volume);
    overtaken.addEventListener('abort', () => {
      player.pause();
      player.currentTime = 0;
    });
    await player.play().catch(() => {
      throw new Error('Không phát được file âm thanh này');
    });
    return { ok: true };
  });
}
