/** The one sound that plays for trying out: a newer one silences it, wherever it was started. */
import { accountSignal } from './store.ts';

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

let current = new AbortController();
let context: AudioContext | undefined;

export function stopVoicePreview(): void {
  current.abort();
  current = new AbortController();
}

/** Silences what plays. The signal ends when a newer preview takes over, or the account leaves. */
export function beginPreview(): AbortSignal {
  stopVoicePreview();
  accountSignal().addEventListener('abort', stopVoicePreview, { once: true });
  return current.signal;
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
  const { signal } = current;
  const player = getPreviewAudioContext();
  if (!player) throw new Error('Máy này không phát được âm thanh.');
  await player.resume();
  const buffer = await player.decodeAudioData(bytes).catch(() => {
    throw new Error('Không đọc được âm thanh này.');
  });
  if (signal.aborted) return cancelledPreviewResult();

  const [source, gain] = [player.createBufferSource(), player.createGain()];
  source.buffer = buffer;
  source.playbackRate.value = rate;
  gain.gain.value = volumePercentToGain(volume);
  source.connect(gain).connect(player.destination);
  source.start();
  signal.addEventListener('abort', () => source.stop());
  return { ok: true };
}
