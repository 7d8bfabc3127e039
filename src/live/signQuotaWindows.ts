/*
 * Checks an answer of unknown shape and reduces it to three quota windows. One bad window throws,
 * so the caller gets all three or none.
 */
import { type Fields, fieldsOf, isFields } from '../lib/read.ts';
import type { IpSignQuotaSnapshot, SignQuotaWindow } from './connector.ts';

export type SignQuotaWindows = NonNullable<IpSignQuotaSnapshot['windows']>;

/** The three windows of the signing service's answer, or a failure when one of them makes no sense. */
export function normalizeIpSignQuota(data: unknown): SignQuotaWindows {
  // An answer without a code passes as 200.
  if (!isFields(data) || (data.code ?? 200) !== 200) throw new Error('Quota không hợp lệ');
  return {
    day: readWindow(fieldsOf(data.day)),
    hour: readWindow(fieldsOf(data.hour)),
    minute: readWindow(fieldsOf(data.minute)),
  };
}

function readWindow({ max, remaining, reset_at }: Fields): SignQuotaWindow {
  if (!isCount(max) || !isCount(remaining) || remaining > max) {
    throw new Error('Quota không hợp lệ');
  }
  // A number is read as milliseconds. A string that is no date makes toISOString throw, which
  // fails the whole answer too.
  const resetAt =
    typeof reset_at === 'string' || typeof reset_at === 'number'
      ? new Date(reset_at).toISOString()
      : null;
  return { max, remaining, resetAt };
}

/**
 * Refuses numeric strings, fractions and NaN.
 */
function isCount(value: unknown): value is number {
  return Number.isSafeInteger(value) && Number(value) >= 0;
}
