/** Scenes as TikTok LIVE Studio keeps them, with more in them than the desk knows. */
import { randomUUID } from 'node:crypto';
import type { Fields } from '../../src/lib/read.ts';

export interface SampleSource {
  /**
   * A random one is made if it is left out.
   */
  readonly id?: string;
  readonly name: string;
  /** Without one it is no web page but a camera. */
  readonly url?: string;
  /**
   * Giving a width is what turns the custom resolution on; a height alone changes the size but not
   * that switch.
   */
  readonly width?: number;
  readonly height?: number;
}

export interface SampleScene {
  readonly id: string;
  readonly name: string;
  readonly orientation?: 'vertical' | 'horizontal' | 'dual';
  readonly sources: readonly SampleSource[];
}

/**
 * Builds the record of one source. With a URL and a width of 1080 but no height, `size` is 1080 by
 * 600 with the custom resolution on; with neither it is 800 by 600 with it off. The same size
 * stands in the payload and in the transform.
 */
function entryOf({ id = randomUUID(), name, url, width, height }: SampleSource, isWide: boolean) {
  const size = { cx: width ?? 800, cy: height ?? 600 };
  return {
    id,
    name,
    type: url === undefined ? 'camera' : 'browser',
    track: 0,
    lock: false,
    visualId: id,
    visible: true,
    payload:
      url === undefined
        ? { deviceId: 'usb-1' }
        : { url, ...size, enableCustomResolution: width !== undefined, enableAudio: true, zoom: 1 },
    clip: { x: 0, y: 0, z: 0, w: 0 },
    effectiveClip: { x: 0, y: 0, z: 0, w: 0 },
    alwaysTop: false,
    advancedFilters: [],
    sourceId: randomUUID(),
    schemaVersion: 1,
    deactiveWhenNotShow: true,
    transform: {
      translateX: 0,
      translateY: 0,
      rotateAngle: 0,
      scaleX: 1,
      scaleY: 1,
      flipH: false,
      flipV: false,
      size,
      preview_cx: isWide ? 1920 : 1080,
      preview_cy: isWide ? 1080 : 1920,
      layout: 1,
    },
  };
}

/** What stands under `SourceService.state`. */
function sampleState(scenes: readonly SampleScene[]) {
  const sceneSource: Record<string, { data: Record<string, Fields>; order: string[] }> = {};
  const layerMap: Record<string, Record<string, string[]>> = { vertical: {}, horizontal: {} };
  for (const { id, orientation = 'vertical', sources } of scenes) {
    // Only 'horizontal' gets the 1920 by 1080 preview, so sources of a 'dual' scene have the
    // upright one.
    const entries = sources.map((source) => entryOf(source, orientation === 'horizontal'));
    sceneSource[id] = {
      data: Object.fromEntries(entries.map((entry) => [entry.id, entry])),
      order: entries.map((entry) => entry.id),
    };
    // Layers are keyed by `sourceId`, not by the entry's id, which stands in the list. A 'dual'
    // scene adds its own key to the map, as spreading undefined gives nothing.
    for (const entry of entries)
      layerMap[orientation] = { ...layerMap[orientation], [entry.sourceId]: [entry.id] };
  }
  return {
    scenes: scenes.map(({ id, name, orientation = 'vertical' }) => ({
      id,
      name,
      orientation,
      isLocked: false,
      schemaVersion: 1,
    })),
    sceneSource,
    layerMap,
  };
}

/** The scene file, with a number that no program of JavaScript may print again. */
export function sampleSceneFile(scenes: readonly SampleScene[]): string {
  // The number is put in as text because no double can hold it. Parsed and printed again,
  // 9007199254740993 comes out as 9007199254740992, which shows that a program rewrote the file
  // instead of leaving that part as it was.
  const file = { version: 3, SourceService: { state: sampleState(scenes), revision: 0 } };
  return JSON.stringify(file).replace('"revision":0', '"revision":9007199254740993');
}
