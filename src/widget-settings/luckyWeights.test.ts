/*
 * Checks that balancedWeights splits 100 among the enabled rewards, and that hasWeights wants at
 * least 1 from every reward.
 */
import { expect, test } from 'vitest';
import { balancedWeights, hasWeights } from './luckyWeights.ts';

const on = { weight: 1, enabled: true };

// In the second row six are on: 100 / 6 gives 16 with 4 left over, so the first four get 17.
test.each([
  [
    [on, on, on],
    [34, 33, 33],
  ],
  [
    [on, { weight: 7, enabled: 0 }, on, on, on, on, on],
    [17, 7, 17, 17, 17, 16, 16],
  ],
  [[{ weight: 5, enabled: false }], [5]],
])('the weights of %j are shared out as %j', (rewards, weights) => {
  expect(balancedWeights(rewards).map(({ weight }) => weight)).toEqual(weights);
});

test.each([
  [[{ weight: 1 }, { weight: '2' }], true],
  [[{ weight: 0, enabled: false }], false],
  [[{ weight: '' }], false],
  [[{}], false],
])('%j can be saved: %s', (rewards, answer) => {
  expect(hasWeights(rewards)).toBe(answer);
});
