import type { CanvasRatio } from '../../widgets/widget.ts';
import { applyEdit, createStudioLayout } from '../edit.ts';
import type { StudioLayout, StudioLayoutSaveRequest } from '../layout.ts';
import { withArrived } from './arrived.ts';
import type { DirtyItems } from './dirtyItems.ts';
import { discardEdits } from './discard.ts';
import { mergeBases, withSaved } from './mergeBases.ts';
import { type RemoteBaseSnapshot, stageAsBase, withContent } from './remoteBase.ts';
import { type StageEdit, windowEdit } from './windowEdit.ts';

/**
 * One account's stage in memory. The desk's own windows keep their edits until they are saved, and say with each save
 * from where these began. Simpler pages leave their edits here: the layout is what the service held, with those on it.
 */
export interface Stage {
  layout(): StudioLayout;
  /** Whether the service was ever read. */
  isLoaded(): boolean;
  /** Applies an edit that stays here until it is saved. */
  edit(request: StudioLayoutSaveRequest): void;
  /** What the service held when the desk read it last; before the first read, a fresh stage. */
  known(): RemoteBaseSnapshot;
  /** Whether it is known what the request's page has seen. */
  remembers(request: StudioLayoutSaveRequest): boolean;
  /** What a save has to write, now that the service holds this. */
  editOf(request: StudioLayoutSaveRequest, dirty: DirtyItems, now: RemoteBaseSnapshot): StageEdit;
  /** The service was read, with or without its rules. */
  read(now: RemoteBaseSnapshot, hasRules: boolean): void;
  /** The edit was written, and the service holds this. */
  saved(edit: StageEdit, now: RemoteBaseSnapshot, hasRules: boolean): void;
  /** An edit that is kept here was sent by a save that failed, and may have arrived all the same. */
  mayHaveArrived(edit: StageEdit, baseRevision: number | undefined): void;
}

interface Tried {
  readonly sent: Partial<RemoteBaseSnapshot>;
  /** Where the page that saved has stayed. */
  readonly baseRevision: number | undefined;
}

const BASES_KEPT = 32;

/** Every account's revisions go on from the last one's, so that no window takes a new answer for an old one. */
export function createStage(nextRevision: () => number, ratio: CanvasRatio): Stage {
  let layout: StudioLayout = { ...createStudioLayout(), ratio };
  const unread = stageAsBase(layout);
  let known = unread;
  const bases = new Map([[0, unread]]);
  /** What failed saves have sent of the edits kept here since the service was last read. */
  let tried: readonly Tried[] = [];

  /** The base with what has arrived of that. */
  const asArrived = (base: RemoteBaseSnapshot, now: RemoteBaseSnapshot) =>
    withArrived(
      base,
      tried.map(({ sent }) => sent),
      now,
    );
  const baseAt = ({ baseRevision }: StudioLayoutSaveRequest) =>
    baseRevision === undefined ? known : bases.get(baseRevision);

  function remember(content: RemoteBaseSnapshot, now: RemoteBaseSnapshot, hasRules: boolean): void {
    const syncRevision = nextRevision();
    known = now;
    for (const { sent, baseRevision = 0 } of tried) {
      const base = bases.get(baseRevision);
      if (base && baseRevision > 0) bases.set(baseRevision, withArrived(base, [sent], now));
    }
    tried = hasRules
      ? []
      : tried.flatMap(({ sent: { timeGameRules }, baseRevision }) =>
          timeGameRules ? { sent: { timeGameRules }, baseRevision } : [],
        );
    bases.set(syncRevision, now);
    const oldest = [...bases.keys()].find((revision) => revision > 0);
    if (oldest && bases.size > BASES_KEPT + 1) bases.delete(oldest);
    layout = { ...withContent(layout, content), ratio: now.ratio, syncRevision };
  }

  return {
    layout: () => layout,
    isLoaded: () => layout.syncRevision !== undefined,
    known: () => known,

    edit(request) {
      const start = baseAt(request);
      if (!start || start === known) {
        layout = applyEdit(layout, request);
      } else {
        // A page that missed the latest reads posts older values beside its edits: they are no edits.
        const seen = withContent(layout, mergeBases(start, stageAsBase(layout), known));
        const edited = applyEdit(seen, request);
        layout = withContent(edited, mergeBases(known, stageAsBase(edited), start));
      }
      if (start) layout = discardEdits(layout, request.discardKeys ?? [], known);
    },

    remembers: (request) => request.before !== undefined || baseAt(request) !== undefined,

    editOf(request, dirty, now) {
      if (request.before) return windowEdit(withContent(layout, now), request.before, request);

      const start = baseAt(request) ?? known;
      const base = asArrived(start, now);
      const edited = mergeBases(base, stageAsBase(layout), asArrived(known, now));
      const local = { ...withSaved(base, edited, dirty), ratio: layout.ratio };
      return { local, base, isBlind: start === unread };
    },

    read(now, hasRules) {
      // The first read takes the account's stage as it is.
      const isFirst = layout.syncRevision === undefined;
      const before = asArrived(known, now);
      remember(isFirst ? now : mergeBases(now, stageAsBase(layout), before), now, hasRules);
    },

    saved({ local, base }, now, hasRules) {
      const withEdit = (content: RemoteBaseSnapshot) => mergeBases(content, local, base);
      const before = withEdit(asArrived(known, now));
      remember(mergeBases(now, withEdit(stageAsBase(layout)), before), now, hasRules);
    },

    mayHaveArrived({ local }, baseRevision) {
      tried = [...tried, { sent: local, baseRevision }].slice(-BASES_KEPT);
    },
  };
}
