/*
 * Checks which links resolveExternalLink lets out of the desk; an empty string means refusal.
 */
import { expect, test } from 'vitest';
import { resolveExternalLink } from './externalLink.ts';

const base = 'http://127.0.0.1:4000';

test.each([
  ['the register page', ' Register ', '', `${base}/register`],
  ['a page of the service', '', `${base}/help`, `${base}/help`],
  ['an allowed host', '', 'https://WWW.TikTok.com/@lan', 'https://www.tiktok.com/@lan'],
  ['an allowed name on another port', '', 'https://zalo.me:8443/', ''],
  ['another host', '', 'https://zalo.me.evil.example/', ''],
  ['an allowed host as a user name', '', 'https://zalo.me@evil.example/', ''],
  ['a program', '', 'file:///C:/Windows/System32/calc.exe', ''],
  ['a telephone number', '', 'tel:+84901234567', 'tel:+84901234567'],
  ['a number that is too short', '', 'tel:12345', ''],
  ['an e-mail address', '', 'mailto:help@quorvela.example', 'mailto:help@quorvela.example'],
  ['an e-mail with more than an address', '', 'mailto:a@b.c d', ''],
])('%s', (_, target, url, link) => {
  expect(resolveExternalLink(target, url, base)).toBe(link);
});
