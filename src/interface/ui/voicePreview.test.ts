/*
 * Checks what a user hears and reads when trying a voice, a sentence or a sound file. The fetch
 * stub hands out the prepared answers in order and records each request, while stubbed audio and
 * speech globals stand in for the machine. Each test fills the shared answers before it starts a
 * preview, then compares the result with the requests that were recorded. The state is reset
 * before every test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { desk } from './desk.ts';
import { stopVoicePreview } from './previewAudio.ts';
import { playAudioFileTest, playSpeechTemplateTest, playVoiceTest } from './voicePreview.ts';

/**
 * With 65 bytes this just counts as a sound, since the length must exceed LEAST_BYTES, which is
 * 64.
 */
const sound =
  (bytes = 65, type = 'audio/mpeg') =>
  () =>
    new Response(new Uint8Array(bytes), {
      headers: { 'content-type': type, 'x-tts-provider': 'edge' },
    });
const refusal = (error: string) => () => Response.json({ error }, { status: 500 });

/** What the service answers, one after the other, and what it was asked. */
let answers: (() => Response)[];
let asked: unknown[];
/** What this machine's own voice does with a text. */
let ownVoice: 'speaks' | 'fails' | 'is silent';
const played = vi.fn();

beforeEach(() => {
  [answers, asked, ownVoice] = [[], [], 'speaks'];
  played.mockClear();
  desk.set({ tenantSlug: 'lan-live' });
  vi.stubGlobal('fetch', async (path: string, { body, signal }: RequestInit) => {
    asked.push(body ? JSON.parse(`${body}`) : path);
    // Gives a newer preview the chance to abort this request first. An aborted request throws
    // before it takes an answer from the queue.
    await Promise.resolve();
    signal?.throwIfAborted();
    return answers.shift()?.() ?? Response.error();
  });
  const node = { connect: () => node, gain: {}, playbackRate: {}, start: played, stop: vi.fn() };
  vi.stubGlobal(
    'AudioContext',
    class {
      resume = async () => undefined;
      decodeAudioData = async () => ({});
      createBufferSource = () => node;
      createGain = () => node;
    },
  );
  vi.stubGlobal(
    'SpeechSynthesisUtterance',
    class {
      onstart?: () => void;
      onerror?: () => void;
    },
  );
  vi.stubGlobal('speechSynthesis', {
    getVoices: () => [],
    cancel: vi.fn(),
    speak: ({ onstart, onerror }: { onstart(): void; onerror(): void }) => {
      // The events come after speak has returned. A silent voice fires neither, so only the
      // SILENCE_MS timer can end the wait.
      if (ownVoice !== 'is silent') setTimeout(ownVoice === 'speaks' ? onstart : onerror);
    },
  });
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const SERVICE = { ok: true, provider: 'edge', message: '🔊 Đang phát giọng đọc thử!' };
const ownVoiceAfter = (reason: string) => ({
  ok: true,
  provider: 'browser-fallback',
  message: `🔊 Đang phát thử bằng giọng hệ thống (${reason})`,
});

// Each row holds a name, the voice options, the service's answers, the voice ids it should be
// asked for, and the result. In the last row 64 bytes are too few, and an audio answer is not
// searched for an error text, so the reason names status 200.
test.each([
  ['a chosen voice', { voiceId: 'an' }, [sound()], ['an'], SERVICE],
  ['bytes of no named kind', {}, [sound(65, 'application/octet-stream')], [''], SERVICE],
  [
    'the first listed voice where the channel has none',
    { fallbackVoiceId: 'an' },
    [refusal('Chưa chọn'), sound()],
    ['', 'an'],
    SERVICE,
  ],
  [
    'no other voice than the chosen one',
    { voiceId: 'an', fallbackVoiceId: 'b' },
    [refusal('Hết lượt')],
    ['an'],
    ownVoiceAfter('Hết lượt'),
  ],
  [
    'an answer that is too short',
    {},
    [sound(64)],
    [''],
    ownVoiceAfter('Không tạo được giọng đọc (200)'),
  ],
])('%s', async (_, voice, given, voices, result) => {
  answers = given;
  // The blank text is not undefined, so the parameter's default stays out and speak puts in its
  // own greeting.
  expect(await playVoiceTest({ text: ' ', ...voice })).toEqual(result);
  const text = 'Xin chào, cảm ơn bạn đã ủng hộ kênh!';
  expect(asked).toEqual(voices.map((voice_id) => ({ text, voice_id })));
});

test.each(['fails', 'is silent'] as const)(
  'a machine whose own voice %s says why there is none',
  async (does) => {
    vi.useFakeTimers();
    ownVoice = does;
    answers = [refusal('Hết lượt')];
    // The expectation is attached before the clock moves, otherwise the rejection would come while
    // nobody handles it.
    const failed = expect(playVoiceTest({})).rejects.toThrow('Hết lượt');
    await vi.advanceTimersByTimeAsync(5_000);
    await failed;
  },
);

test('of two tests only the newer one is heard, and nothing after it was stopped', async () => {
  answers = [sound(), sound()];
  const [first, second] = [playVoiceTest({}), playVoiceTest({})];
  expect(await first).toEqual({ ok: false, cancelled: true, message: 'Đã hủy lượt nghe thử cũ.' });
  expect(await second).toEqual(SERVICE);
  expect(played).toHaveBeenCalledOnce();

  ownVoice = 'is silent';
  answers = [refusal('Hết lượt')];
  const third = playVoiceTest({});
  // Waits until the refusal is taken, so that the stop arrives after the service was asked.
  await vi.waitFor(() => expect(answers).toEqual([]));
  stopVoicePreview();
  expect(await third).toMatchObject({ cancelled: true });
});

test.each([
  [() => Response.json({ success: true, text: 'Cảm ơn cả nhà' }), 'Cảm ơn cả nhà'],
  [refusal('Bận'), 'Khán Giả VIP tặng 50.000đ {khác}'],
])('a sentence is filled by the service, else here', async (speech, text) => {
  // The first answer goes to the sentence request and the second to the voice. When the service
  // refuses, the local filling matches {NAME} in capitals too, writes 50.000đ for the amount, and
  // leaves the unknown {khác} standing.
  answers = [speech, sound()];
  await playSpeechTemplateTest({ template: '{NAME} tặng {amount} {khác}' });
  expect(asked[0]).toMatchObject({ template: '{NAME} tặng {amount} {khác}', amount: 50_000 });
  expect(asked[1]).toEqual({ text, voice_id: '' });
});

test('a sound that the page may not read is played by the browser', async () => {
  const play = vi.fn(async () => undefined);
  vi.stubGlobal(
    'Audio',
    class {
      play = play;
    },
  );
  // No answer is prepared, so fetch yields an error response, readSound throws and the Audio
  // element takes over.
  expect(await playAudioFileTest(' https://elsewhere/a.mp3 ', 50)).toEqual({ ok: true });
  expect(play).toHaveBeenCalledOnce();
  await expect(playAudioFileTest(' ')).rejects.toThrow('Chưa có đường dẫn');
});
