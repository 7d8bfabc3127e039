import { SAVE_PREFERENCES } from '../../settings/calls.ts';
import type { ThemeChoice } from '../../settings/preferences.ts';
import { localApi } from './request.ts';
import { createSlice } from './store.ts';

interface Theme {
  readonly choice: ThemeChoice;
  /** What the host named last. The choice here follows it only when that changes. */
  readonly host: ThemeChoice;
  /** What shows. */
  readonly light: boolean;
}

/** The theme belongs to the window, whoever signs in. */
export const theme = createSlice<Theme>(
  { choice: 'dark', host: 'dark', light: false },
  (state) => state,
);

const systemIsLight = () => globalThis.matchMedia?.('(prefers-color-scheme: light)');

function apply(choice: ThemeChoice) {
  const light = choice === 'light' || (choice === 'system' && systemIsLight()?.matches === true);
  document.documentElement.dataset.theme = light ? 'light' : 'dark';
  theme.set({ choice, light });
}

/** Keeps the page's colours as chosen, also when the system turns from day to night. Returns its end. */
export function keepTheme(): () => void {
  const look = () => apply(theme.get().choice);
  const system = systemIsLight();
  look();
  system?.addEventListener('change', look);
  return () => system?.removeEventListener('change', look);
}

export function setTheme(choice: ThemeChoice): void {
  apply(choice);
  // It holds here either way; the next start asks the host.
  localApi(SAVE_PREFERENCES, { theme: choice }).catch(() => undefined);
}

/** The host's own choice, as it comes with every state. */
export function followHostTheme(host: ThemeChoice): void {
  if (host === theme.get().host) return;
  theme.set({ host });
  apply(host);
}
