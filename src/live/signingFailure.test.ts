/*
 * Feeds classifySigningFailure strings, errors with extra fields and nested errors, and checks
 * both the reason and the rest it asks for. Rows without a reason must give undefined, though some
 * carry a 429.
 */
import { expect, test } from 'vitest';
import { classifySigningFailure } from './signingFailure.ts';

/**
 * Keeps a real Error, with its message, and adds the fields that the classifier looks into.
 */
const withFields = (message: string, fields: object) => Object.assign(new Error(message), fields);

// The last value is in seconds. In the first row the header's 600 outlasts the least rest of 300
// for a limit.
test.each<[string, unknown, string | undefined, number?]>([
  [
    'a limit with its own wait',
    withFields('[Sign Error] refused', { status: 429, headers: { 'retry-after': '600' } }),
    'key_rate_limit',
    600,
  ],
  ['a limit in words', '[Sign Error] Too many connections started', 'key_rate_limit', 300],
  ['a refused key', '[Sign Error] Euler HTTP 401', 'key_rejected', 600],
  ['a revoked key', 'Your API key was revoked', 'key_rejected', 600],
  ['a signer that is down', withFields('SignAPI', { statusCode: 503 }), 'sign_service_error', 60],
  ['an unreachable signer', 'Failed to connect to sign server.', 'sign_service_error', 60],
  [
    'a cause behind the error',
    {
      info: 'Error while connecting',
      exception: withFields('euler', { response: { status: 402 } }),
    },
    'key_rate_limit',
    300,
  ],
  ['a limit that is not the signer’s', withFields('Too fast', { status: 429 }), undefined],
  [
    'a streamer who is not live',
    withFields("Sign Error: the user isn't online", { status: 429 }),
    undefined,
  ],
  ['a lost connection', 'ECONNRESET', undefined],
])('%s', (_, error, reason, seconds = 0) => {
  const failure = classifySigningFailure(error);
  expect(failure).toEqual(reason && { reason, cooldownMs: seconds * 1000 });
});

// Without the memory of objects already read, the cause would be queued again and again and the
// loop would not end.
test('an error that leads back to itself is read once', () => {
  const error = new Error('[Sign Error] HTTP 500');
  error.cause = error;
  expect(classifySigningFailure(error)?.reason).toBe('sign_service_error');
});
