import { createPendingEdits } from '../../interface/ui/pendingEdits.ts';
import { localApi, type Reply } from '../../interface/ui/request.ts';
import { createSlice, forAccount } from '../../interface/ui/store.ts';
import type { StudioPresetLink } from '../../widgets/overlayLinks.ts';
import { READ_STUDIO, STUDIO } from '../calls.ts';
import type { StudioState } from '../state.ts';

interface Panel {
  /** LIVE Studio as it was last read; nothing before that. */
  readonly studio: StudioState | null;
  /** It may look different by now: the last reading failed. */
  readonly isStale: boolean;
  readonly presetLinks: readonly StudioPresetLink[];
  /** What the desk is doing there, as a sentence; empty at rest. */
  readonly doing: string;
  /** How things stand, what was done, or why it was not. */
  readonly message: string;
  readonly isRefusal: boolean;
}

export const panel = createSlice<Panel>({
  studio: null,
  isStale: false,
  presetLinks: [],
  doing: '',
  message: '',
  isRefusal: false,
});

/** One thing at a time: each further click would do it once more. */
export const whyWait = () => panel.get().doing;

/** Why nothing in LIVE Studio can be changed now. */
export function whyNoChange(): string {
  const { studio, isStale } = panel.get();
  if (whyWait()) return whyWait();
  return studio && !isStale ? '' : 'Chưa đọc được LIVE Studio: hãy quét lại nguồn';
}

const UNREAD = 'Không đọc được trạng thái TikTok LIVE Studio.';
const UNREACHED = 'Lỗi khi giao tiếp với bộ điều khiển LIVE Studio.';

/** Waits for an answer. One that never came is a refusal, too; none at all when the account has changed. */
function answerOf<T extends object>(asked: Promise<Reply<T>>, failure: string) {
  const lost = { success: false, error: failure } as const;
  return forAccount<Reply<T> | typeof lost>(asked.catch(() => lost));
}

/** Takes LIVE Studio as it stands. Answers what it says of itself, or why it can't be read. */
async function read(): Promise<Pick<Panel, 'message' | 'isRefusal'> | undefined> {
  const known = panel.get().studio;
  const reply = await answerOf(localApi(READ_STUDIO, { live: '1' }), UNREAD);
  // What a change has told meanwhile is newer.
  if (!reply || panel.get().studio !== known) return;
  if (!reply.success) {
    panel.set({ isStale: true });
    return { message: reply.error || UNREAD, isRefusal: true };
  }
  const { presetLinks, ...studio } = reply;
  panel.set((now) => ({
    studio,
    isStale: false,
    presetLinks: presetLinks.length > 0 ? presetLinks : now.presetLinks,
  }));
  return { message: studio.message, isRefusal: false };
}

/** Reads the scenes and sources anew. */
export async function scan(): Promise<void> {
  if (panel.get().doing) return;
  panel.set({ doing: 'Đang đọc các nguồn trong LIVE Studio…' });
  const told = await read();
  if (told) panel.set({ doing: '', ...told });
}

export type StudioChange = () => Promise<Reply<StudioState>>;

/** Has the host do something in LIVE Studio, one thing at a time. Answers how that is then, if it was done. */
async function act(doing: string, change: StudioChange): Promise<StudioState | undefined> {
  if (panel.get().doing) return;
  panel.set({ doing });
  const reply = await answerOf(change(), UNREACHED);
  if (!reply) return;
  if (reply.success) {
    panel.set({ doing: '', message: reply.message, isRefusal: false });
    return reply;
  }
  panel.set({ doing: '', message: reply.error || UNREACHED, isRefusal: true });
  // It may have been refused because LIVE Studio is no longer what it was.
  await read();
}

export async function changeStudio(doing: string, change: StudioChange): Promise<void> {
  const studio = await act(doing, change);
  if (studio) panel.set({ studio, isStale: false });
}

type Switches = Pick<StudioState, 'watch' | 'allowExternal'>;

const switches = createPendingEdits<Switches>(
  () => panel.get().studio ?? { watch: true, allowExternal: false },
  (now, patch) => ({ ...now, ...patch }),
);

/** As the user left them. */
export const shownSwitches = switches.shown;

/** Its answer tells of the scene file alone, also while LIVE Studio is connected: only the switch counts. */
export function setWatch(watch: boolean): Promise<void> {
  return switches.during({ watch }, async () => {
    const answer = await act('Đang lưu…', () => localApi(STUDIO, { action: 'set-watch', watch }));
    const { studio } = panel.get();
    if (answer && studio) panel.set({ studio: { ...studio, watch: answer.watch } });
  });
}

export function allowExternal(allowed: boolean): Promise<void> {
  const asked = { action: 'set-allow-external', allowExternal: allowed } as const;
  return switches.during({ allowExternal: allowed }, () =>
    changeStudio('Đang lưu…', () => localApi(STUDIO, asked)),
  );
}
