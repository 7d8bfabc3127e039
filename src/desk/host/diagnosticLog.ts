/**
 * Records events with their time and a shortened detail. Readers get a copy of the list, so later
 * additions don't change what they hold.
 */
export interface DiagnosticEntry {
  readonly ts: string;
  readonly event: string;
  readonly detail: string;
}

export interface DiagnosticLog {
  add(event: string, detail?: string): void;
  /** Oldest first. */
  entries(): readonly DiagnosticEntry[];
}

const ENTRIES_KEPT = 200;
const DETAIL_LENGTH = 400;

/** What happened lately, in memory only, for the diagnostics package. */
export function createDiagnosticLog(): DiagnosticLog {
  const entries: DiagnosticEntry[] = [];
  return {
    add(event, detail = '') {
      entries.push({ ts: new Date().toISOString(), event, detail: detail.slice(0, DETAIL_LENGTH) });
      // Each call adds one entry, so removing one is enough: the 201st pushes out the first.
      if (entries.length > ENTRIES_KEPT) entries.shift();
    },
    entries: () => [...entries],
  };
}
