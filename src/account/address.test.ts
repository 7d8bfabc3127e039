/*
 * Tables of inputs for the address checks: which service base, channel and control page are
 * accepted, and where a link opens. A refusal shows as an empty string, or as undefined for links.
 */
import { expect, test } from 'vitest';
import { channelUrl, normalizeBaseUrl } from './address.ts';
import { controlUrl, resolveExternalWindowUrl } from './controlPages.ts';

const SERVICE = 'https://app.quorvela.example';

// Empty input falls back to the build's own service, so SERVICE has to equal that setting. Case
// and trailing slashes are evened out and a port is kept, while plain http passes for this machine
// alone.
test.each([
  ['', SERVICE],
  [` ${SERVICE}// `, SERVICE],
  ['HTTPS://APP.quorvela.example:8443', `${SERVICE}:8443`],
  ['http://localhost:3000', 'http://localhost:3000'],
  ['http://127.0.0.1', 'http://127.0.0.1'],
  ['http://app.quorvela.example', ''],
  ['https://127.0.0.1', ''],
  ['https://app.quorvela.example.evil.example', ''],
  [`${SERVICE}/path`, ''],
  [`${SERVICE}?x=1`, ''],
  ['https://lan@app.quorvela.example', ''],
  ['nonsense', ''],
])('the service base of "%s" is "%s"', (input, base) => {
  expect(normalizeBaseUrl(input)).toBe(base);
});

// The pattern takes 3 to 32 characters, hence the rows at both limits and one beyond each.
test.each([
  [' Lan-Live ', true],
  ['abc', true],
  ['a'.repeat(32), true],
  ['ab', false],
  ['a'.repeat(33), false],
  ['abc-', false],
  ['a/../b', false],
])('"%s" as a channel: %s', (slug, accepted) => {
  expect(channelUrl(SERVICE, slug)).toBe(accepted ? `${SERVICE}/${slug.trim().toLowerCase()}` : '');
});

test('a control page needs a known key', () => {
  expect(controlUrl(SERVICE, 'abc', 'tutien')).toBe(`${SERVICE}/abc/overlay-tutien/`);
  // Every plain object inherits a constructor, so a bare lookup would find something under this
  // key.
  expect(controlUrl(SERVICE, 'abc', 'constructor')).toBe('');
});

const LOCAL = 'http://127.0.0.1:4000';
// Admin pages move to the local origin with path, query and hash intact; overlays stay on the
// service.
test.each([
  ['a page of the desk', `${LOCAL}/legacy`, `${LOCAL}/legacy`],
  ['an admin page', `${SERVICE}/abc/admin/x?y=1#z`, `${LOCAL}/abc/admin/x?y=1#z`],
  ['an overlay', `${SERVICE}/abc/overlay/`, `${SERVICE}/abc/overlay/`],
  ['another host', 'https://evil.example/abc/admin/', undefined],
  ['another program of this machine', 'http://127.0.0.1:5000/', undefined],
  ['a script', 'javascript:alert(1)', undefined],
])('in the installed build, a link to %s opens %3$s', (_, link, url) => {
  const surroundings = { localOrigin: LOCAL, isPackaged: true };
  expect(resolveExternalWindowUrl(link, surroundings)?.url).toBe(url);
});
