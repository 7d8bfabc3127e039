/** Readers for data from outside: requests, files, the service, window messages. */

export type Fields = Readonly<Record<string, unknown>>;

export function isFields(value: unknown): value is Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** The value as a record; anything else reads as an empty one. */
export function fieldsOf(value: unknown): Fields {
  return isFields(value) ? value : {};
}

/** The value under a key of the record's own: "constructor" and its like are not found. */
export function own<T>(table: Readonly<Record<string, T>>, key: string): T | undefined {
  return Object.hasOwn(table, key) ? table[key] : undefined;
}

export function listOf(value: unknown): readonly unknown[] {
  return Array.isArray(value) ? value : [];
}

/** Text stays, numbers become text, anything else is empty. */
export function textOf(value: unknown): string {
  if (typeof value === 'string') return value;
  return typeof value === 'number' && Number.isFinite(value) ? String(value) : '';
}

/**
 * The value as the service's records mean a number: blank text, null and false are 0, true is 1.
 * A missing value, a list and a record are not-a-number.
 */
export function numberOf(value: unknown): number {
  const readable = value === null || ['number', 'string', 'boolean'].includes(typeof value);
  return readable ? Number(value) : Number.NaN;
}

/** A finite number, also one in a text. Blank texts, null and booleans are none. */
export function finiteNumberOf(value: unknown): number | undefined {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined;
}

/** The JSON text as a value, or undefined when it is none. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
