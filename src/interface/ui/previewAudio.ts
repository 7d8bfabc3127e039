/** The one sound that plays for trying out: a newer one silences it, wherever it was started. */

export interface PreviewResult {
  readonly ok: boolean;
  /** A newer preview has started meanwhile. */
  readonly cancelled?: true;
  /** Who speaks. */
  readonly provider?: string;
  readonly message?: string;
}

export const cancelledPreviewResult = (): PreviewResult => ({
  ok: false,
  cancelled: true,
  message: 'Đã hủy lượt nghe thử cũ.',
});

let generation = 0;
let stopSound: (() => void) | undefined;
let context: AudioContext | undefined;

export function stopVoicePreview(): void {
  generation += 1;
  stopSound?.();
  stopSound = undefined;
  if (globalThis.speechSynthesis?.speaking) speechSynthesis.cancel();
}

/** Silences what plays. The answer tells, after every wait, whether a newer preview has taken over. */
export function beginPreview(): () => boolean {
  stopVoicePreview();
  const mine = generation;
  return () => mine !== generation;
}

/** How to silence the sound that has just started. */
export function setPreviewStop(stop: () => void): void {
  stopSound = stop;
}

/** None where the machine has no sound. */
export function getPreviewAudioContext(): AudioContext | undefined {
  if (!globalThis.AudioContext) return undefined;
  if (!context || context.state === 'closed') context = new AudioContext();
  return context;
}

export function volumePercentToGain(percent = 100, max = 1): number {
  const gain = percent / 100;
  return Math.min(max, Math.max(0, Number.isFinite(gain) ? gain : 1));
}

/** Plays a sound file. Resolves as soon as it is heard. */
export async function playAudioBuffer(
  bytes: ArrayBuffer,
  { volume = 100, rate = 1 }: { readonly volume?: number; readonly rate?: number } = {},
): Promise<PreviewResult> {
  const mine = generation;
  const player = getPreviewAudioContext();
  if (!player) throw new Error('Máy này không phát được âm thanh.');
  await player.resume();
  const buffer = await player.decodeAudioData(bytes);
  if (mine !== generation) return cancelledPreviewResult();

  const [source, gain] = [player.createBufferSource(), player.createGain()];
  source.buffer = buffer;
  source.playbackRate.value = rate;
  gain.gain.value = volumePercentToGain(volume);
  source.connect(gain).connect(player.destination);
  source.start();
  setPreviewStop(() => source.stop());
  return { ok: true };
}
