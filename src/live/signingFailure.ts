/*
 * Decides whether an error comes from signing, and how long that way of signing should rest.
 * collect first flattens the error and what lies behind it into one text, one status and one wait.
 * classifySigningFailure then filters out what isn't about signing and tries the reasons in a
 * fixed order, the first match winning.
 */
import { type Fields, fieldsOf, isFields, listOf, numberOf, textOf } from '../lib/read.ts';

export interface SigningFailure {
  readonly reason: 'key_rejected' | 'key_rate_limit' | 'sign_service_error';
  /** How long the way of signing that failed should rest. */
  readonly cooldownMs: number;
}

/**
 * Bounds the walk through nested errors: beyond this many distinct objects, only strings are still
 * read.
 */
const MOST_OBJECTS = 24;

const NOBODY_LIVE = /UserOfflineError|isn.t online|user_not_found|not online/i;
const ABOUT_SIGNING = /euler|signature|signapi|sign error|sign server|api[ _-]?key|retry-after/i;
const KEY_REFUSED =
  /api[ _-]?key.*(?:invalid|expired|revoked)|(?:invalid|expired|revoked).*api[ _-]?key/is;
const OVER_LIMIT =
  /SignatureRateLimitError|retry-after|too many connections|quota|credits? (?:exhausted|depleted)/i;
const UNREACHABLE = /failed to connect|timeout|timed out|ECONNRESET|ECONNREFUSED/i;
/**
 * Used when no field told the status: "Euler HTTP 401" gives 401.
 */
const STATUS = /(?:status|HTTP|code)[\s"':=]+(401|402|403|429|500|502|503|504)/i;
const STATUSES = [401, 402, 403, 429, 500, 502, 503, 504];

/** What the signer said no to; nothing when the failure has nothing to do with signing. */
export function classifySigningFailure(error: unknown): SigningFailure | undefined {
  const { text, status: told, retryMs } = collect(error);
  if (NOBODY_LIVE.test(text) || !ABOUT_SIGNING.test(text)) return;

  const status = told || Number(STATUS.exec(text)?.[1] ?? 0);
  // The signer's own wait can lengthen the rest but not shorten it: for a limit, 600 s gives
  // 600,000 ms, while 60 s stays at 300,000.
  const rest = (leastMs: number) => Math.max(leastMs, retryMs);
  // Stands before the limits, so a 429 whose text says that the API key expired counts as a
  // refused key.
  if (status === 401 || status === 403 || KEY_REFUSED.test(text)) {
    return { reason: 'key_rejected', cooldownMs: rest(600_000) };
  }
  if (status === 402 || status === 429 || OVER_LIMIT.test(text)) {
    return { reason: 'key_rate_limit', cooldownMs: rest(300_000) };
  }
  if (status >= 500 || UNREACHABLE.test(text)) {
    return { reason: 'sign_service_error', cooldownMs: rest(60_000) };
  }
}

/** The texts, the last telling status and the longest wait of an error and of everything behind it. */
function collect(error: unknown) {
  const texts: string[] = [];
  let status = 0;
  let retryMs = 0;
  const seen = new Set<unknown>();
  const queue = [error];
  // The loop also visits what is pushed while it runs, which makes the array a queue.
  for (const item of queue) {
    if (typeof item === 'string') texts.push(item);
    if (!isFields(item) || seen.has(item) || seen.size === MOST_OBJECTS) continue;

    seen.add(item);
    texts.push(...[item.name, item.message, item.info].map(textOf));
    const response = fieldsOf(item.response);
    const code = numberOf(item.status ?? item.statusCode ?? response.status);
    if (STATUSES.includes(code)) status = code;
    // The fallback to 0 keeps NaN out of Math.max, which would spoil the longest wait for good.
    retryMs = Math.max(retryMs, numberOf(item.retryAfter) || 0, ...waits(response), ...waits(item));
    queue.push(
      item.exception,
      item.cause,
      response.data,
      ...listOf(fieldsOf(item.config).requestErrs),
    );
  }
  return { text: texts.join(' '), status, retryMs };
}

/** The "retry-after" header: seconds, or a date. */
function waits({ headers }: Fields): readonly number[] {
  const value = textOf(fieldsOf(headers)['retry-after']);
  // "600" gives 600,000 ms. A date isn't a number, so the time left until then is taken; a past or
  // unreadable one gives no wait.
  const wait = Number(value) * 1000 || Date.parse(value) - Date.now();
  return wait > 0 ? [wait] : [];
}
