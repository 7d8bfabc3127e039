import type { Fields } from '../lib/read.ts';
import { numberOf } from '../lib/read.ts';

/** The service writes its switches as numbers, too. */
const isOn = ({ enabled }: Fields) => enabled !== false && enabled !== 0;

/** The rewards with a hundred percent shared out among those that are on. The first ones take the rest. */
export function balancedWeights<Row extends Fields>(rewards: readonly Row[]): readonly Row[] {
  const count = rewards.filter(isOn).length;
  const base = Math.floor(100 / count);
  let rest = 100 - base * count;
  return rewards.map((reward) => {
    if (!isOn(reward)) return reward;
    const weight = rest > 0 ? base + 1 : base;
    rest -= 1;
    return { ...reward, weight };
  });
}

/** A part of the wheel needs a weight, also one that is off. */
export const hasWeights = (rewards: readonly Fields[]) =>
  rewards.every(({ weight }) => numberOf(weight) >= 1);
