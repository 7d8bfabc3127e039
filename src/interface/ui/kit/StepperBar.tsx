import { moveWithArrows } from './Choices.tsx';
import styles from './StepperBar.module.css';

interface StepMarkProps {
  readonly step: number;
  readonly done?: boolean;
  /** The one to take now. */
  readonly active?: boolean;
}

/** The number of a step, or that it is done. */
export function StepMark({ step, done = false, active = false }: StepMarkProps) {
  return (
    <i class={styles.mark} data-done={done} data-active={active} aria-hidden="true">
      {done ? '✓' : step}
    </i>
  );
}

export interface Step<T extends number> {
  readonly step: T;
  readonly title: string;
  readonly subtitle: string;
  readonly done: boolean;
}

interface StepperBarProps<T extends number> {
  /** Where the steps lead, for those who can't see them. */
  readonly label: string;
  readonly steps: readonly Step<T>[];
  readonly activeStep: T;
  onSelect(step: T): void;
  readonly panelId: string;
}

/** The way through a page, with what is done already. Every step can be opened at any time. */
export function StepperBar<T extends number>(props: StepperBarProps<T>) {
  const { label, steps, activeStep, onSelect, panelId } = props;
  return (
    <div class={styles.steps} role="tablist" aria-label={label}>
      {steps.map(({ step, title, subtitle, done }) => (
        <button
          key={step}
          type="button"
          role="tab"
          data-step={step}
          aria-selected={step === activeStep}
          aria-controls={panelId}
          tabIndex={step === activeStep ? 0 : -1}
          onClick={() => onSelect(step)}
          onKeyDown={moveWithArrows}
        >
          <StepMark step={step} done={done} active={step === activeStep} />
          <span>
            <b>{title}</b>
            <small>{subtitle}</small>
          </span>
        </button>
      ))}
    </div>
  );
}
