/** Works out changes of LIVE Studio's scene file. Nothing is written here. */
import { finiteOr } from '../../../lib/numbers.ts';
import { type Fields, fieldsOf, isFields, listOf, own, textOf } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { getSourceEntry, scanStudioScenes } from '../../sceneModel.ts';
import {
  defaultSizeValues,
  type FieldValue,
  freeSourceName,
  fullSceneValues,
  newBrowserSource,
  requireNewSource,
  resolutionValues,
} from '../../sourceChanges.ts';
import type { SourceSize } from '../../sourceSize.ts';
import { newStudioMarker, withStudioMarker } from '../../studioLink.ts';
import { isAddableStudioUrl } from '../../urlPolicy.ts';
import type { StudioSourceRow } from '../sourceRows.ts';
import { type FitMode, type ManagedSource, sha256Hex } from '../sourceSettings.ts';
import type { AddedSource, FieldChange, SourceChange } from './backup.ts';
import { editJson, type MemberEdits, setMember } from './jsonEdits.ts';
import type { SceneFile } from './sceneFile.ts';

export interface StudioEditPlan {
  /** The scene file's next text. */
  readonly json: string;
  /** What changes, to be undone. */
  readonly changes: readonly SourceChange[];
  /**
   * Filled by prepareStudioAddSource alone; the plans that alter existing sources list theirs in
   * `changes`.
   */
  readonly added: readonly AddedSource[];
  /** Whose size the desk keeps from now on. */
  readonly managed: readonly ManagedSource[];
}

export const SOURCES = ['SourceService', 'state', 'sceneSource'];
export const LAYERS = ['SourceService', 'state', 'layerMap'];

/** Where a source stands in the scene file. */
export const sourcePath = (sceneId: string, entryId: string) => [
  ...SOURCES,
  sceneId,
  'data',
  entryId,
];

/** Gives each chosen source the size and its marker, and on wish fits it into its scene. */
export function prepareStudioResolution(
  file: SceneFile,
  rows: readonly StudioSourceRow[],
  size: SourceSize,
  fit: boolean,
): StudioEditPlan {
  return resize(file, rows, size, fit ? 'contain' : 'none', (source, marker) =>
    resolutionValues(source, { ...size, marker, fit }),
  );
}

/** Gives each chosen source the size and stretches it over its scene. */
export function prepareStudioFullscreen(
  file: SceneFile,
  rows: readonly StudioSourceRow[],
  size: SourceSize,
): StudioEditPlan {
  return resize(file, rows, size, 'fill', (source, marker) =>
    fullSceneValues(source, { ...size, marker }),
  );
}

export function prepareStudioVisibility(
  file: SceneFile,
  rows: readonly StudioSourceRow[],
  visible: boolean,
): StudioEditPlan {
  // One field changes, so link, marker and size stay, and the plan names no managed sources.
  return change(file, rows, () => [['visible', visible]]);
}

/** Gives each chosen source back to LIVE Studio's own size. */
export function prepareStudioDefaultSize(
  file: SceneFile,
  rows: readonly StudioSourceRow[],
): StudioEditPlan {
  return change(file, rows, defaultSizeValues);
}

/**
 * Shared by the two plans that set a size: `valuesOf` decides which fields change, and FitMode is
 * merely noted for the managed sources.
 */
function resize(
  file: SceneFile,
  rows: readonly StudioSourceRow[],
  { width, height }: SourceSize,
  FitMode: FitMode,
  valuesOf: (source: Fields, marker: string) => readonly FieldValue[],
): StudioEditPlan {
  const plan = change(file, rows, (source, { Marker }) => valuesOf(source, Marker));
  // Rows and changes are paired by index, which holds because change() maps the same rows in the
  // same order. The hash is thus that of the link as it stands after the change, with the row's
  // marker beside it.
  const managed = rows.map(({ SceneId, EntryId, Marker }, index) => ({
    SceneId,
    EntryId,
    Marker,
    UrlHash: plan.changes[index]?.UrlHash ?? '',
    Width: width,
    Height: height,
    FitMode,
  }));
  return { ...plan, managed };
}

/** Changes the members that are named for each source, and nothing else in the file. */
function change(
  file: SceneFile,
  rows: readonly StudioSourceRow[],
  valuesOf: (source: Fields, row: StudioSourceRow) => readonly FieldValue[],
): StudioEditPlan {
  // One map gathers the edits of all rows, so the text is gone through once, after the last row. A
  // refusal on any row leaves no plan at all.
  const edits: MemberEdits = new Map();
  const changes = rows.map((row): SourceChange => {
    const { SceneId, EntryId } = row;
    // A source that isn't there counts as an empty record; a dotted field such as payload.url then
    // finds no holder, and fieldChange refuses.
    const source = getSourceEntry(file.state, SceneId, EntryId) ?? {};
    const values = valuesOf(source, row);
    // The link after the change is what gets hashed: the new payload.url if the values hold one,
    // otherwise the row's own, as when only the visibility changes.
    const link = values.find(([field]) => field === 'payload.url')?.[1] ?? row.Url;
    return {
      SceneId,
      EntryId,
      UrlHash: sha256Hex(textOf(link)),
      Fields: values.map(([Field, After]) => {
        const path = Field.split('.');
        // 'payload.url' becomes the last two steps of the path. An undefined value notes a
        // removal.
        setMember(edits, [...sourcePath(SceneId, EntryId), ...path], After);
        return fieldChange(source, Field, After);
      }),
    };
  });
  return { json: editJson(file.text, edits), changes, added: [], managed: [] };
}

/**
 * Reads the source as it was parsed, which noting edits doesn't touch, so Before is the old value:
 * visible going from true to false gives Existed true, Before true, After false. A member that is
 * missing gets Existed false and no Before, which keeps it apart from one that holds null.
 */
function fieldChange(source: Fields, Field: string, After: unknown): FieldChange {
  const { holder, name } = placeOfField(source, Field);
  if (!holder) throw new Refusal(400, `Thiếu trường nguồn: ${Field.split('.')[0]}`);
  if (!Object.hasOwn(holder, name)) return { Field, Existed: false, After };
  return { Field, Existed: true, Before: holder[name], After };
}

/** The record that holds a member, which may be the source itself. */
export function placeOfField(source: Fields, field: string) {
  // Takes one or two names: 'visible' lies in the source itself, 'payload.url' is url within
  // payload. A third name would be dropped here but followed by change(), so fields must not go
  // deeper.
  const [first = '', second] = field.split('.');
  if (second === undefined) return { holder: source, name: first };
  const record = source[first];
  return { holder: isFields(record) ? record : undefined, name: second };
}

export interface AddedSourceRequest extends SourceSize {
  readonly sceneId: string;
  readonly name: string;
  readonly url: string;
  readonly visible: boolean;
  readonly audio: boolean;
  readonly fillScene: boolean;
}

/** Puts a new browser source on top of a scene. */
export function prepareStudioAddSource(
  file: SceneFile,
  request: AddedSourceRequest,
): StudioEditPlan {
  const { state } = file;
  const scene = scanStudioScenes(state).find(({ Id }) => Id === request.sceneId);
  if (!scene) {
    throw new Refusal(400, 'Scene không còn tồn tại. Hãy tải lại danh sách scene.');
  }
  if (scene.Locked) {
    throw new Refusal(
      400,
      'Scene đang khóa. Mở khóa scene trong LIVE Studio rồi lưu lại trước khi thêm link.',
    );
  }
  const record = listOf(state.scenes)
    .map(fieldsOf)
    .find(({ id }) => textOf(id) === scene.Id);
  // A scene that states no version counts as version 1, the layout that the edits below are made
  // for.
  if (finiteOr(record?.schemaVersion, 1) !== 1) {
    throw new Refusal(
      400,
      'Scene dùng schema mới. Hãy dùng kết nối TRỰC TIẾP để Studio tự tạo nguồn.',
    );
  }
  const link = requireNewSource(request.name, request.url, isAddableStudioUrl);
  const { data, order } = fieldsOf(own(fieldsOf(state.sceneSource), scene.Id));
  // The order is written back whole with the new id in front, so it must be a proper list of ids
  // beforehand.
  if (!isFields(data) || !Array.isArray(order) || !order.every((id) => typeof id === 'string')) {
    throw new Refusal(
      400,
      'Thứ tự nguồn của scene chưa hợp lệ; hãy mở Studio lưu scene rồi thử lại.',
    );
  }
  const { layerMap } = state;
  // The map itself must be there, but the scene's orientation may be missing from it: the edit
  // then makes it, and CreatedOrientation records that for the undo.
  if (!isFields(layerMap)) {
    throw new Refusal(400, 'Thiếu layerMap của Studio. Hãy mở Studio và lưu scene trước.');
  }

  // This id names the source in the scene's data and order; groupId names the layer group that
  // holds it.
  const id = crypto.randomUUID();
  const groupId = crypto.randomUUID();
  const marker = newStudioMarker();
  // The same marked link goes into the source and into the managed hash, so the two agree.
  const marked = withStudioMarker(link, marker);
  // The request is spread first, so that the free name replaces the one asked for.
  const source = newBrowserSource({
    ...request,
    id,
    groupId,
    name: freeSourceName(request.name, data),
    link: marked,
    canvas: { width: scene.Width, height: scene.Height },
  });
  const edits: MemberEdits = new Map();
  // The source has to appear in three places at once: in the scene's data, in its order and in a
  // layer group. One editJson call puts in all three.
  setMember(edits, sourcePath(scene.Id, id), source);
  // The front of the order is the top of the scene: ['a', 'b'] becomes [id, 'a', 'b'].
  setMember(edits, [...SOURCES, scene.Id, 'order'], [id, ...order]);
  setMember(edits, [...LAYERS, scene.Orientation, groupId], [id]);

  const place = { SceneId: scene.Id, EntryId: id };
  return {
    json: editJson(file.text, edits),
    changes: [],
    added: [
      {
        ...place,
        Orientation: scene.Orientation,
        CreatedOrientation: !isFields(own(layerMap, scene.Orientation)),
        Expected: source,
      },
    ],
    managed: [
      {
        ...place,
        Marker: marker,
        UrlHash: sha256Hex(marked),
        Width: request.width,
        Height: request.height,
        FitMode: request.fillScene ? 'fill' : 'none',
      },
    ],
  };
}
