/* biome-ignore-all lint/suspicious/noThenProperty: the service's reply rules are named so. */
/** What the assistant does with the events of a live; the first rule that fits decides. */
import { type Fields, fieldsOf, isFields, listOf } from '../lib/read.ts';

/** What the service knows besides travels along untouched. */
export interface AiReplyRule {
  /** Any event while it names no type. */
  readonly if: Fields;
  readonly then?: unknown;
  readonly [other: string]: unknown;
}

export const DEFAULT_AI_REPLY_RULES: readonly AiReplyRule[] = [
  { if: { type: 'comment', emojiOnly: true }, then: 'IGNORE' },
  { if: { type: 'gift', minGiftValue: 10 }, then: 'AI' },
  { if: { type: 'comment' }, then: 'AI' },
  { if: { type: 'follow' }, then: 'QUEUE_DEFER' },
];

export const NEW_AI_REPLY_RULE: AiReplyRule = { if: { type: 'comment' }, then: 'AI' };

export const EVENT_TYPES = [
  ['', 'Bất kỳ sự kiện', 'Bất kỳ'],
  ['comment', '💬 Bình luận (Comment)', '💬 Bình luận'],
  ['gift', '🎁 Tặng quà (Gift)', '🎁 Tặng quà'],
  ['like', '❤️ Thả tim (Like)', '❤️ Thả tim'],
  ['follow', '➕ Theo dõi (Follow)', '➕ Theo dõi'],
  ['join', '🚪 Vào phòng (Join)', '🚪 Vào phòng'],
  ['share', '🔗 Chia sẻ (Share)', '🔗 Chia sẻ'],
] as const;

export const REPLY_ACTIONS = [
  ['AI', '🤖 AI trả lời trực tiếp'],
  ['QUEUE', '📥 Đưa vào hàng đợi đọc'],
  ['QUEUE_DEFER', '⏳ Hoãn (đợi Donate đọc xong)', '⏳ Hoãn'],
  ['IGNORE', '🚫 Bỏ qua không xử lý'],
] as const;

export function readReplyRules(list: unknown): readonly AiReplyRule[] {
  return listOf(list)
    .filter(isFields)
    .map((rule) => ({ ...rule, if: fieldsOf(rule.if) }));
}

/** Conditions belong to their event: another one begins without any. */
export const withEventType = (rule: AiReplyRule, type: string): AiReplyRule => ({
  ...rule,
  if: type ? { type } : {},
});

export const withCondition = (rule: AiReplyRule, condition: Fields): AiReplyRule => ({
  ...rule,
  if: { ...rule.if, ...condition },
});

export const withAction = (rule: AiReplyRule, then: string): AiReplyRule => ({ ...rule, then });
