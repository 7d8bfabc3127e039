/** What the streamer does with the jars, each as the state that follows. Refuses what the library doesn't have. */

import { choiceOr, firstText } from '../../../lib/otherwise.ts';
import { type Fields, textOf } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { DEFAULT_JAR } from '../../engine/stockSkins.ts';
import { normalizeJarTitle } from '../../engine/texts.ts';
import type { CustomSkin, JarFit } from '../../skin.ts';
import { patchConfig } from './jarConfig.ts';
import { sanitizeNormBounds, sanitizeNormMouth } from './jarFit.ts';
import { findCustom, findSkin, findStock } from './skins.ts';
import { TITLE_MODES } from './storedSkin.ts';
import type { StudioState } from './studioState.ts';

/**
 * Lays what patchConfig makes of the patch over the state and sets activeSkinId after it. An id
 * that findSkin doesn't find, that of an archived jar included, leaves the current jar in place
 * and refuses nothing.
 */
export function configure(state: StudioState, patch: Fields): StudioState {
  const chosen = findSkin(state, textOf(patch.activeSkinId));
  return {
    ...state,
    ...patchConfig(state, patch),
    activeSkinId: chosen?.id ?? state.activeSkinId,
    appliedToLive: true,
  };
}

/**
 * Changes the jar first and then goes through configure, which also marks the state as applied to
 * live. A custom jar brings its own title unless the patch has a titleText. A stock jar, or a
 * custom one with an empty title, keeps the title that stands.
 */
export function select(state: StudioState, id: string, patch: Fields = {}): StudioState {
  const skin = findSkin(state, id);
  if (!skin) throw new Refusal(404, 'Không tìm thấy mẫu hũ trong kho.');
  const title = skin.kind === 'custom' && patch.titleText === undefined ? skin.titleText : '';
  const selected = {
    ...state,
    activeSkinId: id,
    titleMode: skin.titleMode,
    titleText: title || state.titleText,
  };
  return configure(selected, patch);
}

/** A new jar comes first. */
export function add(state: StudioState, skin: CustomSkin, isSelected: boolean): StudioState {
  // The jar has to be in the list before select looks it up, or select would refuse it with 404.
  const added = { ...state, customSkins: [skin, ...state.customSkins] };
  return isSelected ? select(added, skin.id) : added;
}

/** Corrects where things are on a jar, and its title. */
export function correct(state: StudioState, id: string, patch: Fields): StudioState {
  const skin = findSkin(state, id);
  if (!skin) throw new Refusal(404, 'Không tìm thấy mẫu hũ cần cập nhật khung hình học.');
  // Each place has the jar as it stands now to fall back on. For a stock jar, findSkin has already
  // laid the earlier corrections over it, so a second correction builds on the first.
  const fit: JarFit = {
    mouth: sanitizeNormMouth(patch.mouth, skin.mouth),
    titleBounds: sanitizeNormBounds(patch.titleBounds, skin.titleBounds),
    donorBounds: sanitizeNormBounds(patch.donorBounds, skin.donorBounds),
    titleMode: choiceOr(patch.titleMode, TITLE_MODES, skin.titleMode),
  };
  // The state keeps its own titleMode beside that of the jar. It follows only when the corrected
  // jar is the active one.
  const next = id === state.activeSkinId ? { ...state, titleMode: fit.titleMode } : state;
  if (skin.kind === 'stock') {
    // The earlier override is replaced, not merged, which loses nothing since fit holds all four
    // fields.
    return { ...next, skinOverrides: { ...state.skinOverrides, [id]: fit } };
  }
  const title = firstText(patch.name, patch.titleText);
  const name = normalizeJarTitle(title, skin.name);
  // Without a title in the patch nothing is spread here, so name and titleText stay as they were.
  return change(next, id, (one) => ({ ...one, ...fit, ...(title && { name, titleText: name }) }));
}

/**
 * Marks the jar and leaves it in customSkins, so that restore can bring it back. The stock check
 * comes first: a stock id is not in customSkins and would otherwise be answered as unknown.
 */
export function archive(state: StudioState, id: string): StudioState {
  if (findStock(state, id)) throw new Refusal(400, 'Không thể xóa mẫu hũ mặc định.');
  requireOwn(state, id, 'Không tìm thấy mẫu hũ cần xóa.');
  const next = change(state, id, (one) => ({ ...one, archived: true, archivedAt: Date.now() }));
  if (state.activeSkinId !== id) return next;
  // findCustom passes over archived jars, so the active id can't stay on this one.
  return { ...next, activeSkinId: DEFAULT_JAR.id, titleMode: 'editable' };
}

export function restore(state: StudioState, id: string, reselect: boolean): StudioState {
  requireOwn(state, id, 'Không tìm thấy mẫu hũ để hoàn tác.');
  const next = change(state, id, ({ archivedAt: _, ...one }) => ({ ...one, archived: false }));
  // Looked up in next, not in state, where the jar is still archived and findCustom would not give
  // it.
  const skin = reselect && findCustom(next, id);
  if (!skin) return next;
  return { ...next, appliedToLive: true, activeSkinId: id, titleMode: skin.titleMode };
}

/**
 * Counts archived jars too, unlike findCustom. Restore depends on that.
 */
function requireOwn({ customSkins }: StudioState, id: string, sentence: string): void {
  if (!customSkins.some((one) => one.id === id)) throw new Refusal(404, sentence);
}

/**
 * An unknown id changes nothing and raises nothing, so callers check the id before. The other jars
 * stay the same objects in a new list.
 */
function change(
  state: StudioState,
  id: string,
  next: (skin: CustomSkin) => CustomSkin,
): StudioState {
  const customSkins = state.customSkins.map((one) => (one.id === id ? next(one) : one));
  return { ...state, customSkins };
}
