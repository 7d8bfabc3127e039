import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { view } from '../../../interface/ui/view.ts';
import { WidgetSettingsDrawer } from '../../../widget-settings/ui/WidgetSettingsDrawer.tsx';
import { pushToStudio } from '../studioPanel.ts';
import { focusNow } from './focus.ts';
import styles from './Inspector.module.css';
import { ItemHead } from './ItemHead.tsx';
import { PlaceCard } from './PlaceCard.tsx';
import { QuickBoxes } from './QuickBoxes.tsx';

/** What is selected, with its values. What has no place on the stage has only its settings. */
export function Inspector() {
  const { layerId, hasPlace } = useStore(() => {
    const { activeLayerId, item } = focusNow();
    return { layerId: activeLayerId, hasPlace: item !== undefined };
  });
  // The same settings lie over the page: two forms would write one draft.
  const isAbove = useStore(() => view.get().dialogs.some(({ kind }) => kind === 'layer-settings'));
  const isLoaded = useStore(() => stage.get().loaded);
  return (
    <fieldset class={styles.inspector} disabled={!isLoaded}>
      <section class={styles.box}>
        <ItemHead />
        {hasPlace && <PlaceCard />}
      </section>
      <QuickBoxes />
      <div class={styles.settings}>
        {!isAbove && (
          <WidgetSettingsDrawer key={layerId} layerId={layerId} onPushStudioSource={pushToStudio} />
        )}
      </div>
    </fieldset>
  );
}
