import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { WidgetSettingsDrawer } from '../../../widget-settings/ui/WidgetSettingsDrawer.tsx';
import { focusOf } from '../../selection.ts';
import styles from './Inspector.module.css';

/** What is selected, with its values. */
export function Inspector() {
  const layerId = useStore(() => {
    const { layout, selectedIds } = stage.get();
    return focusOf(layout, selectedIds).activeLayerId;
  });
  return (
    <div class={styles.inspector}>
      <WidgetSettingsDrawer key={layerId} layerId={layerId} />
    </div>
  );
}
