/*
 * Checks that rocketLevelsOf returns one level per entry, even for null, and fills the gaps.
 */
import { expect, test } from 'vitest';
import { rocketLevelsOf } from './rocketLevels.ts';

test('levels of every age have a target, and no level is lost', () => {
  // The target takes the first usable of three names: 500 beats 9, while a 0 gives way to 700.
  // Without any it is 1000.
  const levels = rocketLevelsOf([
    { name: 'Mini', targetDiamonds: 500, diamonds: 9 },
    { targetDiamond: '2500', chromaKey: false },
    { targetDiamonds: 0, diamonds: 700 },
    null,
  ]);
  expect(levels).toMatchObject([
    { name: 'Mini', targetDiamonds: 500, backgroundMode: 'alpha' },
    { name: 'Cấp 2', targetDiamonds: 2500, backgroundMode: 'none' },
    { name: 'Cấp 3', targetDiamonds: 700 },
    { name: 'Cấp 4', targetDiamonds: 1000, flameColor: '#38bdf8', smokeIntensity: 35 },
  ]);
  expect(rocketLevelsOf(undefined)).toEqual([]);
});
