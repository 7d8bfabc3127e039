/*
 * Checks when a sign-out leaves a sentence for the user. The notice judges by the account it saw
 * last, so each case must report an account first and null second.
 */
import { expect, test } from 'vitest';
import { sampleSession } from '../../../standins/samples/sampleSession.ts';
import { createAccounts } from '../../account/host/accounts.ts';
import { createAccountNotice } from './accountNotice.ts';

test.each([
  ['whose time has run out leaves a reason', '2020-01-01T00:00:00Z', /hết hạn/],
  ['that signed out leaves none', '2099-01-01T00:00:00Z', /^$/],
])('an account %s', (_, expire, reason) => {
  const notice = createAccountNotice({ read: () => null, clear: () => undefined });
  notice.accountChanged(createAccounts({ read: () => sampleSession({ expire }) }).current());
  notice.accountChanged(null);
  expect(notice.text()).toMatch(reason);
});
