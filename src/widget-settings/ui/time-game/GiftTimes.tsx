/*
 * Lists the gifts that change the clock, with a form to add one and a fold to arrange their icons.
 * Rules come from the event rule store, and icons are worked out from the same rules and matched
 * to rows by rule id. Adding goes through saveGiftRules, while the ticks live only in this
 * component and are handed to GiftRowTools as a set. That set is undefined while the fold is
 * closed and empty when it has just been opened, and the rows use the difference to show either a
 * plain name or a checkbox.
 */
import { useState } from 'preact/hooks';
import { eventRules, loadEventRules } from '../../../interface/ui/eventRules.ts';
import {
  Button,
  Failure,
  Fold,
  NumberField,
  TextField,
  useSettled,
} from '../../../interface/ui/kit/index.ts';
import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { giftIcons } from '../../../layout/giftIcons.ts';
import { clockRules } from '../../../rules/timeGame.ts';
import { layerSettings } from '../../../widgets/layerSettings.ts';
import { FIRST_GIFT_TIME, giftTimeRule, renamedGift } from '../../giftTimes.ts';
import { GiftRowTools } from './GiftRowTools.tsx';
import { saveGiftRules } from './saveGiftRules.ts';
import styles from './TimeGame.module.css';
import { TimeGameGiftRuleRow } from './TimeGameGiftRuleRow.tsx';

/** A gift that turns the clock from now on. */
function NewGiftTime() {
  // The input is not cleared after adding, so the next gift starts from the values of the last
  // one.
  const [input, setInput] = useState(FIRST_GIFT_TIME);
  const [busy, setBusy] = useState(false);

  // saveGiftRules tells of a failed save by its result and does not throw it, so busy is cleared
  // after a refusal too and the form can be sent again.
  async function add() {
    setBusy(true);
    // Made once, outside the edit, so the edit only appends a finished rule to whatever list it is
    // given.
    const rule = giftTimeRule(input, Date.now());
    const done = `Đã thêm mốc quà "${rule.giftName}" vào Trò Chơi Đếm Giờ!`;
    await saveGiftRules((rules) => [...rules, rule], done);
    setBusy(false);
  }

  return (
    <form
      class={styles.newGift}
      onSubmit={(event) => {
        event.preventDefault();
        // The button is only marked with aria-disabled, which does not stop a click, and Enter in
        // a field submits as well. This check is what prevents a second rule while the first is
        // being saved.
        if (!busy) add();
      }}
    >
      <TextField
        aria-label="Tên quà"
        placeholder="Tên quà (VD: Rose)"
        value={input.giftName}
        onChange={(giftName) => setInput(renamedGift(input, giftName))}
      />
      <TextField
        aria-label="ID quà"
        placeholder="ID quà"
        class={styles.id}
        value={input.giftId}
        onChange={(giftId) => setInput({ ...input, giftId })}
      />
      <NumberField
        title="Số giây cộng (+) hoặc trừ (-)"
        unit="s"
        step={10}
        value={typeof input.seconds === 'number' ? input.seconds : ''}
        onChange={(seconds) => setInput({ ...input, seconds })}
      />
      <Button type="submit" title="Thêm mốc quà" aria-disabled={busy}>
        ➕ <span>Thêm</span>
      </Button>
    </form>
  );
}

/** More than the tallest window shows. */
const AT_ONCE = 30;

function toggled(keys: ReadonlySet<string>, key: string): ReadonlySet<string> {
  // Works on a copy, because a state setter that gets the same set back would not cause a new
  // render.
  const others = new Set(keys);
  // delete returns false when the key was not there, and then it is added. With a and b ticked,
  // toggling b leaves a, and toggling c gives a, b and c.
  if (!others.delete(key)) others.add(key);
  return others;
}

/** What each gift does to the clock. These are event rules of the account: an edit is saved at once. */
export function GiftTimes() {
  const { rules, loaded, failure } = useStore(eventRules.get);
  // Taken from the saved layout, so edits that are still unsaved on the stage do not count here.
  const clock = useStore(() => layerSettings('time-game', stage.get().saved));
  // A rule without an icon is missing from this map. Its row then gets undefined, and "select
  // all", which copies the keys of this map, leaves it out.
  const icons = new Map(giftIcons(rules, clock).map((icon) => [icon.ruleId, icon]));
  const rows = clockRules(rules);
  // Ticks are there only while the gifts are being arranged.
  const [picked, setPicked] = useState<ReadonlySet<string>>();
  // Neither an answer nor a failure yet: three grey rows stand in for the list. A failure that
  // comes while rules are loaded does not hide them.
  const isWaiting = !loaded && !failure;
  // Until this is true, only the first AT_ONCE rows are rendered. After that the end given to
  // slice is undefined, which means no limit: of 100 rules, 30 are drawn at first and then all
  // 100.
  const settled = useSettled();

  return (
    <div id="nativeTimeGameSpecialBox">
      <h3>🫧 Thêm Nhanh Mốc Quà Đếm Giờ {loaded && <small>({rows.length} mốc đang có)</small>}</h3>
      {loaded && <NewGiftTime />}
      {!loaded && failure && (
        <Failure title="Không tải được luật hiện tại" onRetry={loadEventRules}>
          {failure}
        </Failure>
      )}
      <ul class={styles.gifts} aria-busy={isWaiting}>
        {loaded &&
          rows
            .slice(0, settled ? undefined : AT_ONCE)
            .map(([key, rule]) => (
              <TimeGameGiftRuleRow
                key={key}
                ruleKey={key}
                rule={rule}
                icon={icons.get(key)}
                picked={picked?.has(key)}
                onPick={() => setPicked((keys) => keys && toggled(keys, key))}
              />
            ))}
        {isWaiting && ['a', 'b', 'c'].map((key) => <li key={key} class={styles.grey} />)}
      </ul>
      {icons.size > 1 && (
        <Fold
          title={
            <>
              📐 Chọn Quà Để Xếp Nhanh Hàng Ngang / Dọc <small>(1080×1920)</small>
            </>
          }
          open={picked !== undefined}
          onToggle={(open) => setPicked(open ? new Set() : undefined)}
        >
          {picked && (
            <>
              <Button
                look="quiet"
                onClick={() =>
                  setPicked(picked.size < icons.size ? new Set(icons.keys()) : new Set())
                }
              >
                {picked.size < icons.size ? '☑️ Chọn tất cả' : 'Bỏ chọn hết'}
              </Button>
              <GiftRowTools keys={picked} />
            </>
          )}
        </Fold>
      )}
    </div>
  );
}
