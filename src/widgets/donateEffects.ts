import type { Fields } from '../lib/read.ts';

export const DONATE_SECTIONS = [
  'popup',
  'topDonate',
  'historyTicker',
  'voiceDonate',
  'sakura',
] as const;

export type DonateSection = (typeof DONATE_SECTIONS)[number];

/** Settings of the overlays that answer bank donations. */
export interface DonateEffects extends Readonly<Record<DonateSection, Fields>> {
  readonly scale: number;
  readonly resolutionMode: '9:16' | 'legacy';
  readonly sakuraEnabled: boolean;
  readonly speechTemplate: string;
}
