/** A window of the desk, for the random test of the sync. */
import { expect } from 'vitest';
import { sampleSession } from '../../account/sampleSession.ts';
import type { SessionRecord } from '../../account/session.ts';
import { createQueue } from '../../lib/queue.ts';
import { fieldsOf } from '../../lib/read.ts';
import { applyEdit, createStudioLayout } from '../edit.ts';
import type { RemoteSyncResult, StudioLayout, StudioLayoutSaveRequest } from '../layout.ts';
import { valueEqual } from '../merge.ts';
import { takeAnswer, unsavedEdits } from '../workingCopy.ts';
import type { SampleField } from './sampleFields.ts';
import {
  newOperation,
  type Operation,
  type ReadTimes,
  type Values,
  type Web,
} from './sampleWeb.ts';
import { readSaveRequest } from './saveRequest.ts';
import { createStudio } from './studio.ts';

/** Everything in the window that belongs to one sign-in. */
function openDesk(web: Web, index: number, readSession: () => SessionRecord | null) {
  // Sign-ins take the accounts in turn: 0 is the first account, 1 the second, 2 the first again.
  const account = web.accounts[index % web.accounts.length];
  if (!account) throw new Error('No account');
  const session = sampleSession({ tenantSlug: account.slug, token: `qvd_${index}` });
  return {
    account,
    session,
    studio: createStudio({ service: web.service, readSession }, session),
    view: createStudioLayout(),
    /** The view as the host had it last. */
    saved: createStudioLayout(),
    /** What the window has not saved yet, and what the host knows of that. */
    dirty: new Map<SampleField, unknown>(),
    /** Since the save that is under way has begun. */
    editedMeanwhile: new Set<SampleField>(),
    posted: new Map<SampleField, unknown>(),
    /** By revision. */
    readTimes: new Map<number | undefined, ReadTimes>(),
    isSaving: false,
    /**
     * Two kinds of windows: one posts its edits alone, and only to save them; the other posts its whole copy at once,
     * and relies on the host to remember it.
     */
    keepsEdits: index % 2 === 0,
  };
}

/**
 * Nothing in a whole copy says which item was edited. The host can tell only by comparing it with
 * the base revision that `postCopy` adds.
 */
function wholeCopy(view: StudioLayout): StudioLayoutSaveRequest {
  const { widgets, appConfigs, donateEffects, subItems } = view;
  return { widgets, appConfigs, donateEffects, subItems, subItemsHasGjDecor: true };
}

/**
 * Sends the request through JSON and the host's own reader, so the window works with just what the
 * host would see.
 */
const asPosted = (request: StudioLayoutSaveRequest) =>
  readSaveRequest(JSON.parse(JSON.stringify(request)));

/** An icon that is dragged changes on the stage alone, not in the rules that it came from. */
function editedView(view: StudioLayout, request: StudioLayoutSaveRequest): StudioLayout {
  // The icons are kept from `applyEdit` and patched by id afterwards. `_keepRel` is an instruction
  // to the host, so it must not end up in the view.
  const { subItems = [], ...rest } = request;
  const patches = new Map(subItems.map(({ _keepRel, ...patch }) => [patch.id, patch]));
  return {
    ...applyEdit(view, asPosted(rest)),
    subItems: view.subItems.map((item) => ({ ...item, ...fieldsOf(patches.get(item.id)) })),
  };
}

type Desk = ReturnType<typeof openDesk>;

/** A window that loses nothing itself: it posts what it changed, and saves one at a time. */
export function createWindow(web: Web) {
  const inTurn = createQueue();
  // Looks up `desk` at each call, so a studio from an earlier sign-in sees the new session. It
  // must not be called while the first desk is being opened, since `desk` has no value yet.
  const readSession = (): SessionRecord | null => desk.session;
  let signIns = 0;
  let desk = openDesk(web, signIns, readSession);

  function remember({ studio, readTimes }: Desk, { read }: Operation): void {
    const { syncRevision } = studio.layout();
    // The first times noted for a revision stand; a later operation that finds the same revision
    // must not move them.
    if (syncRevision === undefined || readTimes.has(syncRevision)) return;
    const before = readTimes.get(syncRevision - 1);
    // A part that was not read keeps the time of the revision before. If revision 7 has settings
    // 12 and rules 9, and a save reads only the settings at 15, revision 8 gets 15 and 9.
    const { settings = before?.settings ?? 0, rules = before?.rules ?? 0 } = read;
    readTimes.set(syncRevision, { settings, rules });
  }

  /** Gives whether it counted. */
  function edit(field: SampleField, value: unknown): boolean {
    // Held on to, because the desk may have been replaced by the time the queued copy is posted.
    const mine = desk;
    const { view, keepsEdits } = mine;
    // Defaults are nobody's settings: nothing is edited on them.
    const isLoaded = !keepsEdits || view.syncRevision !== undefined;
    // A field that isn't on the stage can't be edited, and setting the value it has already is no
    // edit.
    const before = field.onStage(view);
    if (!isLoaded || before === undefined || valueEqual(before, value)) return false;

    const request = field.edit(value, view);
    mine.view = keepsEdits ? editedView(view, request) : applyEdit(view, asPosted(request));
    mine.dirty.set(field, value);
    mine.editedMeanwhile.add(field);
    // The copy is built from the view before this edit, and its turn in the queue keeps it in
    // order with the saves.
    if (!keepsEdits) inTurn(async () => postCopy(mine, view, field, value));
    return true;
  }

  function postCopy(mine: Desk, view: StudioLayout, field: SampleField, value: unknown): void {
    // A view that was never loaded posts base 0, under which the stage keeps its unread start.
    const { syncRevision: baseRevision = 0 } = view;
    const copy = wholeCopy(applyEdit(view, asPosted(field.edit(value, view))));
    mine.studio.edit(asPosted({ ...copy, baseRevision }));
    notePosted(mine, baseRevision, field, value);
  }

  function notePosted(
    { account, posted, readTimes }: Desk,
    baseRevision: number | undefined,
    field: SampleField,
    value: unknown,
  ): void {
    // A value equal to the one the base had may be no edit at all; then the host has nothing to
    // save for it, and an older posted value is dropped too.
    const { isEdit } = web.judge(account, field, value, readTimes.get(baseRevision));
    if (isEdit) posted.set(field, value);
    else posted.delete(field);
  }

  async function pull(): Promise<void> {
    const mine = desk;
    const operation = newOperation();
    const isLoaded = await web.run(operation, mine.studio.pull);
    // The account was switched during the read, so the result belongs to a desk that is gone.
    if (mine !== desk) return;
    // The first read takes the account's stage as it is; the window still has its edits.
    if (isLoaded && mine.readTimes.size === 0) mine.posted.clear();
    remember(mine, operation);
    const { syncRevision = 0 } = mine.studio.layout();
    const isNewer = syncRevision >= (mine.view.syncRevision ?? 0);
    // The view is replaced only when that loses nothing: no unsaved edits, no save under way, and
    // no older revision than the one shown.
    if (isLoaded && isNewer && mine.dirty.size === 0 && !mine.isSaving) {
      mine.view = mine.saved = mine.studio.layout();
    }
  }

  /** What the host makes of one request, held against what it should. */
  async function post(
    mine: Desk,
    view: StudioLayout,
    request: StudioLayoutSaveRequest,
    items: ReadonlySet<string>,
    edits: Values,
  ): Promise<RemoteSyncResult> {
    const { studio, posted, readTimes } = mine;
    // A failed save has to put this back, since the steps below add to `posted` and remove from
    // it.
    const postedBefore = new Map(posted);
    const { keepsEdits, baseRevision } = request;
    for (const [field, value] of edits) {
      if (keepsEdits) notePosted(mine, baseRevision, field, value);
      else postCopy(mine, view, field, value);
    }
    // `request` comes last, so its own fields win. A window of the other kind adds no items here,
    // because its copies were posted already.
    const body = asPosted({ ...(keepsEdits && unsavedEdits(view, mine.saved).body), ...request });
    const takeBack = studio.edit(body);
    // For a conflict that the user gave up, the web's value has to stay, so the field no longer
    // counts as an edit.
    for (const field of posted.keys()) {
      if (request.discardKeys?.some((key) => valueEqual(key, field.conflict))) posted.delete(field);
    }

    // Takes every posted field of the saved items, also those posted by earlier calls, because the
    // host saves by item.
    const saved = [...posted].filter(([{ item }]) => items.has(item));
    const base = readTimes.get(baseRevision);
    const operation = newOperation({ edits: new Map(saved), base });
    const result = await web.run(operation, () => studio.save(body));
    if (mine !== desk) return result;

    if (result.success || result.needsConfirm) {
      // Each certain conflict has to be among those told, and nothing may be told that is neither
      // certain nor possible.
      const told = new Set((result.conflicts ?? []).map((conflict) => JSON.stringify(conflict)));
      const { yes, perhaps } = operation.conflicts;
      expect([...yes].filter((conflict) => !told.has(conflict))).toEqual([]);
      expect([...told].filter((one) => !yes.has(one) && !perhaps.has(one))).toEqual([]);
    }
    if (result.success) {
      // Only fields that were read but not written are left here. Leaving them alone was right
      // only if the value found was allowed already.
      for (const [{ name }, { found, allowed }] of operation.judged) {
        expect(allowed, name).toContainEqual(found);
      }
      for (const [field] of saved) posted.delete(field);
    }
    // The window still holds these edits and will post them again, so the host must not keep them.
    // Whole copies stay there, as that kind of window relies on it.
    if (!result.success && keepsEdits) {
      takeBack();
      mine.posted = postedBefore;
    }
    // Also after a failure, since the save may have read the service and brought a new revision.
    remember(mine, operation);
    return result;
  }

  async function save(ask: boolean, keepWeb: boolean): Promise<void> {
    const mine = desk;
    if (mine.isSaving || mine.dirty.size === 0) return;

    mine.isSaving = true;
    // From here on it gathers only the edits that this save doesn't carry.
    mine.editedMeanwhile.clear();
    const edits = new Map(mine.dirty);
    const fields = [...edits.keys()];
    const items = new Set(fields.map(({ item }) => item));
    const { view, keepsEdits } = mine;
    const request: StudioLayoutSaveRequest = {
      dirtyIds: [...new Set(fields.map(({ dirtyId }) => dirtyId))],
      syncMode: 'save',
      baseRevision: view.syncRevision ?? 0,
      keepsEdits,
    };
    const first = { ...request, conflictPolicy: ask ? ('ask' as const) : ('app' as const) };
    let result = await inTurn(() => post(mine, view, first, items, edits));
    // The second request names no policy, which is read as 'app', so it doesn't ask again. Keeping
    // the web's values means discarding each conflict that was told; otherwise the desk's values
    // win.
    if (result.needsConfirm) {
      const discardKeys = keepWeb ? (result.conflicts ?? []) : [];
      // A whole-copy window has its edits at the host already, so it posts none again.
      const again = keepsEdits ? edits : new Map<SampleField, unknown>();
      result = await inTurn(() => post(mine, view, { ...request, discardKeys }, items, again));
    }
    mine.isSaving = false;
    if (mine !== desk || !result.success) return;

    // A field edited during the save stays dirty, because its newer value was not sent.
    for (const field of fields) if (!mine.editedMeanwhile.has(field)) mine.dirty.delete(field);
    mine.saved = mine.studio.layout();
    if (!keepsEdits) {
      // Puts the edits that are still unsaved back on the host's layout, one after the other.
      mine.view = [...mine.dirty].reduce(
        (view, [field, value]) => applyEdit(view, asPosted(field.edit(value, view))),
        mine.saved,
      );
      return;
    }
    mine.view = takeAnswer(mine.view, mine.saved, view);
    // Where the view and the host agree after the merge, nothing is left to save.
    for (const field of mine.dirty.keys()) {
      if (valueEqual(field.onStage(mine.view), field.onStage(mine.saved))) mine.dirty.delete(field);
    }
  }

  return {
    edit,
    pull,
    save,
    isClean: () => desk.dirty.size === 0,
    account: () => desk.account,
    view: () => desk.view,
    switchAccount() {
      // The old studio is closed before the new desk takes its place. Operations still waiting
      // notice the change by comparing their own desk with `desk`.
      desk.studio.close();
      signIns += 1;
      desk = openDesk(web, signIns, readSession);
    },
  };
}
