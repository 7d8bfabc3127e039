import { createContext } from 'preact';
import { useContext, useId } from 'preact/hooks';

interface Texts {
  readonly id?: unknown;
  readonly hint?: unknown;
  readonly error?: unknown;
  /** It is refused, and the reason stands somewhere else. */
  readonly 'aria-invalid'?: unknown;
}

/** What a row tells of the control that stands in it. */
export const RowTexts = createContext<(Texts & { readonly id: string }) | undefined>(undefined);

/** Ties a control to its label, its hint and its error: its own, or those of the row in which it stands. */
export function useControl(own: Texts) {
  const row = useContext(RowTexts);
  const newId = useId();
  const id = `${own.id ?? row?.id ?? newId}`;
  const { hint, error } = row ?? own;
  return {
    id,
    'aria-invalid': Boolean(error || own['aria-invalid']),
    'aria-describedby': error || hint ? `${row?.id ?? id}-note` : undefined,
  };
}
