/*
 * Rebuilds an older list of scenes in today's layout: the scene records, each scene's sources with
 * their order, and the layers by orientation. Missing ids are made up from positions, so that the
 * scenes can still be shown. Whatever leaves a source or scene in doubt clears one flag for the
 * whole list, and parseStudioConfig then locks the file against changes.
 */
import { finiteOr } from '../../../lib/numbers.ts';
import { firstText } from '../../../lib/otherwise.ts';
import { type Fields, fieldsOf, listOf } from '../../../lib/read.ts';
import { newBrowserSource } from '../../sourceChanges.ts';
import { STUDIO_DEFAULT_SIZE } from '../../sourceSize.ts';
import { normalizeStudioUrl } from '../../studioLink.ts';

interface OlderScenes {
  /** The scenes as today's LIVE Studio keeps them. */
  readonly state: Fields;
  /** Every scene and source has an id of its own, and every source is surely a web page. */
  readonly isUnambiguous: boolean;
}

/** What an older LIVE Studio has left in `scenesData.list`. It doesn't say what kind a source is. */
export function convertOlderScenes(list: readonly unknown[]): OlderScenes {
  let isUnambiguous = true;
  const scenes: Fields[] = [];
  const sceneSource: Record<string, Fields> = {};
  const layerMap: Record<string, Record<string, readonly string[]>> = {
    vertical: {},
    horizontal: {},
  };

  for (const [sceneIndex, scene] of list.map(fieldsOf).entries()) {
    const ownId = firstText(scene.sceneId, scene.id);
    const sceneId = ownId || `scene-${sceneIndex + 1}`;
    // A third scene without an id becomes scene-3. With a repeated id, the later scene takes the
    // place of the earlier one in sceneSource, so edits by id could no longer tell them apart.
    if (!ownId || Object.hasOwn(sceneSource, sceneId)) isUnambiguous = false;

    const orientation = scene.landscape ? 'horizontal' : 'vertical';
    const canvas = scene.landscape ? { width: 1920, height: 1080 } : { width: 1080, height: 1920 };
    const name = firstText(scene.sceneName, scene.name, sceneId);
    scenes.push({ id: sceneId, name, orientation, isLocked: false, schemaVersion: 1 });

    const data: Record<string, Fields> = {};
    for (const [index, source] of listOf(scene.sources).map(fieldsOf).entries()) {
      const property = fieldsOf(source.property);
      const payload = fieldsOf(source.payload);
      const link = firstText(property.url, payload.url, source.url);
      const ownEntryId = firstText(source.sourceId, source.id);
      const id = ownEntryId || `${sceneId}-${index + 1}`;
      const isWebPage = /^https?:/i.test(normalizeStudioUrl(link));
      // Has to run before the entry is stored below, or each id would look like a repeated one.
      if (!ownEntryId || !isWebPage || Object.hasOwn(data, id)) isUnambiguous = false;

      const entry = newBrowserSource({
        id,
        groupId: id,
        name: firstText(source.name, id),
        link,
        width: finiteOr(property.width ?? payload.cx, STUDIO_DEFAULT_SIZE.width),
        height: finiteOr(property.height ?? payload.cy, STUDIO_DEFAULT_SIZE.height),
        visible: source.visible !== false,
        audio: false,
        fillScene: false,
        canvas,
      });
      // Without a type it isn't passed off as a browser source, yet it keeps its place in the data
      // and the order.
      data[id] = isWebPage ? entry : { ...entry, type: '' };
      // Each source is a layer group of its own, under the same id that it got as groupId.
      layerMap[orientation] = { ...layerMap[orientation], [id]: [id] };
    }
    sceneSource[sceneId] = { data, order: Object.keys(data) };
  }
  return { state: { scenes, sceneSource, layerMap }, isUnambiguous };
}
