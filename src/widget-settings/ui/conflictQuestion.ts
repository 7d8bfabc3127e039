/*
 * Puts a question about conflicting values into a slice, together with the callback that settles
 * the promise, so whoever shows the question also delivers its answer.
 */
import type { Keeps } from '../../interface/ui/stageSync.ts';
import { accountSignal, createSlice } from '../../interface/ui/store.ts';
import type { SyncConflict } from '../../layout/layout.ts';

interface Asked {
  readonly conflicts: readonly SyncConflict[];
  onAnswer(kept: Keeps | undefined): void;
}

export const conflictQuestion = createSlice<{ readonly asked: Asked | undefined }>({
  asked: undefined,
});

/** Waits for the user's answer. Only another account takes the question away. */
export function askWhoseValues(conflicts: readonly SyncConflict[]): Promise<Keeps | undefined> {
  return new Promise((resolve) => {
    const account = accountSignal();
    const giveUp = () => onAnswer(undefined);
    function onAnswer(kept: Keeps | undefined) {
      // Without this, a later change of account would call giveUp for a settled question and clear
      // one asked since.
      account.removeEventListener('abort', giveUp);
      conflictQuestion.set({ asked: undefined });
      resolve(kept);
    }
    account.addEventListener('abort', giveUp);
    conflictQuestion.set({ asked: { conflicts, onAnswer } });
  });
}
