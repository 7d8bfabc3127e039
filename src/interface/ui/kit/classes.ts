import type { HTMLAttributes } from 'preact';

/** The class names that hold, as one text. */
export function classes(...names: readonly (HTMLAttributes['class'] | false)[]): string {
  return names.filter(Boolean).join(' ');
}
