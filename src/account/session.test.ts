/*
 * Pins down the scope key: origin plus lower-case slug, or empty when slug, base or account won't
 * do.
 */
import { expect, test } from 'vitest';
import { sampleSession } from '../../standins/samples/sampleSession.ts';
import { tenantScopeKey } from './session.ts';

/**
 * Capitals, the default port 443 and the closing slash must not reach the key.
 */
const session = sampleSession({
  tenantSlug: 'Lan-Live',
  baseUrl: 'HTTPS://App.Quorvela.example:443/',
});

test.each([
  ['an account', session, 'https://app.quorvela.example/lan-live'],
  ['a slug with a blank', { ...session, tenantSlug: 'lan live' }, ''],
  ['a base that is no web address', { ...session, baseUrl: 'file:///etc' }, ''],
  ['nobody', null, ''],
])('the scope of %s', (_, account, scope) => {
  expect(tenantScopeKey(account)).toBe(scope);
});
