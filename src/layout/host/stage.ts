import { applyEdit, createStudioLayout } from '../edit.ts';
import type { StudioLayout, StudioLayoutSaveRequest } from '../layout.ts';
import { discardEdits } from './discard.ts';
import { mergeBases } from './mergeBases.ts';
import { type RemoteBaseSnapshot, stageAsBase, withContent } from './remoteBase.ts';

/** One account's stage in memory, with what the service held each time the desk read it. */
export interface Stage {
  layout(): StudioLayout;
  /** Whether the service was ever read. */
  isLoaded(): boolean;
  /** Gives what takes the edit back, as long as nothing else has happened. */
  edit(request: StudioLayoutSaveRequest): () => void;
  /** What the service held when the desk read it last; before the first read, a fresh stage. */
  known(): RemoteBaseSnapshot;
  /** The same when an edit began: revision 0 is the fresh stage, none the latest. Nothing for one too old. */
  baseAt(revision: number | undefined): RemoteBaseSnapshot | undefined;
  /** The desk itself has written this: it is no edit of the web, and whoever wrote it may take it back. */
  noteOwnWrite(write: OwnWrite): void;
  /** Puts the content on the stage, and keeps the base under the next revision. */
  rememberRemoteBase(content: RemoteBaseSnapshot, base: RemoteBaseSnapshot): void;
}

/** What arrived of a save that failed. */
export interface OwnWrite {
  readonly before: RemoteBaseSnapshot;
  readonly after: RemoteBaseSnapshot;
  /** Where the window that saved has stayed. */
  readonly baseRevision: number | undefined;
}

const BASES_KEPT = 32;

export function createStage(): Stage {
  let layout = createStudioLayout();
  let latest = { content: stageAsBase(layout) };
  const bases = new Map([[0, latest]]);
  const keptAt = (revision: number | undefined) =>
    revision === undefined ? latest : bases.get(revision);

  return {
    layout: () => layout,
    isLoaded: () => layout.syncRevision !== undefined,
    edit(request) {
      const before = layout;
      const known = latest.content;
      const start = keptAt(request.baseRevision)?.content;
      layout = applyEdit(layout, request);
      // A window that missed the latest reads posts older values beside its edits: they are no edits.
      if (start && start !== known) {
        layout = withContent(layout, mergeBases(known, stageAsBase(layout), start));
      }
      if (start) layout = discardEdits(layout, request.discardKeys ?? [], known);
      return () => {
        layout = before;
      };
    },
    known: () => latest.content,
    baseAt: (revision) => keptAt(revision)?.content,
    noteOwnWrite({ before, after, baseRevision }) {
      for (const base of new Set([latest, keptAt(baseRevision) ?? latest])) {
        base.content = mergeBases(base.content, after, before);
      }
    },
    rememberRemoteBase(content, base) {
      const syncRevision = (layout.syncRevision ?? 0) + 1;
      latest = { content: base };
      bases.set(syncRevision, latest);
      if (syncRevision > BASES_KEPT) bases.delete(syncRevision - BASES_KEPT);
      layout = { ...withContent(layout, content), syncRevision };
    },
  };
}
