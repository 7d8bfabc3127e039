import type { Art } from '../curve.ts';
import { dot, put, shape, spin, stroke } from './pen.ts';

/** Five notched petals around a heart, some 90 wide. */
export const blossom = (petal = '#ffd9ea', edge = '#e889b4', heart = '#e1488b'): Art =>
  spin(5, shape('M0 0C-26-14-22-44-6-46L0-39L6-46C22-44 26-14 0 0Z', petal, edge, 2.5)) +
  dot(0, 0, 8, heart) +
  spin(5, dot(0, -17, 3, heart), 36);

/** A pointed leaf that lies to the right of its stem, 134 long. */
export const leaf = (fill = '#34d399', edge = '#065f46'): Art =>
  shape('M4 0C34-26 92-24 134 4C92 20 34 20 4 0Z', fill, edge, 3) +
  stroke('M8 0Q70-6 126 4', edge, 2.5);

/** A rose from above, some 90 wide. */
export const rose = (light = '#ffb3c1', middle = '#f43f5e', dark = '#9f1239'): Art =>
  spin(5, shape('M0-6C-34-10-40-44-12-48C10-54 36-34 24-12Z', middle, dark, 3)) +
  dot(0, 0, 27, light, dark, 3) +
  stroke('M-17 2C-16-20 14-22 17-2C18 14-6 18-8 3C-8-8 6-9 7 0', dark, 4.5);

/** A daisy, some 90 wide. */
export const daisy = (petal = '#fff', heart = '#facc15', edge = '#c9a3b8'): Art =>
  spin(9, shape('M0 0C-14-14-12-42 0-45C12-42 14-14 0 0Z', petal, edge, 2)) +
  dot(0, 0, 13, heart, '#b45309', 2.5);

/** A lotus petal, its tip upwards. */
export const petal = (width: number, height: number, fill: string, edge: string): Art =>
  shape(
    `M0 ${height}C${-width} ${height * 0.7} ${-width * 1.1} ${height * 0.1} 0 ${-height}C${width * 1.1} ${height * 0.1} ${width} ${height * 0.7} 0 ${height}Z`,
    fill,
    edge,
    4,
  ) + stroke(`M0 ${height * 0.8}V${-height * 0.5}`, edge, 3, 0.5);

/** An open lotus from the side, some 170 wide; it stands on its origin. */
export const lotus = (light = '#ffe9f2', edge = '#e0558f'): Art =>
  [-72, 72, -44, 44, -20, 20, 0]
    .map((turn, index) =>
      put(
        [0, 0, 1, turn],
        shape('M0 0C-30-24-28-70 0-96C28-70 30-24 0 0Z', index < 2 ? edge : light, edge, 4),
      ),
    )
    .join('');

export const sparkle = (fill = '#fff', size = 20): Art =>
  `<path d="M0${-size}Q${size * 0.1} ${-size * 0.1} ${size} 0Q${size * 0.1} ${size * 0.1} 0 ${size}Q${-size * 0.1} ${size * 0.1} ${-size} 0Q${-size * 0.1} ${-size * 0.1} 0 ${-size}Z" fill="${fill}"/>`;

/** A star with five rounded points. */
export const star = (size: number, fill: string, edge = 'none', width = 4): Art => {
  const points = Array.from({ length: 10 }, (_, index) => {
    const [angle, reach] = [(index * Math.PI) / 5, index % 2 ? size * 0.46 : size];
    return `${(Math.sin(angle) * reach).toFixed(1)} ${(-Math.cos(angle) * reach).toFixed(1)}`;
  });
  return shape(`M${points.join('L')}Z`, fill, edge, width);
};

export const snowflake = (colour = '#fff', width = 5): Art =>
  spin(6, stroke('M0 0V-36M0-20l-10-9M0-20l10-9', colour, width));

export const heart = (size: number, fill: string, edge = 'none', width = 4): Art =>
  `<g transform="scale(${(size / 50).toFixed(2)})">${shape('M0 44C-62 2-48-44-20-44C-8-44-2-36 0-28C2-36 8-44 20-44C48-44 62 2 0 44Z', fill, edge, (width * 50) / size)}</g>`;

/** A curl of cloud, as on old silk, some 120 wide. */
export const cloud = (colour: string, width = 8): Art =>
  stroke(
    'M-30 18C-58 20-58-12-34-10C-36-36-4-44 4-22C16-36 42-24 34-2C42 8 54 8 66 0M-30 18H14M-36-10C-22-12-14 2-26 6M4-22C16-24 22-8 10-4C2-2 0-12 6-14',
    colour,
    width,
  );

/** A white cloud, some 290 wide. */
export const puff = (edge: string, fill = '#f4f6ff'): Art =>
  shape(
    'M-120 50C-170 50-170-16-116-20C-112-76-36-84-16-46C16-84 84-60 80-14C136-24 146 50 90 50Z',
    fill,
    edge,
    6,
  ) + stroke('M-100 24Q-60 4-30 24M10 20Q40 0 74 22', edge, 6, 0.5);
