/** Runs one at a time. What comes meanwhile waits, and a newer one takes its place. */
export function createNewestNext<T>(run: (value: T) => Promise<void>): (value: T) => void {
  let waiting: readonly [T] | undefined;
  let running = false;

  async function go() {
    running = true;
    while (waiting) {
      const [value] = waiting;
      waiting = undefined;
      await run(value);
    }
    running = false;
  }
  return (value) => {
    waiting = [value];
    if (!running) go();
  };
}
