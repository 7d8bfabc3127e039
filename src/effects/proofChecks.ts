import { textOf } from '../lib/read.ts';
import { Refusal } from '../lib/refusal.ts';

/** What a foreground proof is refused with: it names the field that failed. */
export function invalid(field: string): Refusal {
  return new Refusal(422, `Bằng chứng tách nhân vật không hợp lệ: ${field}`, {
    code: 'INVALID_FOREGROUND_PROOF',
  });
}

/** A number between both bounds; text that holds one doesn't count. */
export function number(
  value: unknown,
  low: number,
  high: number,
  field: string,
  integer = false,
): number {
  const fits = typeof value === 'number' && value >= low && value <= high;
  if (!fits || !Number.isFinite(value) || (integer && !Number.isInteger(value))) {
    throw invalid(field);
  }
  return value;
}

/** A SHA-256 in lower-case hex. */
export function digest(value: unknown, field: string): string {
  if (typeof value !== 'string' || !/^[0-9a-f]{64}$/.test(value)) throw invalid(field);
  return value;
}

/** The quotient of "30000/1001" or "16:9"; nothing for any other text. */
export function ratio(value: unknown): number | undefined {
  const [, over, under] = /^(\d+)[:/](\d+)$/.exec(textOf(value))?.map(Number) ?? [];
  const areWhole = Number.isSafeInteger(over) && Number.isSafeInteger(under);
  return areWhole && over && under ? over / under : undefined;
}
