/** For the service's pages: the desk's switches as a global, and a class for their style sheets. */
import { FEATURE_VISIBILITY } from '../featureVisibility.ts';

Object.assign(globalThis, { QuorvelaFeatureVisibility: FEATURE_VISIBILITY });

if (FEATURE_VISIBILITY.overlayBackgroundsHidden) {
  document.documentElement.classList.add('qv-hide-overlay-backgrounds');
}
