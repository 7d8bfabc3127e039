import { readFileSync, writeFileSync } from 'node:fs';
import { type Fields, fieldsOf, isFields, textOf } from '../../src/lib/read.ts';

interface Size {
  readonly width: number;
  readonly height: number;
}

/** What a running LIVE Studio has in its memory. */
export interface StudioMemory {
  /** As it stands under `SourceService.state` of the scene file. */
  readonly state: Fields;
  readonly openScene: string;
  /** Until the user presses "Mở tiếp". */
  readonly isLoaded: boolean;
  /** It lacks the rights to load its scenes. */
  readonly isBroken: boolean;
  /** The inner size of each source's hidden window, and the size in which it is captured. */
  readonly windows: Readonly<Record<string, Size>>;
  readonly captures: Readonly<Record<string, Size>>;
}

export interface StudioMemoryStore {
  read(): StudioMemory;
  change(patch: Partial<StudioMemory>): void;
  source(id: string): Fields;
  /** Puts records in the place of a scene's sources. */
  updateSources(sceneId: string, sources: Fields): void;
  addSource(sceneId: string, source: Fields): void;
  fitSource(id: string, fit: string): void;
  /** LIVE Studio drops a custom resolution now and then. */
  forgetSize(id: string): void;
}

const DEFAULT_SIZE = { width: 800, height: 600 };

/** Reads the scene file, as LIVE Studio does when it opens, and saves every change there. */
export function openMemory(file: string, changed: () => void): StudioMemoryStore {
  const stored = JSON.parse(readFileSync(file, 'utf8'));
  const state = fieldsOf(stored.SourceService.state);
  const [firstScene] = Object.keys(fieldsOf(state.sceneSource));
  let memory: StudioMemory = {
    state,
    openScene: firstScene ?? '',
    isLoaded: true,
    isBroken: false,
    windows: {},
    captures: {},
  };
  const sceneOf = (id: string) => fieldsOf(fieldsOf(memory.state.sceneSource)[id]);

  function change(patch: Partial<StudioMemory>): void {
    memory = { ...memory, ...patch };
    if (patch.state) {
      stored.SourceService.state = patch.state;
      writeFileSync(file, JSON.stringify(stored));
    }
    changed();
  }

  function changeScene(id: string, scene: Fields): void {
    const sceneSource = { ...fieldsOf(memory.state.sceneSource), [id]: scene };
    change({ state: { ...memory.state, sceneSource } });
  }

  function updateSources(sceneId: string, sources: Fields): void {
    const scene = sceneOf(sceneId);
    changeScene(sceneId, { ...scene, data: { ...fieldsOf(scene.data), ...sources } });
  }

  const source = (id: string) => fieldsOf(fieldsOf(sceneOf(memory.openScene).data)[id]);

  return {
    read: () => memory,
    change,
    source,
    updateSources,
    addSource(sceneId, added) {
      const { data, order } = sceneOf(sceneId);
      const id = textOf(added.id);
      changeScene(sceneId, {
        data: { ...fieldsOf(data), [id]: added },
        order: [id, ...(Array.isArray(order) ? order : [])],
      });
    },
    fitSource(id, fit) {
      const transform = fieldsOf(source(id).transform);
      const { cx, cy } = fieldsOf(transform.size);
      const [wide, high] = [
        Number(transform.preview_cx) / Number(cx),
        Number(transform.preview_cy) / Number(cy),
      ];
      const scale = Math.min(wide, high);
      const fitted =
        fit === 'fill' ? { scaleX: wide, scaleY: high } : { scaleX: scale, scaleY: scale };
      updateSources(memory.openScene, {
        [id]: { ...source(id), transform: { ...transform, ...fitted } },
      });
    },
    forgetSize(id) {
      const dropped = source(id);
      const size = { cx: DEFAULT_SIZE.width, cy: DEFAULT_SIZE.height };
      change({
        windows: { ...memory.windows, [id]: DEFAULT_SIZE },
        captures: { ...memory.captures, [id]: DEFAULT_SIZE },
      });
      updateSources(memory.openScene, {
        [id]: {
          ...dropped,
          payload: { ...fieldsOf(dropped.payload), ...size, enableCustomResolution: false },
          transform: { ...fieldsOf(dropped.transform), size },
        },
      });
    },
  };
}

/** The web pages among the sources of the open scene, by their ids. */
export function openPages({ state, openScene }: StudioMemory): ReadonlyMap<string, string> {
  const { data } = fieldsOf(fieldsOf(state.sceneSource)[openScene]);
  return new Map(
    Object.entries(fieldsOf(data)).flatMap(([id, source]) =>
      isFields(source) && source.type === 'browser'
        ? [[id, textOf(fieldsOf(source.payload).url)] as const]
        : [],
    ),
  );
}
