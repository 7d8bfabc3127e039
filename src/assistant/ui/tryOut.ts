/** The voices and the answers of the assistant, heard before they go on air. */
import { showNotice } from '../../interface/ui/notices.ts';
import { stopVoicePreview } from '../../interface/ui/previewAudio.ts';
import { createSlice, forAccount } from '../../interface/ui/store.ts';
import { playVoiceTest } from '../../interface/ui/voicePreview.ts';
import { messageOf } from '../../lib/failure.ts';
import { textOf } from '../../lib/read.ts';
import { type Drafts, SAMPLES, type SampleId, TEST_COMMENT, type TestComment } from '../samples.ts';
import { voiceInForce } from '../voiceSummary.ts';
import { aiVoice, knownVoices, logs, persona, reading } from './assistant.ts';
import { tellService } from './service.ts';

interface TryOut extends TestComment {
  /** The assistant is thinking about the test comment. */
  readonly asking: boolean;
  /** What became of it: an answer, perhaps with its sound, or why there is none. */
  readonly reply: string;
  readonly ttsUrl: string;
  readonly failure: string;
  readonly answered: boolean;
  /** What is on its way to be heard. */
  readonly sample: SampleId | '';
  /** Counts the samples, so that one that was overtaken leaves the newer one alone. */
  readonly round: number;
}

const NO_ANSWER = { reply: '', ttsUrl: '', failure: '', answered: false };

const NOTHING: TryOut = { ...TEST_COMMENT, ...NO_ANSWER, asking: false, sample: '', round: 0 };

export const tryOut = createSlice(NOTHING, ({ round }) => ({ ...NOTHING, round }));

export const currentDrafts = (): Drafts => ({
  persona: persona.shown(),
  reading: reading.shown(),
  test: tryOut.get(),
  reply: tryOut.get().reply,
});

/** Reads a sample aloud, as the assistant is set up here. */
export async function testAiVoice(id: SampleId): Promise<void> {
  const sample = SAMPLES[id];
  const drafts = currentDrafts();
  const known = knownVoices();
  const round = tryOut.get().round + 1;
  tryOut.set({ sample: id, round });
  try {
    const chosen = sample.speaker === 'ai' ? aiVoice() : drafts.reading.voiceId;
    const heard = await forAccount(
      playVoiceTest({
        text: sample.text(drafts),
        voiceId: voiceInForce(chosen, known),
        fallbackVoiceId: known.voices[0]?.id ?? '',
        volume: drafts[sample.volume].volume,
      }),
    );
    if (heard?.message) showNotice(heard.message);
  } catch (failure) {
    showNotice(messageOf(failure), 'error');
  }
  if (tryOut.get().round === round) tryOut.set({ sample: '' });
}

/** Lets the assistant answer the test comment, and reads the answer aloud. */
export async function runAiReplyTest(): Promise<void> {
  const { testName, testComment, asking } = tryOut.get();
  const comment = testComment.trim();
  if (asking) return;
  if (!comment) {
    showNotice('Vui lòng nhập câu bình luận thử nghiệm', 'warning');
    return;
  }
  stopVoicePreview();
  tryOut.set({ ...NO_ANSWER, asking: true });
  const asked = { username: testName || TEST_COMMENT.testName, comment, text: comment };
  const failures = { refused: 'AI không phản hồi', unreachable: 'Lỗi khi gửi câu hỏi thử cho AI' };
  try {
    const answer = await forAccount(tellService('tiktok/test', asked, failures));
    if (!answer) return;
    const texts = [answer.reply, answer.response, answer.text].map((text) => textOf(text).trim());
    const reply = texts.find(Boolean) ?? '';
    tryOut.set({ reply, ttsUrl: textOf(answer.ttsUrl), answered: true, asking: false });
    showNotice('AI đã phản hồi thành công!', 'success');
    if (reply && reading.shown().aiRepliesEnabled) testAiVoice('test-reply');
    logs.load();
  } catch (failure) {
    tryOut.set({ failure: messageOf(failure), asking: false });
    showNotice(messageOf(failure), 'error');
  }
}
