/*
 * Offers quick sliders and text fields for two layers, the game clock and the gift jar, and
 * renders nothing for other layers. The focused layer picks the box, and a focused sub item of the
 * fitting kind adds its own fields to it. Values are read from the stage, and a change goes back
 * through editStage as a function of the layout, together with a word for the kind of edit. Adding
 * and removing jar pieces is left to jarDecor.ts, which also moves the selection.
 */
import { Button, Slider, TextField } from '../../../interface/ui/kit/index.ts';
import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { layerSettings } from '../../../widgets/layerSettings.ts';
import { withDecorSet } from '../../decor.ts';
import type { GiftIconItem, JarDecorItem } from '../../layout.ts';
import { withSetting } from '../../oneSetting.ts';
import { withPlaces } from '../../places.ts';
import { withCommonIconSize, withIconLabel } from '../../quickEdits.ts';
import { editStage } from '../edits.ts';
import { addJarDecorItem, removeJarDecorItem } from '../jarDecor.ts';
import { focusNow } from './focus.ts';
import styles from './Inspector.module.css';

/** What was turned last is one step, however long it was turned. */
const turn = (layerId: string, key: string) => (value: number) =>
  editStage((layout) => withSetting(layout, { layerId, key, value }), key);

/**
 * Changes this one icon alone, by its id. The slider for all icons sits in ClockBox and has the
 * same range of 16 to 96 px, so a common size can be shown here too. The two use different edit
 * kinds, 'icon' and 'icons', and so stay distinct edits.
 */
function IconFields({ icon: { id, iconSize, labelText } }: { readonly icon: GiftIconItem }) {
  return (
    <>
      <Slider
        label="🫧 Cỡ icon quà này (px)"
        unit=" px"
        min={16}
        max={96}
        value={iconSize}
        onChange={(size) =>
          editStage((layout) => withPlaces(layout, new Map([[id, { iconSize: size }]])), 'icon')
        }
      />
      <TextField
        label="Nhãn chữ hiển thị dưới icon"
        placeholder="+1 giờ / -30 phút"
        value={labelText}
        onChange={(text) => editStage((layout) => withIconLabel(layout, id, text), 'label')}
      />
    </>
  );
}

/**
 * The clock settings show whenever the layer is focused; the icon's fields come on top only while
 * one of its icons is selected.
 */
function ClockBox({ icon }: { readonly icon: GiftIconItem | undefined }) {
  const { clockFontSize, legendIconSize } = useStore(() => {
    const { clockFontSize, legendIconSize } = layerSettings('time-game', stage.get().layout);
    return { clockFontSize, legendIconSize };
  });
  return (
    <section class={styles.box}>
      {icon && <IconFields icon={icon} />}
      <h3>⏱️ Chỉnh Nhanh Bên Trong Time Game</h3>
      <Slider
        label="Cỡ chữ đồng hồ"
        unit=" px"
        min={20}
        max={110}
        value={clockFontSize}
        onChange={turn('time-game', 'clockFontSize')}
      />
      <Slider
        label="Cỡ chung tất cả icon quà"
        unit=" px"
        min={16}
        max={96}
        value={legendIconSize}
        onChange={(size) => editStage((layout) => withCommonIconSize(layout, size), 'icons')}
      />
    </section>
  );
}

/**
 * A piece stores its scale as a fraction while the slider works in percent: 0.28 shows as 28, and
 * moving it to 30 stores 0.3. The rounding is needed because 0.28 * 100 is 28.000000000000004 in
 * floating point.
 */
function DecorFields({ item }: { readonly item: JarDecorItem }) {
  const { id, name, layerType, text, scale } = item;
  // The patch type is taken from withDecorSet itself, so the two cannot drift apart. Typing also
  // renames the piece, using the first 16 characters: "DONATE VIP" becomes "Chữ: DONATE VIP", and
  // an emptied field falls back to "Chữ: Nhãn hũ", so that the name is not left bare.
  const set = (patch: Parameters<typeof withDecorSet>[2], kind: string) =>
    editStage((layout) => withDecorSet(layout, id, patch), kind);
  return (
    <>
      <Slider
        label={`Kích thước phụ kiện (${name})`}
        unit="%"
        min={8}
        max={150}
        step={2}
        value={Math.round(scale * 100)}
        onChange={(percent) => set({ scale: percent / 100 }, 'decor')}
      />
      {layerType === 'text' && (
        <TextField
          label="Nội dung chữ trên hũ"
          value={text}
          onChange={(words) =>
            set({ text: words, name: `Chữ: ${words.slice(0, 16) || 'Nhãn hũ'}` }, 'decor text')
          }
        />
      )}
      <Button look="danger" onClick={() => removeJarDecorItem(id)}>
        🗑️ Xóa phụ kiện này khỏi Hũ Quà
      </Button>
    </>
  );
}

/**
 * Joined to a file name without a separator, so the slash at the end has to stay.
 */
const ACCESSORIES = '/shared/jars/accessories/';

/**
 * The picture name doubles as the key of its button, so it must be unique in this list.
 */
const OFFERS = [
  { name: 'Nơ hồng', picture: 'bow-pink.svg', relX: 0.5, relY: 0.22, scale: 0.28 },
  { name: 'Trái tim', picture: 'heart.svg', relX: 0.25, relY: 0.3, scale: 0.24 },
  { name: 'Ngôi sao', picture: 'star.svg', relX: 0.78, relY: 0.22, scale: 0.24 },
] as const;

/**
 * With "as const" the type stays the literal 'text' instead of widening to string. The name here
 * is only the first one: DecorFields replaces it as soon as the text is edited.
 */
const LABEL = {
  type: 'text',
  name: 'Chữ trên hũ',
  text: 'DONATE VIP',
  relX: 0.5,
  relY: 0.55,
  scale: 0.35,
} as const;

function DecorOffers() {
  return (
    <>
      <p class={styles.label}>➕ Thêm phụ kiện / chữ kéo thả vào Hũ Quà:</p>
      <div class={styles.offers}>
        {OFFERS.map(({ picture, ...spec }) => {
          // One address serves both the button's image and the new piece, so what is added looks
          // like what was pressed. The bare file name is split off and does not travel with the
          // spec.
          const assetUrl = ACCESSORIES + picture;
          return (
            <button
              key={picture}
              type="button"
              onClick={() => addJarDecorItem({ ...spec, type: 'image', assetUrl })}
            >
              <img src={assetUrl} alt="" />
              {spec.name}
            </button>
          );
        })}
        <button type="button" onClick={() => addJarDecorItem(LABEL)}>
          <b aria-hidden="true">Aa</b>
          Thêm chữ
        </button>
      </div>
    </>
  );
}

/**
 * Both jar settings are kept as percentages already and go to the sliders unconverted, unlike the
 * scale of a single piece in DecorFields.
 */
function JarBox({ decor }: { readonly decor: JarDecorItem | undefined }) {
  const { giftSizeScale, jarScale } = useStore(() => {
    const { giftSizeScale, jarScale } = layerSettings('gift-jar', stage.get().layout);
    return { giftSizeScale, jarScale };
  });
  return (
    <section class={styles.box}>
      <h3>🎁 Chỉnh Phần Trong Hũ Quà & Phụ Kiện</h3>
      {decor && <DecorFields item={decor} />}
      <Slider
        label="Cỡ quà rơi trong hũ"
        unit="%"
        min={25}
        max={200}
        step={5}
        value={giftSizeScale}
        onChange={turn('gift-jar', 'giftSizeScale')}
      />
      <Slider
        label="Tỷ lệ thu phóng hũ (jarScale)"
        unit="%"
        min={40}
        max={180}
        step={2}
        value={jarScale}
        onChange={turn('gift-jar', 'jarScale')}
      />
      <DecorOffers />
    </section>
  );
}

/** What one tries out by eye, beside the stage. */
export function QuickBoxes() {
  const { activeLayerId, subItem } = useStore(focusNow);
  // The subType test narrows the type as well as the choice. If the layer itself is selected, or a
  // sub item of another kind, the box still shows, only without the extra fields.
  if (activeLayerId === 'time-game') {
    return <ClockBox icon={subItem?.subType === 'tg-icon' ? subItem : undefined} />;
  }
  if (activeLayerId === 'gift-jar') {
    return <JarBox decor={subItem?.subType === 'gj-decor' ? subItem : undefined} />;
  }
  return null;
}
