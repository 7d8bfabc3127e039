/** How a donation sounds and looks, tried out before it is on air. */
import { showNotice } from '../../../interface/ui/notices.ts';
import type { PreviewResult } from '../../../interface/ui/previewAudio.ts';
import { postToPreview } from '../../../interface/ui/previewFrames.ts';
import { stage } from '../../../interface/ui/stage.ts';
import { createSlice, forAccount } from '../../../interface/ui/store.ts';
import {
  playAudioFileTest,
  playSpeechTemplateTest,
  playVoiceTest,
} from '../../../interface/ui/voicePreview.ts';
import { messageOf } from '../../../lib/failure.ts';
import { layerSettings } from '../../../widgets/layerSettings.ts';
import { channelVoice } from './channelVoice.ts';

/** One voice speaks at a time. */
const speaking = createSlice({ busy: false });

/**
 * Shared by the speech buttons, so a test started from one of them disables the others too.
 */
export const isVoiceTested = () => speaking.get().busy;

/**
 * Read from the stage at each call, so a test uses the volumes as they are set now, saved or not.
 */
const popup = () => layerSettings('popup', stage.get().layout);

/**
 * Marks the voice as busy until the playing promise settles. Failures are caught and shown, so the
 * code after the catch runs in either case and the buttons come back. A message from the player
 * goes before the given text.
 */
async function speak(play: () => Promise<PreviewResult>, begun: string): Promise<void> {
  speaking.set({ busy: true });
  try {
    const heard = await forAccount(play());
    if (heard) showNotice(heard.message ?? begun);
  } catch (failure) {
    showNotice(messageOf(failure), 'error');
  }
  speaking.set({ busy: false });
}

function speaker() {
  const { voiceId, voices } = channelVoice();
  // The first voice of the list stands in as fallback, or an empty id when no voices are loaded.
  // The volume belongs to the popup layer, not to the voice.
  return { voiceId, fallbackVoiceId: voices[0]?.id ?? '', volume: popup().ttsVolume };
}

export function testDonateVoice(): Promise<void> {
  const text = 'Xin chào, cảm ơn bạn đã ủng hộ kênh trên Quorvela!';
  return speak(() => playVoiceTest({ ...speaker(), text }), '🔊 Đang phát thử giọng đọc Donate...');
}

export function testDonateSpeechTemplate(): Promise<void> {
  // The sentence comes from the "voice-donate" layer, while speaker() takes the volume from
  // "popup".
  const { speechTemplate: template } = layerSettings('voice-donate', stage.get().layout);
  return speak(
    () => playSpeechTemplateTest({ ...speaker(), template }),
    '🔊 Đang phát thử mẫu câu đọc Donate...',
  );
}

/**
 * Leaves the busy mark alone, as the ring is not speech. A failure is shown as a warning rather
 * than an error.
 */
export async function testRingSound(url: string): Promise<void> {
  try {
    const heard = await forAccount(playAudioFileTest(url, popup().soundVolume));
    if (heard?.ok) showNotice('🔔 Đang phát thử âm thanh chuông báo...');
  } catch (failure) {
    showNotice(messageOf(failure), 'warning');
  }
}

/** In the dialog's own frame, else on the stage. */
export function testDonatePopup(): void {
  const message = { type: 'qv-studio-preview-donate' } as const;
  // The second post is tried only if the first frame did not take the message, so the popup does
  // not play in both.
  if (postToPreview('settings', message) || postToPreview('stage', message)) {
    showNotice('Đã gửi Popup thử vào khung xem trước trong App');
  } else showNotice('Mở khung xem trước để thử Popup', 'warning');
}
