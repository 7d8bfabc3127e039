/** Whether a version comes after another. What follows a "-" doesn't count: a beta of today's version is not newer. */
export function isNewerVersion(candidate: string, current: string): boolean {
  const a = numbersOf(candidate);
  const b = numbersOf(current);
  for (let place = 0; place < Math.max(a.length, b.length); place++) {
    const difference = (a[place] ?? 0) - (b[place] ?? 0);
    if (difference !== 0) return difference > 0;
  }
  return false;
}

function numbersOf(version: string): readonly number[] {
  const [release = ''] = version.trim().replace(/^v/i, '').split('-');
  return release.split('.').map((part) => Number.parseInt(part, 10) || 0);
}
