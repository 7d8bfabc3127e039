/*
 * Edits the list of gifts and the action promised for each. The rows are kept in one list setting
 * of the gift bar, and listEntries turns a stored item into two texts and back. The entry line has
 * its own local state and touches the setting on submit, while a change in an existing row is
 * written at once.
 */
import { useState } from 'preact/hooks';
import { Button, TextField } from '../../../interface/ui/kit/index.ts';
import { showNotice } from '../../../interface/ui/notices.ts';
import { type GiftBarTexts, giftBarItem, giftBarTexts } from '../../listEntries.ts';
import { ListBox, ListRow } from '../ListBox.tsx';
import { listSetting, useListSetting } from '../listSetting.ts';
import type { LayerParts } from '../parts.ts';

/**
 * Shared by the editor, the box's keys and its count, which must all mean the same list.
 */
const KEY = 'items';

/** Which gift gets what from the streamer. */
function GiftBarItems() {
  const { rows, add, edit, remove } = useListSetting('gift-bar', KEY);
  // Starts with a usable example, so the add button works before anything is typed.
  const [typed, setTyped] = useState<GiftBarTexts>({
    giftName: 'Rose',
    actionText: 'Thả tim 5 giây 💖',
  });

  // A blank gift name adds nothing, while a blank action gets a standard thank-you. Typing " Rose
  // " and leaving the action empty thus adds Rose with "Cảm ơn!". The typed texts stay afterwards,
  // so a second submit adds the same pair again.
  function addTyped() {
    const giftName = typed.giftName.trim();
    if (!giftName) return;
    add(giftBarItem({ giftName, actionText: typed.actionText.trim() || 'Cảm ơn!' }));
    showNotice(`Đã thêm mục "${giftName}" vào Thanh Quà Tặng!`, 'success');
  }
  return (
    <ListBox
      id="nativeGiftBarItemsBox"
      title='🎞️ Danh Sách "Quà Nào → Idol Làm Gì"'
      count={rows.length}
      onAdd={addTyped}
      entry={
        <>
          <TextField
            aria-label="Tên quà"
            placeholder="Tên quà (VD: Rose)"
            value={typed.giftName}
            onChange={(giftName) => setTyped({ ...typed, giftName })}
          />
          <TextField
            aria-label="Hành động"
            placeholder="Hành động (VD: Thả tim 5s)"
            value={typed.actionText}
            onChange={(actionText) => setTyped({ ...typed, actionText })}
          />
          <Button id="btnAddGiftBarItem" type="submit">
            ➕ Thêm
          </Button>
        </>
      }
    >
      {rows.map((item, index) => {
        const texts = giftBarTexts(item);
        // The item is rebuilt from both texts, because giftBarItem wants the pair and a change
        // brings one of them. The change is spread last so that it wins over the stored text.
        const write = (changes: Partial<GiftBarTexts>) =>
          edit(index, giftBarItem({ ...texts, ...changes }));
        return (
          <ListRow
            key={index}
            removeLabel={`Xoá mục này: ${texts.giftName}`}
            onRemove={() => remove(index)}
          >
            <TextField
              aria-label="Tên quà"
              placeholder="Tên quà"
              value={texts.giftName}
              onChange={(giftName) => write({ giftName })}
            />
            <TextField
              aria-label="Hành động của Idol"
              placeholder="Hành động của Idol"
              value={texts.actionText}
              onChange={(actionText) => write({ actionText })}
            />
          </ListRow>
        );
      })}
    </ListBox>
  );
}

export const giftBar: LayerParts = {
  boxes: [
    {
      title: 'Quà & hành động',
      Content: GiftBarItems,
      keys: [KEY],
      // Reads the list without a hook, so it can be called outside the box's own component.
      count: () => listSetting('gift-bar', KEY).length,
    },
  ],
};
