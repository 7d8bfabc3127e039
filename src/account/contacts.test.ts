import { expect, test } from 'vitest';
import { listContacts, readContacts, SUPPORT_CONTACTS } from './contacts.ts';

const keysOf = (landing: object) =>
  listContacts(readContacts({ ...landing })).map(({ key }) => key);

test('what the service names is laid over the built-in contacts', () => {
  expect(keysOf({})).toEqual(['zalo', 'tiktok']);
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
  const again = {
    contactUrl: 'HTTPS://zalo.me/1',
    floatingHelpContacts: { zalo: 'https://zalo.me/1' },
  };
  expect(keysOf(again)).toEqual(['zalo', 'tiktok']);
});

test('a number is dialled without its signs, and read with them', () => {
  const contacts = readContacts({ floatingHelpContacts: { hotline: '+84 12-345' } });
  expect(listContacts(contacts).at(-1)).toMatchObject({
    href: 'tel:+8412345',
    display: '+84 12-345',
  });
});
