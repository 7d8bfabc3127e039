/**
 * The stage editor: `EditorBar` above, `list/` at the left, `stage/` with `tools/` beside it, `inspector/` at the right.
 * Every edit goes through `edits.ts`; keys and buttons name their command in `stageCommands.ts`.
 */
import { useEffect } from 'preact/hooks';
import { useKeys } from '../../interface/ui/command.ts';
import { Workspace } from '../../interface/ui/kit/index.ts';
import { stage } from '../../interface/ui/stage.ts';
import { useStore } from '../../interface/ui/store.ts';
import { StudioSourcePanel } from '../../live-studio/ui/StudioSourcePanel.tsx';
import { saveOnLeaving } from './autosave.ts';
import { EditorBar } from './EditorBar.tsx';
import { endStep } from './edits.ts';
import { Inspector } from './inspector/Inspector.tsx';
import styles from './LayoutEditor.module.css';
import { LayerList } from './list/LayerList.tsx';
import { Stage } from './stage/Stage.tsx';
import { stageCommands } from './stageCommands.ts';
import { studioPanel } from './studioPanel.ts';
import { LayerPills } from './tools/LayerPills.tsx';
import { StageTools } from './tools/StageTools.tsx';

const KEYS = Object.values(stageCommands);

/** Whoever writes or turns something ends that by leaving it; a key ends when it is let go. */
const ENDS = ['keyup', 'change', 'focusout'] as const;

function endOnRelease(event: Event): void {
  const isWritten = event.target instanceof HTMLElement && event.target.matches('input');
  if (event.type !== 'keyup' || !isWritten) endStep();
}

function StageEditor() {
  useKeys(KEYS);
  useEffect(saveOnLeaving, []);
  useEffect(() => {
    for (const end of ENDS) addEventListener(end, endOnRelease);
    return () => {
      for (const end of ENDS) removeEventListener(end, endOnRelease);
    };
  }, []);
  const { count, isWide, isIsolated } = useStore(() => {
    const { layout, previewMode } = stage.get();
    return {
      count: layout.widgets.length,
      isWide: layout.ratio === '16:9',
      isIsolated: previewMode === 'isolate',
    };
  });
  return (
    <Workspace
      id="wsViewStudio"
      bar={<EditorBar />}
      listName={`📚 Lớp Hiển Thị (${count})`}
      list={<LayerList />}
      inspector={<Inspector />}
      shortcuts={<LayerPills />}
      showsShortcuts={isIsolated}
      wide={isWide}
    >
      <div class={styles.stage}>
        <Stage />
        <StageTools />
      </div>
    </Workspace>
  );
}

/** The stage, or what leads from it into TikTok LIVE Studio. */
export function LayoutEditor() {
  const { isOpen, url, name } = useStore(studioPanel.get);
  if (!isOpen) return <StageEditor />;
  return (
    <StudioSourcePanel
      prefillUrl={url}
      prefillName={name}
      onBackToLayout={() => studioPanel.set({ isOpen: false })}
    />
  );
}
