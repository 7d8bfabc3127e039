/** What the assistant would say: shown while it is set up, and read aloud to try a voice. */
import { fillTemplate } from '../speech/template.ts';
import type { ReadCommentsSettings, TikTokAiPersona } from './records.ts';

/** The comment that is tried out. */
export interface TestComment {
  readonly testName: string;
  readonly testComment: string;
}

export const TEST_COMMENT: TestComment = {
  testName: 'Khán giả VIP',
  testComment: 'Chào chủ phòng nhé, hôm nay live vui quá!',
};

export interface Drafts {
  readonly persona: TikTokAiPersona;
  readonly reading: ReadCommentsSettings;
  readonly test: TestComment;
  /** What the assistant has answered to the last test; empty before. */
  readonly reply: string;
}

const COMMENT = '{name} nói {message}';
const GIFT = '{name} đã tặng {gift}';

export const commentSampleText = ({ reading, test }: Drafts) =>
  fillTemplate(reading.template || COMMENT, {
    name: test.testName || TEST_COMMENT.testName,
    message: test.testComment || 'Chào chủ phòng nhé!',
  });

export const giftSampleText = ({ reading }: Drafts) =>
  fillTemplate(reading.giftsTemplate || GIFT, { name: 'Đại Gia VIP', gift: '5 Hoa hồng' });

export const aiReplySampleText = ({ persona, test, reply }: Drafts) =>
  reply ||
  `Cảm ơn ${test.testName || TEST_COMMENT.testName} nha! Chúc bạn xem live của ${persona.streamerName || 'Chủ phòng'} thật vui vẻ 💖`;

const greeting = ({ persona }: Drafts) =>
  `Xin chào, đây là giọng thử nghiệm của trợ lý ${persona.aiName || 'TikTok AI'} trên Quorvela.`;

interface Sample {
  /** Whose voice reads it: the assistant's, or the one for comments and gifts. */
  readonly speaker: 'ai' | 'reader';
  /** Whose volume counts. */
  readonly volume: 'persona' | 'reading';
  text(drafts: Drafts): string;
}

/** Every button that lets something be heard. */
export const SAMPLES = {
  ai: { speaker: 'ai', volume: 'persona', text: greeting },
  'read-comment': { speaker: 'reader', volume: 'reading', text: greeting },
  'read-ai': { speaker: 'ai', volume: 'reading', text: greeting },
  'read-tpl': {
    speaker: 'reader',
    volume: 'reading',
    text: ({ reading }) =>
      fillTemplate(reading.template || COMMENT, {
        name: TEST_COMMENT.testName,
        message: TEST_COMMENT.testComment,
      }),
  },
  'gift-tpl': { speaker: 'reader', volume: 'persona', text: giftSampleText },
  'test-reply': { speaker: 'ai', volume: 'persona', text: ({ reply }) => reply },
  'ai-right': { speaker: 'ai', volume: 'persona', text: aiReplySampleText },
  'read-right': { speaker: 'reader', volume: 'reading', text: commentSampleText },
  'gift-right': { speaker: 'reader', volume: 'persona', text: giftSampleText },
} satisfies Record<string, Sample>;

export type SampleId = keyof typeof SAMPLES;
