/*
 * Puts together the parts that the time game shows in its settings: the gift and donation boxes,
 * the buttons to try it out, the sketch, and the loading of the event rules they need.
 */
import { eventRules, loadEventRules } from '../../../interface/ui/eventRules.ts';
import { clockRules } from '../../../rules/timeGame.ts';
import type { LayerParts } from '../parts.ts';
import { ClockButtons } from './ClockButtons.tsx';
import { ClockSketch } from './ClockSketch.tsx';
import { DonateTimes } from './DonateTimes.tsx';
import { GiftTimes } from './GiftTimes.tsx';

export const timeGame: LayerParts = {
  boxes: [
    {
      title: 'Mốc quà',
      Content: GiftTimes,
      // A function, so the number comes from the rules in the store at the time of the call and
      // not from when this module was loaded.
      count: () => clockRules(eventRules.get().rules).length,
    },
    { title: 'Donate đổi giờ', Content: DonateTimes, keys: ['donateTimeRules'] },
  ],
  TryOut: ClockButtons,
  Sketch: ClockSketch,
  load: loadEventRules,
};
