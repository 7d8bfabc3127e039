/** What was measured, by name, in milliseconds. */
export type Figures = Readonly<Record<string, number>>;

/**
 * Measures the desk and the least that its work can take in turns, and prints the median of each figure.
 * Whatever else the machine does slows both down: the ratio is what counts.
 */
export async function compare(
  rounds: number,
  desk: () => Promise<Figures>,
  bare: () => Promise<Figures>,
): Promise<void> {
  const desks: Figures[] = [];
  const bares: Figures[] = [];
  for (let round = 0; round < rounds; round++) {
    const turns = [async () => desks.push(await desk()), async () => bares.push(await bare())];
    for (const turn of round % 2 ? turns.reverse() : turns) await turn();
  }
  for (const name of Object.keys(desks[0] ?? {})) {
    const own = median(desks.map((figures) => figures[name]));
    const least = median(bares.map((figures) => figures[name]));
    const ratio = (own / least).toFixed(1);
    console.log(
      `${name}: ${own.toFixed(1)} ms; bare server ${least.toFixed(1)} ms: ${ratio} times`,
    );
  }
}

export function median(values: readonly (number | undefined)[]): number {
  const sorted = values.filter((value) => value !== undefined).sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? Number.NaN;
}
