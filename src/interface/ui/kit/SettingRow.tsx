import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import { classes } from './classes.ts';
import { RowTexts } from './control.ts';
import styles from './SettingRow.module.css';

interface SettingRowProps {
  readonly label: ComponentChildren;
  /** Quieter than the label, after it: a unit, an example. */
  readonly note?: string;
  /** What it does, below the label. */
  readonly hint?: ComponentChildren;
  /** Why the value was refused. Takes the hint's place. */
  readonly error?: string | undefined;
  /** It differs from what is saved. */
  readonly unsaved?: boolean;
  /** The control needs the whole line: it stands below its name. */
  readonly wide?: boolean;
  /** The control's id, where something else needs to know it. */
  readonly id?: string;
  /** The control, without a label of its own. */
  readonly children: ComponentChildren;
}

/** One setting in one line: its name left, its control right. */
export function SettingRow(props: SettingRowProps) {
  const { label, note, hint, error, unsaved = false, wide = false, children } = props;
  const ownId = useId();
  const id = props.id ?? ownId;
  return (
    <div class={classes(styles.row, wide && styles.wide, unsaved && styles.unsaved)}>
      <div>
        <label htmlFor={id}>
          {label}
          {note && <span> ({note})</span>}
        </label>
        {(error || hint) && (
          <p id={`${id}-note`} class={classes(error && styles.error)}>
            {error || hint}
          </p>
        )}
      </div>
      <RowTexts.Provider value={{ id, hint, error }}>{children}</RowTexts.Provider>
    </div>
  );
}
