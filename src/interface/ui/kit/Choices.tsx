import type { ComponentChildren, TargetedKeyboardEvent } from 'preact';
import { useId } from 'preact/hooks';
import styles from './Choices.module.css';

export interface Choice<T extends string> {
  readonly id: T;
  readonly label: ComponentChildren;
  /** Further attributes of its button: an id, a tooltip. */
  readonly button?: Readonly<Record<string, string>>;
}

interface ChoicesProps<T extends string> {
  /** What is chosen here, for those who can't see it. */
  readonly label: string;
  readonly choices: readonly Choice<NoInfer<T>>[];
  /** Nothing, while the value is none of them. */
  readonly selected: T | undefined;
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
export function moveWithArrows(event: TargetedKeyboardEvent<HTMLButtonElement>) {
  const step = STEPS[event.key];
  if (!step || event.altKey || event.ctrlKey || event.metaKey) return;

  const buttons = [...(event.currentTarget.parentElement?.querySelectorAll('button') ?? [])];
  const at = buttons.indexOf(event.currentTarget);
  const next = buttons[(at + step + buttons.length) % buttons.length];
  event.preventDefault();
  next?.focus();
  next?.click();
}

type BarProps<T extends string> = ChoicesProps<T> & {
  readonly look?: 'bar' | 'tiles' | 'chips';
  /** Tabs show a panel, radios choose a value. */
  readonly panelId?: string;
};

function Bar<T extends string>(props: BarProps<T>) {
  const { label, choices, selected, onSelect, disabled = false, look = 'bar', panelId } = props;
  const isReached = (id: T, at: number) => (selected === undefined ? at === 0 : id === selected);
  const bar = { role: panelId ? 'tablist' : 'radiogroup', 'aria-label': label } as const;
  const role = (on: boolean) =>
    panelId
      ? ({ role: 'tab', 'aria-selected': on, 'aria-controls': panelId } as const)
      : ({ role: 'radio', 'aria-checked': on } as const);
  return (
    <div class={styles[look]} {...bar}>
      {choices.map(({ id, button, label: text }, at) => (
        <button
          key={id}
          type="button"
          {...button}
          {...role(id === selected)}
          tabIndex={isReached(id, at) ? 0 : -1}
          disabled={disabled}
          onClick={() => onSelect(id)}
          onKeyDown={moveWithArrows}
        >
          {text}
        </button>
      ))}
    </div>
  );
}

/** One of a few, all in sight. */
export function Choices<T extends string>(props: ChoicesProps<T>) {
  return <Bar {...props} />;
}

/** The same where each one has more to say than a word. */
export function Tiles<T extends string>(props: ChoicesProps<T>) {
  return <Bar {...props} look="tiles" />;
}

/** The same without a frame: narrows a list down. */
export function Chips<T extends string>(props: ChoicesProps<T>) {
  return <Bar {...props} look="chips" />;
}

/** The tabs of a panel that stands somewhere else: give it this id and the role "tabpanel". */
export function TabBar<T extends string>(props: ChoicesProps<T> & { readonly panelId: string }) {
  return <Bar {...props} />;
}

type TabsProps<T extends string> = ChoicesProps<T> & {
  /** What the selected tab shows. */
  readonly children: ComponentChildren;
};

/** Views that take turns in one place. */
export function Tabs<T extends string>({ children, ...props }: TabsProps<T>) {
  const panelId = useId();
  return (
    <>
      <Bar {...props} panelId={panelId} />
      <div id={panelId} role="tabpanel" aria-label={props.label}>
        {children}
      </div>
    </>
  );
}
