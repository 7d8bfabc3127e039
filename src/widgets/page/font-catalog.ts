/** For pages that let people choose a font: the catalogue as a global. */
import { fontCatalogue } from '../fontCatalogue.ts';

Object.assign(globalThis, { QuorvelaFontCatalog: fontCatalogue });
