/** An edit of the stage, as the interface posts it. */
import type { Fields } from '../lib/read.ts';
import { keyedRules } from '../rules/rule.ts';
import { createDefaultStudioWidgets } from '../widgets/catalogue.ts';
import {
  completeDonateEffects,
  DEFAULT_DONATE_EFFECTS_STATE,
  DONATE_SECTIONS,
} from '../widgets/donateEffects.ts';
import { clampRect } from '../widgets/geometry.ts';
import { layerSettings } from '../widgets/layerSettings.ts';
import type { StudioWidget } from '../widgets/widget.ts';
import { configOf } from './configs.ts';
import { applyTgIconSubItemToRule } from './giftIcons.ts';
import { jarBoxOf, withPostedDecor } from './jarDecor.ts';
import type { StudioLayout, StudioLayoutSaveRequest, WidgetPatch } from './layout.ts';
import { diffAgainstBase } from './merge.ts';
import { isStagedSection } from './stagedSections.ts';
import { rebuildStudioSubItems } from './subItems.ts';

/** The stage of an account before anything was read from the service. */
export function createStudioLayout(): StudioLayout {
  return {
    ratio: '9:16',
    widgets: createDefaultStudioWidgets(),
    subItems: [],
    appConfigs: {},
    timeGameRules: [],
    donateEffects: DEFAULT_DONATE_EFFECTS_STATE,
  };
}

/**
 * Runs the three edits in order, each on the result of the one before. setDonateEffects must come
 * after placeWidgets, because it reads the switches that the widget patches have just set.
 */
export function applyEdit(layout: StudioLayout, request: StudioLayoutSaveRequest): StudioLayout {
  const edits = [placeWidgets, setConfigs, setDonateEffects];
  const edited = edits.reduce((changed, edit) => edit(changed, request), layout);
  // moveSubItems also gets the untouched layout, since posted items have to be compared with what
  // was on show before this request. It writes only to rules and configs, so the rebuild comes
  // last; without it the sub-items would still show the old places.
  return rebuildStudioSubItems(moveSubItems(edited, request, layout));
}

function placeWidgets(layout: StudioLayout, request: StudioLayoutSaveRequest): StudioLayout {
  const { ratio = layout.ratio, resetDefaults } = request;
  // A reset swaps in the defaults first, so patches in the same request land on the default
  // widgets.
  const widgets = resetDefaults ? createDefaultStudioWidgets() : layout.widgets;
  // When an id is posted twice, the last patch wins. A patch whose id fits no widget is ignored,
  // because only the layout's own widgets are walked.
  const patches = new Map(request.widgets?.map((patch) => [patch.id, patch]));
  return {
    ...layout,
    ratio,
    widgets: widgets.map((widget) => placed(widget, patches.get(widget.id))),
  };
}

/** A field that is posted as it stands stays as the service stored it, out of bounds or unrounded. */
export function placed(
  widget: StudioWidget,
  patch: Partial<WidgetPatch> | undefined,
): StudioWidget {
  const edits = Object.keys(diffAgainstBase(patch, widget));
  // The bounds are worked out on the whole merged box, yet only the edited keys are copied from
  // it. If a patch changes x alone, a width that the clamping also alters stays as it was.
  const bounded: Fields = { ...clampRect({ ...widget, ...patch }) };
  return { ...widget, ...Object.fromEntries(edits.map((key) => [key, bounded[key]])) };
}

/** Keys are set, never removed. */
function setConfigs(
  layout: StudioLayout,
  { appConfigs = {} }: StudioLayoutSaveRequest,
): StudioLayout {
  // Merges one level deep: { a: 1, b: 2 } with a posted { b: 3 } becomes { a: 1, b: 3 }, while a
  // nested object or list is replaced whole.
  const edited = Object.entries(appConfigs).map(([id, config]) => [
    id,
    { ...configOf(layout, id), ...config },
  ]);
  return { ...layout, appConfigs: { ...layout.appConfigs, ...Object.fromEntries(edited) } };
}

/** The popup and the board are widgets of the stage too: both places show the same switch. */
function setDonateEffects(layout: StudioLayout, request: StudioLayoutSaveRequest): StudioLayout {
  const { donateEffects: present } = layout;
  const posted = request.donateEffects ?? {};

  const widgets = layout.widgets.map((widget) => {
    if (!isStagedSection(widget.id)) return widget;

    const { enabled } = posted[widget.id] ?? {};
    // A posted switch counts only when it differs from the stored section. If both stood at true,
    // a widget patch says false and the section is posted along with true, the false survives.
    const isSwitched = typeof enabled === 'boolean' && enabled !== present[widget.id].enabled;
    return isSwitched ? { ...widget, enabled } : widget;
  });
  // The widget's switch is spread last, so it decides for a section that has a widget; the others
  // keep the posted or present value.
  const sections = DONATE_SECTIONS.map((name) => {
    const widget = widgets.find(({ id }) => id === name);
    return [
      name,
      { ...present[name], ...posted[name], ...(widget && { enabled: widget.enabled }) },
    ];
  });
  // The merged sections come after the raw posted ones, otherwise a partly posted section would
  // drop its remaining fields.
  const donateEffects = { ...present, ...posted, ...Object.fromEntries(sections) };
  return { ...layout, widgets, donateEffects: completeDonateEffects(donateEffects) };
}

/** Items are posted as they were shown, whatever else the request changes. */
function moveSubItems(
  layout: StudioLayout,
  request: StudioLayoutSaveRequest,
  shown: StudioLayout,
): StudioLayout {
  const { subItems = [], subItemsHasGjDecor = false, decorLayersAuthoritative } = request;
  // Keyed like the rules: without a ruleId, "tg-icon-rose" is looked up as "rose".
  const icons = new Map(
    subItems
      .filter(({ subType }) => subType === 'tg-icon')
      .map((entry) => [entry.ruleId || entry.id.replace(/^tg-icon-/, ''), entry]),
  );
  // An icon is written into its rule only where it differs from its look under both the old and
  // the new settings. If the legend size goes from 34 to 40, an icon without a size of its own may
  // be posted with either number and still follows the setting.
  const clock = layerSettings('time-game', shown);
  const newClock = layerSettings('time-game', layout);
  const timeGameRules = keyedRules(layout.timeGameRules).map(([key, rule]) => {
    const entry = icons.get(key);
    return entry ? applyTgIconSubItemToRule(rule, entry, clock, newClock) : rule;
  });

  // The list in the jar's own settings counts when the designer has just written it.
  const isWritten = Array.isArray(request.appConfigs?.['gift-jar']?.decorLayers);
  // Returning here keeps the decor list that setConfigs has merged in; posted decor items are then
  // not read at all.
  if (decorLayersAuthoritative && isWritten) return { ...layout, timeGameRules };

  const present = configOf(layout, 'gift-jar');
  const jar = withPostedDecor(
    present,
    {
      entries: subItems.filter(({ subType }) => subType === 'gj-decor'),
      isComplete: subItemsHasGjDecor,
    },
    shown.subItems.filter((item) => item.subType === 'gj-decor'),
    jarBoxOf(layout),
  );
  // An unchanged jar keeps the same appConfigs object, so a layout without an entry for the jar
  // does not gain one.
  const appConfigs =
    jar === present ? layout.appConfigs : { ...layout.appConfigs, 'gift-jar': jar };
  return { ...layout, timeGameRules, appConfigs };
}
