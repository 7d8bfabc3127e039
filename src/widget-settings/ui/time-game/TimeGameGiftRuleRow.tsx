/*
 * Shows one gift rule of the clock as a row in which its seconds can be changed, its icon selected
 * on the stage, and the rule removed. Entered seconds go from the field to enter, which marks them
 * as saving and passes them to a writer that calls saveGiftRules; the result comes back as the
 * state that the field and the label show. Ticking is left to the parent, which owns the set of
 * picked keys.
 */
import { useEffect, useRef, useState } from 'preact/hooks';
import {
  Checkbox,
  classes,
  type Entry,
  IconButton,
  NumberField,
} from '../../../interface/ui/kit/index.ts';
import { select, stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import type { GiftIconItem } from '../../../layout/layout.ts';
import { createNewestNext } from '../../../lib/newestNext.ts';
import { firstText } from '../../../lib/otherwise.ts';
import type { EventRule } from '../../../rules/rule.ts';
import { secondsOf, withoutRule, withSeconds } from '../../giftTimes.ts';
import { GiftPicture } from '../GiftPicture.tsx';
import { saveGiftRules } from './saveGiftRules.ts';
import styles from './TimeGame.module.css';

interface RowProps {
  readonly ruleKey: string;
  readonly rule: EventRule;
  /** On the stage. A rule that is off has none. */
  readonly icon: GiftIconItem | undefined;
  /** To be arranged with others; nothing while no gifts are. */
  readonly picked: boolean | undefined;
  /**
   * Called when the checkbox changes. The row keeps no tick of its own and shows the new one when
   * picked comes back changed.
   */
  onPick(): void;
}

interface Save {
  readonly state: 'saving' | 'saved' | 'refused';
  /**
   * Kept so that the field can go on showing what was typed while it is being saved and after it
   * was refused. Once it is saved, the field shows the rule's own seconds again.
   */
  readonly entered: Entry;
}

/**
 * How long the label keeps its saved look, in milliseconds.
 */
const CONFIRMED_MS = 2_000;

/** Saves the seconds that were entered last; what was entered before them is not worth a request. */
function useSeconds(ruleKey: string) {
  const [save, setSave] = useState<Save>();
  const write = useRef<(entered: Entry) => void>(undefined);
  // Made on the first render and kept in the ref, since a new writer on each render would know
  // nothing of a save that is still running. It holds the ruleKey of that first render, which
  // stays right because the list uses the same value as the row's key.
  write.current ??= createNewestNext(async (entered) => {
    const edit = (rules: readonly EventRule[]) => withSeconds(rules, ruleKey, entered);
    const saved = await saveGiftRules(edit, 'Đã cập nhật số giây mốc quà!');
    // The entered value is stored with the result, so a refused one stays in the field and is
    // marked invalid. An undefined result sets no state.
    if (saved !== undefined) setSave({ state: saved ? 'saved' : 'refused', entered });
  });

  // Only a saved state runs out by itself; a refused one stays until the next entry. The cleanup
  // matters when something is entered within the 2 seconds, as the old timer would otherwise wipe
  // the new saving state.
  useEffect(() => {
    if (save?.state !== 'saved') return;
    const timer = setTimeout(setSave, CONFIRMED_MS, undefined);
    return () => clearTimeout(timer);
  }, [save]);

  function enter(entered: Entry) {
    // Set before the write begins, so the field does not fall back to the old seconds while the
    // request runs.
    setSave({ state: 'saving', entered });
    write.current?.(entered);
  }
  return { save, enter };
}

/** What one gift does to the clock. */
export function TimeGameGiftRuleRow({ ruleKey, rule, icon, picked, onPick }: RowProps) {
  const { save, enter } = useSeconds(ruleKey);
  const [removing, setRemoving] = useState(false);
  // Begins with the same prefix by which arrangeGiftIcons finds icons among the unsaved ids, so
  // the two have to change together.
  const iconId = `tg-icon-${ruleKey}`;
  const selected = useStore(() => stage.get().selectedIds.includes(iconId));
  const name = firstText(rule.giftName, rule.name, 'Quà');

  async function remove() {
    setRemoving(true);
    const edit = (rules: readonly EventRule[]) => withoutRule(rules, ruleKey);
    await saveGiftRules(edit, 'Đã xoá mốc quà khỏi Time Game');
    // Reached after a refused removal as well, so the button can be pressed again.
    setRemoving(false);
  }

  const gift = (
    <>
      <GiftPicture url={icon?.iconUrl} />
      <b>{name}</b> <small>({firstText(rule.giftId, 'ID')})</small>
    </>
  );
  return (
    <li class={classes(styles.gift, selected && styles.selected)}>
      {picked === undefined ? (
        <span class={styles.name}>{gift}</span>
      ) : (
        <Checkbox
          class={styles.name}
          checked={picked}
          onChange={onPick}
          reason={!icon && 'Luật đang tắt: không có icon trên màn hình'}
        >
          {gift}
        </Checkbox>
      )}
      <span class={classes(styles.label, save?.state === 'saved' && styles.saved)}>
        {icon?.labelText}
      </span>
      <NumberField
        title={`Số giây cộng/trừ: ${name}`}
        unit="s"
        step={10}
        aria-invalid={save?.state === 'refused'}
        value={save && save.state !== 'saved' ? save.entered : secondsOf(rule)}
        onCommit={enter}
      />
      <IconButton
        label={`Chọn icon này trên khung xem trước: ${name}`}
        title="Chọn icon này trên khung xem trước"
        aria-pressed={selected}
        onClick={() => select(iconId)}
      >
        🎯
      </IconButton>
      <IconButton
        label={`Xoá mốc quà này: ${name}`}
        title="Xoá mốc quà này"
        disabled={removing}
        onClick={remove}
      >
        🗑️
      </IconButton>
    </li>
  );
}
