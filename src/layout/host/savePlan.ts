/*
 * Works out what a save writes into the service's settings, and which conflicts it has to report.
 * `planSave` turns each dirty widget and section into a step, and each step works on the settings
 * that the one before it returned. A step compares three sides: the desk's stage, the base it
 * began from, and what the service holds now. Only fields that differ between the first two are
 * laid over the stored entry, so the rest stays as stored. The settings passed in are not changed;
 * each step returns new ones.
 */
import { type Fields, fieldsOf, own, textOf } from '../../lib/read.ts';
import type { DonateSection } from '../../widgets/donateEffects.ts';
import { rectToPosition } from '../../widgets/geometry.ts';
import { layerDefaults, withDefaults } from '../../widgets/layerSettings.ts';
import { configOf, mergeConfig } from '../configs.ts';
import type { SyncConflict } from '../layout.ts';
import { diffAgainstBase, mergeRemoteKeepingLocal } from '../merge.ts';
import { isStagedSection, sizeKeysOf, withoutPlace } from '../stagedSections.ts';
import { conflictsBetween, mapSides, type Sides } from './conflicts.ts';
import type { DirtyItems } from './dirtyItems.ts';
import type { RemoteBaseSnapshot } from './remoteBase.ts';
import type { RemoteSettings } from './remoteSettings.ts';

export interface SavePlan {
  /** The service's settings with the desk's edits in them. */
  readonly settings: RemoteSettings;
  /**
   * Reported for an item even when nothing of it has to be written.
   */
  readonly conflicts: readonly SyncConflict[];
}

type Stages = Sides<RemoteBaseSnapshot>;

/** What a save writes: of the dirty items, only the fields that the desk has changed. */
export function planSave(settings: RemoteSettings, stages: Stages, dirty: DirtyItems): SavePlan {
  // Goes by the widgets on the desk's stage, so a dirty id that isn't there is passed over.
  const widgets = Object.keys(stages.local.widgets).filter((id) => dirty.widgets.has(id));
  const sections = (['historyTicker', 'voiceDonate', 'sakura'] as const).filter((name) =>
    dirty.sections.has(name),
  );
  // The widgets come before the sections. An overlay entry can be written by both, and the
  // section's step then builds on what the widget's step stored.
  const steps = [
    ...widgets.map((id) => (before: RemoteSettings) => saveWidget(id, before, stages)),
    ...sections.map((name) => (before: RemoteSettings) => saveSection(name, before, stages)),
  ];
  return steps.reduce<SavePlan>(
    (plan, step) => {
      const next = step(plan.settings);
      return { settings: next.settings, conflicts: [...plan.conflicts, ...next.conflicts] };
    },
    { settings, conflicts: [] },
  );
}

function saveWidget(id: string, settings: RemoteSettings, stages: Stages): SavePlan {
  const place = mapSides(stages, ({ widgets }) => fieldsOf(own(widgets, id)));
  const isStaged = isStagedSection(id);
  const options = isStaged ? sectionSides(id, stages) : configSides(id, stages);
  // The prefix keeps the keys of the place apart from options of the same name.
  const conflicts = [...conflictsBetween(id, place, 'geometry.'), ...conflictsBetween(id, options)];
  if (!isEdited(place) && !isEdited(options)) return { settings, conflicts };

  const holder = isStaged ? 'overlay' : 'widgets';
  const stored = fieldsOf(own(settings[holder], id));
  // The order matters: stored keys come first so that unknown ones survive, and the place comes
  // last so that it wins over the options.
  const entry = {
    ...stored,
    ...(isStaged
      ? mergeRemoteKeepingLocal(stored, options.local, options.base)
      : { config: savedConfig(id, stored, stages) }),
    ...savedPlace(id, stored, place),
  };
  return { settings: { ...settings, [holder]: { ...settings[holder], [id]: entry } }, conflicts };
}

/** Whatever the desk has not changed stays as it is stored, a named position too. */
function savedPlace(id: string, stored: Fields, { local, base, now }: Sides): Fields {
  const edits = diffAgainstBase(local, base);
  const [widthKey, heightKey] = sizeKeysOf(id);
  const place = { ...now, ...edits };
  // With a base width of 300 and a stored one of 420, a desk that still has 300 leaves 420, while
  // one that has 360 writes 360.
  const pick = (key: string, storedKey: string) =>
    key in edits ? edits[key] : (stored[storedKey] ?? place[key]);
  // A move along one axis rewrites the whole position, with the other coordinate from the service.
  // Resizing alone keeps the stored position.
  const isMoved = 'x' in edits || 'y' in edits;
  return {
    enabled: pick('enabled', 'enabled'),
    [widthKey]: pick('width', widthKey),
    [heightKey]: pick('height', heightKey),
    position: isMoved ? rectToPosition(place) : (stored.position ?? rectToPosition(place)),
  };
}

function savedConfig(id: string, stored: Fields, { local, base }: Stages): Fields {
  return mergeConfig(id, fieldsOf(stored.config), configOf(local, id), configOf(base, id));
}

function configSides(id: string, stages: Stages): Sides {
  const { local, base } = stages;
  // Defaults fill the base and the current side, so a missing option compares like its default.
  // The local side is then narrowed to the edited options alone.
  const complete = mapSides(stages, (stage) =>
    withDefaults(configOf(stage, id), layerDefaults(id)),
  );
  return { ...complete, local: diffAgainstBase(configOf(local, id), configOf(base, id)) };
}

function saveSection(name: DonateSection, settings: RemoteSettings, stages: Stages): SavePlan {
  const sides = sectionSides(name, stages);
  const { speechTemplate, ...edits } = diffAgainstBase(sides.local, sides.base);
  // Without an edit the stored switch stands. This matters only for 'sakura', whose switch is kept
  // both in its section and beside the sections, and has to be the same in both.
  const isOn = edits.enabled === undefined ? settings.sakuraEnabled : edits.enabled !== false;
  const section = {
    ...fieldsOf(own(settings.overlay, name)),
    ...edits,
    ...(name === 'sakura' && { enabled: isOn }),
  };
  // `speechTemplate` was taken out above, so a new sentence alone doesn't rewrite the section.
  const hasEdits = Object.keys(edits).length > 0;
  // A sentence that is blank after trimming leaves the stored one in place.
  return {
    settings: {
      ...settings,
      ...(hasEdits && { overlay: { ...settings.overlay, [name]: section } }),
      ...(name === 'sakura' && { sakuraEnabled: isOn }),
      speechTemplate: textOf(speechTemplate).trim() || settings.speechTemplate,
    },
    conflicts: conflictsBetween(name, sides),
  };
}

/** The sentence for donors is set with the voice, but the service keeps it beside the sections. */
function sectionSides(name: DonateSection, stages: Stages): Sides {
  // The place is left out because `saveWidget` compares and writes it.
  return mapSides(stages, ({ donateEffects }) => ({
    ...withoutPlace(name, donateEffects[name]),
    ...(name === 'voiceDonate' && { speechTemplate: donateEffects.speechTemplate }),
  }));
}

function isEdited({ local, base }: Sides): boolean {
  return Object.keys(diffAgainstBase(local, base)).length > 0;
}
