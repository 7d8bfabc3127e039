/** Single settings that the desk and the web both edit, for the random test of their sync. */

import { configOf } from '../../src/layout/configs.ts';
import type {
  StudioLayout,
  StudioLayoutSaveRequest,
  SyncConflict,
} from '../../src/layout/layout.ts';
import { type Fields, fieldsOf, listOf, parseJson, textOf } from '../../src/lib/read.ts';
import { byId, defaultStudioWidget } from '../../src/widgets/catalogue.ts';
import {
  DEFAULT_DONATE_EFFECTS_STATE,
  type DonateSection,
} from '../../src/widgets/donateEffects.ts';
import { layerDefaults } from '../../src/widgets/layerSettings.ts';
import type { StandinAccount } from '../service/accounts.ts';
import { editOnWeb, rulesOf, settingsOf } from '../service/settings.ts';

/**
 * One setting seen from three places: the request that a window posts, the layout on the stage,
 * and the account as the service stores it. The tests compare onStage and onService directly, so
 * both have to give a value in the same form and with the same default.
 */
export interface SampleField {
  readonly name: string;
  /**
   * The tests pick by index, too. Fields built by config, effect and icon have their default at
   * index 0, so a script that edits with value 0 puts such a field back.
   */
  readonly values: readonly unknown[];
  /** The settings that are saved with it, and an id that stands for them in a save. */
  readonly item: string;
  /**
   * It can differ from the item: the icons of two rules share the item time-game-rules, but each
   * rule has an id of its own here.
   */
  readonly dirtyId: string;
  /** How a conflict names it; icons have none. */
  readonly conflict?: SyncConflict;
  /** What a window posts that sets it. */
  edit(value: unknown, layout: StudioLayout): StudioLayoutSaveRequest;
  /**
   * Gives undefined when the stage has nothing to show for it, such as no icon with that id. A
   * window then refuses the edit.
   */
  onStage(layout: StudioLayout): unknown;
  onService(account: StandinAccount): unknown;
  /**
   * Writes to the account at once, without a request, so a test can put it between any two steps
   * of a window.
   */
  editOnWeb(account: StandinAccount, value: unknown): void;
}

/**
 * Each of them is a JSON text that maps the id of an item to its entry.
 */
type JsonSetting = 'overlay_ui_settings' | 'app_widgets_settings';

/**
 * Parses the text anew at each call, so it sees the latest write. Callers read keys from the
 * result straight away and rely on getting an object even when the entry is missing.
 */
function storedEntry(account: StandinAccount, setting: JsonSetting, id: string): Fields {
  return fieldsOf(fieldsOf(parseJson(settingsOf(account)[setting]))[id]);
}

function place(
  id: string,
  key: 'x' | 'y' | 'width' | 'enabled',
  values: readonly unknown[],
): SampleField {
  // Popup and topDonate are stored in the overlay settings, the other places among the app
  // widgets. The same flag decides below what a missing enabled means.
  const isStaged = id === 'popup' || id === 'topDonate';
  const setting = isStaged ? 'overlay_ui_settings' : 'app_widgets_settings';
  // The stage says width for every widget, but topDonate stores it as boxWidth: a width of 300 is
  // written as boxWidth 300.
  const [widthKey, heightKey] =
    id === 'topDonate' ? ['boxWidth', 'boxHeight'] : ['width', 'height'];
  const entry = byId(id);
  // The list of fields is built while the module loads, so an id that the catalogue lacks stops
  // the tests at once.
  if (!entry) throw new Error(id);
  const row = defaultStudioWidget(entry);

  /** An entry that is missing stands as in the catalogue, and is off. */
  function placeOnService(account: StandinAccount): Fields {
    // The default applies only when enabled is missing: that means on for popup and topDonate, off
    // for the rest. A stored false stays false.
    const { position, enabled = isStaged, ...stored } = storedEntry(account, setting, id);
    // Stored coordinates win one by one over the catalogue's. A position that has only a preset
    // keeps both x and y of the catalogue.
    const { x, y } = { ...row, ...fieldsOf(position) };
    return {
      x,
      y,
      width: stored[widthKey] ?? row.width,
      height: stored[heightKey] ?? row.height,
      enabled,
    };
  }
  return {
    name: `${id}.${key}`,
    values,
    item: id,
    dirtyId: id,
    conflict: { widgetId: id, key: `geometry.${key}` },
    // Posts the id and this one key, for example goal with x 20, so the widget's other values are
    // no part of the edit.
    edit: (value) => ({ widgets: [{ id, [key]: value }] }),
    onStage: ({ widgets }) => widgets.find((widget) => widget.id === id)?.[key],
    onService: (account) => placeOnService(account)[key],
    editOnWeb(account, value) {
      // The web writes the whole place. Setting goal.x to 20 also stores y, width, height and
      // enabled as they read now, defaults included, so the other fields of this widget keep their
      // values.
      const changed: Fields = { ...placeOnService(account), [key]: value };
      const { x, y, width, height, enabled } = changed;
      const position = { preset: 'custom', x, y };
      const size = { [widthKey]: width, [heightKey]: height };
      // The entry leaves out theme and config, so this counts on editOnWeb merging it into what is
      // stored.
      editOnWeb(account, setting, { [id]: { position, enabled, ...size } });
    },
  };
}

/**
 * An edit posts the new value along with the default of each key that the config on the stage
 * lacks. Keys that are already there are left out, so they are not set back to their defaults.
 */
function config(id: string, key: string, values: readonly unknown[]): SampleField {
  const otherwise = layerDefaults(id)[key];
  const stored = (account: StandinAccount) =>
    fieldsOf(storedEntry(account, 'app_widgets_settings', id).config);
  return {
    name: `${id}:${key}`,
    values: [otherwise, ...values],
    item: id,
    dirtyId: id,
    conflict: { widgetId: id, key },
    // The settings form stores every default with its first change.
    edit: (value, layout) => ({
      appConfigs: {
        [id]: {
          ...Object.fromEntries(
            Object.entries(layerDefaults(id)).filter(([name]) => !(name in configOf(layout, id))),
          ),
          [key]: value,
        },
      },
    }),
    onStage: (layout) => configOf(layout, id)[key] ?? otherwise,
    // A null counts as missing here, so a key that the web has cleared reads as the default again.
    onService: (account) => stored(account)[key] ?? otherwise,
    // The web clears what it puts back to its default.
    editOnWeb: (account, value) =>
      editOnWeb(account, 'app_widgets_settings', {
        [id]: { config: { ...stored(account), [key]: value === otherwise ? null : value } },
      }),
  };
}

/**
 * The dirty id is passed in because it cannot be derived from the section: popup is saved as
 * donate-popup, but topDonate under its own name.
 */
function effect(
  section: DonateSection,
  key: string,
  dirtyId: string,
  values: readonly unknown[],
): SampleField {
  const otherwise = fieldsOf(DEFAULT_DONATE_EFFECTS_STATE[section])[key];
  return {
    name: `${section}:${key}`,
    values: [otherwise, ...values],
    item: section,
    dirtyId,
    conflict: { widgetId: section, key },
    edit: (value) => ({ donateEffects: { [section]: { [key]: value } } }),
    onStage: ({ donateEffects }) => donateEffects[section][key],
    // The default stands in until the key is written. Unlike a config, the web stores a default
    // here like any other value instead of clearing it.
    onService: (account) => storedEntry(account, 'overlay_ui_settings', section)[key] ?? otherwise,
    editOnWeb: (account, value) =>
      editOnWeb(account, 'overlay_ui_settings', { [section]: { [key]: value } }),
  };
}

const sentence: SampleField = {
  name: 'speechTemplate',
  values: ['Cảm ơn {name}', '{name}: {message}', 'Xin chào {name}'],
  item: 'voiceDonate',
  dirtyId: 'voice-donate',
  conflict: { widgetId: 'voiceDonate', key: 'speechTemplate' },
  edit: (speechTemplate) => ({ donateEffects: { speechTemplate: String(speechTemplate) } }),
  onStage: ({ donateEffects }) => donateEffects.speechTemplate,
  // An empty text counts as not set, too, and reads as the default sentence.
  onService: (account) =>
    settingsOf(account).speech_template || DEFAULT_DONATE_EFFECTS_STATE.speechTemplate,
  editOnWeb: (account, value) => {
    // Relies on settingsOf giving the account's own object; a change to a copy would be lost.
    settingsOf(account).speech_template = String(value);
  },
};

/**
 * It has no conflict key, so when both sides change it the save test expects no question and lets
 * the desk's value win.
 */
const petals: SampleField = {
  name: 'sakuraEnabled',
  values: [true, false],
  item: 'sakura',
  dirtyId: 'sakura',
  edit: (value) => ({ donateEffects: { sakuraEnabled: value === true } }),
  onStage: ({ donateEffects }) => donateEffects.sakuraEnabled,
  // The service keeps a text, not a boolean. Whatever is not exactly 'false' counts as on, a
  // missing setting included.
  onService: (account) => settingsOf(account).sakura_enable !== 'false',
  editOnWeb: (account, value) => {
    settingsOf(account).sakura_enable = String(value);
  },
};

/** The oldest rules have no id; here is one of them. */
const nameOf = (rule: Fields) => textOf(rule.id) || 'rule-0';
const isClockAction = (action: unknown) => fieldsOf(action).type === 'time_game_delta';

/**
 * On the left is the key in the stored action, on the right the key of the same value in the
 * stage's sub item: iconX is x there.
 */
const ICON_KEYS = { iconX: 'x', iconY: 'y', iconSize: 'iconSize', labelText: 'labelText' } as const;

function icon(
  ruleId: string,
  key: keyof typeof ICON_KEYS,
  otherwise: unknown,
  values: readonly unknown[],
): SampleField {
  const itemKey = ICON_KEYS[key];
  const id = `tg-icon-${ruleId}`;
  // Sets the key on every clock action of the rule and keeps the other actions and their order. It
  // builds new objects, so the rule passed in stays as it was.
  const change = (rule: Fields, value: unknown) => ({
    ...rule,
    actions: listOf(rule.actions).map((action) =>
      isClockAction(action) ? { ...fieldsOf(action), [key]: value } : action,
    ),
  });
  return {
    name: `${ruleId}.${key}`,
    values: [otherwise, ...values],
    item: 'time-game-rules',
    dirtyId: id,
    edit: (value) => ({ subItems: [{ id, subType: 'tg-icon', [itemKey]: value }] }),
    onStage: ({ subItems }) => fieldsOf(subItems.find((item) => item.id === id))[itemKey],
    onService(account) {
      const rule = rulesOf(account)
        .rules.map(fieldsOf)
        .find((one) => nameOf(one) === ruleId);
      // Only the first clock action is read. A missing rule, action or key reads as the default.
      return fieldsOf(listOf(rule?.actions).find(isClockAction))[key] ?? otherwise;
    },
    // Whoever edits rules there sorts them, too.
    editOnWeb(account, value) {
      const rules = rulesOf(account).rules.map(fieldsOf);
      // The first rule moves to the end, so a, b, c becomes b, c, a. Code that finds a rule by its
      // position would then change the wrong one. The name rule-0 follows the rule without an id,
      // wherever it stands.
      rulesOf(account).rules = [...rules.slice(1), ...rules.slice(0, 1)].map((rule) =>
        nameOf(rule) === ruleId ? change(rule, value) : rule,
      );
    },
  };
}

/** A layer of the jar: the desk moves it on the stage, the web in its own list. */
function decor(layerId: string, key: 'x' | 'y', values: readonly unknown[]): SampleField {
  const id = `gj-decor-${layerId}`;
  // The stage keeps the coordinates of a layer as relX and relY, the stored layer as x and y.
  const itemKey = key === 'x' ? 'relX' : 'relY';
  const configOnService = (account: StandinAccount) =>
    fieldsOf(storedEntry(account, 'app_widgets_settings', 'gift-jar').config);
  const layers = (account: StandinAccount) =>
    listOf(configOnService(account).decorLayers).map(fieldsOf);
  return {
    name: `${layerId}.${key}`,
    values,
    item: 'gift-jar',
    dirtyId: id,
    conflict: { widgetId: 'gift-jar', key: 'decorLayers' },
    edit: (value) => ({
      subItems: [{ id, subType: 'gj-decor', [itemKey]: Number(value), _keepRel: true }],
    }),
    onStage: ({ subItems }) => fieldsOf(subItems.find((item) => item.id === id))[itemKey],
    // There is no default here: a layer that is not in the list gives undefined.
    onService: (account) => layers(account).find((layer) => layer.id === layerId)?.[key],
    editOnWeb(account, value) {
      const decorLayers = layers(account).map((layer) =>
        layer.id === layerId ? { ...layer, [key]: value } : layer,
      );
      // The rest of the config is passed along, so jarStyle stays even if the config is replaced
      // as a whole.
      const config = { ...configOnService(account), decorLayers };
      editOnWeb(account, 'app_widgets_settings', { 'gift-jar': { config } });
    },
  };
}

/** Whether the jar has this layer. */
const heart: SampleField = {
  name: 'heart',
  values: [true, false],
  item: 'gift-jar',
  dirtyId: 'gift-jar',
  conflict: { widgetId: 'gift-jar', key: 'decorLayers' },
  // The whole list is posted, so the heart is removed by leaving it out. The other layers come
  // from the config on the stage.
  edit: (value, layout) => ({
    appConfigs: { 'gift-jar': { decorLayers: withHeart(configOf(layout, 'gift-jar'), value) } },
    decorLayersAuthoritative: true,
  }),
  // The edit goes into the config's list but is read from the sub items, so it shows only once the
  // layers have become sub items.
  onStage: ({ subItems }) => subItems.some(({ id }) => id === 'gj-decor-heart'),
  onService: (account) => {
    const { config } = storedEntry(account, 'app_widgets_settings', 'gift-jar');
    return listOf(fieldsOf(config).decorLayers).some((layer) => fieldsOf(layer).id === 'heart');
  },
  editOnWeb(account, value) {
    const config = fieldsOf(storedEntry(account, 'app_widgets_settings', 'gift-jar').config);
    const decorLayers = withHeart(config, value);
    editOnWeb(account, 'app_widgets_settings', {
      'gift-jar': { config: { ...config, decorLayers } },
    });
  },
};

function withHeart({ decorLayers }: Fields, value: unknown): readonly unknown[] {
  // Taking the heart out first keeps it single when it is added twice. Bow, heart, star becomes
  // bow, star, heart, and the heart starts again from the values of LAYER.
  const others = listOf(decorLayers).filter((layer) => fieldsOf(layer).id !== 'heart');
  return value ? [...others, { ...LAYER, id: 'heart' }] : others;
}

/**
 * No field edits glow, so readUntouched can check that bow and star still have it after their
 * moves.
 */
const LAYER = { type: 'image', assetUrl: '/r2/a.png', x: 0.5, y: 0.5, glow: 3 };

/**
 * Names have to be unique, because scripts look fields up by them. A dot marks a place, an icon or
 * a layer, a colon a config or an effect: goal.x, but goal:target.
 */
export const SAMPLE_FIELDS: readonly SampleField[] = [
  place('goal', 'x', [20, 33.3, 50]),
  place('goal', 'y', [20, 94]),
  place('goal', 'enabled', [true, false]),
  place('rocket', 'x', [20, 70, 90.7]),
  place('rocket', 'width', [140, 200, 300]),
  place('popup', 'x', [20, 50, 70]),
  place('popup', 'enabled', [true, false]),
  place('topDonate', 'width', [260, 300, 400]),
  config('goal', 'target', [5, 7]),
  config('goal', 'barColor', ['#111111', '#222222']),
  config('rocket', 'trackColor', ['#111111', '#222222']),
  effect('popup', 'opacity', 'donate-popup', [10, 20]),
  effect('topDonate', 'count', 'topDonate', [3, 8]),
  effect('historyTicker', 'speed', 'history-donate', [30, 90]),
  effect('voiceDonate', 'volume', 'voiceDonate', [10, 20]),
  effect('sakura', 'wind', 'sakura', [10, 20]),
  sentence,
  petals,
  icon('tg-1', 'iconX', 50, [20, 60]),
  icon('tg-1', 'iconSize', 34, [40, 60]),
  icon('rule-0', 'iconX', 50, [20, 60]),
  icon('rule-0', 'iconY', 35, [20, 60]),
  icon('rule-0', 'labelText', '+30 giây', ['Hoa', 'Quà']),
  decor('bow', 'x', [0.1, 0.5, 0.9]),
  decor('bow', 'y', [0.1, 0.5, 0.9]),
  decor('star', 'x', [0.1, 0.5, 0.9]),
  heart,
];

/** An account for the test, with settings that nobody touches: unrounded, named, unknown to the desk. */
export function prepareSampleAccount(account: StandinAccount): void {
  // The countdown has 1 for enabled and a position without x and y. A save that tidied such an
  // entry would show in readUntouched.
  editOnWeb(account, 'app_widgets_settings', {
    countdown: { enabled: 1, width: 321.5, position: { preset: 'top-left' }, theme: 'dark' },
    'web-only': { enabled: true, config: { b: [1, null] } },
    goal: { theme: 'dark', config: { target: 5 } },
    'gift-jar': {
      config: { jarStyle: 'candy', decorLayers: ['bow', 'star'].map((id) => ({ ...LAYER, id })) },
    },
  });
  editOnWeb(account, 'overlay_ui_settings', { popup: { shadow: 'soft' }, web: { a: 1 } });
  settingsOf(account).speech_template = 'Cảm ơn {name}';
  const { rules } = rulesOf(account);
  // The clock action has no icon keys, so the icon fields of this rule start at their defaults.
  // The other action stands first because readUntouched reads index 0.
  const actions = [
    { type: 'tts', text: 'a' },
    { type: 'time_game_delta', seconds: 30 },
  ];
  // This rule has no id, which makes it rule-0. The rule tg-1 has to be among those that the
  // account already has.
  rulesOf(account).rules = [{ giftName: 'Hoa', actions }, ...rules];
}

/** What both sides leave alone, as it is stored. */
export function readUntouched(account: StandinAccount): unknown {
  const widget = (id: string) => storedEntry(account, 'app_widgets_settings', id);
  const jar = fieldsOf(widget('gift-jar').config);
  // Found by its missing id, as web edits move it about. If a save gave it an id, nothing would be
  // found and the comparison would fail.
  const oldRule = rulesOf(account)
    .rules.map(fieldsOf)
    .find((rule) => !rule.id);
  // The heart is skipped since both sides add and remove it. The others give bow, 3, star, 3, so
  // their order is checked as well.
  return [
    widget('countdown'),
    widget('web-only'),
    widget('goal').theme,
    jar.jarStyle,
    listOf(jar.decorLayers)
      .map(fieldsOf)
      .flatMap(({ id, glow }) => (id === 'heart' ? [] : [id, glow])),
    storedEntry(account, 'overlay_ui_settings', 'popup').shadow,
    storedEntry(account, 'overlay_ui_settings', 'web'),
    listOf(oldRule?.actions)[0],
  ];
}
