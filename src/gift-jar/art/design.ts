import type { Art } from './curve.ts';
import type { METALS, Palette } from './paint.ts';
import type { Surface } from './surface.ts';
import type { Vessel } from './vessel.ts';

/** What an ornament is drawn with: the colours of the jar that wears it, and its glass. */
export interface Ink extends Palette {
  readonly surface: Surface;
}

interface Dress extends Pick<Vessel, 'behind' | 'before' | 'painted'> {
  /** On the rear wall, before the scene of a variant. */
  readonly inside?: Art;
}

/** One style of the catalogue: its glass, and what makes it itself. */
export interface Design
  extends Pick<Vessel, 'profile' | 'faces' | 'cut' | 'band' | 'shine' | 'isBent'> {
  readonly metal?: keyof typeof METALS;
  readonly dress?: (ink: Ink) => Dress;
}

export type Designs = Readonly<Record<string, Design>>;
