/*
 * Checks that a pending question resolves to no when another question or another account takes
 * over.
 */
import { expect, test } from 'vitest';
import { questions, userAgrees } from './questions.ts';
import { changeAccount } from './store.ts';

test('only a yes to this very question counts', async () => {
  const first = userAgrees({ text: 'Ngắt kết nối?', yes: 'Ngắt' });
  const second = userAgrees({ text: 'Thoát?', yes: 'Thoát' });
  // Asking the second question has already refused the first, so this yes reaches only the second.
  questions.get().asked?.onAnswer(true);
  expect([await first, await second, questions.get().asked]).toEqual([false, true, null]);

  const ofBefore = userAgrees({ text: 'Ngắt kết nối?', yes: 'Ngắt' });
  changeAccount();
  expect([await ofBefore, questions.get().asked]).toEqual([false, null]);
});
