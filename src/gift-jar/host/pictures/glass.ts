/** How light falls on glass, as far as the picture of a jar tells. */

function lumaOf(red: number, green: number, blue: number): number {
  return 0.299 * red + 0.587 * green + 0.114 * blue;
}

/** Whether the colour is a bright reflection: each channel is above the limit, or it is light and nearly grey. */
export function isReflection(red: number, green: number, blue: number, limit: number): boolean {
  const least = Math.min(red, green, blue);
  if (least > limit) return true;
  const most = Math.max(red, green, blue);
  return lumaOf(red, green, blue) >= 225 && (most - least) / most <= 0.18;
}
