/**
 * What can be taken back on the stage. A step holds what its own edit has changed, and puts back that alone: what the
 * web, another window or the settings have changed since stays.
 */
import { configOf } from './configs.ts';
import { decorLayersOf } from './jarDecor.ts';
import type { StudioLayout } from './layout.ts';
import { takeAnswer } from './workingCopy.ts';

/** The stage without the edit and with it, as though nobody else had touched it. */
interface Step {
  readonly before: StudioLayout;
  readonly after: StudioLayout;
  /** Edits of one kind in a row are one step, such as those of a key that is held. */
  readonly kind: string;
}

/** The latest steps come last. */
export interface History {
  readonly past: readonly Step[];
  readonly future: readonly Step[];
}

export const NO_HISTORY: History = { past: [], future: [] };

const STEPS_KEPT = 35;

const add = (steps: readonly Step[], step: Step) => [...steps, step].slice(-STEPS_KEPT);

export type Change = (layout: StudioLayout) => StudioLayout;

/** After an edit of this stage. Without a kind it is a step of its own. */
export function withStep(
  { past }: History,
  layout: StudioLayout,
  change: Change,
  kind = '',
): History {
  const last = past.at(-1);
  const joined = kind && last?.kind === kind ? last : undefined;
  const before = joined?.before ?? withDecorList(layout);
  const after = change(joined?.after ?? before);
  return { past: add(joined ? past.slice(0, -1) : past, { before, after, kind }), future: [] };
}

/** The next edit begins a step of its own, whatever its kind. */
export function withoutJoin({ past, future }: History): History {
  return { past: past.map((step) => (step.kind ? { ...step, kind: '' } : step)), future };
}

interface Turn {
  readonly history: History;
  readonly layout: StudioLayout;
}

/** The stage without its last step; nothing when there is none. */
export function undone({ past, future }: History, layout: StudioLayout): Turn | undefined {
  const step = past.at(-1);
  if (!step) return;
  const history = { past: past.slice(0, -1), future: add(future, { ...step, kind: '' }) };
  return { history, layout: takeAnswer(step.before, layout, step.after) };
}

export function redone({ past, future }: History, layout: StudioLayout): Turn | undefined {
  const step = future.at(-1);
  if (!step) return;
  const history = { past: add(past, step), future: future.slice(0, -1) };
  return { history, layout: takeAnswer(step.after, layout, step.before) };
}

/** A jar without a list of decor has an empty one: only so the first piece can be taken out of it again. */
function withDecorList(layout: StudioLayout): StudioLayout {
  const jar = configOf(layout, 'gift-jar');
  const appConfigs = {
    ...layout.appConfigs,
    'gift-jar': { ...jar, decorLayers: decorLayersOf(jar) },
  };
  return { ...layout, appConfigs };
}
