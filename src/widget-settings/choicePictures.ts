/** Choices that are made by a look at them: their pictures on the service. */
import { own } from '../lib/read.ts';
import { type LeaderboardMetric, leaderboardFrame } from './leaderboardFrames.ts';

export interface ChoicePicture {
  readonly caption: string;
  readonly url: string;
  /** Lays a sheet of pictures so that only this one fills its box. */
  readonly crop?: Readonly<Record<string, string>>;
}

export interface Gallery {
  /** Of one picture: width by height. */
  readonly shape: string;
  pictureOf(number: string): ChoicePicture;
  /** The choice that an older value means. */
  chosenBy?(stored: string): string;
}

const trees: Gallery = {
  shape: '1 / 1',
  chosenBy: (stored) => stored.replace(/^tree-/, '').padStart(2, '0'),
  pictureOf: (number) => ({
    caption: `Cây ${Number(number)}`,
    url: `/shared/trees/tree-${number}-small.webp`,
  }),
};

const levelUpTemplates = (kind: 'gifter' | 'team'): Gallery => ({
  shape: '895 / 291',
  pictureOf: (number) => ({
    caption: `Mẫu ${number}`,
    url: `/shared/level-up-templates/${kind}-${number}.webp`,
  }),
});

const boardFrames = (metric: LeaderboardMetric): Gallery => ({
  shape: '1 / 1.2',
  pictureOf(number) {
    const { url, style } = leaderboardFrame(metric, number);
    return { caption: `Mẫu ${number}`, url, crop: style };
  },
});

const GALLERIES: Readonly<Record<string, Gallery>> = {
  'money-tree.treeShape': trees,
  'vip-level-up.gifterPreset': levelUpTemplates('gifter'),
  'vip-level-up.teamPreset': levelUpTemplates('team'),
  'leaderboard.likesPreset': boardFrames('likes'),
  'leaderboard.coinsPreset': boardFrames('coins'),
};

/** How a setting's choices look, when they are chosen by that. */
export const galleryOf = (layerId: string, key: string) => own(GALLERIES, `${layerId}.${key}`);

/** Some choices are none of the numbered pictures. */
export const pictureIn = (gallery: Gallery, value: string) =>
  /^\d+$/.test(value) ? gallery.pictureOf(value) : undefined;
