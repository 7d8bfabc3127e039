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
  /** The desk itself has written this: in no base does it count as an edit of the web. */
  noteOwnWrite(write: OwnWrite): void;
  /** Puts the content on the stage, and keeps the base under the next revision. */
  rememberRemoteBase(content: RemoteBaseSnapshot, base: RemoteBaseSnapshot): void;
}

/** What the desk knew before a save, and what the service holds once the save has arrived. */
export interface OwnWrite {
  readonly before: RemoteBaseSnapshot;
  readonly after: RemoteBaseSnapshot;
}

interface KeptBase {
  content: RemoteBaseSnapshot;
  /** Own writes that are not in the content yet: old bases are seldom asked for. */
  readonly writes: OwnWrite[];
}

const BASES_KEPT = 32;

export function createStage(): Stage {
  let layout = createStudioLayout();
  let latest: KeptBase = { content: stageAsBase(layout), writes: [] };
  const bases = new Map([[0, latest]]);

  function contentOf(base: KeptBase): RemoteBaseSnapshot {
    for (const { before, after } of base.writes.splice(0)) {
      base.content = mergeBases(base.content, after, before);
    }
    return base.content;
  }
  const known = () => contentOf(latest);
  function baseAt(revision: number | undefined): RemoteBaseSnapshot | undefined {
    const base = revision === undefined ? latest : bases.get(revision);
    return base && contentOf(base);
  }

  return {
    layout: () => layout,
    isLoaded: () => layout.syncRevision !== undefined,
    edit(request) {
      const before = layout;
      const start = baseAt(request.baseRevision);
      layout = applyEdit(layout, request);
      // A window that missed the latest reads posts older values beside its edits: they are no edits.
      if (start && start !== known()) {
        layout = withContent(layout, mergeBases(known(), stageAsBase(layout), start));
      }
      if (start) layout = discardEdits(layout, request.discardKeys ?? [], known());
      return () => {
        layout = before;
      };
    },
    known,
    baseAt,
    noteOwnWrite(write) {
      for (const [revision, base] of bases) {
        base.writes.push(write);
        // The fresh stage stays for good: it would gather writes without end.
        if (revision === 0) contentOf(base);
      }
    },
    rememberRemoteBase(content, base) {
      const syncRevision = (layout.syncRevision ?? 0) + 1;
      latest = { content: base, writes: [] };
      bases.set(syncRevision, latest);
      if (syncRevision > BASES_KEPT) bases.delete(syncRevision - BASES_KEPT);
      layout = { ...withContent(layout, content), syncRevision };
    },
  };
}
