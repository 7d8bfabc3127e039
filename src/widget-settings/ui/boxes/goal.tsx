/*
 * Edits the free text lines on a goal's board, for two layers with the same editor. Rows are read
 * and written by index in the list setting of whichever layer was given, and partsOf builds the
 * panel's description for each. Text, size and colour can be changed here; position, width and
 * alignment come from the new line's starting values or from the defaults.
 */
import { Button, ColorField, NumberField, TextField } from '../../../interface/ui/kit/index.ts';
import { showNotice } from '../../../interface/ui/notices.ts';
import { countOr, firstText } from '../../../lib/otherwise.ts';
import { textOf } from '../../../lib/read.ts';
import { layerDefaults } from '../../../widgets/layerSettings.ts';
import { ListBox, ListRow } from '../ListBox.tsx';
import { listSetting, useListSetting } from '../listSetting.ts';
import type { LayerParts } from '../parts.ts';
import { applyConfigPatch } from '../settings.ts';

type GoalId = 'goal' | 'donate-goal';

const KEY = 'extraLines';
/**
 * Serves new lines, and also stands in for a line that has no colour of its own.
 */
const COLOR = '#c9577f';
const NEW_LINE = {
  text: 'Cảm ơn cả nhà ❤️',
  x: 50,
  y: 85,
  width: 80,
  fontSize: 16,
  color: COLOR,
  align: 'center',
};

/** The free texts on the board of a goal. */
function GoalLines({ layerId }: { readonly layerId: GoalId }) {
  const { rows, add, edit, remove } = useListSetting(layerId, KEY);

  // Replaces the whole list, including lines the user added. Both goals get the lines from the
  // donate-goal defaults, and the card layout goes in the same patch so that lines and layout
  // change together.
  function restore() {
    applyConfigPatch(layerId, { layout: 'card', [KEY]: layerDefaults('donate-goal')[KEY] });
    showNotice('Đã khôi phục 6 dòng chữ chuẩn của Bảng Mục Tiêu!');
  }
  return (
    <ListBox
      id="nativeGoalExtraLinesBox"
      title="📝 Các Dòng Chữ Trên Bảng Mục Tiêu"
      count={rows.length}
      tools={
        <>
          <Button look="quiet" onClick={restore}>
            ♻️ 6 dòng chuẩn
          </Button>
          <Button onClick={() => add(NEW_LINE)}>➕ Thêm dòng</Button>
        </>
      }
    >
      {rows.map((line, index) => (
        <ListRow key={index} removeLabel="Xoá dòng này" onRemove={() => remove(index)}>
          <TextField
            aria-label="Nội dung"
            placeholder="Nội dung ({amount}, {target}, {percent}%)"
            value={textOf(line.text)}
            onChange={(text) => edit(index, { text })}
          />
          <NumberField
            title="Cỡ chữ (px)"
            value={countOr(line.fontSize, 18)}
            onChange={(size) => edit(index, { fontSize: size || 16 })}
          />
          <ColorField
            title="Màu chữ"
            value={firstText(line.color, COLOR)}
            onChange={(color) => edit(index, { color })}
          />
        </ListRow>
      ))}
    </ListBox>
  );
}

/**
 * Runs once per goal when the module loads. The inline Content component therefore keeps its
 * identity; made anew during a render, it would be remounted and its fields would lose the focus.
 */
const partsOf = (layerId: GoalId): LayerParts => ({
  boxes: [
    {
      title: 'Dòng chữ',
      Content: () => <GoalLines layerId={layerId} />,
      keys: [KEY],
      count: () => listSetting(layerId, KEY).length,
    },
  ],
});

export const goal = partsOf('goal');
export const donateGoal = partsOf('donate-goal');
