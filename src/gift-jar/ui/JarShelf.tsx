/*
 * Lets the user search, filter and pick a jar from the catalogue. Query and category live in the
 * designer store, not in a component, so the search field, the category buttons and the tiles stay
 * in step wherever they are mounted. A click on a tile goes to chooseJar, and the tile looks
 * pressed as soon as the store names it as coming. When the shelf unmounts, the pending choice and
 * the search are cleared.
 */
import type { TargetedKeyboardEvent } from 'preact';
import { useEffect, useLayoutEffect, useRef, useState } from 'preact/hooks';
import { Button, SearchField, Select } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { findFolded } from '../../lib/foldVietnamese.ts';
import { GIFT_JAR_CATEGORIES, GIFT_JAR_STYLES_CATALOG } from '../../widgets/schemas/jarStyles.ts';
import { family } from '../jarVariants.ts';
import { labelOf, styleOf } from '../shownJar.ts';
import { chooseJar, designer, forgetChoice, type JarSettings } from './designer.ts';
import styles from './JarShelf.module.css';

const STYLES = Object.entries(GIFT_JAR_STYLES_CATALOG);

/** The jars that the search and the category leave. */
function foundStyles() {
  // Both conditions must hold. A query of nothing but spaces counts as no query, and the id is
  // searched together with the label.
  const { query, category } = designer.get();
  return STYLES.filter(
    ([id, style]) =>
      (category === 'all' || style.category === category) &&
      (!query.trim() || findFolded(`${style.label} ${id}`, query)),
  );
}

const setCategory = (category: string) => designer.set({ category });

/** Finds jars, in the place where other settings are found. */
export const jarSearch = {
  label: 'Tìm mẫu hũ',
  placeholder: '🔍 Tìm mẫu hũ (VD: hồ lô, bát, rồng, mèo, cúp, dâu, trà sữa...)',
  query: () => designer.get().query,
  find: (query: string) => designer.set({ query }),
  // Reads the store without subscribing, so a component that shows this count has to subscribe
  // itself, as JarShelf does.
  found: () => `${foundStyles().length}/${STYLES.length}`,
};

/** The way to each category, in the list of the groups. */
export function JarCategories() {
  const category = useStore(() => designer.get().category);
  return (
    <>
      {GIFT_JAR_CATEGORIES.map(({ key, label }) => {
        // Splits a label such as 'Cups (12)' into 'Cups' and '12'. A label without a number in
        // brackets does not match, and then it is shown whole with an empty count.
        const [, text = label, count = ''] = label.match(/^(.*) \((\d+)\)$/) ?? [];
        return (
          <button
            key={key}
            type="button"
            aria-pressed={key === category}
            onClick={() => setCategory(key)}
          >
            {text} <small>{count}</small>
          </button>
        );
      })}
    </>
  );
}

/** The arrow keys walk the tiles, in their rows and columns. Enter picks one. */
function walk(event: TargetedKeyboardEvent<HTMLElement>): void {
  const tiles = [...event.currentTarget.querySelectorAll('button')];
  // Gives -1 when the focus is on none of the tiles. The check below needs that, or ArrowRight
  // would work out -1 + 1 and land on the first tile.
  const at = tiles.findIndex((tile) => tile.matches(':focus'));
  // The number of columns depends on the layout, so it is counted from the tiles that share the
  // top edge of the first. With 5 in a row, ArrowDown goes from index 7 to 12 and ArrowUp to 2.
  const firstRow = tiles.filter((tile) => tile.offsetTop === tiles[0]?.offsetTop);
  const steps: Readonly<Record<string, number>> = {
    ArrowLeft: -1,
    ArrowRight: 1,
    ArrowUp: -firstRow.length,
    ArrowDown: firstRow.length,
  };
  // Another key adds NaN, and a step past either end gives an index without a tile. Both leave
  // next undefined, so the key keeps its normal effect.
  const next = tiles[at + (steps[event.key] ?? Number.NaN)];
  if (at < 0 || !next || event.altKey || event.ctrlKey || event.metaKey) return;
  // Stops the arrow key from scrolling the shelf as well, now that it is certain to move the
  // focus.
  event.preventDefault();
  next.focus();
}

function Jars(settings: JarSettings) {
  const found = useStore(foundStyles);
  const coming = useStore(() => designer.get().coming);
  const shelf = useRef<HTMLDivElement>(null);
  const { currentConfig: config } = settings;
  // A choice still on its way wins over the config, so the clicked tile is marked before the
  // config has changed.
  const style = coming?.styleId ?? family(config, GIFT_JAR_STYLES_CATALOG) ?? styleOf(config);
  // One tile takes part in the Tab order, and the arrow keys reach the rest. If the search has
  // filtered out the jar in use, the first hit takes that role; otherwise Tab could not enter the
  // shelf at all.
  const reached = found.some(([id]) => id === style) ? style : found[0]?.[0];

  // The shelf opens at the jar in use.
  useLayoutEffect(() => {
    // Runs once on mount and before the browser paints, so the list does not jump in view. Later
    // choices do not scroll it.
    shelf.current?.querySelector('[aria-pressed="true"]')?.scrollIntoView({ block: 'nearest' });
  }, []);

  if (found.length === 0) {
    return (
      <p class={styles.nothing}>
        Không có mẫu hũ nào như vậy.{' '}
        <Button look="quiet" onClick={() => designer.set({ query: '', category: 'all' })}>
          Xóa tìm kiếm
        </Button>
      </p>
    );
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys are those of the buttons in it.
    <div ref={shelf} data-hits class={styles.jars} onKeyDown={walk}>
      {found.map(([id, { label, image }]) => {
        const { caption, name } = labelOf({ label });
        return (
          <button
            key={id}
            type="button"
            title={label}
            aria-label={caption}
            aria-pressed={id === style}
            tabIndex={id === reached ? 0 : -1}
            onClick={() => chooseJar({ styleId: id, variantId: '' }, caption, settings)}
          >
            <img src={image} alt="" loading="lazy" draggable={false} />
            {name}
          </button>
        );
      })}
    </div>
  );
}

/**
 * Without the reset, the next shelf would open with an old filter and an old message, as the store
 * outlives the component.
 */
function leaveShelf(): void {
  forgetChoice();
  designer.set({ query: '', category: 'all', message: '' });
}

type ShelfProps = JarSettings & {
  /** Beside the stage: it brings its own search and opens on demand. */
  readonly compact: boolean;
};

/** All jars of the catalogue, to be chosen by a look at them. */
export function JarShelf({ compact, ...settings }: ShelfProps) {
  // Sets the starting state and nothing more: a later change of compact does not open or close the
  // shelf.
  const [isOpen, setOpen] = useState(!compact);
  const { query, category } = useStore(designer.get);
  // The effect does nothing on mount. It returns leaveShelf as its cleanup, which then runs on
  // unmount.
  useEffect(() => leaveShelf, []);
  return (
    <div class={styles.shelf} data-compact={compact}>
      <header>
        <h3>🏺 Bộ sưu tập 100 mẫu Hũ quà & Khung hũ</h3>
        <Button
          look="quiet"
          aria-expanded={isOpen}
          title={isOpen ? 'Thu gọn 100 mẫu' : 'Mở toàn bộ 100 mẫu Hũ'}
          onClick={() => setOpen(!isOpen)}
        >
          {isOpen ? '🔼' : '🔽'} <span>{isOpen ? 'Thu gọn 100 mẫu' : 'Mở toàn bộ 100 mẫu Hũ'}</span>
        </Button>
      </header>
      {isOpen && (
        <>
          {compact && (
            <SearchField
              label={jarSearch.label}
              placeholder={jarSearch.placeholder}
              value={query}
              found={jarSearch.found()}
              onChange={jarSearch.find}
            />
          )}
          <div class={styles.category}>
            <Select
              title="Nhóm mẫu hũ"
              options={GIFT_JAR_CATEGORIES.map(({ key, label }) => [key, label])}
              value={category}
              onChange={setCategory}
            />
          </div>
          <Jars {...settings} />
        </>
      )}
    </div>
  );
}
