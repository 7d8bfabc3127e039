/** The frames of the boards of likes and of coins: ten to a sheet, in two rows. */
import { boundedOr } from '../lib/otherwise.ts';

export type LeaderboardMetric = 'likes' | 'coins';

const SHEET = { width: 1536, height: 1024 };

type Span = readonly [start: number, length: number];

interface FrameSheet {
  readonly url: string;
  readonly columns: readonly [Span, Span, Span, Span, Span];
  readonly rows: readonly [Span, Span];
}

/** Where the cells lie on each sheet, in pixels. */
export const LEADERBOARD_FRAME_CELLS: Readonly<Record<LeaderboardMetric, FrameSheet>> = {
  likes: {
    url: '/shared/leaderboard-frames/source-hearts.png',
    columns: [
      [0, 351],
      [353, 300],
      [655, 280],
      [937, 304],
      [1242, 294],
    ],
    rows: [
      [0, 506],
      [508, 516],
    ],
  },
  coins: {
    url: '/shared/leaderboard-frames/source-coins.png',
    columns: [
      [0, 321],
      [322, 298],
      [621, 302],
      [925, 302],
      [1229, 307],
    ],
    rows: [
      [0, 505],
      [507, 517],
    ],
  },
};

export interface LeaderboardFrame {
  /** From 1 to 10. */
  readonly number: number;
  /** The whole sheet. */
  readonly url: string;
  /** Lays the sheet so that the frame fills its box, which cuts off the others. */
  readonly style: Readonly<Record<'left' | 'top' | 'width' | 'height', string>>;
}

/** The frame that a board's preset names; the presets without one are drawn with the first. */
export function leaderboardFrame(metric: LeaderboardMetric, preset: string): LeaderboardFrame {
  const number = Math.floor(boundedOr(preset, 1, 10, 1));
  const { url, columns, rows } = LEADERBOARD_FRAME_CELLS[metric];
  const [x, width] = columns[(number - 1) % 5] ?? columns[0];
  const [y, height] = number > 5 ? rows[1] : rows[0];
  const percent = (part: number, whole: number) => `${((part / whole) * 100).toFixed(2)}%`;
  return {
    number,
    url,
    style: {
      left: percent(-x, width),
      top: percent(-y, height),
      width: percent(SHEET.width, width),
      height: percent(SHEET.height, height),
    },
  };
}
