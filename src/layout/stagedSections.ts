/** The popup and the board of top donors: sections of the donate effects that are widgets on the stage, too. */
import type { Fields } from '../lib/read.ts';

const STAGED_SECTIONS = ['popup', 'topDonate'] as const;

type StagedSection = (typeof STAGED_SECTIONS)[number];

export function isStagedSection(id: string): id is StagedSection {
  return STAGED_SECTIONS.some((section) => section === id);
}

/** Under which keys the service keeps a widget's size. */
export function sizeKeysOf(id: string): readonly [width: string, height: string] {
  return id === 'topDonate' ? ['boxWidth', 'boxHeight'] : ['width', 'height'];
}

/** The section's settings without its place on the stage, which goes by the widget. */
export function withoutPlace(id: string, section: Fields): Fields {
  const placeKeys = isStagedSection(id) ? ['enabled', 'position', ...sizeKeysOf(id)] : [];
  return Object.fromEntries(Object.entries(section).filter(([key]) => !placeKeys.includes(key)));
}
