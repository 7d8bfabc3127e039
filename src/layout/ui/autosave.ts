/** Saves the stage by itself, a moment after the last edit made on it. */
import { saveLayout } from '../../interface/ui/stageSync.ts';
import { accountSignal } from '../../interface/ui/store.ts';

const QUIET_MS = 650;

let waiting:
  | { readonly timer: ReturnType<typeof setTimeout>; readonly account: AbortSignal }
  | undefined;

/** Only what is edited on the stage starts it: what is set in a form is saved there, or comes along. */
export function scheduleLayoutSave(): void {
  clearTimeout(waiting?.timer);
  waiting = { timer: setTimeout(saveScheduled, QUIET_MS), account: accountSignal() };
}

/** Whoever leaves the stage waits no longer. */
function saveScheduled(): void {
  if (!waiting) return;
  const { timer, account } = waiting;
  clearTimeout(timer);
  waiting = undefined;
  if (!account.aborted) saveLayout();
}

/** For as long as the stage shows. A window that loses the focus may be gone before the next moment. */
export function saveOnLeaving(): () => void {
  addEventListener('blur', saveScheduled);
  return () => {
    removeEventListener('blur', saveScheduled);
    saveScheduled();
  };
}
