/*
 * Shows a button for each widget of the layout and keeps the active one in view. The store gives
 * the pills with their active state, a click goes to selectLayoutItem with its event, and the
 * changed selection comes back as a new active pill, which the effect scrolls to.
 */
import { useEffect, useRef } from 'preact/hooks';
import { Lamp } from '../../../interface/ui/kit/index.ts';
import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { focusOf } from '../../selection.ts';
import { selectLayoutItem } from '../selectItem.ts';
import styles from './LayerPills.module.css';

/** Every widget in one line, which scrolls sideways to the one that is worked on. */
export function LayerPills() {
  const strip = useRef<HTMLDivElement>(null);
  const pills = useStore(() => {
    const { layout, selectedIds } = stage.get();
    // focusOf can name a widget that is not itself in selectedIds, so a pill counts as active on
    // either ground.
    const { activeLayerId } = focusOf(layout, selectedIds);
    return layout.widgets.map(({ id, icon, name, enabled }) => ({
      ...{ id, icon, name, enabled },
      isActive: id === activeLayerId || selectedIds.includes(id),
    }));
  });
  // With several active pills, the first in layout order decides where the strip scrolls.
  const active = pills.find(({ isActive }) => isActive)?.id;
  // Depends on the id alone, so switching or renaming a widget does not pull the strip back from
  // where the user has scrolled it. The query finds the same pill, since it too takes the first
  // pressed one.
  useEffect(() => {
    const pill = active && strip.current?.querySelector('[aria-pressed="true"]');
    if (pill) pill.scrollIntoView({ block: 'nearest', inline: 'center' });
  }, [active]);
  return (
    <div ref={strip} id="isolateQuickStrip" class={styles.pills}>
      {pills.map(({ id, icon, name, enabled, isActive }) => (
        <button
          key={id}
          type="button"
          aria-pressed={isActive}
          onClick={(event) => selectLayoutItem(id, event)}
        >
          {icon} {name} <Lamp state={enabled ? 'on' : 'off'} />
        </button>
      ))}
    </div>
  );
}
