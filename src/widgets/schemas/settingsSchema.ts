import type { Fields } from '../../lib/read.ts';
import type { UploadKind } from '../../media/mediaFile.ts';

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

interface Field<Type extends string, Key extends string> {
  /** The setting that the field edits. */
  readonly key: Key;
  readonly label: string;
  readonly type: Type;
  /** Hidden until someone asks for the advanced settings or searches. */
  readonly advanced?: true;
}

interface ValueField<Type extends string, Key extends string, Value> extends Field<Type, Key> {
  readonly default: Value;
  /** Values that are one click away, beside the control. */
  readonly offers?: readonly Value[];
}

interface NumberField<Key extends string = string, Value extends number | '' = number | ''>
  extends ValueField<'number', Key, Value> {
  /** Bounds of the entry; a stored value outside them stays. */
  readonly min?: number;
  readonly max?: number;
  /** Emptied, the field stores an empty text: the theme decides. */
  readonly allowEmptyNumber?: true;
}

interface SelectField<Key extends string = string, Option extends string = string>
  extends ValueField<'select', Key, Option> {
  readonly options: readonly (readonly [value: Option, label: string])[];
}

/** Stores nothing: its key names an action. */
interface ButtonField extends Field<'button', string> {
  readonly buttonLabel: string;
  readonly pendingLabel: string;
  readonly successLabel: string;
  readonly buttonClass: string;
  readonly confirmText: string;
}

type CheckboxField<Key extends string = string> = ValueField<'checkbox', Key, boolean>;
/** Any CSS colour; empty where the theme decides. */
type ColorField<Key extends string = string> = ValueField<'color', Key, string>;
type TextField<Key extends string = string> = ValueField<'text' | 'textarea', Key, string>;
type EffectField<Key extends string = string> = ValueField<'effect', Key, SideEffect>;
/** The address of an image, or of another file. */
interface ImageField<Key extends string = string> extends ValueField<'image', Key, string> {
  readonly upload?: UploadTerms;
}
/** Local time, as "2030-12-31T20:00". */
type DateTimeField<Key extends string = string> = ValueField<'datetime', Key, string>;

/** What may be uploaded where it is more than a picture. */
export interface UploadTerms {
  readonly kind: UploadKind;
  readonly accept: string;
  readonly buttonLabel: string;
  readonly placeholder: string;
  /** The setting that holds what becomes of its background. */
  readonly modeKey?: string;
  /** It can be taken from the account's files on the service, too. They tell this setting what they are. */
  readonly typeKey?: string;
}

/** A field that edits a value. */
export type SettingField =
  | NumberField
  | SelectField
  | CheckboxField
  | ColorField
  | TextField
  | EffectField
  | ImageField
  | DateTimeField;

/** One row of a settings form. */
export type SettingsField = SettingField | ButtonField;

/** The settings that a field edits: its own, and for a file what becomes of that. */
export function keysOf(field: SettingsField): readonly string[] {
  const modeKey = field.type === 'image' && field.upload?.modeKey;
  return modeKey ? [field.key, modeKey] : [field.key];
}

/** A ready look: settings that are changed together. */
export interface WidgetPreset {
  readonly id: string;
  readonly name: string;
  readonly values: Fields;
}

export type StorageKind =
  'donate-popup' | 'top-donate' | 'history-donate' | 'sakura' | 'voice-donate' | 'app-widget';

/** What can be set on one layer, in the order of its form. */
export interface LayerSchema<
  FormFields extends readonly SettingsField[] = readonly SettingsField[],
  Defaults extends Fields = Fields,
> {
  readonly title: string;
  readonly icon: string;
  /** Where the settings are kept; missing for a widget that only the service knows. */
  readonly storageKind?: StorageKind;
  /** With further settings that no field edits. */
  readonly defaultConfig: Defaults;
  readonly settingsFields: FormFields;
  /** The keys of the fields under the headings of the form, in its order; the advanced ones have their own. */
  readonly groups?: Groups<string>;
  readonly presets?: readonly WidgetPreset[];
}

type Groups<Key extends string> = Readonly<Record<string, readonly Key[]>>;

/** A layer whose settings are its own record, not a section of the donate effects. */
export function widgetLayer<
  const FormFields extends readonly SettingsField[],
  const Others extends Fields = Record<never, never>,
>(layer: {
  readonly title: string;
  readonly icon: string;
  readonly groups: Groups<FormFields[number]['key'] | Extract<keyof NoInfer<Others>, string>>;
  readonly settingsFields: FormFields;
  readonly otherDefaults?: Others;
}): LayerSchema<FormFields, Others> {
  const { otherDefaults, ...schema } = layer;
  const defaultConfig = Object.assign(defaultsOf(schema.settingsFields), otherDefaults);
  return { ...schema, storageKind: 'app-widget', defaultConfig };
}

/** A layer whose settings are a section of the donate effects, which has all their defaults. */
export function donateLayer<
  const FormFields extends readonly SettingsField[],
  const Defaults extends Fields,
>(
  layer: LayerSchema<FormFields, Defaults> & {
    readonly groups: Groups<FormFields[number]['key']>;
  },
): LayerSchema<FormFields, Defaults> {
  return layer;
}

export function defaultsOf(fields: readonly SettingsField[]): Fields {
  return Object.fromEntries(
    fields.flatMap((field) =>
      field.type === 'button' ? [] : [[field.key, field.default] as const],
    ),
  );
}

export function number<Key extends string>(
  key: Key,
  label: string,
  value: number,
  min?: number,
  max?: number,
): NumberField<Key, number> {
  const bounds = min !== undefined && max !== undefined && { min, max };
  return { key, label, type: 'number', default: value, ...bounds };
}

export function optionalNumber<Key extends string>(
  key: Key,
  label: string,
): NumberField<Key, number | ''> {
  return { key, label, type: 'number', default: '', allowEmptyNumber: true };
}

export function checkbox<Key extends string>(
  key: Key,
  label: string,
  value: boolean,
): CheckboxField<Key> {
  return { key, label, type: 'checkbox', default: value };
}

export function select<Key extends string, const Options extends readonly SelectOption[]>(
  key: Key,
  label: string,
  value: Options[number][0],
  options: Options,
): SelectField<Key, Options[number][0]> {
  return { key, label, type: 'select', default: value, options };
}

export function color<Key extends string>(key: Key, label: string, value: string): ColorField<Key> {
  return { key, label, type: 'color', default: value };
}

export function text<Key extends string>(key: Key, label: string, value: string): TextField<Key> {
  return { key, label, type: 'text', default: value };
}

export function textarea<Key extends string>(
  key: Key,
  label: string,
  value: string,
): TextField<Key> {
  return { key, label, type: 'textarea', default: value };
}

export function effect<Key extends string>(
  key: Key,
  label: string,
  value: SideEffect,
): EffectField<Key> {
  return { key, label, type: 'effect', default: value };
}

export function image<Key extends string>(
  key: Key,
  label: string,
  upload?: UploadTerms,
): ImageField<Key> {
  return { key, label, type: 'image', default: '', ...(upload && { upload }) };
}

export function datetime<Key extends string>(key: Key, label: string): DateTimeField<Key> {
  return { key, label, type: 'datetime', default: '' };
}

export function offering<const Field extends SettingField>(
  field: Field,
  ...offers: readonly Field['default'][]
): Field {
  return { ...field, offers };
}

export function advanced<const FormFields extends readonly SettingsField[]>(
  ...fields: FormFields
): readonly FormFields[number][] {
  const rows: readonly FormFields[number][] = fields;
  return rows.map((field) => ({ ...field, advanced: true }));
}
