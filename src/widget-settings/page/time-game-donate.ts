/** For the donation page and the pages that set the time game: its donation rules as a global. */
import {
  MAX_RULES,
  MAX_SECONDS,
  MAX_VND,
  normalizeRules,
  normalizeViewerRates,
  parseTime,
  resolveViewerChoice,
} from '../timeGameDonate.ts';

Object.assign(globalThis, {
  TimeGameDonate: Object.freeze({
    MAX_RULES,
    MAX_VND,
    MAX_SECONDS,
    parseTime,
    normalizeRules,
    normalizeViewerRates,
    resolveViewerChoice,
  }),
});
