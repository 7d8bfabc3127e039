import type { StudioSourceView } from '../state.ts';
import { isQuorvelaStudioUrl } from '../urlPolicy.ts';

export interface SourceChoice {
  /** The sources of the scene that is looked at, or of all. */
  readonly shown: readonly StudioSourceView[];
  /** Those that the desk can change now. */
  readonly changeable: readonly StudioSourceView[];
  /** Those of them that are the desk's own. Others are changed only when they are ticked. */
  readonly own: readonly StudioSourceView[];
  readonly ticked: readonly StudioSourceView[];
  /** What an action changes: the ticked ones, or without any all that are the desk's own. */
  readonly meant: readonly StudioSourceView[];
}

const canChange = ({ supported, available }: StudioSourceView) => supported && available;

/** The account's overlays, and what the desk has added. */
const isOwn = ({ url, marker }: StudioSourceView) => marker !== '' || isQuorvelaStudioUrl(url);

/** Until somebody ticks or unticks a source, all of the desk's own are ticked. */
export function chooseSources(
  sources: readonly StudioSourceView[],
  sceneId: string,
  keys: ReadonlySet<string> | undefined,
): SourceChoice {
  const shown = sources.filter((source) => !sceneId || source.sceneId === sceneId);
  const changeable = shown.filter(canChange);
  const own = changeable.filter(isOwn);
  const ticked = keys ? changeable.filter(({ key }) => keys.has(key)) : own;
  return { shown, changeable, own, ticked, meant: ticked.length > 0 ? ticked : own };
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
