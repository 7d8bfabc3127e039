import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { view } from '../../../interface/ui/view.ts';
import { WidgetSettingsDrawer } from '../../../widget-settings/ui/WidgetSettingsDrawer.tsx';
import { focusOf } from '../../selection.ts';
import styles from './Inspector.module.css';

/** What is selected, with its values. */
export function Inspector() {
  const layerId = useStore(() => {
    const { layout, selectedIds } = stage.get();
    return focusOf(layout, selectedIds).activeLayerId;
  });
  const isAbove = useStore(() => view.get().dialogs.some(({ kind }) => kind === 'layer-settings'));
  return (
    <div class={styles.inspector}>
      {!isAbove && <WidgetSettingsDrawer key={layerId} layerId={layerId} />}
    </div>
  );
}
