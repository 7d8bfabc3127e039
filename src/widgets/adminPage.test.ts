/*
 * Checks the addresses of the admin pages and of the single-widget previews.
 */
import { expect, test } from 'vitest';
import { adminPageUrl, widgetPreviewUrl } from './adminPage.ts';

// Covers a missing channel, a path that already has a query, and a path that already starts with
// the channel, which must not be put in front twice.
test.each([
  ['abc', {}, '/abc/admin/?studio=1&v2SingleEditor=1'],
  ['', {}, '/admin/?studio=1&v2SingleEditor=1'],
  ['abc', { widgetId: 'gift-jar' }, '/abc/admin/?studio=1&v2SingleEditor=1&widgetId=gift-jar'],
  ['abc', { pagePath: '/admin/chua/' }, '/abc/admin/chua/?v2SingleEditor=1'],
  ['abc', { pagePath: '/abc/admin/x/?a=1' }, '/abc/admin/x/?a=1&v2SingleEditor=1'],
])('channel "%s" with %o', (slug, page, url) => {
  expect(adminPageUrl(slug, page)).toBe(url);
});

// The key after # must survive behind the added query.
test.each([
  ['rocket', '/abc/overlay-rocket/?studioPreview=1#k=1'],
  ['popup', '/abc/overlay/?only=donate-popup&studioPreview=1#k=1'],
])('the preview of %s shows it alone, with the key of the overlay', (widgetId, url) => {
  expect(widgetPreviewUrl(widgetId, 'abc', 'https://service/abc/overlay/#k=1')).toBe(url);
});
