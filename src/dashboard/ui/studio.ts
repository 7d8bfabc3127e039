import { localApi } from '../../interface/ui/request.ts';
import { createSlice, forAccount } from '../../interface/ui/store.ts';
import { READ_STUDIO } from '../../live-studio/calls.ts';
import { type StudioSummary, summarizeSources } from '../studioSummary.ts';

interface StudioSeen extends StudioSummary {
  readonly running: boolean;
}

/** LIVE Studio as it was last read: not yet, in vain, or how its sources stand. */
export const studio = createSlice<{ readonly seen: 'never' | 'failed' | StudioSeen }>({
  seen: 'never',
});

/** Reads LIVE Studio's scene file. LIVE Studio itself is left alone. */
export async function readStudio(): Promise<void> {
  const asked = localApi(READ_STUDIO, { live: '0' });
  const reply = await forAccount(asked.catch(() => ({ success: false }) as const));
  if (!reply) return;
  const isRead = reply.success && reply.ok;
  studio.set({
    seen: isRead ? { running: reply.studioRunning, ...summarizeSources(reply.sources) } : 'failed',
  });
}
