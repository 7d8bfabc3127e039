import type { Question } from './kit/index.ts';
import { accountSignal, createSlice } from './store.ts';

interface Asked extends Question {
  onAnswer(agreed: boolean): void;
}

export const questions = createSlice<{ readonly asked: Asked | null }>({ asked: null });

/** Asks the user, wherever they are in the desk. Another question or another account means no. */
export function userAgrees(question: Question): Promise<boolean> {
  questions.get().asked?.onAnswer(false);
  return new Promise((resolve) => {
    const account = accountSignal();
    const refuse = () => onAnswer(false);
    function onAnswer(agreed: boolean) {
      account.removeEventListener('abort', refuse);
      questions.set({ asked: null });
      resolve(agreed);
    }
    account.addEventListener('abort', refuse);
    questions.set({ asked: { ...question, onAnswer } });
  });
}
