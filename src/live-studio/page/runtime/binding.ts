/**
 * Where LIVE Studio's main window keeps its scenes. What is expected of LIVE Studio stands in this file alone: a
 * version that keeps them elsewhere needs a change here.
 */
import { fieldsOf, isFields } from '../../../lib/read.ts';
import { findModuleLoader, modulesWith } from './moduleLoader.ts';

interface Snapshots {
  getSnapshot(): unknown;
}

const WITHOUT_HISTORY = { recordHistory: false };

export interface StudioBinding {
  /** What also stands under `SourceService.state` of the scene file, and the id of the open scene. */
  readonly service: Readonly<
    Record<'scenes' | 'sceneSource' | 'layerMap' | 'currentScene', Snapshots>
  >;
  readonly actions: {
    /** Puts new records in the place of some sources of a scene. */
    updateSources(
      sceneId: string,
      sources: Readonly<Record<string, unknown>>,
      how: typeof WITHOUT_HISTORY,
    ): unknown;
    /** Puts a source on top of a scene. */
    addSource(sceneId: string, source: unknown, how: typeof WITHOUT_HISTORY): unknown;
    /** Fits a source of the open scene. */
    fullScreenSource(
      entryId: string,
      fit: 'contain' | 'fill',
      how: typeof WITHOUT_HISTORY,
    ): unknown;
  };
}

const STORES = ['scenes', 'sceneSource', 'layerMap', 'currentScene'];
const ACTIONS = ['updateSources', 'addSource', 'fullScreenSource'];

function isBinding(value: unknown): value is StudioBinding {
  const { service, actions } = fieldsOf(value);
  const has = (record: unknown, name: string) =>
    isFields(record) && typeof record[name] === 'function';
  return (
    isFields(service) &&
    STORES.every((name) => has(service[name], 'getSnapshot')) &&
    ACTIONS.every((name) => has(actions, name))
  );
}

declare global {
  var __quorvelaSourceControlV1: { readonly binding: StudioBinding } | undefined;
}

/** Undefined while LIVE Studio is still starting, and in a version that keeps its scenes elsewhere. */
export function findBinding(): StudioBinding | undefined {
  globalThis.__quorvelaSourceControlV1 ??= lookForBinding();
  return globalThis.__quorvelaSourceControlV1?.binding;
}

function lookForBinding(): { readonly binding: StudioBinding } | undefined {
  const loader = findModuleLoader();
  if (!loader) return undefined;
  for (const { id } of modulesWith(loader, 'fullScreenSource')) {
    const exported = loader(id);
    const binding = [exported, ...Object.values(fieldsOf(exported))].find(isBinding);
    if (binding) return { binding };
  }
  return undefined;
}

/** The scenes with their sources, as the scene file would hold them. */
export async function readScenes({ service }: StudioBinding) {
  const [scenes, sceneSource, layerMap] = await Promise.all([
    service.scenes.getSnapshot(),
    service.sceneSource.getSnapshot(),
    service.layerMap.getSnapshot(),
  ]);
  return { scenes, sceneSource, layerMap };
}

export async function openSceneId({ service }: StudioBinding): Promise<string> {
  return String((await service.currentScene.getSnapshot()) ?? '');
}

export { WITHOUT_HISTORY };
