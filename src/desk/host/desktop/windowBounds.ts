/*
 * Keeps the main window's place in a JSON file from one run to the next. What is read goes through
 * the clamping, which fills in missing or broken fields.
 */
import { writeFileAtomicSync } from '../../../lib/host/atomicFile.ts';
import { readJsonFile } from '../../../lib/host/jsonFile.ts';
import type { ShellWindow, WorkAreas } from '../../../shell/shell.ts';
import { clampWindowBoundsToDisplays, OFF_SCREEN, type Placement } from './windowPlacement.ts';

/** Where the main window was, fitted to the displays of today. */
export function readSavedWindowBounds(file: string, workAreas: WorkAreas): Placement {
  return clampWindowBoundsToDisplays(readJsonFile(file), workAreas);
}

export function saveWindowBounds(file: string, window: ShellWindow): void {
  if (!window.isAlive()) return;
  const { bounds, state } = window.placement();
  // The earlier file stays: storing −32000 would cost the last good position.
  if (state === 'minimized' || bounds.x <= OFF_SCREEN || bounds.y <= OFF_SCREEN) return;

  // A window of 500 × 900 is saved as 640 × 900.
  const saved = {
    width: Math.max(640, bounds.width),
    height: Math.max(480, bounds.height),
    x: bounds.x,
    y: bounds.y,
    isMaximized: state === 'maximized',
  };
  try {
    writeFileAtomicSync(file, JSON.stringify(saved, null, 2));
  } catch {
    // The window then opens where it was before.
  }
}
