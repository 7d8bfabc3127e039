/*
 * Brings the service's stored settings and the desk's stage into one shape, so that they can be
 * compared and merged field by field. Settings that were read become a snapshot with coordinates
 * in place of named positions, the stage is reduced to the same fields, and a merged snapshot is
 * laid back onto a layout.
 */
import { fieldsOf, isFields, numberOf, own } from '../../lib/read.ts';
import type { EventRule } from '../../rules/rule.ts';
import { createDefaultStudioWidgets } from '../../widgets/catalogue.ts';
import { completeDonateEffects, type DonateEffects } from '../../widgets/donateEffects.ts';
import { positionToXY } from '../../widgets/geometry.ts';
import type { CanvasRatio, StudioWidget } from '../../widgets/widget.ts';
import type { AppConfigs, StudioLayout } from '../layout.ts';
import type { Geometry } from '../merge.ts';
import { isStagedSection, sizeKeysOf } from '../stagedSections.ts';
import { rebuildStudioSubItems } from '../subItems.ts';
import type { RemoteSettings } from './remoteSettings.ts';

/** What the service held when the desk read it, in the terms of the stage. */
export interface RemoteBaseSnapshot {
  /** The canvas for which named places were read. */
  readonly ratio: CanvasRatio;
  readonly widgets: Readonly<Record<string, Geometry>>;
  readonly appConfigs: AppConfigs;
  readonly donateEffects: DonateEffects;
  readonly timeGameRules: readonly EventRule[];
}

/**
 * These rows decide which widgets a remote snapshot has: each gets a place, stored or not, and ids
 * outside the catalogue get none.
 */
const ROWS = createDefaultStudioWidgets();

export function remoteBaseOf(
  settings: RemoteSettings,
  timeGameRules: readonly EventRule[],
  ratio: CanvasRatio,
): RemoteBaseSnapshot {
  const { overlay, widgets, sakuraEnabled, speechTemplate } = settings;
  // An entry whose config is not an object is left out here, rather than given an empty one.
  const configs = Object.entries(widgets).flatMap(([id, entry]) => {
    const { config } = fieldsOf(entry);
    return isFields(config) ? [[id, config] as const] : [];
  });
  return {
    ratio,
    widgets: Object.fromEntries(ROWS.map((row) => [row.id, geometryOf(row, settings, ratio)])),
    appConfigs: Object.fromEntries(configs),
    donateEffects: completeDonateEffects({
      ...overlay,
      sakuraEnabled,
      speechTemplate: speechTemplate.trim() ? speechTemplate : undefined,
    }),
    timeGameRules,
  };
}

/** The stage in the same terms, as though the service held it. */
export function stageAsBase(layout: StudioLayout): RemoteBaseSnapshot {
  const { ratio, appConfigs, donateEffects, timeGameRules } = layout;
  const widgets = layout.widgets.map(({ id, x, y, width, height, enabled }) => [
    id,
    { x, y, width, height, enabled },
  ]);
  return { ratio, widgets: Object.fromEntries(widgets), appConfigs, donateEffects, timeGameRules };
}

/** The layout with this on its stage. */
export function withContent(
  layout: StudioLayout,
  { widgets, appConfigs, donateEffects, timeGameRules }: RemoteBaseSnapshot,
): StudioLayout {
  // A widget that the snapshot lacks keeps its place, and the layout keeps its own ratio. The sub
  // items are rebuilt last, from the new content.
  return rebuildStudioSubItems({
    ...layout,
    widgets: layout.widgets.map((widget) => ({ ...widget, ...own(widgets, widget.id) })),
    appConfigs,
    donateEffects,
    timeGameRules,
  });
}

/** Where the service has the widget. What it doesn't know of it stands as in the catalogue. */
function geometryOf(row: StudioWidget, settings: RemoteSettings, ratio: CanvasRatio): Geometry {
  const isStaged = isStagedSection(row.id);
  const entry = own(isStaged ? settings.overlay : settings.widgets, row.id);
  // A widget without an entry was never set up, so it takes the catalogue's place and is off. A
  // staged section goes on instead, because it counts as on by default.
  if (!isStaged && !isFields(entry)) {
    const { x, y, width, height } = row;
    return { x, y, width, height, enabled: false };
  }

  const { position, enabled, ...stored } = fieldsOf(entry);
  const [widthKey, heightKey] = sizeKeysOf(row.id);
  // A stored size of 0 counts as missing. The size has to be settled first, since the position is
  // worked out from it.
  const width = numberOf(stored[widthKey]) || row.width;
  const height = numberOf(stored[heightKey]) || row.height;
  const preset = row.id === 'popup' ? 'center' : 'bottom-right';
  const [x, y] = positionToXY(position, preset, width, height, row.id, ratio);
  // An entry that doesn't mention `enabled` is on for a staged section and off for other widgets.
  return { x, y, width, height, enabled: isStaged ? enabled !== false : !!enabled };
}
