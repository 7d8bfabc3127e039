/*
 * Puts the gift jar's designer components into the boxes of the settings panel. They share one
 * contract, built by useJar: the complete current config, and a function that patches it. The size
 * bands go through the list setting instead, and the quick commands are sent to the jar without
 * changing any setting here. The exported object at the end ties the boxes, the picture and the
 * commands together.
 */
import type { JarSettings } from '../../../gift-jar/ui/designer.ts';
import { JarColours } from '../../../gift-jar/ui/JarColours.tsx';
import { JarDresser } from '../../../gift-jar/ui/JarDresser.tsx';
import { JarPresets } from '../../../gift-jar/ui/JarPresets.tsx';
import { JarCategories, JarShelf, jarSearch } from '../../../gift-jar/ui/JarShelf.tsx';
import { JarMessage, JarStand } from '../../../gift-jar/ui/JarStand.tsx';
import { JarTops } from '../../../gift-jar/ui/JarTops.tsx';
import { Button } from '../../../interface/ui/kit/index.ts';
import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { sendJarCommand } from '../../../interface/ui/testGift.ts';
import { completeConfigOf } from '../../../layout/configs.ts';
import type { Fields } from '../../../lib/read.ts';
import { GIFT_JAR_STYLES_CATALOG } from '../../../widgets/schemas/jarStyles.ts';
import { listSetting, useListSetting } from '../listSetting.ts';
import type { LayerParts } from '../parts.ts';
import { applyConfigPatch } from '../settings.ts';
import styles from './Boxes.module.css';
import { SizeBands } from './SizeBands.tsx';

/**
 * The list of size bands. The add button and SizeBands each open it with this key, so both must
 * name the same one.
 */
const KEY = 'giftSizeRules';
const TOP_KEYS = ['showTop3', 'showTop10', 'showTop3InJar', 'showTop10Ticker'];
const JAR_KEYS = ['jarStyle', 'jarVariant', 'artworkSkin', 'activeSkinId', 'skinPresetId'];

/** The jar's settings, as its designer wants them. */
function useJar(): JarSettings {
  // This is a hook, as it subscribes through useStore, so it must be called while a component
  // renders. That is why the small wrappers below exist: each calls it and passes the result on.
  return {
    currentConfig: useStore(() => completeConfigOf(stage.get().layout, 'gift-jar')),
    onPatchConfig: patchJar,
  };
}

/**
 * Defined outside the hook, so the designer gets the same function on every render.
 */
const patchJar = (patch: Fields) => applyConfigPatch('gift-jar', patch);

/**
 * The message and the colours join the shelf and the presets in the compact column only.
 */
function Jars({ compact }: { readonly compact: boolean }) {
  const jar = useJar();
  return (
    <>
      <JarShelf compact={compact} {...jar} />
      {compact && <JarMessage />}
      {compact && <JarColours {...jar} />}
      <JarPresets {...jar} />
    </>
  );
}

const Dresser = () => <JarDresser {...useJar()} />;
const Tops = () => <JarTops {...useJar()} />;
const Picture = () => <JarStand {...useJar()} />;

/**
 * SizeBands reads, edits and removes the rows itself; just adding is done here, because the button
 * is passed in as a tool. No bounds are given, so a committed size is not clamped.
 */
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

/**
 * Five gifts worth 1 each; the count matches the number in the button and in its notice.
 */
const ROSES = { action: 'test', giftId: '5655', giftName: 'Rose', giftValue: 1, giftCount: 5 };

/**
 * Button text, command and success text, in the order in which the buttons appear. The button text
 * is also the key of its button, so no two may be alike. As a constant, each entry keeps its tuple
 * type and can be taken apart safely by position.
 */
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
    {
      title: 'Mẫu hũ',
      Content: Jars,
      keys: JAR_KEYS,
      // Counts the styles on offer in the catalogue, whereas the counts for accessories and sizes
      // below are of the rows in the layer's settings.
      count: () => Object.keys(GIFT_JAR_STYLES_CATALOG).length,
      search: jarSearch,
      Ways: JarCategories,
    },
    {
      title: 'Phụ kiện',
      Content: Dresser,
      keys: ['decorLayers', 'decorLayersEnabled'],
      count: () => listSetting('gift-jar', 'decorLayers').length,
    },
    { title: 'Top hiển thị', Content: Tops, keys: TOP_KEYS, count: () => 2 },
    {
      title: 'Cỡ quà theo xu',
      Content: GiftSizes,
      keys: [KEY],
      count: () => listSetting('gift-jar', KEY).length,
    },
  ],
  Picture,
  TryOut: JarCommands,
};
