/** Entries of the gift bar and of a poll. The oldest ones keep their texts under other names. */
import { type Fields, textOf } from '../lib/read.ts';

/** Which gift it is, and what the streamer does for it. */
export interface GiftBarTexts {
  readonly giftName: string;
  readonly actionText: string;
}

export const giftBarTexts = ({ giftName, gift, actionText, action, text }: Fields) => ({
  giftName: textOf(giftName ?? gift),
  actionText: textOf(actionText ?? action ?? text),
});

/** The whole line, as the bar shows it, goes along. */
export function giftBarItem({ giftName, actionText }: GiftBarTexts): Fields {
  return { giftName, actionText, text: `${giftName} → ${actionText}` };
}

export const pollTexts = ({ keyword, key, label, text }: Fields, index: number) => ({
  keyword: textOf(keyword ?? key ?? index + 1),
  label: textOf(label ?? text),
});

/** An option that viewers choose by its keyword. Without one it gets the next number that nobody has. */
export function pollOption(typed: Fields, options: readonly Fields[]): Fields {
  const taken = new Set(options.map((option, index) => pollTexts(option, index).keyword));
  let position = options.length + 1;
  while (taken.has(`${position}`)) position += 1;
  return {
    keyword: textOf(typed.keyword).trim() || `${position}`,
    label: textOf(typed.label).trim() || `Phương án ${position}`,
    votes: 0,
  };
}
