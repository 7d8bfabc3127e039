import type { ComponentChildren, TargetedKeyboardEvent } from 'preact';
import { useId } from 'preact/hooks';
import styles from './Choices.module.css';

export interface Choice<T extends string> {
  readonly id: T;
  readonly label: ComponentChildren;
  readonly title?: string;
  /** The id of its button, where something outside looks for it. */
  readonly elementId?: string;
}

interface ChoicesProps<T extends string> {
  /** What is chosen here, for those who can't see it. */
  readonly label: string;
  readonly choices: readonly Choice<NoInfer<T>>[];
  readonly selected: T;
  onSelect(id: NoInfer<T>): void;
  readonly disabled?: boolean;
}

const STEPS: Readonly<Record<string, number>> = {
  ArrowRight: 1,
  ArrowDown: 1,
  ArrowLeft: -1,
  ArrowUp: -1,
};

/** The arrow keys select the neighbour and take the focus along, as in a list of the system. */
function moveWithArrows(event: TargetedKeyboardEvent<HTMLElement>) {
  const step = STEPS[event.key];
  if (!step || event.altKey || event.ctrlKey || event.metaKey) return;

  const buttons = [...event.currentTarget.querySelectorAll('button')];
  const at = buttons.findIndex((button) => button.matches(':focus'));
  const next = buttons[(at + step + buttons.length) % buttons.length];
  event.preventDefault();
  next?.focus();
  next?.click();
}

/** One of a few, all in sight. */
export function Choices<T extends string>(props: ChoicesProps<T>) {
  const { label, choices, selected, onSelect, disabled = false } = props;
  return (
    <div class={styles.bar} role="radiogroup" aria-label={label} onKeyDown={moveWithArrows}>
      {choices.map((choice) => (
        // biome-ignore lint/a11y/useSemanticElements: a radio input can't carry the look of a button.
        <button
          key={choice.id}
          id={choice.elementId}
          type="button"
          role="radio"
          aria-checked={choice.id === selected}
          tabIndex={choice.id === selected ? 0 : -1}
          title={choice.title}
          disabled={disabled}
          onClick={() => onSelect(choice.id)}
        >
          {choice.label}
        </button>
      ))}
    </div>
  );
}

type TabsProps<T extends string> = ChoicesProps<T> & {
  /** What the selected tab shows. */
  readonly children: ComponentChildren;
};

/** Views that take turns in one place. */
export function Tabs<T extends string>(props: TabsProps<T>) {
  const { label, choices, selected, onSelect, disabled = false, children } = props;
  const id = useId();
  const tabId = (choice: Choice<T>) => choice.elementId ?? `${id}-${choice.id}`;
  const current = choices.find((choice) => choice.id === selected);
  return (
    <>
      <div class={styles.bar} role="tablist" aria-label={label} onKeyDown={moveWithArrows}>
        {choices.map((choice) => (
          <button
            key={choice.id}
            id={tabId(choice)}
            type="button"
            role="tab"
            aria-selected={choice.id === selected}
            aria-controls={`${id}-panel`}
            tabIndex={choice.id === selected ? 0 : -1}
            title={choice.title}
            disabled={disabled}
            onClick={() => onSelect(choice.id)}
          >
            {choice.label}
          </button>
        ))}
      </div>
      <div id={`${id}-panel`} role="tabpanel" aria-labelledby={current && tabId(current)}>
        {children}
      </div>
    </>
  );
}
