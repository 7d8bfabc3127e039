/** Two kinds of windows that edit the stage. Both lose nothing by themselves. */
import { vi } from 'vitest';
import { desk } from '../../src/interface/ui/desk.ts';
import { editLayout, stage, unsaved } from '../../src/interface/ui/stage.ts';
import {
  pullRemoteLayout,
  type SaveOptions,
  saveLayout,
} from '../../src/interface/ui/stageSync.ts';
import { changeAccount } from '../../src/interface/ui/store.ts';
import { applyEdit, createStudioLayout } from '../../src/layout/edit.ts';
import { readSaveRequest } from '../../src/layout/host/saveRequest.ts';
import type {
  RemoteSyncResult,
  StudioLayout,
  StudioLayoutSaveRequest,
} from '../../src/layout/layout.ts';
import { valueEqual } from '../../src/layout/merge.ts';
import { createQueue } from '../../src/lib/queue.ts';
import { fieldsOf } from '../../src/lib/read.ts';
import type { SampleField } from './stageFields.ts';
import type { StageWorld } from './stageWorld.ts';

export interface StageWindow {
  /** What it shows, and what of that the host had last. */
  layout(): StudioLayout;
  saved(): StudioLayout;
  /** Gives whether there was something to edit. */
  edit(field: SampleField, value: unknown): boolean;
  isClean(): boolean;
  pull(): Promise<unknown>;
  save(options?: SaveOptions): Promise<RemoteSyncResult | undefined>;
}

const asPosted = (request: StudioLayoutSaveRequest) =>
  readSaveRequest(JSON.parse(JSON.stringify(request)));

/** The interface itself: it posts its edits alone, when it saves them. */
function openInterface({ account, ask }: StageWorld): StageWindow {
  vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) =>
    Response.json(await ask(body && JSON.parse(String(body)))),
  );
  changeAccount();
  const { slug } = account();
  desk.set({ loggedIn: true, tenantSlug: slug, tenantScope: `https://service/${slug}` });
  return {
    layout: () => stage.get().layout,
    saved: () => stage.get().saved,
    edit(field, value) {
      if (field.onStage(stage.get().layout) === undefined) return false;
      return editLayout((layout) => {
        const { subItems = [], ...rest } = field.edit(value, layout);
        const patches = new Map(subItems.map(({ _keepRel, ...patch }) => [patch.id, patch]));
        return {
          ...applyEdit(layout, asPosted(rest)),
          // An icon that is dragged moves on the stage alone, not in the rule that it came from.
          subItems: layout.subItems.map((item) => ({ ...item, ...fieldsOf(patches.get(item.id)) })),
        };
      });
    },
    isClean: () => unsaved().ids.length === 0,
    pull: pullRemoteLayout,
    save: saveLayout,
  };
}

/** A simple page: it posts its whole copy with every edit, one request at a time, and relies on the host to remember it. */
function openPlainPage({ ask }: StageWorld): StageWindow {
  let copy = createStudioLayout();
  let saved = copy;
  let edits = new Map<SampleField, unknown>();
  const inTurn = createQueue();

  const withEdits = (layout: StudioLayout) =>
    [...edits].reduce(
      (edited, [field, value]) => applyEdit(edited, asPosted(field.edit(value, edited))),
      layout,
    );
  const post = (request: StudioLayoutSaveRequest) => {
    const { widgets, appConfigs, donateEffects, subItems, syncRevision: baseRevision = 0 } = copy;
    const whole = { widgets, appConfigs, donateEffects, subItems, subItemsHasGjDecor: true };
    return ask({ ...whole, baseRevision, ...request });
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
      inTurn(() => post({}));
      return true;
    },
    isClean: () => edits.size === 0,
    async pull() {
      const { layout, remoteLoaded } = await ask(undefined);
      if (remoteLoaded && layout && edits.size === 0) copy = saved = layout;
    },
    save: (options) =>
      inTurn(async () => {
        const sent = edits;
        const dirtyIds = [...sent.keys()].map(({ dirtyId }) => dirtyId);
        edits = new Map();
        const { layout, remoteSync } = await post({ ...options, dirtyIds, syncMode: 'save' });
        if (!remoteSync?.success || !layout) edits = new Map([...sent, ...edits]);
        else {
          saved = layout;
          copy = withEdits(layout);
        }
        return remoteSync;
      }),
  };
}

export const WINDOWS = { interface: openInterface, 'plain page': openPlainPage };

export type WindowKind = keyof typeof WINDOWS;
