import { fieldsOf, isFields, listOf, textOf } from '../lib/read.ts';

/** What the assistant has done with an event of the live. */
export interface AiLogEntry {
  /** The time of day; empty when the service names none. */
  readonly time: string;
  readonly type: string;
  readonly user: string;
  /** The comment, or the gift. */
  readonly text: string;
  readonly action: string;
  readonly response: string;
}

function timeOfDay(at: unknown): string {
  const date = typeof at === 'number' || typeof at === 'string' ? new Date(at) : undefined;
  return date && !Number.isNaN(date.getTime()) ? date.toLocaleTimeString('vi-VN') : '';
}

export function readLogs(list: unknown): readonly AiLogEntry[] {
  return listOf(list)
    .filter(isFields)
    .map(({ at, event, action, response }) => {
      const { type, user, payload } = fieldsOf(event);
      const { text, giftName } = fieldsOf(payload);
      return {
        time: timeOfDay(at),
        type: textOf(type) || 'event',
        user: textOf(fieldsOf(user).name) || 'Khán giả',
        text: textOf(text) || textOf(giftName),
        action: textOf(action) || 'AI',
        response: textOf(response),
      };
    });
}
