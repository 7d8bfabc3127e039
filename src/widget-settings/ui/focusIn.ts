const FIELDS = 'input:not([type="color"]), select, textarea, [role="combobox"]';

/** Puts the focus on the first control of the place, and that into sight. */
export function focusIn(place: Element | null | undefined): void {
  const control = place?.querySelector<HTMLElement>(FIELDS) ?? place?.querySelector('button');
  control?.focus();
  control?.scrollIntoView({ block: 'center' });
}
