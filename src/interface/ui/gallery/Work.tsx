/*
 * Tries the kit's workspace with two sample rows in a box of fixed height; choosing a row moves
 * the highlight but leaves the work area and the inspector as they are.
 */
import { useState } from 'preact/hooks';
import { Button, IconButton, ItemRow, Toggle, Workspace } from '../kit/index.ts';

/**
 * Id, icon and name, in the order in which `Work` unpacks them.
 */
const LAYERS = [
  ['jar', '🎁', 'Hũ Quà Tặng'],
  ['clock', '⏱️', 'Trò Chơi Đếm Giờ'],
] as const;

/** A list, the work and its values. In a narrow place the list folds behind its button. */
export function Work() {
  // Holds an id from `LAYERS`, so one row at a time is marked.
  const [selected, setSelected] = useState('jar');
  // Shared by both rows: either toggle switches the two together.
  const [isOn, setOn] = useState(true);
  return (
    <div style={{ height: '260px' }}>
      <Workspace
        bar={
          <>
            <h2>Không gian làm việc</h2>
            <Button look="primary">💾 Lưu</Button>
          </>
        }
        listName="📚 Danh sách (2)"
        list={LAYERS.map(([id, icon, name]) => (
          <ItemRow
            key={id}
            icon={icon}
            name={name}
            note="(1)"
            off={!isOn}
            selected={id === selected}
            onSelect={() => setSelected(id)}
            tools={<IconButton label="Khóa vị trí">🔓</IconButton>}
          >
            <Toggle title={`Bật/Tắt ${name}`} checked={isOn} onChange={setOn} />
          </ItemRow>
        ))}
        inspector="Giá trị của mục đang chọn"
      >
        <p>Phần làm việc</p>
      </Workspace>
    </div>
  );
}
