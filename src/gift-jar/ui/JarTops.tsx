/*
 * Shows two checkboxes for the top lists in the jar. Their state comes from topVisibility rather
 * than from raw config fields, and a change is turned into a patch by topPatch.
 */
import { Checkbox } from '../../interface/ui/kit/index.ts';
import { topPatch, topVisibility } from '../jarVariants.ts';
import type { JarSettings } from './designer.ts';
import styles from './JarTops.module.css';

/** Whether the jar names its best givers. */
export function JarTops({ currentConfig, onPatchConfig }: JarSettings) {
  // topPatch gets the whole current config along with the changed key, so it must be the config of
  // this render and not an older copy.
  const { showTop3, showTop10 } = topVisibility(currentConfig);
  return (
    <fieldset class={styles.tops}>
      <legend>Top hiển thị trong Hũ quà</legend>
      <Checkbox
        checked={showTop3}
        onChange={(shown) => onPatchConfig(topPatch(currentConfig, 'showTop3', shown))}
      >
        Hiển thị Top 3 trong hũ
      </Checkbox>
      <Checkbox
        checked={showTop10}
        onChange={(shown) => onPatchConfig(topPatch(currentConfig, 'showTop10', shown))}
      >
        Hiển thị Top 10 chạy chữ
      </Checkbox>
    </fieldset>
  );
}
