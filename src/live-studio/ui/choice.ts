import type { StudioSourceView } from '../state.ts';

export interface SourceChoice {
  /** The sources of the scene that is looked at, or of all. */
  readonly shown: readonly StudioSourceView[];
  /** Those of them that the desk can change now. */
  readonly changeable: readonly StudioSourceView[];
  /** Those of them that are ticked. */
  readonly chosen: readonly StudioSourceView[];
}

export const canChange = ({ supported, available }: StudioSourceView) => supported && available;

/** Which sources are meant. Until somebody ticks or unticks one, all are that can be changed. */
export function chooseSources(
  sources: readonly StudioSourceView[],
  sceneId: string,
  ticked: ReadonlySet<string> | undefined,
): SourceChoice {
  const shown = sources.filter((source) => !sceneId || source.sceneId === sceneId);
  const changeable = shown.filter(canChange);
  return {
    shown,
    changeable,
    chosen: changeable.filter(({ key }) => !ticked || ticked.has(key)),
  };
}

/** The sources scene by scene, as they come. */
export function byScene(
  sources: readonly StudioSourceView[],
): readonly (readonly [StudioSourceView, ...StudioSourceView[]])[] {
  const scenes = new Map<string, [StudioSourceView, ...StudioSourceView[]]>();
  for (const source of sources) {
    const scene = scenes.get(source.sceneId);
    if (scene) scene.push(source);
    else scenes.set(source.sceneId, [source]);
  }
  return [...scenes.values()];
}
