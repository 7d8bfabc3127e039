/*
 * Holds what the cards have in common: the size, the fit tick, the scene filter and the ticked
 * keys. Each render combines these with the studio state from the panel store into one choice,
 * which goes to both the list and the action buttons. The same size serves adding, previewing and
 * applying. A scan on mount refreshes the studio state, and the whole view follows the store from
 * there.
 */
import { useEffect, useState } from 'preact/hooks';
import { switchPage } from '../../interface/ui/navigation.ts';
import { stage } from '../../interface/ui/stage.ts';
import { useStore } from '../../interface/ui/store.ts';
import { getCanvasDimensions } from '../../widgets/geometry.ts';
import type { SourceSize } from '../sourceSize.ts';
import { AddSourceCard } from './AddSourceCard.tsx';
import { chooseSources } from './choice.ts';
import { leadOf } from './lead.ts';
import { panel, scan } from './panel.ts';
import { SizeCard } from './SizeCard.tsx';
import { SourceActions } from './SourceActions.tsx';
import { SourceList } from './SourceList.tsx';
import { StudioHead } from './StudioHead.tsx';
import styles from './StudioSourcePanel.module.css';

/** The overlay's own, as the stage is laid out. */
function overlaySize(): SourceSize {
  const { cw: width, ch: height } = getCanvasDimensions(stage.get().layout.ratio);
  return { width, height };
}

interface StudioSourcePanelProps {
  /** What is to be added. */
  readonly prefillUrl?: string;
  readonly prefillName?: string;
  /** Leads to the page of the stage unless given. */
  onBackToLayout?(): void;
}

/** Puts overlays into TikTok LIVE Studio, in the right size. */
export function StudioSourcePanel(props: StudioSourcePanelProps) {
  const { prefillUrl = '', prefillName = '' } = props;
  const { onBackToLayout = () => switchPage('layout') } = props;
  const { studio, isStale } = useStore(() => panel.get());
  // The function itself is passed, so the stage is read only for the first render. A later change
  // of the stage's ratio doesn't overwrite a size that the user has set.
  const [size, setSize] = useState(overlaySize);
  const [fit, setFit] = useState(false);
  const [scene, setScene] = useState('');
  // Undefined and an empty set differ: undefined means nobody has touched a tick, so all of the
  // desk's own are ticked, while an empty set means that all were unticked.
  const [ticked, setTicked] = useState<ReadonlySet<string>>();
  const lead = leadOf(studio, isStale);

  useEffect(() => {
    scan();
  }, []);
  // Whoever walks through the steps by keyboard goes on undisturbed.
  useEffect(() => {
    const isWalking = document.activeElement?.matches('[role="tab"]:focus-visible');
    // The effect depends on whether there is a lead, not on which one. Focus moves when a lead
    // first appears, but not when it passes from one button to another.
    if (lead && !isWalking) document.getElementById(lead)?.focus();
  }, [lead !== undefined]);

  // A scene can be gone since it was chosen.
  const sceneId = studio?.scenes.some(({ Id }) => Id === scene) ? scene : '';
  // Uses the checked scene id, not the stored one: if the chosen scene has gone, the id is empty
  // and the sources of all scenes are shown.
  const choice = chooseSources(studio?.sources ?? [], sceneId, ticked);
  // The key on the add card is made of the prefilled name and link. When either changes, the card
  // is mounted anew and edits to the former draft are dropped; without the key they would cover
  // the new prefill.
  return (
    <div id="wsViewStudioSource" class={styles.room}>
      <div class={styles.panel}>
        <div class={styles.setup}>
          <SizeCard size={size} onSize={setSize} fit={fit} onFit={setFit} />
          <AddSourceCard
            key={`${prefillName} ${prefillUrl}`}
            lead={lead}
            size={size}
            fill={fit}
            {...{ prefillUrl, prefillName }}
          />
        </div>
        <section class={styles.studio}>
          <StudioHead lead={lead} />
          <SourceList
            choice={choice}
            size={size}
            sceneId={sceneId}
            onScene={setScene}
            onTick={setTicked}
            onBackToLayout={onBackToLayout}
          />
          <SourceActions lead={lead} choice={choice} size={size} fit={fit} sceneId={sceneId} />
        </section>
      </div>
    </div>
  );
}
