import { BUILD } from '../desk/buildSettings.ts';

const { desktopSession, connectorSession } = BUILD.tokenPrefixes;

/** Any key that ends in one of these words names a secret, `overlayToken` and `launch_secret` too. */
const SECRET_KEY = /(?:token|password|secret)$/i;

const REDACTED = '[REDACTED]';

/**
 * The credentials that a text may carry. The text may itself hold JSON, whose signs are escaped: a quote
 * after a backslash ends a value, and the letter of "\n" belongs to no word.
 */
const SECRETS: readonly (readonly [pattern: RegExp, masked: string])[] = [
  [/(#(?:overlay_token|k)=)[^\s"'&#\\]+/gi, `$1${REDACTED}`],
  [/\b(Bearer\s+)[A-Za-z0-9._~+/-]+=*/gi, `$1${REDACTED}`],
  [
    new RegExp(`(?:\\b|(?<=\\\\[bfnrt]))(?:${desktopSession}|${connectorSession})[\\w-]+`, 'g'),
    '[REDACTED_TOKEN]',
  ],
  // Without a closing quote the value was cut off, and goes on to the end.
  [
    /((?:token|password|secret)(?:\\*")?\s*:\s*)(\\*")(?:[^"\\]|\\.)*?(?:\2|\\?$)/gi,
    `$1$2${REDACTED}$2`,
  ],
];

/**
 * The text without credentials, for whatever leaves the desk or is kept for that. Anything but a text is
 * written as JSON, masked text by text, so that the result reads as JSON again.
 */
export function redactSecrets(input: unknown, extraSecrets: readonly string[] = []): string {
  const secrets = extraSecrets.filter((secret) => secret.length >= 4);
  if (typeof input === 'string') return maskText(input, secrets);

  const masked = JSON.stringify(
    input,
    (key, value: unknown) => {
      if (typeof value === 'string') {
        return SECRET_KEY.test(key) ? REDACTED : maskText(value, secrets);
      }
      if (typeof value !== 'object' || value === null || Array.isArray(value)) return value;
      return Object.fromEntries(
        Object.entries(value).map(([name, entry]) => [maskText(name, secrets), entry]),
      );
    },
    2,
  );
  return masked ?? '';
}

function maskText(text: string, secrets: readonly string[]): string {
  let masked = text;
  for (const [pattern, replacement] of SECRETS) masked = masked.replace(pattern, replacement);
  for (const secret of secrets) {
    const escaped = JSON.stringify(secret).slice(1, -1);
    masked = masked.replaceAll(secret, REDACTED).replaceAll(escaped, REDACTED);
  }
  return masked;
}
