import { CHANGE_LAYOUT, type LayoutSaved, READ_LAYOUT } from '../../layout/calls.ts';
import type {
  RemoteSyncResult,
  StudioLayout,
  StudioLayoutSaveRequest,
  SyncConflict,
} from '../../layout/layout.ts';
import { valueEqual } from '../../layout/merge.ts';
import type { LayerSetting } from '../../layout/oneSetting.ts';
import { itemsNamed, takeAnswer, type UnsavedEdits } from '../../layout/workingCopy.ts';
import { createQueue } from '../../lib/queue.ts';
import { switchDonateEffect } from '../../widgets/donateSwitches.ts';
import { desk } from './desk.ts';
import { settle, showNotice } from './notices.ts';
import { localApi, type Reply, sendLast } from './request.ts';
import { editLayout, editSetting, forgetEdit, stage, unsaved } from './stage.ts';
import { accountSignal, createSlice, forAccount, whenSignedIn } from './store.ts';

const readLayout = () => forAccount(localApi(READ_LAYOUT, { remote: '1' }));

const isTouched = () => stage.get().saving || unsaved().ids.length > 0;
const isOlder = ({ syncRevision = 0 }: StudioLayout) =>
  syncRevision < (stage.get().saved.syncRevision ?? 0);

/** Saves and forced readings: none sees the stage while another is on its way. */
const oneAtATime = createQueue();

/**
 * Waits for its turn among the stage's saves. Whatever writes what they write too, such as the event rules, does all of
 * it in one turn, from reading to writing. Undefined when the account has changed.
 */
export function inTurn<T>(task: () => Promise<T>): Promise<T | undefined> {
  const account = accountSignal();
  return oneAtATime(async () => (account.aborted ? undefined : forAccount(task())));
}

interface Reading {
  readonly account: AbortSignal;
  readonly done: Promise<boolean>;
}

let reading: Reading | undefined;
let lastAskedAt = Number.NEGATIVE_INFINITY;

/** Lets the host read the service, and takes its answer when nothing was edited here. */
export async function takeIfUntouched(): Promise<boolean> {
  try {
    const reply = await readLayout();
    if (!reply) return false;
    const { layout, remoteLoaded } = reply;
    // With a revision the host has read the service before: its copy is the account's own.
    const isOwn = remoteLoaded || layout?.syncRevision;
    stage.set({ unreadable: !layout || !isOwn });
    if (!layout || !isOwn || isTouched() || isOlder(layout)) return false;
    stage.set({ layout, saved: layout, loaded: true });
    return true;
  } catch {
    // The watch tries again.
    stage.set({ unreadable: true });
    return false;
  } finally {
    lastAskedAt = performance.now();
  }
}

/** Reads the account's stage, and takes it when nothing was edited here. One reading at a time serves everyone. */
export async function pullRemoteLayout(): Promise<boolean> {
  const account = accountSignal();
  if (!desk.get().loggedIn || isTouched()) return false;
  if (reading?.account === account) return reading.done;

  const mine = { account, done: takeIfUntouched() };
  reading = mine;
  const taken = await mine.done;
  if (reading === mine) reading = undefined;
  return taken;
}

whenSignedIn(pullRemoteLayout);

/**
 * Takes the service's stage in place of what was edited here. Nothing is given up when it can't be read, nor what is
 * edited while one waits for it.
 */
export function loadRemoteLayout(): Promise<boolean> {
  const account = accountSignal();
  const { layout: givenUp } = stage.get();
  return oneAtATime(async () => {
    const reply = account.aborted ? undefined : await readLayout().catch(() => undefined);
    if (!reply?.layout || !reply.remoteLoaded) return false;

    const { layout } = reply;
    stage.set(({ layout: now }) => ({
      layout: takeAnswer(now, layout, givenUp),
      saved: layout,
      loaded: true,
      saveError: '',
      tried: [],
    }));
    settle('layout');
    return true;
  });
}

/** Whose values stay where the desk and the web have changed the same. */
export type Keeps = 'desk' | 'web';

export interface SaveOptions {
  /** Written again even when nothing about them was edited. */
  readonly ids?: readonly string[];
  /** Without it, the desk's values win. No other save runs until the answer; none means that nothing is saved. */
  ask?(conflicts: readonly SyncConflict[]): Promise<Keeps | undefined>;
  /**
   * An edit that acts as soon as the service has it, such as a restart. When the save fails it is given up, or it would
   * act with a later one.
   */
  readonly once?: LayerSetting;
}

type Answered = Pick<StudioLayoutSaveRequest, 'conflictPolicy' | 'discardKeys'>;

export type SaveResult = RemoteSyncResult & {
  /** How many items were written. */
  readonly count: number;
};

/** What the service may hold is among the last ones. */
const TRIES_KEPT = 5;

/** What is edited, and from where the edits began. */
function requestFor(dirtyIds: readonly string[]): StudioLayoutSaveRequest {
  const { saved, tried } = stage.get();
  return {
    ...unsaved().body,
    dirtyIds,
    syncMode: 'save',
    before: itemsNamed(dirtyIds, saved),
    tried: tried.map(({ body }) => body),
  };
}

/** What was sent and has no answer yet. */
const underWay = createSlice<{ readonly edits: readonly UnsavedEdits[] }>({ edits: [] });

/** What the user is being asked about. */
let disputed: readonly SyncConflict[] = [];

/**
 * The window closes: whatever is edited is saved now or lost, also what waits behind a slow save. Nobody hears the
 * answer. Where the user was still being asked, the web's values stay.
 */
export function saveWhileClosing(): void {
  // It may arrive although it was taken back since.
  stage.set(({ tried }) => ({ tried: [...tried, ...underWay.get().edits] }));
  const { ids } = unsaved();
  if (!stage.get().loaded || ids.length === 0) return;
  sendLast(CHANGE_LAYOUT, { ...requestFor(ids), discardKeys: disputed });
}

async function save(ids: readonly string[], answered: Answered): Promise<SaveResult | undefined> {
  const sent = stage.get();
  const edits = unsaved();
  const dirtyIds = [...new Set([...edits.ids, ...ids])];
  const count = dirtyIds.length;
  if (!sent.loaded) return { success: false, count, error: 'Chưa tải được bố cục của tài khoản.' };
  if (Object.keys(edits.body).length === 0 && count === 0) {
    stage.set({ saveError: '' });
    return { success: true, count };
  }

  const request = { ...requestFor(dirtyIds), ...answered };
  stage.set({ saving: true, saveError: '' });
  underWay.set({ edits: [{ ids: dirtyIds, body: edits.body }] });
  const reply = await forAccount(
    localApi(CHANGE_LAYOUT, request).catch(
      (): Reply<LayoutSaved> => ({ success: false, error: '' }),
    ),
  );
  if (!reply) return undefined;

  underWay.set({ edits: [] });
  lastAskedAt = performance.now();
  const { remoteSync, layout, error: refusal } = { error: '', ...reply };
  if (remoteSync?.success && layout) {
    stage.set(({ layout: now }) => ({
      layout: takeAnswer(now, layout, sent.layout),
      saved: layout,
      saving: false,
      tried: [],
    }));
    settle('layout');
    return { ...remoteSync, count };
  }
  const error = remoteSync?.error || refusal || 'Không lưu được bố cục';
  const isUnsure = !remoteSync || remoteSync.unsure;
  const isRepeated = valueEqual(sent.tried.at(-1)?.body, edits.body);
  const tried = [...sent.tried, { ids: dirtyIds, body: edits.body }].slice(-TRIES_KEPT);
  stage.set({
    saving: false,
    ...(!remoteSync?.needsConfirm && { saveError: error }),
    ...(isUnsure && !isRepeated && { tried }),
  });
  return { ...remoteSync, success: false, error, count };
}

/** Asks again when the web changes more while the user decides. */
async function saveAsking({ ids = [], ask }: SaveOptions): Promise<SaveResult | undefined> {
  if (!ask) return save(ids, {});

  let discardKeys: readonly SyncConflict[] = [];
  for (;;) {
    const result = await save(ids, { conflictPolicy: 'ask', discardKeys });
    const { needsConfirm, conflicts = [] } = result ?? {};
    if (!needsConfirm || conflicts.length === 0) return result;

    disputed = [...discardKeys, ...conflicts];
    const kept = await forAccount(ask(conflicts));
    disputed = [];
    if (!kept) return result;
    if (kept === 'desk') return save(ids, { conflictPolicy: 'app', discardKeys });
    discardKeys = [...discardKeys, ...conflicts];
  }
}

/**
 * Saves what is dirty, and only that. Saves run one after the other; what was edited meanwhile is the next one's.
 * Undefined when the account has changed.
 */
export function saveLayout(options: SaveOptions = {}): Promise<SaveResult | undefined> {
  const { once } = options;
  return inTurn(async () => {
    if (once) editSetting(once);
    const result = await saveAsking(options);
    if (once && result && !result.success) forgetEdit(once);
    return result;
  });
}

/** Switches a layer on or off, for good, and tells how that ended. Answers whether it is saved. */
export async function setWidgetEnabled(
  layerId: string,
  enabled: boolean,
  success = '',
): Promise<boolean> {
  editLayout((layout) => switchDonateEffect({ layerId }, enabled, layout));
  const result = await saveLayout();
  if (result?.success) showNotice(success, 'success');
  else if (result) showNotice(result.error ?? '', 'error', 'layout');
  return result?.success ?? false;
}

/** What an admin page has saved reaches the stage, and what was edited here reaches the service first. */
export async function syncWithAdminPage(): Promise<void> {
  await saveLayout();
  await pullRemoteLayout();
}

const TICK_MS = 5_000;
const PULL_MS = 30_000;
const SAVE_AGAIN_MS = 10_000;
const FOCUS_MS = 4_000;

/**
 * Keeps the stage up to date: every half minute, and when the window is looked at again. What has failed is tried again
 * every few seconds, and what isn't saved yet is when the window closes.
 */
export function watchRemoteLayout(): () => void {
  const isDue = (ms: number) => performance.now() - lastAskedAt >= ms;
  const tick = () => {
    const { loaded, saveError } = stage.get();
    if (!loaded) pullRemoteLayout();
    else if (saveError) isDue(SAVE_AGAIN_MS) && saveLayout();
    else if (isDue(PULL_MS)) pullRemoteLayout();
  };
  const look = () => {
    if (document.visibilityState === 'visible' && isDue(FOCUS_MS)) pullRemoteLayout();
  };
  const timer = setInterval(tick, TICK_MS);
  window.addEventListener('focus', look);
  window.addEventListener('pagehide', saveWhileClosing);
  document.addEventListener('visibilitychange', look);
  return () => {
    clearInterval(timer);
    window.removeEventListener('focus', look);
    window.removeEventListener('pagehide', saveWhileClosing);
    document.removeEventListener('visibilitychange', look);
  };
}
