/**
 * The stage editor: `EditorBar` above, `list/` at the left, `stage/` with `tools/` beside it, `inspector/` at the right.
 * Every edit goes through `edits.ts`; keys and buttons name their command in `stageCommands.ts`.
 */
import { useEffect } from 'preact/hooks';
import { useKeys } from '../../interface/ui/command.ts';
import { Workspace } from '../../interface/ui/kit/index.ts';
import { stage } from '../../interface/ui/stage.ts';
import { useStore } from '../../interface/ui/store.ts';
import { saveOnLeaving } from './autosave.ts';
import { EditorBar } from './EditorBar.tsx';
import { endStep } from './edits.ts';
import { Inspector } from './inspector/Inspector.tsx';
import styles from './LayoutEditor.module.css';
import { LayerList } from './list/LayerList.tsx';
import { Stage } from './stage/Stage.tsx';
import { stageCommands } from './stageCommands.ts';
import { StageTools } from './tools/StageTools.tsx';

const KEYS = Object.values(stageCommands);

export function LayoutEditor() {
  useKeys(KEYS);
  useEffect(saveOnLeaving, []);
  useEffect(() => {
    addEventListener('keyup', endStep);
    return () => removeEventListener('keyup', endStep);
  }, []);
  const { count, ratio } = useStore(() => {
    const { widgets, ratio } = stage.get().layout;
    return { count: widgets.length, ratio };
  });
  return (
    <Workspace
      id="wsViewStudio"
      bar={<EditorBar />}
      listName={`📚 Lớp Hiển Thị (${count})`}
      list={<LayerList />}
      inspector={<Inspector />}
      wide={ratio === '16:9'}
    >
      <div class={styles.stage}>
        <Stage />
        <StageTools />
      </div>
    </Workspace>
  );
}
