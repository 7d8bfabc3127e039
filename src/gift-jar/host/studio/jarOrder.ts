/*
 * Reads loose fields into an order and, as a separate step, checks its texts. Reading refuses no
 * text: it fills in defaults and strips keys, so that an order with bad texts still gets a job.
 * The queue calls checkOrder when the job's turn comes, and a refusal then ends that job with the
 * refusal's code.
 */
import { randomUUID } from 'node:crypto';
import { choiceOr } from '../../../lib/otherwise.ts';
import { type Fields, textOf } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { countCharacters, MAX_PROMPT_CHARS, MAX_TITLE_CHARS } from '../../engine/texts.ts';
import type { TitleMode } from '../../skin.ts';
import { TITLE_MODES } from './storedSkin.ts';

/** Where the picture of a jar comes from. */
const JAR_SOURCES = ['procedural', 'openai-api', 'chatgpt-web'] as const;

/** What somebody wants made. */
export interface JarOrder {
  /**
   * The queue keeps its jobs under this id, so sending it again finds the known job instead of
   * making a second jar.
   */
  readonly requestId: string;
  readonly titleText: string;
  readonly titleMode: TitleMode;
  readonly prompt: string;
  readonly styleSuggestion: string;
  /** The character picture, as it came. */
  readonly referenceImage: unknown;
  readonly source: (typeof JAR_SOURCES)[number];
  readonly autoSelect: boolean;
  readonly confirmedRisk: boolean;
}

/** Pasted by mistake, such a key would go into files and to the image service. */
const API_KEY = /sk-[\w-]{12,}/g;

export const withoutKeys = (text: string) => text.replace(API_KEY, '[redacted]');

export function readOrder(asked: Fields): JarOrder {
  const line = (value: unknown) => withoutKeys(textOf(value).replace(/\s+/g, ' ').trim());
  // `??` fills in only what is absent or null: a missing title becomes 'Hũ Quà', while an empty
  // one stays empty for checkOrder to refuse. autoSelect is on unless it is exactly false, and
  // confirmedRisk is off unless it is exactly true.
  return {
    requestId: textOf(asked.requestId).trim() || randomUUID(),
    titleText: line(asked.titleText ?? 'Hũ Quà'),
    titleMode: choiceOr(asked.titleMode, TITLE_MODES, 'editable'),
    prompt: line(asked.prompt ?? 'Hũ pha lê'),
    styleSuggestion: line(asked.styleSuggestion),
    referenceImage: asked.referenceImage,
    source: choiceOr(asked.aiMode, JAR_SOURCES, 'procedural'),
    autoSelect: asked.autoSelect !== false,
    confirmedRisk: asked.confirmedRisk === true,
  };
}

/** Refuses an order whose texts are missing or too long. */
export function checkOrder({ titleText, prompt }: JarOrder): void {
  const refuse = (code: string, sentence: string) => new Refusal(422, sentence, { code });
  if (!titleText) {
    throw refuse('MISSING_TITLE', 'Vui lòng nhập Chữ trên hũ (tối đa 24 ký tự).');
  }
  if (countCharacters(titleText) > MAX_TITLE_CHARS) {
    throw refuse('TITLE_TOO_LONG', `Chữ trên hũ không được vượt quá ${MAX_TITLE_CHARS} ký tự.`);
  }
  if (!prompt) {
    throw refuse(
      'MISSING_PROMPT',
      'Vui lòng nhập Mô tả dáng, màu, chất liệu hũ (tối đa 400 ký tự).',
    );
  }
  if (countCharacters(prompt) > MAX_PROMPT_CHARS) {
    throw refuse('PROMPT_TOO_LONG', `Mô tả hũ không được vượt quá ${MAX_PROMPT_CHARS} ký tự.`);
  }
}
