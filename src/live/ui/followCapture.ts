import { desk } from '../../interface/ui/desk.ts';
import { refreshAppState } from '../../interface/ui/refresh.ts';
import { localApi } from '../../interface/ui/request.ts';
import { forAccount } from '../../interface/ui/store.ts';
import { READ_CAPTURE } from '../calls.ts';
import { captureState } from '../captureState.ts';
import type { LiveConnectorSnapshot } from '../connector.ts';

const LOOK_MS = 1_000;

/** What the window tells of the capture, and of the channel with it. */
function phaseOf(capture: LiveConnectorSnapshot | null): string {
  return capture ? `${captureState(capture).phase} ${capture.error}` : '';
}

async function look(): Promise<void> {
  const known = desk.get().liveConnector;
  const asked = localApi(READ_CAPTURE);
  const reply = await forAccount(asked.catch(() => undefined));
  // Whatever has come meanwhile is newer.
  if (!reply || desk.get().liveConnector !== known) return;

  // The host refuses a window that shows another account than it has.
  if (!reply.success) return refreshAppState();
  desk.set({ liveConnector: reply.connector });
  if (phaseOf(reply.connector) !== phaseOf(known)) refreshAppState();
}

/** Shows events and trouble within a second while somebody watches. Asking this machine alone costs next to nothing. */
export function followCapture(): () => void {
  let looking = false;
  const timer = setInterval(async () => {
    if (looking || document.hidden) return;
    looking = true;
    await look();
    looking = false;
  }, LOOK_MS);
  return () => clearInterval(timer);
}
