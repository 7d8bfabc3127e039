/*
 * Draws the steps as a row of tabs and keeps no state: the caller says which is active and learns
 * of a click through onSelect.
 */
import { classes, moveWithArrows } from '../../interface/ui/kit/index.ts';
import styles from './StepperBar.module.css';

export interface Step<T extends number> {
  /**
   * The key, the data attribute and the visible number at once, so it has to be unique in the
   * list. A done step shows ✓ in its place.
   */
  readonly step: T;
  readonly title: string;
  readonly subtitle: string;
  readonly done: boolean;
}

interface StepperBarProps<T extends number> {
  readonly steps: readonly Step<T>[];
  readonly activeStep: T;
  onSelect(step: T): void;
  readonly panelId: string;
}

/** The way through the page, with what is done already. Every step can be opened at any time. */
export function StepperBar<T extends number>(props: StepperBarProps<T>) {
  const { steps, activeStep, onSelect, panelId } = props;
  // Only the active tab has tabIndex 0, so the Tab key stops at the row once and moveWithArrows
  // takes the keys from there.
  return (
    <div class={styles.steps} role="tablist" aria-label="Các bước phát LIVE">
      {steps.map(({ step, title, subtitle, done }) => (
        <button
          key={step}
          type="button"
          role="tab"
          data-step={step}
          aria-selected={step === activeStep}
          aria-controls={panelId}
          tabIndex={step === activeStep ? 0 : -1}
          class={classes(done && styles.done)}
          onClick={() => onSelect(step)}
          onKeyDown={moveWithArrows}
        >
          <i class={styles.number} aria-hidden="true">
            {done ? '✓' : step}
          </i>
          <span>
            <b>{title}</b>
            <small>{subtitle}</small>
          </span>
        </button>
      ))}
    </div>
  );
}
