/** The interface's own copy of the stage: what was edited on it, and how it takes in what the host answers. */
import {
  DONATE_SECTIONS,
  type DonateEffects,
  type DonateSection,
} from '../widgets/donateEffects.ts';
import { configOf, mergeConfigs } from './configs.ts';
import type {
  AppConfigs,
  StudioLayout,
  StudioLayoutSaveRequest,
  StudioSubItem,
  SubItemPatch,
  WidgetPatch,
} from './layout.ts';
import {
  diffAgainstBase,
  mergeDonateEffectsKeepingLocal,
  pickGeometry,
  valueEqual,
} from './merge.ts';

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

function editedSubItems(copy: StudioLayout, base: StudioLayout) {
  const [before, now] = [byId(base.subItems), byId(copy.subItems)];
  const edited = copy.subItems.filter((item) => !valueEqual(item, before.get(item.id)));
  const removed = base.subItems.filter((item) => !now.has(item.id));
  const ids = [...edited, ...removed].map((item) => item.id);

  // The jar takes its decor as a whole: a layer that is not named is gone.
  const decor = [...edited, ...removed].some((item) => item.subType === 'gj-decor');
  const layers = decor ? copy.subItems.filter((item) => item.subType === 'gj-decor') : [];
  const patch = ({ id, subType, ...item }: StudioSubItem): SubItemPatch => ({
    id,
    subType,
    ...diffAgainstBase(item, before.get(id)),
  });
  const items: readonly SubItemPatch[] = [
    ...edited.filter((item) => item.subType === 'tg-icon').map(patch),
    ...layers.map((item) => ({ ...patch(item), _keepRel: true })),
  ];
  return { ids, items, decor };
}

/** What the copy holds that the base, the host's last layout, does not. */
export function unsavedEdits(copy: StudioLayout, base: StudioLayout): UnsavedEdits {
  const widgets = editedWidgets(copy, base);
  const appConfigs = editedConfigs(copy, base);
  const donate = editedDonateEffects(copy.donateEffects, base.donateEffects);
  const subItems = editedSubItems(copy, base);
  const ids = [
    ...widgets.map((widget) => widget.id),
    ...Object.keys(appConfigs),
    ...donate.ids,
    ...subItems.ids,
  ];
  return {
    ids: [...new Set(ids)],
    body: {
      ...(copy.ratio !== base.ratio && { ratio: copy.ratio }),
      ...(widgets.length > 0 && { widgets }),
      ...(hasFields(appConfigs) && { appConfigs }),
      ...(hasFields(donate.body) && { donateEffects: donate.body }),
      ...(subItems.ids.length > 0 && { subItems: subItems.items }),
      ...(subItems.decor && { subItemsHasGjDecor: true }),
    },
  };
}

function mergeSubItems(answer: StudioLayout, copy: StudioLayout, sent: StudioLayout) {
  const [theirs, mine, asSent] = [answer, copy, sent].map(({ subItems }) => byId(subItems));
  return [
    ...answer.subItems.flatMap((item) => {
      const [local, before] = [mine?.get(item.id), asSent?.get(item.id)];
      const isRemoved = before && !local;
      return isRemoved ? [] : [{ ...item, ...diffAgainstBase(local, before) }];
    }),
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
  return {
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
    subItems: mergeSubItems(answer, copy, sent),
  };
}
