/*
 * Draws the bar above the stage from the shared stage store and writes the user's choices back to
 * it. The shape goes through `editLayout` and the delayed save, while the zoom is set on the store
 * directly and schedules no save. Undo, redo, pull and save are commands from `stageCommands`,
 * whose props are spread onto the buttons. The bar also measures its own width, to shorten the
 * zoom label when space is tight.
 */
import type { RefObject } from 'preact';
import { useEffect, useRef, useState } from 'preact/hooks';
import { useCommand } from '../../interface/ui/command.ts';
import { Button, Choices, IconButton, SaveLine, Select } from '../../interface/ui/kit/index.ts';
import { editLayout, saveState, stage, unsaved } from '../../interface/ui/stage.ts';
import { useStore } from '../../interface/ui/store.ts';
import type { CanvasRatio } from '../../widgets/widget.ts';
import { scheduleLayoutSave } from './autosave.ts';
import styles from './EditorBar.module.css';
import { stageScale } from './stage/Stage.tsx';
import { stageCommands } from './stageCommands.ts';

/**
 * From the store's names for the save state to those that `SaveLine` takes. A state added to the
 * store needs an entry here.
 */
const STATES = { saved: 'saved', dirty: 'unsaved', saving: 'saving', error: 'failed' } as const;

/** Whether everything is on the service, and why not. */
function SaveBadge() {
  const { state, count, reason } = useStore(() => ({
    state: saveState(),
    count: unsaved().ids.length,
    reason: stage.get().saveError,
  }));
  // The reason for a failure shows only as a tooltip, and only in the error state. In the other
  // states the child is undefined, so the text is left to `SaveLine`.
  return (
    <span class={styles.saved} title={state === 'error' ? reason : undefined}>
      <SaveLine id="saveStatusBadge" state={STATES[state]} count={count}>
        {state === 'error' ? `Chưa lưu (${count})` : undefined}
      </SaveLine>
    </span>
  );
}

/**
 * In CSS pixels of the bar's content box, not of the window. Exactly 960 still counts as wide.
 */
const NARROW = 960;

/** Whether the bar has no room for whole words. */
function useIsNarrow(bar: RefObject<HTMLElement | null>): boolean {
  const [isNarrow, setIsNarrow] = useState(false);
  useEffect(() => {
    const measure = new ResizeObserver(([entry]) => {
      // Without an entry the width falls back to the limit itself, which is not below it, so the
      // bar counts as wide.
      setIsNarrow((entry?.contentRect.width ?? NARROW) < NARROW);
    });
    if (bar.current) measure.observe(bar.current);
    // Without this the observer would go on setting state after the bar is gone.
    return () => measure.disconnect();
  }, [bar]);
  return isNarrow;
}

/**
 * Each call restarts the wait of the delayed save, so turning back and forth quickly ends in one
 * save with the last shape.
 */
function turn(ratio: CanvasRatio): void {
  editLayout(() => ({ ratio }));
  scheduleLayoutSave();
}

const shape = (icon: string, ratio: CanvasRatio, size: string) => (
  <>
    {icon} {ratio} <small>({size})</small>
  </>
);

/** What concerns the whole stage: its shape and size, and whether it is saved. */
export function EditorBar() {
  const { ratio, zoomMode, scale, isDirty } = useStore(() => {
    const { layout, zoomMode } = stage.get();
    const isDirty = unsaved().ids.length > 0;
    return { ratio: layout.ratio, zoomMode, scale: stageScale(), isDirty };
  });
  const count = useStore(() => unsaved().ids.length);
  const bar = useRef<HTMLDivElement>(null);
  const isNarrow = useIsNarrow(bar);
  // The scale is a fraction: 0.427 shows as 43%. It is the stage's current scale, so with a fixed
  // zoom the automatic entry shows that one too.
  const fit = `${Math.round(scale * 100)}%`;
  return (
    <div ref={bar} class={styles.bar}>
      <h1>Bố cục màn hình</h1>
      <Choices
        label="Tỷ lệ khung hình"
        choices={[
          { id: '9:16', label: shape('📱', '9:16', '1080×1920'), button: { id: 'ratio916Btn' } },
          { id: '16:9', label: shape('🖥️', '16:9', '1920×1080'), button: { id: 'ratio169Btn' } },
        ]}
        selected={ratio}
        onSelect={turn}
      />
      <div class={styles.zoom}>
        <Select
          id="stageZoomSelect"
          title="Mức thu phóng sân khấu (25% – 100%)"
          options={[
            ['auto', `🔍 Tự vừa khung (${fit})`, `🔍 ${isNarrow ? fit : `Tự vừa khung (${fit})`}`],
            ['0.25', '25%'],
            ['0.35', '35%'],
            ['0.5', '50%'],
            ['0.75', '75%'],
            ['1', '100%'],
          ]}
          value={zoomMode}
          onChange={(mode) => stage.set({ zoomMode: mode })}
        />
      </div>
      <SaveBadge />
      <div class={styles.history}>
        <IconButton
          id="btnUndoLayout"
          label="Hoàn tác"
          {...useCommand(stageCommands.undo, 'Hoàn tác (Ctrl+Z)')}
        >
          ↶
        </IconButton>
        <IconButton
          id="btnRedoLayout"
          label="Làm lại"
          {...useCommand(stageCommands.redo, 'Làm lại (Ctrl+Y)')}
        >
          ↷
        </IconButton>
      </div>
      <Button id="btnPullRemote" look="quiet" {...useCommand(stageCommands.pullRemote)}>
        ☁️ <span>Tải về</span>
      </Button>
      <Button
        id="btnSaveRemote"
        look={isDirty ? 'primary' : 'plain'}
        {...useCommand(stageCommands.save)}
      >
        💾 Lưu bố cục{count > 0 && ` (${count})`}
      </Button>
    </div>
  );
}
