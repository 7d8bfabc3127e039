/*
 * Pulls corrected positions on a jar, given as fractions, into fixed limits and rounds them.
 * Fields without a correction keep their current value but pass through the same limits, and a
 * correction that is no record returns the current object itself.
 */
import { finiteOr, roundTo } from '../../../lib/numbers.ts';
import { isFields } from '../../../lib/read.ts';
import { clamp } from '../../../widgets/geometry.ts';
import type { JarBounds, JarMouth } from '../../geometry.ts';

const corrected = (value: unknown, current: number) => finiteOr(value ?? current, current);
const rounded = (value: number) => roundTo(value, 4);

/** The mouth with what the streamer has corrected of it. */
export function sanitizeNormMouth(correction: unknown, current: JarMouth): JarMouth {
  if (!isFields(correction)) return current;
  const left = clamp(corrected(correction.left, current.left), 0.05, 0.8);
  // The right edge depends on the clamped left one and stays at least 0.14 beyond it: with left at
  // 0.5, a right of 0.55 becomes 0.64.
  const right = clamp(
    corrected(correction.right, current.right),
    Math.min(0.95, left + 0.14),
    0.95,
  );
  const y = clamp(corrected(correction.y, current.y), 0.02, 0.65);
  return { ...current, left: rounded(left), right: rounded(right), y: rounded(y) };
}

/** The same for the name plate and the donors' board. */
export function sanitizeNormBounds(correction: unknown, current: JarBounds): JarBounds {
  if (!isFields(correction)) return current;
  const x = clamp(corrected(correction.x, current.x), 0.02, 0.92);
  const y = clamp(corrected(correction.y, current.y), 0.02, 0.92);
  // The room left depends on the clamped x: at 0.5 the width can be 0.46 at most.
  const width = clamp(corrected(correction.width, current.width), 0.08, 0.96 - x);
  const height = clamp(corrected(correction.height, current.height), 0.05, 0.96 - y);
  return {
    ...current,
    x: rounded(x),
    y: rounded(y),
    width: rounded(width),
    height: rounded(height),
  };
}
