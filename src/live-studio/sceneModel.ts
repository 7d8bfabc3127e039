/**
 * The scenes of LIVE Studio and the browser sources in them, as they stand under `SourceService.state` of its scene
 * file, and in its memory while it runs. A missing or mistyped value inside a scene reads as a default.
 */
import { finiteOr } from '../lib/numbers.ts';
import { choiceOr } from '../lib/otherwise.ts';
import { type Fields, fieldsOf, isFields, listOf, own, textOf } from '../lib/read.ts';
import { type SourceSize, STUDIO_DEFAULT_SIZE } from './sourceSize.ts';
import type { StudioSceneRow } from './state.ts';
import { normalizeStudioUrl } from './studioLink.ts';

/** One browser source with its whole link, which opens the overlay: it never leaves the host. */
export interface SourceFacts {
  readonly SceneId: string;
  readonly EntryId: string;
  readonly SceneName: string;
  readonly Name: string;
  readonly Url: string;
  readonly Width: number;
  readonly Height: number;
  readonly Custom: boolean;
  readonly Visible: boolean;
  /** Whether the desk may change it. */
  readonly Supported: boolean;
}

type Orientation = StudioSceneRow['Orientation'];

/** Of a scene in which no source tells it. */
const CANVAS: Readonly<Record<Orientation, SourceSize>> = {
  vertical: { width: 1080, height: 1920 },
  horizontal: { width: 1920, height: 1080 },
  dual: { width: 1080, height: 1920 },
};

const orientationOf = (scene: Fields): Orientation =>
  choiceOr(scene.orientation, ['vertical', 'horizontal', 'dual'], 'vertical');

const nameOf = (scene: Fields) => textOf(scene.name) || textOf(scene.id);

/** A scene's sources of every kind, by their ids. Undefined for a scene without such a list. */
function entriesOf(state: Fields, sceneId: string): Fields | undefined {
  const data = fieldsOf(own(fieldsOf(state.sceneSource), sceneId)).data;
  return isFields(data) ? data : undefined;
}

export function getSourceEntry(
  state: Fields,
  sceneId: string,
  entryId: string,
): Fields | undefined {
  const entry = own(entriesOf(state, sceneId) ?? {}, entryId);
  return isFields(entry) ? entry : undefined;
}

/** The canvas in which a source's place is told; undefined when the source doesn't tell it. */
export function canvasOf(entry: Fields): SourceSize | undefined {
  const transform = fieldsOf(entry.transform);
  const width = finiteOr(transform.preview_cx, 0);
  const height = finiteOr(transform.preview_cy, 0);
  return width > 0 && height > 0 ? { width, height } : undefined;
}

export const isPlausibleCanvas = ({ width, height }: SourceSize) =>
  width <= 16_384 && height <= 16_384;

/** In LIVE Studio's order. */
export function scanStudioScenes(state: Fields): readonly StudioSceneRow[] {
  const scenes = listOf(state.scenes)
    .map(fieldsOf)
    .flatMap((scene) => {
      const id = textOf(scene.id);
      const entries = id && entriesOf(state, id);
      return entries ? [{ id, scene, canvas: sceneCanvas(entries) }] : [];
    });
  return scenes.map(({ id, scene, canvas }) => {
    const orientation = orientationOf(scene);
    const { width, height } =
      canvas ??
      scenes.find((other) => other.canvas && ownOrientation(other.scene) === orientation)?.canvas ??
      CANVAS[orientation];
    return {
      Id: id,
      Name: nameOf(scene),
      Orientation: orientation,
      Width: width,
      Height: height,
      Locked: scene.isLocked === true,
    };
  });
}

/** A scene of an unknown kind lends its canvas to nobody. */
const ownOrientation = (scene: Fields) => textOf(scene.orientation ?? 'vertical');

function sceneCanvas(entries: Fields): SourceSize | undefined {
  for (const value of Object.values(entries)) {
    const entry = fieldsOf(value);
    const canvas = finiteOr(entry.track, 0) === 0 ? canvasOf(entry) : undefined;
    if (canvas && isPlausibleCanvas(canvas)) return canvas;
  }
  return undefined;
}

/** Every browser source, scene by scene. `isEditable` judges its link as the desk would write it. */
export function scanStudioSources(
  state: Fields,
  isEditable: (link: string) => boolean,
): readonly SourceFacts[] {
  const names = new Map(
    listOf(state.scenes)
      .map(fieldsOf)
      .map((scene) => [textOf(scene.id), nameOf(scene)]),
  );
  return Object.keys(fieldsOf(state.sceneSource)).flatMap((sceneId) =>
    Object.entries(entriesOf(state, sceneId) ?? {}).flatMap(([entryId, value]) => {
      const entry = fieldsOf(value);
      if (entry.type !== 'browser') return [];
      const payload = fieldsOf(entry.payload);
      const link = textOf(payload.url);
      return [
        {
          SceneId: sceneId,
          EntryId: entryId,
          SceneName: names.get(sceneId) || sceneId,
          Name: textOf(entry.name) || entryId,
          Url: link,
          Width: Math.round(finiteOr(payload.cx, STUDIO_DEFAULT_SIZE.width)),
          Height: Math.round(finiteOr(payload.cy, STUDIO_DEFAULT_SIZE.height)),
          Custom: payload.enableCustomResolution === true,
          Visible: entry.visible !== false,
          Supported: isEditable(normalizeStudioUrl(link)),
        },
      ];
    }),
  );
}
