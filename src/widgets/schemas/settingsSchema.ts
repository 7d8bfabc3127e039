import type { Fields } from '../../lib/read.ts';

/** What a select offers: the value that is stored, and its label. */
export type SelectOption = readonly [value: string, label: string];

/** The choices of every field that picks an effect. */
export const SIDE_EFFECT_OPTIONS = [
  ['', 'Không dùng hiệu ứng phụ'],
  ['confetti', '🎉 Pháo giấy Confetti'],
  ['giftExplosion', '💥 Nổ tung quà tặng'],
  ['fireworks', '🎆 Pháo hoa rực rỡ'],
  ['hearts', '💖 Mưa tim bay'],
  ['coins', '🪙 Mưa đồng xu vàng'],
  ['sakura', '🌸 Cánh hoa đào bay'],
] as const satisfies readonly SelectOption[];

export type SideEffect = (typeof SIDE_EFFECT_OPTIONS)[number][0];

interface Field<Type extends string> {
  /** The setting that the field edits. */
  readonly key: string;
  readonly label: string;
  readonly type: Type;
  /** Hidden until someone asks for the advanced settings or searches. */
  readonly advanced?: true;
}

interface ValueField<Type extends string, Value> extends Field<Type> {
  readonly default: Value;
}

interface NumberField extends ValueField<'number', number | ''> {
  /** Bounds of the entry; a stored value outside them stays. */
  readonly min?: number;
  readonly max?: number;
  /** Emptied, the field stores an empty text: the theme decides. */
  readonly allowEmptyNumber?: true;
}

interface SelectField extends ValueField<'select', string> {
  readonly options: readonly SelectOption[];
}

/** Stores nothing: its key names an action. */
interface ButtonField extends Field<'button'> {
  readonly buttonLabel: string;
  readonly pendingLabel: string;
  readonly successLabel: string;
  readonly buttonClass: string;
  readonly confirmText: string;
}

/** One setting, as a settings form shows it. */
export type SettingsField =
  | NumberField
  | SelectField
  | ButtonField
  | ValueField<'checkbox', boolean>
  /** Any CSS colour; empty where the theme decides. */
  | ValueField<'color', string>
  | ValueField<'text' | 'textarea', string>
  | ValueField<'effect', SideEffect>
  /** The address of an image. */
  | ValueField<'image', string>
  /** Local time, as "2030-12-31T20:00". */
  | ValueField<'datetime', string>;

/** A ready look: settings that are changed together. */
export interface WidgetPreset {
  readonly id: string;
  readonly name: string;
  readonly values: Fields;
}

export type StorageKind =
  'donate-popup' | 'top-donate' | 'history-donate' | 'sakura' | 'voice-donate' | 'app-widget';

/** What can be set on one layer, in the order of its form. */
export interface LayerSchema {
  readonly title: string;
  readonly icon: string;
  /** Where the settings are kept; missing for a widget that only the service knows. */
  readonly storageKind?: StorageKind;
  /** With further settings that no field edits. */
  readonly defaultConfig: Fields;
  readonly settingsFields: readonly SettingsField[];
  readonly presets?: readonly WidgetPreset[];
}

/** A layer whose settings are its own record, not a section of the donate effects. */
export function widgetLayer(layer: {
  readonly title: string;
  readonly icon: string;
  readonly settingsFields: readonly SettingsField[];
  readonly otherDefaults?: Fields;
}): LayerSchema {
  const { title, icon, settingsFields, otherDefaults } = layer;
  const defaultConfig = { ...defaultsOf(settingsFields), ...otherDefaults };
  return { title, icon, storageKind: 'app-widget', defaultConfig, settingsFields };
}

export function defaultsOf(fields: readonly SettingsField[]): Fields {
  return Object.fromEntries(
    fields.flatMap((field) =>
      field.type === 'button' ? [] : [[field.key, field.default] as const],
    ),
  );
}

export function number(
  key: string,
  label: string,
  value: number | '',
  min?: number,
  max?: number,
): NumberField {
  const bounds = min !== undefined && max !== undefined && { min, max };
  return { key, label, type: 'number', default: value, ...bounds };
}

export function checkbox(key: string, label: string, value: boolean): SettingsField {
  return { key, label, type: 'checkbox', default: value };
}

export function select<const Options extends readonly SelectOption[]>(
  key: string,
  label: string,
  value: Options[number][0],
  options: Options,
): SelectField {
  return { key, label, type: 'select', default: value, options };
}

export function color(key: string, label: string, value: string): SettingsField {
  return { key, label, type: 'color', default: value };
}

export function text(key: string, label: string, value: string): SettingsField {
  return { key, label, type: 'text', default: value };
}

export function textarea(key: string, label: string, value: string): SettingsField {
  return { key, label, type: 'textarea', default: value };
}

export function effect(key: string, label: string, value: SideEffect): SettingsField {
  return { key, label, type: 'effect', default: value };
}

export function image(key: string, label: string): SettingsField {
  return { key, label, type: 'image', default: '' };
}

export function advanced(...fields: readonly SettingsField[]): readonly SettingsField[] {
  return fields.map((field) => ({ ...field, advanced: true }));
}
