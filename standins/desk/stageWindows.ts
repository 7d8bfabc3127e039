/** Two kinds of windows that edit the stage. Both lose nothing by themselves. */
import { vi } from 'vitest';
import type { SaveOptions } from '../../src/interface/ui/stageSync.ts';
import { applyEdit, createStudioLayout } from '../../src/layout/edit.ts';
import { readSaveRequest } from '../../src/layout/host/saveRequest.ts';
import type {
  RemoteSyncResult,
  StudioLayout,
  StudioLayoutReply,
  StudioLayoutSaveRequest,
} from '../../src/layout/layout.ts';
import { valueEqual } from '../../src/layout/merge.ts';
import { createQueue } from '../../src/lib/queue.ts';
import { fieldsOf } from '../../src/lib/read.ts';
import type { SampleField } from './stageFields.ts';
import type { StageWorld } from './stageWorld.ts';

/**
 * The tests drive both kinds through this alone. Poll comes first, then pull, and only then is
 * there a stage to edit.
 */
export interface StageWindow {
  /** What it shows, and what of that the host had last. */
  layout(): StudioLayout;
  saved(): StudioLayout;
  /** Gives whether there was something to edit. */
  edit(field: SampleField, value: unknown): boolean;
  isClean(): boolean;
  pull(): Promise<unknown>;
  save(options?: Pick<SaveOptions, 'ask'>): Promise<RemoteSyncResult | undefined>;
  /** Learns who is signed in. */
  poll(): Promise<unknown>;
  /** Whose stage it shows. */
  account(): string;
}

/**
 * The trip through JSON drops undefined keys, and the host's own reader follows, so a window
 * applies an edit in the form in which the host would get it.
 */
const asPosted = (request: StudioLayoutSaveRequest) =>
  readSaveRequest(JSON.parse(JSON.stringify(request)));

const ROUTE = '/local/studio-layout';

/** The interface itself, once for each window: it posts its edits alone, when it saves them. */
export async function loadInterface(): Promise<(world: StageWorld) => StageWindow> {
  // Makes the imports below load fresh modules with a state of their own. Two calls thus give two
  // independent windows; static imports would make them share one stage.
  vi.resetModules();
  const { desk } = await import('../../src/interface/ui/desk.ts');
  const { refreshAppState } = await import('../../src/interface/ui/refresh.ts');
  const { editLayout, stage, unsaved } = await import('../../src/interface/ui/stage.ts');
  const { pullRemoteLayout, saveLayout } = await import('../../src/interface/ui/stageSync.ts');
  const { changeAccount } = await import('../../src/interface/ui/store.ts');

  return ({ request }) => {
    // Fetch is global, so the latest opening decides which world the interfaces talk to. Windows
    // that are open together must belong to the same world.
    vi.stubGlobal('fetch', request);
    // The modules outlive a world, so each opening begins with a change of account.
    changeAccount();
    return {
      layout: () => stage.get().layout,
      saved: () => stage.get().saved,
      edit(field, value) {
        // Nothing on the stage stands for this field, so there is nothing to edit.
        if (field.onStage(stage.get().layout) === undefined) return false;
        return editLayout((layout) => {
          const { subItems = [], ...edit } = asPosted(field.edit(value, layout));
          const decor = subItems.filter(({ subType }) => subType === 'gj-decor');
          // Looked up by id below; an item without a match is copied unchanged.
          const icons = new Map(subItems.map((icon) => [icon.id, icon]));
          return {
            ...applyEdit(layout, { ...edit, subItems: decor }),
            // An icon that is dragged moves on the stage alone, not in the rule that it came from.
            subItems: layout.subItems.map((item) => ({ ...item, ...fieldsOf(icons.get(item.id)) })),
          };
        });
      },
      isClean: () => unsaved().ids.length === 0,
      pull: pullRemoteLayout,
      save: saveLayout,
      poll: refreshAppState,
      account: () => desk.get().tenantSlug,
    };
  };
}

/** A simple page: it posts its whole copy with every edit, one request at a time, and relies on the host to remember it. */
export function openPlainPage({ request, command, session }: StageWorld): StageWindow {
  let account = '';
  // This stage has no revision yet, and edit takes that as a sign that nothing has been loaded.
  let copy = createStudioLayout();
  let saved = copy;
  // One value for each field: a second edit of it replaces the first.
  let edits = new Map<SampleField, unknown>();
  let inTurn = createQueue();

  // Replays the edits one after another. Each request is built from the result of the one before,
  // because some edits, such as the heart, depend on the layers that are there.
  const withEdits = (layout: StudioLayout) =>
    [...edits].reduce(
      (edited, [field, value]) => applyEdit(edited, asPosted(field.edit(value, edited))),
      layout,
    );
  const post = (edit: StudioLayoutSaveRequest): Promise<Partial<StudioLayoutReply>> => {
    // Read when the request is made, not when it was queued, so a waiting request also carries
    // edits made in the meantime. What the caller passes overrides the copy.
    const { widgets, appConfigs, donateEffects, subItems, syncRevision: baseRevision = 0 } = copy;
    const whole = { widgets, appConfigs, donateEffects, subItems, subItemsHasGjDecor: true };
    return command(ROUTE, { ...whole, baseRevision, ...edit });
  };
  return {
    layout: () => copy,
    saved: () => saved,
    edit(field, value) {
      const before = field.onStage(copy);
      const isLoaded = copy.syncRevision !== undefined;
      if (!isLoaded || before === undefined || valueEqual(before, value)) return false;

      edits.set(field, value);
      copy = withEdits(copy);
      // Nobody waits for this post. It does not ask for a save and leaves the edit in edits until
      // save takes it.
      inTurn(() => post({}));
      return true;
    },
    isClean: () => edits.size === 0,
    async pull() {
      const answer = await request(`${ROUTE}?remote=1`);
      const { layout, remoteLoaded }: StudioLayoutReply = await answer.json();
      // Checked after the answer has come: an edit made while it was on its way keeps the copy
      // from being replaced.
      if (remoteLoaded && layout && edits.size === 0) copy = saved = layout;
    },
    save: ({ ask } = {}) =>
      inTurn(async () => {
        const sent = edits;
        const dirtyIds = [...sent.keys()].map(({ dirtyId }) => dirtyId);
        // Edits made during the save gather in a new map, apart from those that were sent. Until
        // the answer comes, isClean therefore looks only at the new ones.
        edits = new Map();
        const save = (answered: StudioLayoutSaveRequest) =>
          post({ ...answered, dirtyIds, syncMode: 'save' });
        let { layout, remoteSync } = await save(ask ? { conflictPolicy: 'ask' } : {});
        if (ask && remoteSync?.needsConfirm) {
          const { conflicts = [] } = remoteSync;
          // The answer 'web' gives up all the conflicts that were asked about; otherwise the
          // second save discards nothing.
          const discardKeys = (await ask(conflicts)) === 'web' ? conflicts : [];
          ({ layout, remoteSync } = await save({ discardKeys }));
        }
        // After a failure the sent edits come back, and newer ones win: x sent as 20 and since set
        // to 50 stays 50.
        if (!remoteSync?.success || !layout) edits = new Map([...sent, ...edits]);
        else {
          saved = layout;
          // Edits made during the save are put on top of the host's layout again.
          copy = withEdits(layout);
        }
        return remoteSync;
      }),
    async poll() {
      const slug = session()?.tenantSlug ?? '';
      // For the same account nothing happens, so polling often does not drop edits. Another one,
      // or signing out, drops the copy and the edits, and a new queue keeps its requests from
      // waiting for the old ones.
      if (slug === account) return;
      account = slug;
      copy = saved = createStudioLayout();
      edits = new Map();
      inTurn = createQueue();
    },
    account: () => account,
  };
}
