import { own } from '../../../lib/read.ts';
import { DEFAULT_JAR, STOCK_JAR_SKINS, type StockJar } from '../../engine/stockSkins.ts';
import type { CustomSkin, JarSkin, StockSkin } from '../../skin.ts';
import type { StudioState } from './studioState.ts';

/** A jar that comes with the desk, with what the streamer has corrected of it. */
function stockView(jar: StockJar, { activeSkinId, skinOverrides }: StudioState): StockSkin {
  return {
    ...jar,
    ...own(skinOverrides, jar.id),
    kind: 'stock',
    badge: 'Mặc định',
    status: 'ready',
    archived: false,
    active: jar.id === activeSkinId,
  };
}

export function findStock(state: StudioState, id: string): StockSkin | undefined {
  const jar = own(STOCK_JAR_SKINS, id);
  return jar && stockView(jar, state);
}

/** One of the account's own jars, unless it was put away. */
export function findCustom(state: StudioState, id: string): CustomSkin | undefined {
  const skin = state.customSkins.find((one) => one.id === id && !one.archived);
  return skin && { ...skin, active: id === state.activeSkinId };
}

export function findSkin(state: StudioState, id: string): JarSkin | undefined {
  return findStock(state, id) ?? findCustom(state, id);
}

export function activeSkin(state: StudioState): JarSkin {
  return findSkin(state, state.activeSkinId) ?? stockView(DEFAULT_JAR, state);
}

/** Those that come with the desk, then the account's own, newest first. */
export function listSkins(state: StudioState): readonly JarSkin[] {
  const ids = [...Object.keys(STOCK_JAR_SKINS), ...state.customSkins.map(({ id }) => id)];
  return ids.flatMap((id) => findSkin(state, id) ?? []);
}
