/*
 * Searches the functions of the desk and runs the chosen one by keyboard or pointer. The parent
 * owns the query; this code owns only the position in the results, which are computed anew at each
 * render. Arrow keys and pointer movement both set that position, so there is one highlighted row.
 * Enter and a click both run the entry's command through fromQuickSwitch.
 */
import type { TargetedKeyboardEvent } from 'preact';
import { useEffect, useLayoutEffect, useRef, useState } from 'preact/hooks';
import { runCommand, shownKeys, useCommand } from '../../interface/ui/command.ts';
import { fromQuickSwitch } from '../../interface/ui/deskCommands.ts';
import { classes, Keys, TextField } from '../../interface/ui/kit/index.ts';
import styles from './QuickSearch.module.css';
import { QUICK_SEARCH_CHIPS, type QuickSearchEntry, searchEntries } from './quickSearch.ts';

interface ResultProps {
  readonly entry: QuickSearchEntry;
  readonly current: boolean;
  onPoint(): void;
}

/**
 * The focus stays in the search field, hence tabIndex -1. The field points at the highlighted row
 * by aria-activedescendant, so the row's id must keep the form "quick-" plus the entry's id.
 */
function Result({ entry, current, onPoint }: ResultProps) {
  // The highlighted row shows the hint for Enter in place of its own shortcut.
  const keys = current ? 'Mở ngay ↵' : shownKeys(entry);
  const row = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // With 'nearest' the list moves only when the row is not fully in view, so stepping through
    // visible rows does not make it jump.
    if (current) row.current?.scrollIntoView({ block: 'nearest' });
  }, [current]);
  return (
    <div
      ref={row}
      id={`quick-${entry.id}`}
      role="option"
      tabIndex={-1}
      aria-selected={current}
      data-quick-item={entry.id}
      class={classes(styles.result, current && styles.current)}
      onPointerMove={onPoint}
      {...useCommand(fromQuickSwitch(entry.command))}
    >
      <span aria-hidden="true">{entry.icon}</span>
      <div>
        <b>{entry.title}</b>
        <small>{entry.subtitle}</small>
      </div>
      <span class={styles.where} title="Vị trí của tính năng này trong ứng dụng">
        📍 {entry.whereBadge}
      </span>
      {keys && <Keys>{keys}</Keys>}
    </div>
  );
}

function NothingFound({ query }: { readonly query: string }) {
  return (
    <p class={styles.nothing}>
      Không tìm thấy mục nào khớp với từ khóa <b>"{query}"</b>. Hãy thử từ khóa khác như{' '}
      <em>"giọng đọc"</em>, <em>"hũ quà"</em>, <em>"đếm giờ"</em>, <em>"ngân hàng"</em>,{' '}
      <em>"ai"</em>.
    </p>
  );
}

interface QuickSearchProps {
  readonly query: string;
  onQuery(query: string): void;
}

export function QuickSearch({ query, onQuery }: QuickSearchProps) {
  const [at, setAt] = useState(0);
  const field = useRef<HTMLInputElement>(null);
  const results = searchEntries(query);
  // Falls back to the first result if the position lies past the end of the list. With no results
  // it is undefined, and Enter then does nothing.
  const current = results[at] ?? results[0];

  function focus() {
    field.current?.focus();
    // Selects the text left from before, so that typing replaces it.
    field.current?.select();
  }
  // Before the next key can come: a later selection would swallow it.
  useLayoutEffect(focus, []);

  function search(text: string) {
    onQuery(text);
    // A new text gives a new list, so the highlight returns to the first row.
    setAt(0);
  }

  function press(event: TargetedKeyboardEvent<HTMLInputElement>) {
    // The step wraps round at both ends. With 5 results, ArrowUp at 0 gives (0 - 1 + 5) % 5 = 4,
    // and ArrowDown at 4 gives 10 % 5 = 0. With none, the divisor 1 keeps the position at 0, where
    // % 0 would give NaN.
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    // While an input method composes a character, Enter and the arrows belong to it, not to the
    // list.
    if (event.isComposing) return;
    if (event.key === 'Enter') current && runCommand(fromQuickSwitch(current.command));
    else if (step) setAt((at + step + results.length) % (results.length || 1));
    else return;
    // Reached only for Enter and the two arrows, which would otherwise also move the text cursor.
    // Other keys have returned above and type as usual.
    event.preventDefault();
  }

  return (
    <div class={styles.search}>
      <TextField
        ref={field}
        id="quickSwitchSearchInput"
        type="search"
        placeholder="🔍 Gõ tên tính năng cần tìm (VD: giọng đọc, nổ hũ, đếm giờ, ngân hàng, qr, ai, 1080...)"
        aria-label="Tính năng cần tìm"
        aria-controls="quickSwitchResultList"
        aria-activedescendant={current && `quick-${current.id}`}
        autocomplete="off"
        spellcheck={false}
        autofocus
        value={query}
        onChange={search}
        onKeyDown={press}
      />
      <div class={styles.chips}>
        <span>Gợi ý tra nhanh:</span>
        {QUICK_SEARCH_CHIPS.map(({ label, q }) => (
          <button
            key={q}
            type="button"
            onClick={() => {
              search(q);
              // The click moved the focus to the chip. Back in the field, the arrows and Enter
              // work at once.
              focus();
            }}
          >
            {label}
          </button>
        ))}
      </div>
      <div id="quickSwitchResultList" role="listbox" aria-label="Kết quả" class={styles.results}>
        {results.map((entry, index) => (
          <Result
            key={entry.id}
            entry={entry}
            current={entry === current}
            onPoint={() => setAt(index)}
          />
        ))}
        {results.length === 0 && <NothingFound query={query} />}
      </div>
    </div>
  );
}
