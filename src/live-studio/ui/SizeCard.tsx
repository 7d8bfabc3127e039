/*
 * Lets the user set the width and height for sources by a preset tile or by typing. It holds no
 * size itself: both ways call onSize with a complete new size, which the parent passes back down.
 * The selected tile is worked out from the current size, so typed numbers that match a preset
 * select its tile. The fit tick also belongs to the parent, while the watch switch is read from
 * and written to the shared panel module.
 */
import { Card, Checkbox, Hint, NumberField, Section, Tiles } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { clampOr } from '../../lib/numbers.ts';
import type { SourceSize } from '../sourceSize.ts';
import { panel, setWatch, shownSwitches } from './panel.ts';
import { Shape } from './Shape.tsx';
import styles from './SizeCard.module.css';
import { LANDSCAPE, PORTRAIT, sizeText } from './size.ts';

/**
 * Each id has to be spelled exactly as sizeText writes that size, with the same × sign, because
 * the selected tile is found by comparing the two. The id is also shown on the tile.
 */
const SIZES = [
  { id: '1080×1920', name: 'Màn hình dọc', ratio: '9:16', size: PORTRAIT },
  { id: '1920×1080', name: 'Màn hình ngang', ratio: '16:9', size: LANDSCAPE },
] as const;

/** Within these the host takes any number. */
const LEAST = 100;
const MOST = 4096;

/**
 * The key is the property of SourceSize that a field edits, so one pair of handlers serves both
 * sides.
 */
const SIDES = [
  { key: 'width', id: 'ssWidthInput', label: 'Chiều rộng (px)' },
  { key: 'height', id: 'ssHeightInput', label: 'Chiều cao (px)' },
] as const;

interface SizeFieldsProps {
  readonly size: SourceSize;
  onSize(size: SourceSize): void;
}

/**
 * While somebody types, the number is passed on without clamping; otherwise the 1 on the way to
 * 1080 would at once become 100. On commit it is rounded and clamped: 50 becomes 100, and 720.6
 * becomes 721. A zero or missing number falls back to the portrait side in both handlers, so the
 * size never holds a 0 from here.
 */
function SizeFields({ size, onSize }: SizeFieldsProps) {
  return (
    <div class={styles.sides}>
      {SIDES.map(({ key, id, label }) => (
        <div key={key}>
          <label htmlFor={id}>{label}</label>
          <NumberField
            id={id}
            min={LEAST}
            max={3840}
            value={size[key]}
            onChange={(value) => onSize({ ...size, [key]: value || PORTRAIT[key] })}
            onCommit={(value) =>
              onSize({
                ...size,
                [key]: Math.round(clampOr(value || PORTRAIT[key], LEAST, MOST, PORTRAIT[key])),
              })
            }
          />
        </div>
      ))}
    </div>
  );
}

interface SizeCardProps extends SizeFieldsProps {
  readonly fit: boolean;
  onFit(fit: boolean): void;
}

/** How large sources are made, and whether they stay so. */
export function SizeCard({ size, onSize, fit, onFit }: SizeCardProps) {
  // Undefined when no preset matches; then no tile is selected and the hint about custom sizes
  // appears.
  const selected = SIZES.find(({ id }) => id === sizeText(size))?.id;
  const watch = useStore(() => shownSwitches().watch);
  // The text of the work in progress. It goes to the watch tick as its reason, as that tick
  // changes shared state; the size and fit inputs only change the parent's state and don't depend
  // on it.
  const doing = useStore(() => panel.get().doing);
  return (
    <Card class={styles.card}>
      <h2>Khung hình nguồn Overlay</h2>
      <Hint>
        Chọn độ phân giải dọc <b>1080×1920</b> hoặc ngang <b>1920×1080</b> để nguồn hiển thị nét.
      </Hint>
      <div id="ssResolutionPreset">
        <Tiles
          label="Khung hình nguồn Overlay"
          selected={selected}
          onSelect={(id) => onSize(SIZES.find((one) => one.id === id)?.size ?? size)}
          choices={SIZES.map(({ id, name, ratio, size: shape }) => ({
            id,
            label: (
              <span class={styles.tile}>
                <Shape size={shape} />
                <span>
                  <b>{name}</b>
                  <small>
                    {id} ({ratio})
                  </small>
                </span>
              </span>
            ),
          }))}
        />
      </div>
      {!selected && <Hint>Tùy chỉnh theo chiều rộng / cao bên dưới</Hint>}
      <SizeFields size={size} onSize={onSize} />
      <Section class={styles.ticks}>
        <Checkbox id="ssFitCheckbox" checked={fit} onChange={onFit}>
          Căn vừa khung một lần khi bấm Áp dụng / Thêm link (bỏ chọn để giữ vị trí và tỷ lệ)
        </Checkbox>
        <Checkbox id="ssWatchCheckbox" checked={watch} reason={doing} onChange={setWatch}>
          Tự giữ độ phân giải nguồn, không khóa vị trí hoặc tỷ lệ trong Studio
        </Checkbox>
      </Section>
    </Card>
  );
}
