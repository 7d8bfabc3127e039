import type { ButtonHTMLAttributes, ComponentChildren, TargetedKeyboardEvent } from 'preact';
import { useId, useRef } from 'preact/hooks';
import { Keys } from './Badge.tsx';
import { IconButton } from './Button.tsx';
import styles from './Menu.module.css';

type MenuItemProps = Omit<ButtonHTMLAttributes, 'icon' | 'label'> & {
  readonly icon: string;
  readonly label: string;
  /** What it does, where the label alone can't say. */
  readonly note?: string;
  /** The keys that do the same. */
  readonly keys?: string;
};

export function MenuItem({ icon, label, note, keys, ...rest }: MenuItemProps) {
  return (
    <button type="button" role="menuitem" tabIndex={-1} {...rest}>
      <span aria-hidden="true">{icon}</span>
      <span>
        {label}
        {note && <small>{note}</small>}
      </span>
      {keys && <Keys>{keys}</Keys>}
    </button>
  );
}

interface MenuProps {
  /** What is in it. */
  readonly label: string;
  readonly children: ComponentChildren;
}

/** What is needed now and then, behind one small button. */
export function Menu({ label, children }: MenuProps) {
  const id = useId();
  const list = useRef<HTMLDivElement>(null);
  const items = () =>
    [...(list.current?.querySelectorAll('button') ?? [])].filter((item) => !item.disabled);
  const close = () => list.current?.hidePopover();

  function press(event: TargetedKeyboardEvent<HTMLDivElement>) {
    const all = items();
    const at = all.findIndex((item) => item.matches(':focus'));
    const to = { ArrowDown: at + 1, ArrowUp: at - 1, Home: 0, End: -1 }[event.key];
    if (event.key === 'Escape' || event.key === 'Tab') close();
    else if (to !== undefined) all.at(to % all.length)?.focus();
    else return;
    // A dialog below stays open, and the focus goes back to the button.
    event.preventDefault();
  }

  return (
    <>
      <IconButton label={label} aria-haspopup="menu" popovertarget={id}>
        ⋯
      </IconButton>
      <div
        ref={list}
        id={id}
        popover="auto"
        role="menu"
        aria-label={label}
        tabIndex={-1}
        class={styles.menu}
        onToggle={(event) => event.newState === 'open' && items()[0]?.focus()}
        onKeyDown={press}
        onClick={close}
      >
        {children}
      </div>
    </>
  );
}
