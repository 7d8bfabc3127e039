/*
 * Checks that one preview plays at a time, and how a volume in percent becomes a gain, with a fake
 * AudioContext in place of real sound.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { beginPreview, playAudioBuffer, volumePercentToGain } from './previewAudio.ts';

const source = { playbackRate: { value: 1 }, connect: vi.fn(), start: vi.fn(), stop: vi.fn() };
const gain = { gain: { value: 1 }, connect: vi.fn() };

beforeAll(() => {
  // connect has to return the gain node, since the player chains a second connect onto it.
  source.connect.mockReturnValue(gain);
  const context = {
    resume: async () => undefined,
    decodeAudioData: async () => ({}),
    createBufferSource: () => source,
    createGain: () => gain,
  };
  vi.stubGlobal(
    'AudioContext',
    vi.fn(function AudioContext() {
      return context;
    }),
  );
});
afterAll(() => vi.unstubAllGlobals());

test('a new preview silences the old one, and one that was overtaken is never heard', async () => {
  const sound = new ArrayBuffer(100);
  beginPreview();
  expect(await playAudioBuffer(sound, { volume: 50 })).toEqual({ ok: true });
  expect([source.start.mock.calls.length, gain.gain.value]).toEqual([1, 0.5]);

  const overtaken = beginPreview();
  expect([source.stop.mock.calls.length, overtaken.aborted]).toEqual([1, false]);
  // The player takes the current signal before its first await, so this call belongs to the
  // overtaken preview and finds it aborted once decoding is done.
  const late = playAudioBuffer(sound);
  beginPreview();
  expect(await late).toMatchObject({ ok: false, cancelled: true });
  expect([source.start.mock.calls.length, overtaken.aborted]).toEqual([1, true]);
});

// A missing volume counts as 100, the gain is capped at 1 unless a second argument raises that,
// and NaN falls back to 1.
test.each([
  [[150], 1],
  [[150, 2], 1.5],
  [[], 1],
  [[-5], 0],
  [[Number.NaN], 1],
])('the gain of %j', (volume, expected) => {
  expect(volumePercentToGain(...volume)).toBe(expected);
});
