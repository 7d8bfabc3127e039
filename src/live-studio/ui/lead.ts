import type { StudioState } from '../state.ts';
import { chooseSources } from './choice.ts';

/** What to do next, by the button that does it. */
export type Lead = 'ssOpenConnectBtn' | 'ssAddSourceBtn' | 'ssApply1080Btn';

/** Nothing is known yet without a state; an old one says nothing of now. */
export function leadOf(studio: StudioState | null, isStale: boolean): Lead | undefined {
  if (isStale) return 'ssOpenConnectBtn';
  if (!studio) return;
  if (studio.mode !== 'live-cdp' || studio.crashState) return 'ssOpenConnectBtn';
  const { own } = chooseSources(studio.sources, '', undefined);
  return own.length > 0 ? 'ssApply1080Btn' : 'ssAddSourceBtn';
}
