import type { StudioRuntimeResult } from '../../runtime.ts';
import { systemModule } from './systemModules.ts';

/** What LIVE Studio shows over a scene that it could not load. */
const SCENE_FAILED = 'Hãy thử tải lại cảnh này';

/** Signs of a LIVE Studio that lacks the rights to load its scenes. */
export function readTrouble(): Pick<StudioRuntimeResult, 'CrashState' | 'CompatLayer'> {
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  let CrashState = false;
  while (!CrashState && texts.nextNode()) {
    const { data, parentElement } = texts.currentNode as Text;
    // A text that waits for its time has no place on the page.
    CrashState = data.includes(SCENE_FAILED) && !!parentElement?.getClientRects().length;
  }
  const environment = systemModule('process')?.env;
  return { CrashState, CompatLayer: environment?.__COMPAT_LAYER ?? '' };
}
