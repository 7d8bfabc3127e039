import { labelParts } from '../../../lib/labelParts.ts';

interface SettingLabelProps {
  readonly text: string;
  /** What is searched for: it is marked. */
  readonly query?: string | undefined;
}

/** The name of a setting or a widget. What stands in brackets is quieter. */
export function SettingLabel({ text, query }: SettingLabelProps) {
  const parts = labelParts(text, query).map((part, index) => {
    const shown = part.found ? <mark>{part.text}</mark> : part.text;
    return part.quiet ? <span key={index}>{shown}</span> : shown;
  });
  return <>{parts}</>;
}
