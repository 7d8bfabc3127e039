/*
 * Checks which settings are added to a patch for goal bars and leaderboard frames, and that the
 * patch itself has the last word.
 */
import { expect, test } from 'vitest';
import { withImplied } from './impliedSettings.ts';

// The longer side becomes the height when vertical and the width when horizontal. In the last case
// the width of 0 is replaced by 400.
test.each([
  [{ barWidth: 432, barHeight: 18 }, 'vertical', 18, 432],
  [{ barWidth: 18, barHeight: 432 }, 'horizontal', 432, 18],
  [{ barWidth: 18, barHeight: 432 }, 'vertical', 18, 432],
  [{ barWidth: 50, barHeight: 50 }, 'vertical', 50, 50],
  [{ barWidth: 0, barHeight: 26 }, 'vertical', 26, 400],
])('a bar of %j that is turned %s is %i by %i', (config, barDirection, barWidth, barHeight) => {
  expect(withImplied('goal', { barDirection }, config)).toEqual({
    barDirection,
    barWidth,
    barHeight,
  });
});

test.each([
  ['/a.MP4?v=1', { likesMediaType: 'video', likesPreset: 'custom' }],
  ['/a.gif', { likesMediaType: 'image', likesPreset: 'custom' }],
  ['', { likesMediaType: 'image', likesPreset: '1' }],
])('the frame "%s" shows at once', (likesMediaUrl, implied) => {
  expect(withImplied('leaderboard', { likesMediaUrl }, {})).toEqual({ likesMediaUrl, ...implied });
  // A media type given in the patch stays, even for a .gif.
  const chosen = { likesMediaUrl, likesMediaType: 'video' };
  expect(withImplied('leaderboard', chosen, {})).toMatchObject(chosen);
});
