/*
 * Draws a still picture of the countdown in the colours and font of the layer's settings, with a
 * short list of gifts and the seconds each one adds or takes. It follows the layout on the stage
 * and the event rules through useStore, so both kinds of edits show at once. The time on it is a
 * fixed sample and doesn't run.
 */
import { eventRules } from '../../../interface/ui/eventRules.ts';
import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { firstText } from '../../../lib/otherwise.ts';
import { clockRules } from '../../../rules/timeGame.ts';
import { layerSettings } from '../../../widgets/layerSettings.ts';
import { secondsOf } from '../../giftTimes.ts';
import styles from './TimeGame.module.css';

/** What the smallest box holds. */
const GIFTS_SHOWN = 6;

/** The clock with the gifts that turn it. */
export function ClockSketch() {
  const clock = useStore(() => layerSettings('time-game', stage.get().layout));
  const rules = useStore(() => eventRules.get().rules);
  // The size is scaled by 0.65 and then kept between 20 and 38 pixels: 40 gives 26, 24 would give
  // 15.6 and becomes 20, and 80 would give 52 and becomes 38.
  const style = {
    color: clock.clockTextColor || '#ffffff',
    fontFamily: clock.clockFontFamily || 'monospace',
    fontSize: `${Math.min(38, Math.max(20, clock.clockFontSize * 0.65))}px`,
    fontWeight: clock.clockBold ? 700 : 400,
  };
  return (
    <div class={styles.sketch} data-frame={clock.showClockFrame}>
      <small>⏱️ ĐẾM NGƯỢC SUBATHON</small>
      <output style={style}>01:59:45</output>
      <ul hidden={!clock.showGiftLegend || rules.length === 0}>
        {clockRules(rules)
          .slice(0, GIFTS_SHOWN)
          .map(([key, rule]) => {
            // Zero and gains get a plus in front, as in "+0s" or "+30s"; a loss brings its own
            // minus.
            const seconds = secondsOf(rule);
            return (
              <li key={key}>
                🎁 {firstText(rule.giftName, 'Quà')}:{' '}
                <b>
                  {seconds >= 0 && '+'}
                  {seconds}s
                </b>
              </li>
            );
          })}
      </ul>
    </div>
  );
}
