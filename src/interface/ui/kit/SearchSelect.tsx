/*
 * Draws a closed field as a button and, in a popover beside it, a search box over a flat list of
 * options. The text typed lives in the outer component, because letters can arrive on the closed
 * field before the search box exists; the inner one filters by it and keeps the highlighted row.
 * Opening and closing go through the popover itself, and its toggle event then mounts or unmounts
 * the inner component. A choice travels back up, hides the popover and reaches the caller's
 * `onChange`.
 */
import { Fragment, type TargetedKeyboardEvent } from 'preact';
import { useId, useLayoutEffect, useRef, useState } from 'preact/hooks';
import { findFolded } from '../../../lib/foldVietnamese.ts';
import { classes } from './classes.ts';
import { useControl } from './control.ts';
import fieldStyles from './Field.module.css';
import { Field, TextField } from './Field.tsx';
import styles from './SearchSelect.module.css';
import { closedText, isGroup, listed, type Options, type SelectProps } from './Select.tsx';

/** A select for long lists: a few letters narrow it down, with or without marks. */
export function SearchSelect<T extends string>(props: SelectProps<T>) {
  const { label, hint, error, after, options, value, onChange, title, disabled } = props;
  const control = useControl(props);
  const listId = useId();
  const popover = useRef<HTMLDivElement>(null);
  // Follows the popover's toggle event, so it lags a little behind the popover itself.
  const [open, setOpen] = useState(false);
  const [query, setQuery] = useState('');

  /** Whoever types on the closed field means the list, as in any select. The next key may come before it has the focus. */
  function press(event: TargetedKeyboardEvent<HTMLButtonElement>) {
    // Asks the element and not `open`, which is still false between `showPopover` and the toggle
    // event. Letters typed in that gap are added to the query instead of opening the list again.
    const isOpening = popover.current?.matches(':popover-open') ?? false;
    const isSign = event.key.length === 1 && !event.ctrlKey && !event.metaKey && !event.altKey;
    const isArrow = event.key === 'ArrowDown' || event.key === 'ArrowUp';
    // A space on the closed field is left to the button, which opens the list by its own click;
    // while the list is opening it counts as part of the query.
    if (!(isOpening ? isSign : isArrow || (isSign && event.key !== ' '))) return;
    event.preventDefault();
    // Built on the previous state, so that two quick keys before the next render both count: "h",
    // then "a" gives "ha".
    if (isSign) setQuery((typed) => typed + event.key);
    if (!isOpening) popover.current?.showPopover({ source: event.currentTarget });
  }

  return (
    <Field control={control.id} {...{ label, hint, error, after }}>
      <button
        type="button"
        role="combobox"
        aria-haspopup="listbox"
        aria-expanded={open}
        aria-controls={listId}
        popovertarget={listId}
        title={title}
        disabled={disabled}
        {...control}
        class={classes(fieldStyles.input, styles.field)}
        onKeyDown={press}
      >
        <span>{closedText(props) || '–'}</span>
      </button>
      <div
        ref={popover}
        id={listId}
        popover="auto"
        class={styles.popover}
        onToggle={(event) => {
          setOpen(event.newState === 'open');
          // However the list was closed, the next opening starts with all options.
          if (event.newState !== 'open') setQuery('');
        }}
      >
        {open && (
          <Choice
            {...{ options, value, query }}
            onQuery={setQuery}
            onClose={() => popover.current?.hidePopover()}
            onChoose={(picked) => {
              // Hidden first, so the list is already closed when the caller reacts to the new
              // value.
              popover.current?.hidePopover();
              onChange(picked);
            }}
          />
        )}
      </div>
    </Field>
  );
}

const rowsOf = <T extends string>(options: Options<T>) =>
  options.flatMap((entry) => {
    // Options outside a group get an empty heading. One plain option and a group "G" of two give
    // three rows with the headings "", "G", "G", so a single index can run through all of them.
    const heading = isGroup(entry) ? entry.label : '';
    return listed([entry]).map(([value, text]) => ({ value, text, heading }));
  });

interface ChoiceProps<T extends string> {
  readonly options: Options<T>;
  readonly value: T;
  readonly query: string;
  onQuery(query: string): void;
  onChoose(value: T): void;
  onClose(): void;
}

/**
 * Mounted anew at each opening, which is why its initial state can start from the current value.
 * The focus stays in the search box while `at` moves, and `aria-activedescendant` names the
 * highlighted row.
 */
function Choice<T extends string>(props: ChoiceProps<T>) {
  const { options, value, query, onQuery, onChoose, onClose } = props;
  const id = useId();
  const field = useRef<HTMLInputElement>(null);
  const current = useRef<HTMLButtonElement>(null);
  // A query of nothing but spaces keeps all rows. The search looks at the label, not at the stored
  // value or the heading.
  const found = rowsOf(options).filter(({ text }) => !query.trim() || findFolded(text, query));
  // An index into `found`, not into `options`. It starts on the chosen value, or on the first row
  // where that is not among those found: -1 becomes 0.
  const [at, setAt] = useState(() =>
    Math.max(
      0,
      found.findIndex((row) => row.value === value),
    ),
  );

  useLayoutEffect(() => field.current?.focus(), []);
  // The query counts too, since it can put another row at the same index.
  useLayoutEffect(() => current.current?.scrollIntoView({ block: 'nearest' }), [at, query]);

  function press(event: TargetedKeyboardEvent<HTMLInputElement>) {
    const step = { ArrowDown: 1, ArrowUp: -1, PageDown: 8, PageUp: -8 }[event.key];
    const picked = found[at];
    // While an input method composes a letter, its Enter and arrows belong to it and must not
    // choose or move anything.
    if (event.isComposing) return;
    // Stops at both ends: of 20 rows, PageDown goes from 5 to 13 and then to 19, not 21. With
    // nothing found it gives -1, where there is no row for Enter to choose.
    if (step) setAt(Math.min(Math.max(at + step, 0), found.length - 1));
    else if (event.key === 'Enter') picked && onChoose(picked.value);
    else if (event.key === 'Escape' || event.key === 'Tab') onClose();
    else return;
    // A dialog below stays open, and the focus goes back to the field.
    event.preventDefault();
  }

  return (
    <>
      <TextField
        ref={field}
        type="search"
        aria-label="Tìm trong danh sách"
        aria-controls={id}
        aria-activedescendant={found[at] && `${id}-${at}`}
        placeholder={`🔍 Tìm trong ${listed(options).length} mục...`}
        autocomplete="off"
        spellcheck={false}
        value={query}
        onChange={(text) => {
          onQuery(text);
          // The old index belonged to the previous result.
          setAt(0);
        }}
        onKeyDown={press}
      />
      <div id={id} role="listbox" aria-label="Danh sách" class={styles.list}>
        {found.map(({ value: own, text, heading }, index) => (
          <Fragment key={own}>
            {heading && heading !== found[index - 1]?.heading && <h4>{heading}</h4>}
            <button
              type="button"
              ref={index === at ? current : null}
              id={`${id}-${index}`}
              role="option"
              tabIndex={-1}
              aria-selected={own === value}
              data-current={index === at}
              onPointerMove={() => setAt(index)}
              onClick={() => onChoose(own)}
            >
              {text}
            </button>
          </Fragment>
        ))}
        {found.length === 0 && <p>Không tìm thấy "{query.trim()}".</p>}
      </div>
    </>
  );
}
