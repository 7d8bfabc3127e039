import { findFolded } from './foldVietnamese.ts';

export interface LabelPart {
  readonly text: string;
  /** A unit or a remark in brackets. */
  readonly quiet: boolean;
  /** What was searched for. */
  readonly found: boolean;
}

/** A name in pieces that look different. Together they are the whole name. */
export function labelParts(label: string, query = ''): readonly LabelPart[] {
  const [start, end] = findFolded(label, query) ?? [0, 0];
  const quiet = [...label.matchAll(/\([^()]*\)/g)].map(
    ({ index, 0: text }) => [index, index + text.length] as const,
  );
  const edges = new Set([0, start, end, ...quiet.flat(), label.length]);
  const cuts = [...edges].sort((a, b) => a - b);
  return cuts.slice(0, -1).map((from, index) => ({
    text: label.slice(from, cuts[index + 1]),
    quiet: quiet.some(([first, after]) => from >= first && from < after),
    found: from >= start && from < end,
  }));
}
