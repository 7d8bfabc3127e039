/*
 * Lays the ticked gift icons out in one horizontal or vertical row and writes their places into
 * the gift rules. The two buttons hand the ticked rule keys and the gap to arrangeGiftIcons, which
 * finds the icons in the stage's layout, has giftRow work out the places and saves them through
 * saveGiftRules. Places that were dragged but not saved have to be stored first, because the rules
 * are edited from what was saved.
 */
import { useState } from 'preact/hooks';
import { Button, type Entry, NumberField } from '../../../interface/ui/kit/index.ts';
import { showShortcutToast } from '../../../interface/ui/notices.ts';
import { stage, unsaved } from '../../../interface/ui/stage.ts';
import { saveLayout } from '../../../interface/ui/stageSync.ts';
import type { GiftIconItem } from '../../../layout/layout.ts';
import { messageOf } from '../../../lib/failure.ts';
import { layerSettings } from '../../../widgets/layerSettings.ts';
import { giftRow, MAX_GAP, type RowDirection, withPlaces } from '../../giftRow.ts';
import { saveGiftRules } from './saveGiftRules.ts';
import styles from './TimeGame.module.css';

const NAMES = { horizontal: 'ngang', vertical: 'dọc' };

async function arrangeGiftIcons(
  keys: ReadonlySet<string>,
  direction: RowDirection,
  gap: number,
): Promise<void> {
  // A place that was dragged on the stage is not in the rules yet.
  if (unsaved().ids.some((id) => id.startsWith('tg-icon-'))) await saveLayout();
  // Read after the awaited save and not before it, so the icons come from the layout as it stands
  // once the dragged places are stored.
  const { layout } = stage.get();
  const icons = layout.subItems.filter(
    (item): item is GiftIconItem => item.subType === 'tg-icon' && keys.has(item.ruleId),
  );
  const { legendBubbleEnabled } = layerSettings('time-game', layout);
  let places: ReturnType<typeof giftRow>;
  try {
    // giftRow throws when it cannot make the row. Its message is then shown and the function ends
    // before anything is saved.
    places = giftRow(icons, direction, gap, legendBubbleEnabled);
  } catch (refusal) {
    showShortcutToast(messageOf(refusal));
    return;
  }
  const row = `${icons.length} icon quà theo hàng ${NAMES[direction]} (cách nhau ${gap}px)`;
  await saveGiftRules((rules) => withPlaces(rules, places), `📐 Đã xếp ${row}!`);
}

/** What becomes of the gifts that are ticked: a row of icons on the stage. */
export function GiftRowTools({ keys }: { readonly keys: ReadonlySet<string> }) {
  const [entry, setEntry] = useState<Entry>(16);
  // The field keeps what was typed, and only this number is passed on. An empty field counts as 0,
  // 12.6 becomes 13, -5 becomes 0, and anything above MAX_GAP becomes MAX_GAP.
  const gap = Math.min(MAX_GAP, Math.max(0, Math.round(entry || 0)));
  return (
    <div class={styles.rowTools}>
      <span>Khoảng cách:</span>
      <NumberField
        title="Khoảng cách"
        unit="px"
        min={0}
        max={MAX_GAP}
        value={entry}
        onChange={setEntry}
      />
      <Button disabled={keys.size < 2} onClick={() => arrangeGiftIcons(keys, 'horizontal', gap)}>
        ↔️ Xếp hàng ngang
      </Button>
      <Button disabled={keys.size < 2} onClick={() => arrangeGiftIcons(keys, 'vertical', gap)}>
        ↕️ Xếp hàng dọc
      </Button>
    </div>
  );
}
