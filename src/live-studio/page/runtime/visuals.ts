import { finiteOr } from '../../../lib/numbers.ts';
import { type Fields, fieldsOf, isFields, textOf } from '../../../lib/read.ts';
import type { ServiceWindowReading, StudioVisual, StudioWindowTask } from '../../runtime.ts';
import type { SourceSize } from '../../sourceSize.ts';
import { findModuleLoader, modulesWith } from './moduleLoader.ts';

/** LIVE Studio's own service for what it captures. */
interface SourceService {
  getVisualById(id: string): unknown;
  getCurrentScene?(): unknown;
  readonly sceneLoadPhase?: unknown;
}

declare global {
  var __quorvelaServiceWindowSourceSvc: SourceService | undefined;
}

const isSourceService = (value: unknown): value is SourceService =>
  typeof value === 'object' &&
  value !== null &&
  'getVisualById' in value &&
  typeof value.getVisualById === 'function';

const call = (owner: unknown, name: string, ...given: readonly unknown[]): unknown => {
  const method: unknown = Reflect.get(Object(owner), name);
  return typeof method === 'function' ? Reflect.apply(method, owner, given) : undefined;
};

/** A module that uses the service names the two that lead to it: a container, and the keys of what is in it. */
function lookForService(): SourceService | undefined {
  const loader = findModuleLoader();
  if (!loader) return undefined;
  for (const { code } of modulesWith(loader, 'createIsolatedImageVisual')) {
    const [, container = '', keys = ''] =
      /([\w$]+)\.default\.get\(([\w$]+)\.default\.assets\)/.exec(code) ?? [];
    const load = (name: string): unknown => {
      const variable = name.replaceAll('$', '\\$');
      const id = new RegExp(`(?<![\\w$])${variable}\\s*=\\s*[\\w$]+\\((\\d+)\\)`).exec(code)?.[1];
      return id && Reflect.get(Object(loader(Number(id))), 'default');
    };
    const service = container && call(load(container), 'get', fieldsOf(load(keys)).source);
    if (isSourceService(service)) return service;
  }
  return undefined;
}

export async function readVisuals({
  entryIds,
  restart,
}: Extract<StudioWindowTask, { op: 'visuals' }>): Promise<ServiceWindowReading | null> {
  globalThis.__quorvelaServiceWindowSourceSvc ??= lookForService();
  const service = globalThis.__quorvelaServiceWindowSourceSvc;
  if (!service) return null;

  const scene = await service.getCurrentScene?.();
  const isLoaded = !!(await call(scene, 'isLoaded'));
  const sceneLoadPhase = textOf(service.sceneLoadPhase);
  if (restart) await restartCaptures(service, entryIds, restart);

  const visuals: Record<string, StudioVisual> = {};
  for (const id of entryIds) {
    const visual = await service.getVisualById(id);
    if (visual) visuals[id] = describe(Object(visual));
  }
  return { sceneLoaded: isLoaded && sceneLoadPhase === 'loaded', sceneLoadPhase, visuals };
}

/** A capture keeps the size with which it began. */
async function restartCaptures(
  service: SourceService,
  entryIds: readonly string[],
  { width, height }: SourceSize,
): Promise<void> {
  let restarted = false;
  for (const id of entryIds) {
    const visual = await service.getVisualById(id);
    if (!visual) continue;
    const { hasWin, visualWidth, visualHeight } = describe(Object(visual));
    const isRight = visualWidth === width && visualHeight === height;
    if (!hasWin || isRight || !visualWidth || !('startCapture' in Object(visual))) continue;
    try {
      await call(visual, 'stopCapture');
      await call(visual, 'startCapture', width, height);
      restarted = true;
    } catch {
      // The next reading tells.
    }
  }
  if (restarted) await new Promise((done) => setTimeout(done, 180));
}

function describe(visual: Fields): StudioVisual {
  const { device_id, webviewWebContentId } = fieldsOf(visual.winParams);
  const { size, transform } = fieldsOf(visual.visualUniAttr);
  const { translate, scale } = fieldsOf(transform);
  const pair = (value: unknown, otherwise: number) => {
    const { x, y } = isFields(value) ? value : {};
    return [finiteOr(x, otherwise), finiteOr(y, otherwise)] as const;
  };
  const [visualWidth, visualHeight] = pair(size, 0);
  const [translateX, translateY] = pair(translate, 0);
  const [scaleX, scaleY] = pair(scale, 1);
  return {
    hasWin: (device_id ?? webviewWebContentId) !== undefined,
    visualWidth,
    visualHeight,
    translateX,
    translateY,
    scaleX,
    scaleY,
  };
}
