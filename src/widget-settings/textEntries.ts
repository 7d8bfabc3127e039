/** Lists that are typed as one text: words between commas, or one entry a line. */

interface Typed {
  readonly from: string;
  readonly to: string;
}

/** The stored text with what was typed. What the web has added or removed since does not come undone. */
export function mergedEntries(stored: string, { from, to }: Typed, separator: ',' | '\n'): string {
  if (stored === from) return to;

  const [theirs, before, mine] = [stored, from, to].map((text) => {
    const entries = text.split(separator).map((entry) => entry.trim());
    return new Set(entries.filter((entry) => entry !== ''));
  });
  const kept = [...(mine ?? [])].filter((entry) => theirs?.has(entry) || !before?.has(entry));
  const added = [...(theirs ?? [])].filter((entry) => !before?.has(entry) && !mine?.has(entry));
  return [...kept, ...added].join(separator === ',' ? ', ' : separator);
}
