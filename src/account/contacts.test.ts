/*
 * Feeds readContacts with what a service might send and checks the rows that listContacts makes of
 * it, including their order, links and displayed text.
 */
import { expect, test } from 'vitest';
import { listContacts, readContacts, SUPPORT_CONTACTS } from './contacts.ts';

const keysOf = (landing: object) =>
  listContacts(readContacts({ ...landing })).map(({ key }) => key);

test('what the service names is laid over the built-in contacts', () => {
  // No administrator's row here: the built-in contactUrl is the TikTok link, which is listed
  // already.
  expect(keysOf({})).toEqual(['zalo', 'tiktok']);
  // A blank value must not erase the built-in one, and a number counts as text.
  const floatingHelpContacts = { zalo: ' ', telegram: 'https://t.me/quorvela', hotline: 84 };
  const contacts = readContacts({ noticeTitle: 'Nghỉ Tết', floatingHelpContacts });
  expect(contacts).toMatchObject({
    noticeTitle: 'Nghỉ Tết',
    noticeText: SUPPORT_CONTACTS.noticeText,
    floatingHelpContacts: { zalo: SUPPORT_CONTACTS.floatingHelpContacts.zalo },
  });
  expect(listContacts(contacts).map(({ key }) => key)).toEqual([
    'zalo',
    'tiktok',
    'telegram',
    'hotline',
  ]);
});

test('the administrator has a row of his own unless his link is there already', () => {
  expect(keysOf({ contactUrl: 'https://zalo.me/1' })).toEqual(['zalo', 'tiktok', 'admin_direct']);
  // The links differ only in case, which the comparison ignores.
  const again = {
    contactUrl: 'HTTPS://zalo.me/1',
    floatingHelpContacts: { zalo: 'https://zalo.me/1' },
  };
  expect(keysOf(again)).toEqual(['zalo', 'tiktok']);
});

test.each([
  ['hotline', '+84 12-345', 'tel:+8412345', '+84 12-345'],
  ['zalo', '0900 000 000', 'tel:0900000000', '0900 000 000'],
  ['zalo', 'zalo.me/lan', 'https://zalo.me/lan', 'zalo.me/lan'],
  ['telegram', 'http://t.me/lan', 'http://t.me/lan', 't.me/lan'],
])('%s: "%s" leads to %s', (key, value, href, display) => {
  const contacts = readContacts({ floatingHelpContacts: { [key]: value } });
  const contact = listContacts(contacts).find((one) => one.key === key);
  expect(contact).toMatchObject({ href, display });
});
