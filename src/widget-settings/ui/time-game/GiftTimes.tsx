import { useState } from 'preact/hooks';
import {
  eventRules,
  loadEventRules,
  saveEventRulesMerged,
} from '../../../interface/ui/eventRules.ts';
import { Button, Failure, NumberField, TextField } from '../../../interface/ui/kit/index.ts';
import { showNotice } from '../../../interface/ui/notices.ts';
import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { giftIcons } from '../../../layout/giftIcons.ts';
import { messageOf } from '../../../lib/failure.ts';
import { clockRules } from '../../../rules/timeGame.ts';
import { layerSettings } from '../../../widgets/layerSettings.ts';
import { FIRST_GIFT_TIME, giftTimeRule, renamedGift } from '../../giftTimes.ts';
import styles from './TimeGame.module.css';
import { TimeGameGiftRuleRow } from './TimeGameGiftRuleRow.tsx';

/** A gift that turns the clock from now on. */
function NewGiftTime() {
  const [input, setInput] = useState(FIRST_GIFT_TIME);
  const [busy, setBusy] = useState(false);

  async function add() {
    setBusy(true);
    const rule = giftTimeRule(input, Date.now());
    try {
      const saved = await saveEventRulesMerged((rules) => [...rules, rule]);
      const done = `Đã thêm mốc quà "${rule.giftName}" vào Trò Chơi Đếm Giờ!`;
      if (saved) showNotice(done, 'success');
    } catch (failure) {
      showNotice(messageOf(failure), 'error');
    }
    setBusy(false);
  }

  return (
    <form
      class={styles.newGift}
      onSubmit={(event) => {
        event.preventDefault();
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

/** What each gift does to the clock. These are event rules of the account: an edit is saved at once. */
export function GiftTimes() {
  const { rules, loaded, failure } = useStore(eventRules.get);
  const clock = useStore(() => layerSettings('time-game', stage.get().saved));
  const icons = new Map(giftIcons(rules, clock).map((icon) => [icon.ruleId, icon]));
  const rows = clockRules(rules);
  return (
    <div id="nativeTimeGameSpecialBox">
      <h3>🫧 Thêm Nhanh Mốc Quà Đếm Giờ {loaded && <small>({rows.length} mốc đang có)</small>}</h3>
      {loaded && <NewGiftTime />}
      {!loaded && failure && (
        <Failure title="Không tải được luật hiện tại" onRetry={loadEventRules}>
          {failure}
        </Failure>
      )}
      <ul class={styles.gifts} aria-busy={!loaded && !failure}>
        {rows.map(([key, rule]) => (
          <TimeGameGiftRuleRow key={key} ruleKey={key} rule={rule} icon={icons.get(key)} />
        ))}
        {!loaded && !failure && ['a', 'b', 'c'].map((key) => <li key={key} class={styles.grey} />)}
      </ul>
    </div>
  );
}
