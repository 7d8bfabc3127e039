/*
 * Edits a list of price bands, in which a row holds the price it starts from (min) and a size in
 * percent (scale). The rows come from the layer's setting through useListSetting and are written
 * back by their index, in the order in which they are stored. The boxes of the gift jar and the
 * money tree both use it and bring their own buttons as tools.
 */
import type { ComponentChildren } from 'preact';
import { NumberField } from '../../../interface/ui/kit/index.ts';
import { boundedOr, countOr } from '../../../lib/otherwise.ts';
import { finiteNumberOf } from '../../../lib/read.ts';
import { ListBox, ListRow } from '../ListBox.tsx';
import { useListSetting } from '../listSetting.ts';

interface SizeBandsProps {
  readonly layerId: string;
  /**
   * The key in the layer's settings that holds the list, such as giftSizeRules.
   */
  readonly setting: string;
  readonly title: string;
  readonly sizeLabel: string;
  readonly tools: ComponentChildren;
  readonly hint?: ComponentChildren;
  /** What the overlay can draw, in percent. */
  readonly bounds?: { readonly min: number; readonly max: number };
}

/** How large a gift is drawn, from which price on. The band that begins at nothing stays: every gift needs one. */
export function SizeBands(props: SizeBandsProps) {
  const { layerId, setting, title, sizeLabel, tools, hint, bounds } = props;
  const { rows, edit, remove } = useListSetting(layerId, setting);
  // An emptied or zero size becomes 100. Bounds are applied on commit and not while typing, since
  // the 1 of a half-typed 150 may lie below the minimum.
  const clamped = (size: number | '') =>
    bounds ? boundedOr(size || 100, bounds.min, bounds.max, 100) : size || 100;
  return (
    <ListBox {...{ title, tools, hint }} count={rows.length}>
      {rows.map((band, index) => {
        // A start that can't be read as a number shows as 0, so such a first row is locked like a
        // real zero band.
        const from = finiteNumberOf(band.min) ?? 0;
        // Both tests are needed: with starts 0, 10 and 1000 the first row can be neither moved nor
        // removed, while a later row set to 0 stays editable.
        const isFirst = index === 0 && from === 0;
        const name = `mốc ${index + 1}`;
        return (
          <ListRow
            key={index}
            removeLabel={`Xóa ${name}`}
            onRemove={isFirst ? undefined : () => remove(index)}
          >
            <span>Từ</span>
            <NumberField
              title={`Số xu của ${name}`}
              unit="xu"
              min={0}
              disabled={isFirst}
              value={from}
              onChange={(entered) =>
                edit(index, { min: Math.max(0, Math.floor(Number(entered) || 0)) })
              }
            />
            <span>{sizeLabel}</span>
            <NumberField
              title={`${sizeLabel} của ${name}`}
              unit="%"
              {...bounds}
              value={countOr(band.scale, 100)}
              onChange={(size) => edit(index, { scale: size || 100 })}
              onCommit={(size) => edit(index, { scale: clamped(size) })}
            />
          </ListRow>
        );
      })}
    </ListBox>
  );
}
