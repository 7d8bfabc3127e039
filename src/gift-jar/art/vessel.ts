import type { Art } from './curve.ts';
import type { Palette } from './paint.ts';
import type { Profile } from './surface.ts';

export interface Vessel {
  readonly profile: Profile;
  readonly palette: Palette;
  /** Flat faces on the near side in place of round glass: cut like a gem, or plain like a prism. */
  readonly faces?: number;
  readonly cut?: 'gem' | 'prism';
  /** The wall bends so much that light follows it, as around a heart. */
  readonly isBent?: boolean;
  /**
   * Where the window is mirrored: from one height to another, or, on a bent wall, from one part of its length
   * to another.
   */
  readonly shine?: readonly [from: number, to: number];
  /** The height of a metal band around the mouth; without, the rim is rolled glass. */
  readonly band?: number;
  /** On the rear wall, behind the gifts; cut off at the glass. */
  readonly scene?: Art;
  /** On the near wall, under its light; cut off at the glass. */
  readonly painted?: Art;
  /** Behind the whole vessel, and over it. */
  readonly behind?: Art;
  readonly before?: Art;
}
