/*
 * Checks the links built for browser sources: which page each id leads to, how base address and
 * channel are joined, and that the protection code survives.
 */
import { expect, test } from 'vitest';
import {
  buildStudioPresetLinks,
  getDonateEffectIsolatedUrl,
  getIsolatedWidgetUrl,
  getStudioPreviewUrl,
} from './overlayLinks.ts';

const base = 'https://app.quorvela.example';
/**
 * The second "#" shows that the code runs from the first one to the end.
 */
const overlay = `${base}/lan/overlay/#k=ab#c`;

test.each([
  ['gift-jar', '/overlay-huqua/#k=ab#c'],
  ['popup', '/overlay/?only=donate-popup#k=ab#c'],
  ['voice-donate', '/overlay/?only=donate-popup#k=ab#c'],
  ['topDonate', '/overlay/?only=top-donate#k=ab#c'],
  ['donate-goal', '/overlay-donate-goal/#k=ab#c'],
  ['nothing', '/overlay/#k=ab#c'],
])('the own link of %s keeps the protection code', (id, path) => {
  // Surplus slashes around the base and the channel must not double up in the path.
  expect(getIsolatedWidgetUrl(id, `${base}//`, '/lan/', overlay)).toBe(`${base}/lan${path}`);
});

test('a donate effect is found by its item and by its layer; a widget is none', () => {
  // The empty base falls back to the build's service address, so these expectations need it to
  // equal base.
  const link = (id: string) => getDonateEffectIsolatedUrl(id, '', 'lan', overlay);
  expect(link('top-donate')).toBe(`${base}/lan/overlay/?only=top-donate#k=ab#c`);
  expect(link('topDonate')).toBe(link('top-donate'));
  expect(link('lucky-wheel')).toBe(`${base}/lan/overlay-lucky-wheel/#k=ab#c`);
  expect(link('gift-jar')).toBe(overlay);
});

test('without a channel there is the demo, but nothing for LIVE Studio', () => {
  expect(getIsolatedWidgetUrl('rocket')).toBe(`${base}/demo/overlay-rocket/`);
  expect(getDonateEffectIsolatedUrl('sakura')).toBe(`${base}/overlay/?only=sakura`);
  expect(buildStudioPresetLinks(base, '', overlay)).toEqual([]);
});

test('LIVE Studio is offered every page but the hidden backgrounds', () => {
  const links = buildStudioPresetLinks(base, 'lan', overlay);
  // The whole overlay, 23 widgets and 3 extra pages make 27.
  expect(links).toHaveLength(27);
  expect(links[0]?.url).toBe(overlay);
  // Pages with a token of their own would fail this pattern, but all of them are among the hidden
  // ones.
  expect(links.slice(1).every(({ url }) => /\/lan\/[\w-]+\/#k=ab#c$/.test(url))).toBe(true);
  expect(links.slice(-3).map(({ id }) => id)).toEqual(['tiktokai', 'character', 'top-xu']);
});

test.each([
  [
    `${base}/lan/overlay/?only=top-donate#k=ab`,
    '/lan/overlay/?only=top-donate&studioPreview=1#k=ab',
  ],
  ['/lan/overlay/?studioPreview=0&only=pet', '/lan/overlay/?studioPreview=1&only=pet'],
  ['', ''],
])('%s is previewed at %s', (link, path) => {
  // An existing studioPreview is replaced in its place, and the host is dropped.
  expect(getStudioPreviewUrl(link)).toBe(path);
});
