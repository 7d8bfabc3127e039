/** Ends with the work, or without it after this time. The work itself goes on. */
export async function waitAtMost(work: Promise<unknown>, limitMs: number): Promise<void> {
  const late = Promise.withResolvers<void>();
  const timer = setTimeout(late.resolve, limitMs);
  await Promise.race([work, late.promise]).finally(() => clearTimeout(timer));
}

/** The work's outcome, or a failure with this message when it takes longer. The work itself goes on. */
export function withTimeLimit<T>(work: Promise<T>, limitMs: number, message: string): Promise<T> {
  const late = Promise.withResolvers<never>();
  const timer = setTimeout(() => late.reject(new Error(message)), limitMs);
  return Promise.race([work, late.promise]).finally(() => clearTimeout(timer));
}
