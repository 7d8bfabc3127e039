import { type Fields, own } from '../../lib/read.ts';
import { WIDGETS } from '../../widgets/catalogue.ts';
import { getNativeLayerSchema } from '../../widgets/layerSchemas.ts';

const DEFAULTS: Readonly<Record<string, Fields>> = Object.fromEntries(
  WIDGETS.map(({ id }) => [id, getNativeLayerSchema(id)?.defaultConfig ?? {}]),
);

/** What a widget's settings are until somebody changes them. */
export function layerDefaults(id: string): Fields {
  return own(DEFAULTS, id) ?? {};
}

/** A setting that is missing or null counts as its default. */
export function withDefaults(config: Fields, defaults: Fields): Fields {
  const missing = Object.entries(defaults).filter(([key]) => (own(config, key) ?? null) === null);
  return { ...config, ...Object.fromEntries(missing) };
}
