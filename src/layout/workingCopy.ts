/** The interface's own copy of the stage: what was edited on it, and how it takes in what the host answers. */
import type { EventRule } from '../rules/rule.ts';
import {
  DONATE_SECTIONS,
  type DonateEffects,
  type DonateSection,
} from '../widgets/donateEffects.ts';
import { configOf, mergeConfigs } from './configs.ts';
import { jarBoxOf, jarDecorItems } from './jarDecor.ts';
import type {
  AppConfigs,
  StageItems,
  StudioLayout,
  StudioLayoutSaveRequest,
  SubItemPatch,
  WidgetPatch,
} from './layout.ts';
import {
  diffAgainstBase,
  mergeDonateEffectsKeepingLocal,
  pickGeometry,
  valueEqual,
} from './merge.ts';
import { rebuildStudioSubItems } from './subItems.ts';

export interface UnsavedEdits {
  /** What the service has to be told about. */
  readonly ids: readonly string[];
  /** Only what was edited, so that nothing else on the other side is touched. */
  readonly body: StudioLayoutSaveRequest;
}

/** The id under which a save names a section of the donate effects. */
const SECTION_IDS: Readonly<Record<DonateSection, string>> = {
  popup: 'popup',
  topDonate: 'topDonate',
  historyTicker: 'history-donate',
  voiceDonate: 'voice-donate',
  sakura: 'sakura',
};

const byId = <T extends { readonly id: string }>(items: readonly T[]) =>
  new Map(items.map((item) => [item.id, item]));

const hasFields = (record: object) => Object.keys(record).length > 0;

function editedWidgets(copy: StudioLayout, base: StudioLayout): readonly WidgetPatch[] {
  const before = byId(base.widgets);
  return copy.widgets.flatMap((widget) => {
    const edits = diffAgainstBase(pickGeometry(widget), pickGeometry(before.get(widget.id)));
    return hasFields(edits) ? [{ id: widget.id, ...edits }] : [];
  });
}

function editedConfigs(copy: StudioLayout, base: StudioLayout): AppConfigs {
  const edits = Object.entries(copy.appConfigs).map(
    ([id, config]) => [id, diffAgainstBase(config, configOf(base, id))] as const,
  );
  return Object.fromEntries(edits.filter(([, edited]) => hasFields(edited)));
}

function editedDonateEffects(copy: DonateEffects, base: DonateEffects) {
  const edited = diffAgainstBase(copy, base);
  const sections = DONATE_SECTIONS.filter((section) => section in edited);
  const body = {
    ...edited,
    ...Object.fromEntries(
      sections.map((section) => [section, diffAgainstBase(copy[section], base[section])]),
    ),
  };
  const ids = [
    ...sections.map((section) => SECTION_IDS[section]),
    ...('sakuraEnabled' in edited ? [SECTION_IDS.sakura] : []),
    ...('speechTemplate' in edited ? [SECTION_IDS.voiceDonate] : []),
  ];
  return { ids, body };
}

function editedIcons(copy: StudioLayout, base: StudioLayout): readonly SubItemPatch[] {
  const before = byId(base.subItems);
  return copy.subItems.flatMap(({ id, subType, ...item }) => {
    const edits = subType === 'tg-icon' ? diffAgainstBase(item, before.get(id)) : {};
    return hasFields(edits) ? [{ id, subType, ...edits }] : [];
  });
}

/** What the copy holds that the base, the host's last layout, does not. */
export function unsavedEdits(copy: StudioLayout, base: StudioLayout): UnsavedEdits {
  const widgets = editedWidgets(copy, base);
  const appConfigs = editedConfigs(copy, base);
  const donate = editedDonateEffects(copy.donateEffects, base.donateEffects);
  const subItems = editedIcons(copy, base);
  const isTurned = copy.ratio !== base.ratio;
  const ids = [
    ...(isTurned ? ['ratio'] : []),
    ...widgets.map((widget) => widget.id),
    ...Object.keys(appConfigs),
    ...donate.ids,
    ...subItems.map((icon) => icon.id),
  ];
  return {
    ids: [...new Set(ids)],
    body: {
      ...(isTurned && { ratio: copy.ratio }),
      ...(widgets.length > 0 && { widgets }),
      ...(hasFields(appConfigs) && { appConfigs }),
      ...(hasFields(donate.body) && { donateEffects: donate.body }),
      ...(subItems.length > 0 && { subItems }),
    },
  };
}

/** What these ids name on the stage, each as a whole. */
export function itemsNamed(ids: readonly string[], layout: StudioLayout): StageItems {
  const { widgets, donateEffects, subItems } = layout;
  return {
    widgets: widgets
      .filter(({ id }) => ids.includes(id))
      .map((widget) => ({ id: widget.id, ...pickGeometry(widget) })),
    appConfigs: Object.fromEntries(ids.map((id) => [id, configOf(layout, id)])),
    donateEffects,
    subItems: subItems.filter(({ id, subType }) => subType === 'tg-icon' && ids.includes(id)),
  };
}

/** The layout with the jar's decor where its layers and the jar itself are now. */
export function withDecorInPlace(layout: StudioLayout): StudioLayout {
  const icons = layout.subItems.filter(({ subType }) => subType === 'tg-icon');
  const decor = jarDecorItems(configOf(layout, 'gift-jar'), jarBoxOf(layout));
  return { ...layout, subItems: [...icons, ...decor] };
}

function mergeIcons(answer: StudioLayout, copy: StudioLayout, sent: StudioLayout) {
  const [theirs, mine, asSent] = [answer, copy, sent].map(({ subItems }) => byId(subItems));
  return [
    ...answer.subItems.map((icon) => ({
      ...icon,
      ...diffAgainstBase(mine?.get(icon.id), asSent?.get(icon.id)),
    })),
    ...copy.subItems.filter(
      ({ id }) => !theirs?.has(id) && !valueEqual(mine?.get(id), asSent?.get(id)),
    ),
  ];
}

/**
 * The copy after an answer: everything as the host has it now, except what was edited since the question was sent.
 * Edits are kept field by field, so that nothing jumps back under the user's hand.
 */
export function takeAnswer(
  copy: StudioLayout,
  answer: StudioLayout,
  sent: StudioLayout,
): StudioLayout {
  const [mine, asSent] = [byId(copy.widgets), byId(sent.widgets)];
  return withDecorInPlace({
    ...answer,
    ratio: copy.ratio === sent.ratio ? answer.ratio : copy.ratio,
    widgets: answer.widgets.map((widget) => {
      const [local, before] = [mine.get(widget.id), asSent.get(widget.id)];
      return { ...widget, ...diffAgainstBase(pickGeometry(local), pickGeometry(before)) };
    }),
    appConfigs: mergeConfigs(answer.appConfigs, copy.appConfigs, sent.appConfigs),
    donateEffects: mergeDonateEffectsKeepingLocal(
      answer.donateEffects,
      copy.donateEffects,
      sent.donateEffects,
    ),
    subItems: mergeIcons(answer, copy, sent),
  });
}

/** The copy and its base with other rules. Icons that were edited since the base stay as they are. */
export function withRules(
  copy: StudioLayout,
  base: StudioLayout,
  timeGameRules: readonly EventRule[],
): { readonly layout: StudioLayout; readonly saved: StudioLayout } {
  const saved = rebuildStudioSubItems({ ...base, timeGameRules });
  const subItems = mergeIcons(saved, copy, base);
  return { layout: withDecorInPlace({ ...copy, timeGameRules, subItems }), saved };
}
