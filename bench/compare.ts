/** What was measured, by name, in milliseconds. */
export type Figures = Readonly<Record<string, number>>;

/** What one turn has measured of the desk, and of the least that the same work can take. */
export interface Turn {
  readonly desk?: Figures;
  readonly least?: Figures;
}

/**
 * Takes the turns one after the other, over and over, and prints the median of each figure of the desk beside its
 * least. Whatever else the machine does slows both down: the ratio is what counts.
 */
export async function compare(
  rounds: number,
  ...turns: readonly (() => Promise<Turn>)[]
): Promise<void> {
  const measured: Turn[] = [];
  for (let round = 0; round < rounds; round++) {
    for (const turn of round % 2 ? turns.toReversed() : turns) measured.push(await turn());
  }
  const names = new Set(measured.flatMap(({ desk = {} }) => Object.keys(desk)));
  for (const name of names) {
    const own = median(measured.map(({ desk }) => desk?.[name]));
    const least = median(measured.map((turn) => turn.least?.[name]));
    console.log(`${name}: ${ms(own)}; at least ${ms(least)}: ${(own / least).toFixed(1)} times`);
  }
}

const ms = (value: number) => `${value.toFixed(value < 1 ? 3 : 1)} ms`;

function median(values: readonly (number | undefined)[]): number {
  const sorted = values.filter((value) => value !== undefined).sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? Number.NaN;
}

export async function timeOf(work: () => unknown): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}
