import { createSlice } from '../../interface/ui/store.ts';

/** The sources of TikTok LIVE Studio, in the place of the stage. */
export const studioPanel = createSlice({ isOpen: false, url: '', name: '' });

const LONGEST_NAME = 100;

/** Opens the sources with a link that is to be added there. */
export function pushToStudio(url: string, name: string): void {
  studioPanel.set({ isOpen: true, url, name: name.slice(0, LONGEST_NAME) });
}
