/** Settings that follow from another one: whoever changes that means these, too. */
import { countOr } from '../lib/otherwise.ts';
import { type Fields, own, textOf } from '../lib/read.ts';

/** A jar of another style has other colours, and is none that the AI has drawn. */
function jarOf(patch: Fields): Fields {
  return 'jarStyle' in patch ? { artworkSkin: null, activeSkinId: '', jarVariant: '' } : {};
}

/** A frame of one's own shows as soon as it is there. */
function boardFrames(patch: Fields): Fields {
  const boards = ['likes', 'coins'].filter((board) => `${board}MediaUrl` in patch);
  const implied = boards.map((board) => {
    const url = textOf(patch[`${board}MediaUrl`]);
    return {
      [`${board}MediaType`]: /\.(webm|mp4|mov)(\?|$)/i.test(url) ? 'video' : 'image',
      [`${board}Preset`]: url ? 'custom' : '1',
    };
  });
  return Object.assign({}, ...implied);
}

/** A bar that is turned keeps its length. */
function turnedBar(patch: Fields, config: Fields): Fields {
  const { barDirection } = patch;
  if (!barDirection) return {};

  const [width, height] = [countOr(config.barWidth, 400), countOr(config.barHeight, 26)];
  const [long, short] = [Math.max(width, height), Math.min(width, height)];
  return barDirection === 'vertical'
    ? { barWidth: short, barHeight: long }
    : { barWidth: long, barHeight: short };
}

type Implied = (patch: Fields, config: Fields) => Fields;

const IMPLIED: Readonly<Record<string, Implied>> = {
  'gift-jar': jarOf,
  leaderboard: boardFrames,
  goal: turnedBar,
  'donate-goal': turnedBar,
};

/** The patch with what it implies. What it says itself counts. */
export function withImplied(layerId: string, patch: Fields, config: Fields): Fields {
  return { ...own(IMPLIED, layerId)?.(patch, config), ...patch };
}
