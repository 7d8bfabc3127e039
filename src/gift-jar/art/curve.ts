/** The box that every jar is drawn in, and the line that it stands on. */
export const WIDTH = 720;
export const HEIGHT = 1080;
export const CENTRE = WIDTH / 2;

export type Point = readonly [x: number, y: number];

/** SVG, as text. */
export type Art = string;

export const fixed = (value: number) => Number(value.toFixed(1));

export const line = (points: readonly Point[]): Art =>
  points.map(([x, y], index) => `${index ? 'L' : 'M'}${fixed(x)} ${fixed(y)}`).join('');

export const area = (points: readonly Point[]): Art => `${line(points)}Z`;

/** Numbers from one to the other at even distances, both ends included. */
export const steps = (from: number, to: number, count: number): readonly number[] =>
  Array.from({ length: count + 1 }, (_, index) => from + ((to - from) * index) / count);

/** Numbers that look thrown, but are the same at every build. */
export function dice(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state * 16807) % 2147483647;
    return state / 2147483647;
  };
}

/** A table of numbers as text: a row ends with a comma. */
export const rows = (text: string): readonly (readonly number[])[] =>
  text.split(',').map((row) => row.trim().split(/\s+/).map(Number));
