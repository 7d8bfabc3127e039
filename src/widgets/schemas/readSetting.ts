import { finiteNumberOf, textOf } from '../../lib/read.ts';
import type { LayerSchema, SettingField } from './settingsSchema.ts';

declare const unlisted: unique symbol;

/** A choice that the desk does not offer: the web may know more. */
export type Unlisted = string & { readonly [unlisted]: never };

export type SettingValue<Field extends SettingField> = Field extends { type: 'select' | 'effect' }
  ? Field['default'] | Unlisted
  : Field['default'];

type SettingFieldOf<Layer extends LayerSchema> = Extract<
  Layer['settingsFields'][number],
  SettingField
>;

/** The settings of a layer: the values of its fields, and what it keeps without a field. */
export type SettingsOf<Layer extends LayerSchema> = {
  readonly [Field in SettingFieldOf<Layer> as Field['key']]: SettingValue<Field>;
} & {
  readonly [Key in Exclude<keyof Layer['defaultConfig'], SettingFieldOf<Layer>['key']>]: ValueLike<
    Layer['defaultConfig'][Key]
  >;
};

/** A value of the default's kind. */
export type ValueLike<Default> = Default extends boolean
  ? boolean
  : Default extends number
    ? number
    : Default extends string
      ? string
      : Default extends readonly unknown[]
        ? readonly unknown[]
        : unknown;

/**
 * What a stored value means to its field: the form shows it and the host goes by it. What the field could not
 * hold reads as its default, but what lies outside its bounds or options stays.
 */
export function readSetting<Field extends SettingField>(
  field: Field,
  stored: unknown,
): SettingValue<Field>;
export function readSetting(field: SettingField, stored: unknown): unknown {
  return field.type === 'number' && field.allowEmptyNumber
    ? (finiteNumberOf(stored) ?? '')
    : readLike(field.default, stored);
}

/** The stored value as one of the default's kind. */
export function readLike(otherwise: unknown, stored: unknown): unknown {
  if ((stored ?? null) === null) return otherwise;
  if (Array.isArray(otherwise)) return Array.isArray(stored) ? stored : otherwise;
  if (typeof otherwise === 'boolean') return Boolean(stored);
  if (typeof otherwise === 'number') return finiteNumberOf(stored) ?? otherwise;
  if (typeof otherwise !== 'string') return stored;
  return typeof stored === 'string' ? stored : textOf(stored) || otherwise;
}
