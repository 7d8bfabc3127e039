/*
 * Builds the settings box in which the poll's options are added, reworded, removed and set back to
 * zero votes. The stored rows come from useListSetting and changes go back through the functions
 * it returns, while the text typed for a new option waits in local state until the form is
 * submitted. The exported parts hand this box to the panel, with the key it edits and a way to
 * count the rows without rendering.
 */
import { useState } from 'preact/hooks';
import { Button, TextField } from '../../../interface/ui/kit/index.ts';
import { showNotice } from '../../../interface/ui/notices.ts';
import { pollOption, pollTexts } from '../../listEntries.ts';
import { ListBox, ListRow } from '../ListBox.tsx';
import { listSetting, useListSetting } from '../listSetting.ts';
import type { LayerParts } from '../parts.ts';

const KEY = 'options';
/**
 * Serves as the start state and as the reset after adding. The entry fields spread it into a new
 * object, so this one is never changed.
 */
const NOTHING = { keyword: '', label: '' };

/** What viewers can vote for, and by which word in the chat. */
function PollOptions() {
  const { rows, write, add, edit, remove } = useListSetting('poll', KEY);
  const [typed, setTyped] = useState(NOTHING);

  function addTyped() {
    // The notice reads the option built here, not the typed text, so it names what was added.
    // Should pollOption throw, the lines below don't run and the typed text stays.
    const option = pollOption(typed, rows);
    add(option);
    setTyped(NOTHING);
    showNotice(`Đã thêm phương án "${option.keyword}: ${option.label}"!`, 'success');
  }
  function clearVotes() {
    // Both counters go to 0 in each row; the spread keeps the keyword, the label and whatever else
    // the row holds.
    write(rows.map((option) => ({ ...option, votes: 0, count: 0 })));
    showNotice('♻️ Đã đặt lại số phiếu bình chọn về 0!');
  }
  return (
    <ListBox
      id="nativePollOptionsBox"
      title="🗳️ Các Phương Án Bình Chọn"
      count={rows.length}
      tools={
        <Button look="quiet" onClick={clearVotes}>
          ♻️ Đặt về 0 phiếu
        </Button>
      }
      onAdd={addTyped}
      entry={
        <>
          <TextField
            aria-label="Phím bình chọn"
            placeholder="Phím (1, 2)"
            size={6}
            value={typed.keyword}
            onChange={(keyword) => setTyped({ ...typed, keyword })}
          />
          <TextField
            aria-label="Nội dung phương án"
            placeholder="Nội dung phương án..."
            value={typed.label}
            onChange={(label) => setTyped({ ...typed, label })}
          />
          <Button id="btnAddPollOption" type="submit">
            ➕ Thêm
          </Button>
        </>
      }
    >
      {rows.map((option, index) => {
        // The fields show what pollTexts makes of the row and its place, while an edit stores just
        // the one changed key in the row.
        const { keyword, label } = pollTexts(option, index);
        return (
          <ListRow
            key={index}
            removeLabel={`Xoá phương án ${keyword}`}
            onRemove={() => remove(index)}
          >
            <TextField
              aria-label="Phím bình chọn"
              size={6}
              value={keyword}
              onChange={(entered) => edit(index, { keyword: entered })}
            />
            <TextField
              aria-label="Nội dung phương án"
              value={label}
              onChange={(entered) => edit(index, { label: entered })}
            />
          </ListRow>
        );
      })}
    </ListBox>
  );
}

export const poll: LayerParts = {
  boxes: [
    {
      title: 'Phương án',
      Content: PollOptions,
      keys: [KEY],
      // A plain read instead of the hook, because countOf calls this as an ordinary function when
      // no schema field is left beside the box.
      count: () => listSetting('poll', KEY).length,
    },
  ],
};
