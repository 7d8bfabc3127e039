/*
 * Offers the controls for how the stage is displayed: preview mode, switches for single layers,
 * and the background. Each control reads its field from the stage slice and writes back just that
 * field, so buttons and canvas follow the same state and none of them keeps its own. ToolButton
 * draws them all, and the components here add the pressed state and the click.
 */
import { type Stage, stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import styles from './StageTools.module.css';
import { ToolButton } from './ToolButton.tsx';

/**
 * Names the stage fields that may be flipped with a plain negation; a field with more than two
 * values does not belong here.
 */
type Switch = 'realOverlayStage' | 'showSubItems' | 'showSafeZone' | 'showGrid' | 'showAll';

interface SwitchProps {
  readonly id: string;
  readonly of: Switch;
  readonly icon: string;
  readonly label: string;
  /**
   * When absent, ToolButton uses the label as the title.
   */
  readonly title?: string;
}

/**
 * The field name is taken out of the props, so that it is not passed down to the button as an
 * attribute.
 */
function ViewSwitch({ of, ...tool }: SwitchProps) {
  const isOn = useStore(() => stage.get()[of]);
  return (
    <ToolButton
      {...tool}
      aria-pressed={isOn}
      mark={isOn && <em aria-hidden="true">✓</em>}
      onClick={() => stage.set({ [of]: !isOn })}
    />
  );
}

interface ModeProps {
  readonly id: string;
  readonly mode: Stage['previewMode'];
  readonly icon: string;
  readonly label: string;
}

/**
 * ToolButton spreads its remaining props after its own class, so a class given here replaces that
 * one. That is why styles.tool is repeated below; without it the button would lose its basic
 * style.
 */
function ModeButton({ mode, ...tool }: ModeProps) {
  const isChosen = useStore(() => stage.get().previewMode === mode);
  return (
    <ToolButton
      {...tool}
      class={`${styles.tool} ${isChosen ? styles.chosen : ''}`}
      aria-pressed={isChosen}
      onClick={() => stage.set({ previewMode: mode })}
    />
  );
}

/**
 * Each background points to the one after it: from 'tiktok' to 'checker', then 'green', then
 * 'tiktok' again. A new background needs an entry of its own and a place in the ring, or the
 * button could not go on from it.
 */
const NEXT_BACKGROUND = { tiktok: 'checker', checker: 'green', green: 'tiktok' } as const;

const SUB_ITEMS = 'Bật/tắt kéo thả trực tiếp các icon bên trong Time Game và phụ kiện Hũ Quà';

/** How the stage is looked at. Nothing of it is saved. */
export function ViewTools() {
  // Takes the number of sub-items rather than the list, since the label shows nothing else of
  // them.
  const { count, bgMode } = useStore(() => {
    const { layout, bgMode } = stage.get();
    return { count: layout.subItems.length, bgMode };
  });
  return (
    <>
      <ModeButton id="btnPreviewAll" mode="all" icon="🌐" label="Toàn cảnh" />
      <ModeButton id="btnPreviewIsolate" mode="isolate" icon="🎯" label="Tách xem trước từng mục" />
      <hr />
      <ViewSwitch id="btnRealOverlayStage" of="realOverlayStage" icon="📺" label="Đồ họa thật" />
      <ViewSwitch
        id="toggleSubItemsBtn"
        of="showSubItems"
        icon="🧩"
        label={`Phần tử con (${count})`}
        title={SUB_ITEMS}
      />
      <ViewSwitch id="toggleSafeZoneBtn" of="showSafeZone" icon="🛡️" label="Vùng an toàn" />
      <ViewSwitch id="toggleGridBtn" of="showGrid" icon="📏" label="Lưới" />
      <ViewSwitch id="toggleShowAllBtn" of="showAll" icon="👁️" label="Hiện tất cả" />
      <ToolButton
        id="cycleBgBtn"
        icon="🎨"
        label="Đổi nền"
        mark={<i data-background={bgMode} />}
        onClick={() => stage.set({ bgMode: NEXT_BACKGROUND[bgMode] })}
      />
    </>
  );
}
