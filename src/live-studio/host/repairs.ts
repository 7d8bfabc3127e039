import type { DriftedSource } from './drift.ts';

/** The same repair restarts the source's capture, on air. */
const PAUSE_MS = 15_000;
export const REPAIRS = 3;

interface Repair {
  /** How the source was found. */
  readonly drift: string;
  readonly at: number;
  readonly tries: number;
}

/** Which repairs were tried, so that none is tried for ever. */
export interface Repairs {
  /** What is worth a try now, which counts as made. A source that was right meanwhile begins anew. */
  due(drifted: readonly DriftedSource[], isUrgent: boolean, now: number): readonly DriftedSource[];
  /** The sources for which nothing has helped. */
  givenUp(): readonly DriftedSource[];
  forget(): void;
}

const nameOf = ({ row, width, height }: DriftedSource) => `${row.Key}:${width}x${height}`;

const driftOf = ({ row }: DriftedSource) =>
  [row.Width, row.Height, row.ActualWidth, row.ActualHeight, row.Url].join(' ');

export function createRepairs(): Repairs {
  /** By source and wanted size. */
  const made = new Map<string, Repair>();
  let givenUp: readonly DriftedSource[] = [];

  return {
    due(drifted, isUrgent, now) {
      const names = new Set(drifted.map(nameOf));
      for (const name of made.keys()) if (!names.has(name)) made.delete(name);

      const triesOf = (source: DriftedSource) => made.get(nameOf(source))?.tries ?? 0;
      givenUp = drifted.filter((source) => triesOf(source) >= REPAIRS);
      const due = drifted.filter((source) => {
        const last = made.get(nameOf(source));
        const isFresh = last?.drift === driftOf(source) && now - last.at < PAUSE_MS;
        return triesOf(source) < REPAIRS && (isUrgent || !isFresh);
      });
      for (const source of due) {
        const tries = triesOf(source) + 1;
        made.set(nameOf(source), { drift: driftOf(source), at: now, tries });
      }
      return due;
    },
    givenUp: () => givenUp,
    forget() {
      made.clear();
      givenUp = [];
    },
  };
}
