/*
 * Sets the fruit sizes of the money tree and offers ways to try it out. The sizes are a list
 * setting edited through SizeBands, with a button that puts the default bands back. Growing fruits
 * is simulated by a message to the preview frames and saves nothing, whereas clearing them is a
 * saved change of a setting.
 */
import { Button, Hint } from '../../../interface/ui/kit/index.ts';
import { showNotice, showShortcutToast } from '../../../interface/ui/notices.ts';
import { postToPreviews } from '../../../interface/ui/previewFrames.ts';
import { fieldsOf, listOf } from '../../../lib/read.ts';
import { layerDefaults } from '../../../widgets/layerSettings.ts';
import { listSetting, useListSetting } from '../listSetting.ts';
import type { LayerParts } from '../parts.ts';
import { saveWidgetSettings } from '../saveWidgetSettings.ts';
import styles from './Boxes.module.css';
import { SizeBands } from './SizeBands.tsx';

const KEY = 'fruitSizeRules';
/**
 * Worked out once when the module loads; each entry is passed through fieldsOf to get the row
 * shape that write takes.
 */
const STANDARD_BANDS = listOf(layerDefaults('money-tree')[KEY]).map(fieldsOf);

/** A gift that nobody has sent: only the desk's own frames hear of it. */
function sendGrowTest(repeatCount: number): void {
  // One gift worth 1 with a combo of repeatCount. Sizes go by the price of a single gift, so with
  // bands from 0, 10 and 1000 even 400 fruits are drawn in the band from 0; this button tests the
  // amount, not the bands.
  const event = {
    type: 'gift',
    diamondCount: 1,
    repeatCount,
    giftId: '5655',
    giftName: 'Rose',
    userId: 'preview-only',
    uniqueId: 'preview',
    nickname: 'Xem thử',
    giftPictureUrl: '/shared/tiktok/gift-icons/5655.png',
  };
  postToPreviews({ type: 'qv-studio-preview-event', event });
  showShortcutToast(
    `🌸 Đã gửi lệnh mọc thử ${repeatCount} quả lên Cây Tài Lộc trên khung xem trước!`,
  );
}

/** The tree drops its fruits whenever this time changes. */
async function clearFruits(): Promise<void> {
  // The current time differs from the value saved before, which is what makes a repeated click
  // count as a new change. A constant would work once.
  const now = { layerId: 'money-tree', key: 'clearFruitsAt', value: Date.now() };
  const done = await saveWidgetSettings('money-tree', now);
  // Announced only after the save reports success, since the clearing depends on the saved value.
  if (done) showNotice('🧹 Đã xoá sạch quả cũ trên Cây Quà Tặng!', 'success');
}

function GrowTests() {
  return (
    <div class={styles.two}>
      {[20, 150, 400].map((count) => (
        <Button key={count} onClick={() => sendGrowTest(count)}>
          🌸 Mọc {count} quả
        </Button>
      ))}
      <Button look="danger" onClick={clearFruits}>
        🧹 Xoá quả trên cây
      </Button>
    </div>
  );
}

function FruitSizes() {
  // Here write replaces the whole list, so going back to the defaults drops the user's own bands,
  // while add leaves the existing ones in place.
  const { add, write } = useListSetting('money-tree', KEY);
  return (
    <>
      <SizeBands
        layerId="money-tree"
        setting={KEY}
        title="🎁 Kích thước quà treo theo mốc Xu"
        sizeLabel="Cỡ quà"
        bounds={{ min: 20, max: 400 }}
        tools={
          <>
            <Button look="quiet" onClick={() => write(STANDARD_BANDS)}>
              ↺ Mốc mặc định
            </Button>
            <Button onClick={() => add({ min: 200, scale: 145 })}>➕ Thêm mốc</Button>
          </>
        }
      />
      <Hint>
        Tính theo giá một món quà, không theo tổng combo; dùng mốc lớn nhất không vượt giá quà. Ví
        dụ: 0 Xu → 100%, 10 Xu → 125%, 1.000 Xu → 165%. Cỡ theo mốc nhân với kích thước quà treo
        chung; cây nhiều quà vẫn tự thu nhỏ để vừa tán.
      </Hint>
    </>
  );
}

export const moneyTree: LayerParts = {
  boxes: [
    {
      title: 'Cỡ quà theo xu',
      Content: FruitSizes,
      keys: [KEY],
      // Read straight from the setting, so the count doesn't need the box to be open.
      count: () => listSetting('money-tree', KEY).length,
    },
  ],
  TryOut: GrowTests,
};
