import { createSlice } from '../../interface/ui/store.ts';

const SHOWN_MS = 1_600;

/** A few words over the stage that say what the hand does. */
export const stageHint = createSlice({ text: '' });

let end: ReturnType<typeof setTimeout> | undefined;

/** It goes by itself, a moment after it last changed. */
export function showStageHint(text: string): void {
  if (text === stageHint.get().text) return;
  clearTimeout(end);
  stageHint.set({ text });
  end = setTimeout(() => stageHint.set({ text: '' }), SHOWN_MS);
}
