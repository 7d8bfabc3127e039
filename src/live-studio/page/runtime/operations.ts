/*
 * Carries out one request on the scenes held by LIVE Studio's window: lists them, adds a browser
 * source or changes existing ones. Each request finds the binding and reads the state afresh. A
 * scan answers from that state, while the others work out whole records from it and hand them to a
 * single action that records no history. Every refusal here is thrown before that action, so a
 * refused request has changed nothing.
 */
import { type Fields, fieldsOf, isFields, textOf } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import type {
  RuntimeSource,
  StudioOperation,
  StudioRuntimeRequest,
  StudioRuntimeResult,
} from '../../runtime.ts';
import { getSourceEntry, scanStudioScenes, scanStudioSources } from '../../sceneModel.ts';
import {
  defaultSizeValues,
  type FieldValue,
  freeSourceName,
  fullSceneValues,
  newBrowserSource,
  requireNewSource,
  resolutionValues,
} from '../../sourceChanges.ts';
import { normalizeStudioUrl, withStudioMarker } from '../../studioLink.ts';
import {
  findBinding,
  openSceneId,
  readScenes,
  type StudioBinding,
  WITHOUT_HISTORY,
} from './binding.ts';
import { readTrouble } from './trouble.ts';

/** The desk's judgement of links, as the host hands it over. */
export interface LinkPolicy {
  readonly isAddable: (link: string) => boolean;
  readonly isQuorvela: (link: string) => boolean;
  readonly hasMarker: (link: string) => boolean;
}

/** What a request changes in a source. */
function valuesOf(
  request: Exclude<StudioOperation, { op: 'scan' | 'add' }>,
  source: Fields,
  marker: string,
): readonly FieldValue[] {
  // The marker belongs to the single source, so it is laid over the request's own fields. The
  // operations left for the default only switch visibility: 'show' gives true, any other false.
  switch (request.op) {
    case 'resolution':
      return resolutionValues(source, { ...request, marker });
    case 'fullscreen':
      return fullSceneValues(source, { ...request, marker });
    case 'restore-resolution':
      return defaultSizeValues(source);
    default:
      return [['visible', request.op === 'show']];
  }
}

export async function runOperation(
  request: StudioOperation & Pick<StudioRuntimeRequest, 'allowExternal'>,
  policy: LinkPolicy,
): Promise<StudioRuntimeResult> {
  const binding = findBinding();
  if (!binding) {
    throw new Refusal(
      503,
      'Đã kết nối TikTok LIVE Studio nhưng chưa tìm thấy các scene: Studio đang mở dở, hoặc là bản mới mà ứng dụng chưa biết.',
    );
  }
  const state = await readScenes(binding);
  // The link must be addable in any case; allowExternal doesn't replace that. An addable link that
  // is neither Quorvela's nor marked is editable only with allowExternal.
  const isEditable = (link: string) =>
    policy.isAddable(link) &&
    (request.allowExternal || policy.isQuorvela(link) || policy.hasMarker(link));

  if (request.op === 'scan') {
    const CurrentScene = await openSceneId(binding);
    const open = { [CurrentScene]: fieldsOf(state.sceneSource)[CurrentScene] };
    // Without everyScene only the open scene's sources are kept, while the scenes and layerMap
    // stay as read.
    const listed = request.everyScene ? state : { ...state, sceneSource: open };
    return {
      ok: true,
      CurrentScene,
      Scenes: scanStudioScenes(listed),
      Rows: scanStudioSources(listed, isEditable),
      // It reads the whole window: nothing for every two seconds.
      ...(request.everyScene && readTrouble()),
    };
  }
  // Adding has to branch off here, since what follows looks up sources that already exist.
  if (request.op === 'add') return add(binding, state, request, policy);

  // Each source is looked up and judged again, because the list that the caller chose from may be
  // old. One that is gone, is no browser source or has a link that may not be edited refuses the
  // whole request.
  const changed = request.sources.map((place) => {
    const source = getSourceEntry(state, place.SceneId, place.EntryId);
    const link = normalizeStudioUrl(textOf(fieldsOf(source?.payload).url));
    if (source?.type !== 'browser' || !isEditable(link)) {
      throw new Refusal(409, 'Nguồn đã đổi trong LIVE Studio. Hãy quét lại danh sách nguồn.');
    }
    return { place, source: withValues(source, valuesOf(request, source, place.Marker)) };
  });
  // All at once: whatever happens to LIVE Studio, no half of them is changed.
  const sources = Object.fromEntries(changed.map(({ place, source }) => [place.EntryId, source]));
  // The records are read under each place's SceneId but written under request.sceneId, so all
  // places must lie in that scene. They are keyed by EntryId; of two places with the same one, the
  // last would win.
  await binding.actions.updateSources(request.sceneId, sources, WITHOUT_HISTORY);
  // The refs are read from the changed records, so a link that the change rewrote is reported in
  // its new form.
  return { ok: true, refs: changed.map(({ place, source }) => refTo(place, source)) };
}

async function add(
  binding: StudioBinding,
  state: Fields,
  request: Extract<StudioOperation, { op: 'add' }>,
  { isAddable }: LinkPolicy,
): Promise<StudioRuntimeResult> {
  const { sceneId, entryId, groupId, marker } = request;
  const scene = scanStudioScenes(state).find(({ Id }) => Id === sceneId);
  if (!scene) throw new Refusal(400, 'Scene không còn tồn tại. Hãy tải lại danh sách scene.');
  if (scene.Locked) {
    throw new Refusal(400, 'Scene đang khóa. Mở khóa scene trong LIVE Studio rồi thử lại.');
  }
  // The link is checked before the marker goes in, so isAddable judges it as it was asked for.
  const link = withStudioMarker(requireNewSource(request.name, request.url, isAddable), marker);
  const { data } = fieldsOf(fieldsOf(state.sceneSource)[sceneId]);
  // The request is spread first so that the free name and the marked link replace the raw ones.
  // The canvas is the size of the target scene, which need not be the open one.
  const source = newBrowserSource({
    ...request,
    id: entryId,
    groupId,
    name: freeSourceName(request.name, fieldsOf(data)),
    link,
    canvas: { width: scene.Width, height: scene.Height },
  });
  await binding.actions.addSource(sceneId, source, WITHOUT_HISTORY);
  const place = { SceneId: sceneId, EntryId: entryId, Marker: marker };
  return { ok: true, refs: [refTo(place, source)] };
}

const refTo = ({ SceneId, EntryId, Marker }: RuntimeSource, source: Fields) => ({
  SceneId,
  EntryId,
  Marker,
  Url: textOf(fieldsOf(source.payload).url),
});

/** The source with the new values; LIVE Studio's own record stays as it is. */
function withValues(source: Fields, values: readonly FieldValue[]): Fields {
  // Only the top level is copied here; a nested record is copied when a value goes into it, so the
  // state that was read stays untouched.
  const changed: Record<string, unknown> = { ...source };
  for (const [field, value] of values) {
    // A field is a plain name or a name with one member: 'visible' is set directly, while
    // 'payload.url' would replace url in a copy of payload. Any third part would be dropped.
    const [name = '', member] = field.split('.');
    // Read from the changed record, not from the source, so a second value for the same record
    // keeps the first.
    const record = changed[name];
    if (member === undefined) changed[name] = value;
    else if (isFields(record)) changed[name] = { ...record, [member]: value };
    else throw new Refusal(400, `Thiếu trường nguồn: ${name}`);
  }
  return changed;
}
