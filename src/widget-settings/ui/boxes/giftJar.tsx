import { Button } from '../../../interface/ui/kit/index.ts';
import { showNotice } from '../../../interface/ui/notices.ts';
import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { sendJarCommand } from '../../../interface/ui/testGift.ts';
import { layerSettings } from '../../../widgets/layerSettings.ts';
import { listSetting, useListSetting } from '../listSetting.ts';
import type { LayerParts } from '../parts.ts';
import { applyConfigPatch } from '../settings.ts';
import styles from './Boxes.module.css';
import { SizeBands } from './SizeBands.tsx';

const KEY = 'giftSizeRules';

/** Jars that are set up with one click. */
const GIFT_JAR_THEME_PRESETS = [
  ['sweet-candy', '🍬 Kẹo Ngọt', 'candy', '#ff8ec7', '#7dd3fc'],
  ['royal-gold', '👑 Hoàng Gia', 'chalice-royal', '#ffd54a', '#f59e0b'],
  ['mystic-galaxy', '🔮 Huyền Bí', 'crystal-celestite', '#a855f7', '#38bdf8'],
  ['pumpkin-fest', '🎃 Lễ Hội Bí Ngô', 'nature-pumpkin', '#fb923c', '#facc15'],
  ['minimal-glass', '🫙 Tối Giản', 'glass', '#7dd3fc', '#ffffff'],
] as const;

function JarPresets() {
  const { skinPresetId, jarStyle } = useStore(() => layerSettings('gift-jar', stage.get().layout));
  return (
    <div>
      <h3>🎨 Chọn Nhanh 5 Mẫu Hũ 3D Studio</h3>
      <div class={styles.three}>
        {GIFT_JAR_THEME_PRESETS.map(([id, label, style, glassColor, glassColor2]) => (
          <Button
            key={id}
            aria-pressed={skinPresetId === id || jarStyle === style}
            onClick={() => {
              applyConfigPatch('gift-jar', {
                skinPresetId: id,
                jarStyle: style,
                jarVariant: '',
                glassColor,
                glassColor2,
                glassGradient: true,
              });
              showNotice(`Đã áp dụng mẫu hũ "${label}"!`);
            }}
          >
            {label}
          </Button>
        ))}
      </div>
    </div>
  );
}

function GiftSizes() {
  const { add } = useListSetting('gift-jar', KEY);
  return (
    <SizeBands
      layerId="gift-jar"
      setting={KEY}
      title="📏 Bảng Luật Kích Thước Quà Theo Mốc Xu"
      sizeLabel="Cỡ"
      tools={<Button onClick={() => add({ min: 500, scale: 155 })}>➕ Thêm mốc</Button>}
    />
  );
}

const ROSES = { action: 'test', giftId: '5655', giftName: 'Rose', giftValue: 1, giftCount: 5 };

const COMMANDS = [
  ['🌹 Thả 5 Hoa', ROSES, '🌹 Đã thả 5 Hoa hồng vào Hũ Quà!'],
  ['🌧️ Mưa Quà', { action: 'rain', giftCount: 25 }, '🌧️ Đã kích hoạt Mưa Quà vào Hũ!'],
  ['💥 Nổ Hũ', { action: 'explode' }, '💥 Đã gửi lệnh Nổ Hũ Quà!'],
  ['🧲 Gom Quà', { action: 'vortex' }, '🧲 Đã gom quà về tâm hũ!'],
  ['❤️ Xếp Hình Tim', { action: 'shape', shape: 'heart' }, '❤️ Đã xếp quà thành hình Trái Tim!'],
  ['🧹 Dọn Hũ', { action: 'clear' }, '🧹 Đã dọn sạch quà trong hũ!'],
] as const;

function JarCommands() {
  return (
    <div>
      <h3>⚡ Bàn Điều Khiển Tác Vụ Nhanh Hũ Quà</h3>
      <div class={styles.three}>
        {COMMANDS.map(([label, command, done]) => (
          <Button key={label} onClick={() => sendJarCommand(command, done)}>
            {label}
          </Button>
        ))}
      </div>
    </div>
  );
}

export const giftJar: LayerParts = {
  boxes: [
    { title: 'Mẫu hũ', Content: JarPresets, keys: ['skinPresetId'] },
    {
      title: 'Cỡ quà theo xu',
      Content: GiftSizes,
      keys: [KEY],
      count: () => listSetting('gift-jar', KEY).length,
    },
  ],
  TryOut: JarCommands,
};
