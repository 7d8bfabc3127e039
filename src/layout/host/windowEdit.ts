import { completeDonateEffects } from '../../widgets/donateEffects.ts';
import { applyEdit } from '../edit.ts';
import type { StageItems, StudioLayout, StudioLayoutSaveRequest } from '../layout.ts';
import { withArrived } from './arrived.ts';
import { discardEdits } from './discard.ts';
import { type RemoteBaseSnapshot, stageAsBase } from './remoteBase.ts';

/** Where the local side differs from the base, it was edited. */
export interface StageEdit {
  readonly local: RemoteBaseSnapshot;
  readonly base: RemoteBaseSnapshot;
  /** Nobody can tell what the web has changed since a read that never was. */
  readonly isBlind: boolean;
}

/** The edit of a window that keeps its edits itself. */
export function windowEdit(
  layout: StudioLayout,
  before: StageItems,
  { tried = [], discardKeys = [], ...request }: StudioLayoutSaveRequest,
): StageEdit {
  const start = withItems(layout, before);
  const sent = tried.map((items) => stageAsBase(applyEdit(start, items)));
  const base = withArrived(stageAsBase(start), sent, stageAsBase(layout));
  const edited = discardEdits(applyEdit(start, request), discardKeys, base);
  return { local: stageAsBase(edited), base, isBlind: false };
}

/** The layout with these items exactly as they are told. */
function withItems(layout: StudioLayout, items: StageItems): StudioLayout {
  const { widgets = [], appConfigs, donateEffects, subItems = [] } = items;
  const places = new Map(widgets.map((widget) => [widget.id, widget]));
  const changed = {
    ...layout,
    widgets: layout.widgets.map((widget) => ({ ...widget, ...places.get(widget.id) })),
    appConfigs: { ...layout.appConfigs, ...appConfigs },
    donateEffects: completeDonateEffects({ ...layout.donateEffects, ...donateEffects }),
  };
  return applyEdit(changed, { subItems });
}
