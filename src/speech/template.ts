import { own } from '../lib/read.ts';

/** Puts the values into the places of a sentence: "{name}", in any letter case. Other braces stay. */
export function fillTemplate(template: string, values: Readonly<Record<string, string>>): string {
  return template.replace(
    /\{(\w+)\}/g,
    (place, name: string) => own(values, name.toLowerCase()) ?? place,
  );
}
