import { type DonateSection, donateSectionOf, layerIdOf } from '../../widgets/donateEffects.ts';

/** What a save writes. */
export interface DirtyItems {
  readonly widgets: ReadonlySet<string>;
  readonly sections: ReadonlySet<DonateSection>;
  readonly giftIcons: boolean;
}

/** The popup and the board are edited by themselves; this id covers the rest. */
const OTHER_SECTIONS: readonly DonateSection[] = ['historyTicker', 'voiceDonate', 'sakura'];

/** Reads the ids under which the interface remembers its unsaved edits. */
export function readDirtyIds(ids: readonly string[]): DirtyItems {
  const sections = ids.flatMap((id) =>
    id === 'donate-effects' ? OTHER_SECTIONS : (donateSectionOf(id) ?? []),
  );
  return {
    widgets: new Set(ids.map((id) => (id.startsWith('gj-decor-') ? 'gift-jar' : layerIdOf(id)))),
    sections: new Set(sections),
    giftIcons: ids.some((id) => id.startsWith('tg-icon-') || id === 'time-game-rules'),
  };
}
