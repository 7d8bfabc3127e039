/*
 * Checks how jars are offered, chosen and shown, against the real catalogue. One painted jar, made
 * from candy, runs through most tests, either whole or with a field changed. The last test
 * replaces fetching and loading by mocks and looks at which paths they were given.
 */
import { expect, test, vi } from 'vitest';
import { GIFT_JAR_STYLES_CATALOG as CATALOG } from '../widgets/schemas/jarStyles.ts';
import {
  family,
  list,
  resolve,
  savedFor,
  selectionPatch,
  topPatch,
  topVisibility,
} from './jarVariants.ts';
import { prepareJar } from './prepareJar.ts';
import { shownJar } from './shownJar.ts';

const painted = { id: 'lotus-1', image: '/a.png', variantBaseStyle: 'candy', name: 'Sứ sen' };

test('a style comes as it is, in five colours, and as the AI has painted it', () => {
  // Each entry breaks one condition of a saved variant: a blank in the id, archived, no image,
  // another style, and not an object at all.
  const others = [
    { ...painted, id: 'has space' },
    { ...painted, archived: true },
    { ...painted, image: '' },
    { ...painted, variantBaseStyle: 'glass' },
    null,
  ];
  const choices = list('candy', CATALOG, [...others, painted]);
  expect(choices.map(({ id }) => id)).toEqual([
    '',
    'sakura',
    'jade',
    'galaxy',
    'sunset',
    'ice',
    'lotus-1',
  ]);
  expect(choices.at(-1)).toMatchObject({ label: 'Sứ sen', icon: '✨', thumbImage: '/a.png' });
  // "custom" is barred by name, and "constructor" would be found on the object's prototype if only
  // own keys did not count.
  for (const id of ['custom', 'cute', 'constructor']) expect(list(id, CATALOG)).toEqual([]);
});

test('the jar in use keeps its place among the saved ones, with what the library says', () => {
  const renamed = { ...painted, name: 'Mới' };
  const other = { ...painted, id: 'other' };
  // The current jar goes into the map first and so fixes the place of its id; the saved jar with
  // the same id then replaces the value, but not the place.
  expect(savedFor('candy', [other, renamed], painted)).toEqual([renamed, other]);
});

// An unknown variant such as "no-such" falls back on the plain style and clears the painted jar. A
// painted one puts its own id in jarStyle and leaves jarVariant empty, since that field is for the
// five colours.
test.each([
  [
    'glass',
    '',
    { jarVariant: '', glassColor: '#7dd3fc', glassColor2: '#38bdf8', glassGradient: false },
  ],
  [
    'candy',
    'galaxy',
    { jarVariant: 'galaxy', glassColor: '#c4b5fd', glassColor2: '#4338ca', glassGradient: true },
  ],
  [
    'candy',
    'no-such',
    { jarVariant: '', glassColor: '#f9a8d4', artworkSkin: null, activeSkinId: '' },
  ],
  [
    'candy',
    'lotus-1',
    { jarStyle: 'lotus-1', jarVariant: '', activeSkinId: 'lotus-1', artworkSkin: painted },
  ],
])('choosing %s in "%s" sets the jar', (style, variant, patch) => {
  const chosen = selectionPatch(style, variant, CATALOG, [painted]);
  expect(chosen).toMatchObject(patch);
  // To set the style clears what belongs to the old one: it must come first.
  expect(Object.keys(chosen ?? {})[0]).toBe('jarStyle');
});

test('a painted jar belongs to the style that it was painted from', () => {
  const config = { jarStyle: 'lotus-1', artworkSkin: painted };
  expect(family(config, CATALOG)).toBe('candy');
  expect(shownJar(config)).toMatchObject({ label: 'Sứ sen', image: '/a.png' });
  // Once jarStyle is no longer the skin's id, the skin left in the settings has no say.
  expect(family({ ...config, jarStyle: 'glass' }, CATALOG)).toBe('glass');
  expect(shownJar({ jarStyle: 'custom', jarVariant: 'jade' })).toBe(CATALOG.glass);
});

test('a plain jar shows its best givers when asked to, a painted one until told not to', () => {
  const hidden = { showTop3: false, showTop10: false };
  const shown = { showTop3: true, showTop10: true };
  expect(topVisibility({ jarStyle: 'glass' })).toEqual(hidden);
  expect(topVisibility({ jarStyle: 'glass', showTop10: true })).toEqual(shown);
  expect(topVisibility({ jarStyle: 'lotus-1', artworkSkin: painted })).toEqual(shown);
  // No skin is set and nothing is true here, so "cute" can show its givers only as a stock jar.
  // Either of the two names of a setting is enough to hide it.
  expect(topVisibility({ jarStyle: 'cute', showTop3InJar: false })).toEqual({
    ...shown,
    showTop3: false,
  });
  // The patch starts from what is visible now, which is nothing, and writes both names of each
  // setting so that they cannot disagree.
  expect(topPatch({ jarStyle: 'glass' }, 'showTop3', true)).toEqual({
    showTop3: true,
    showTop3InJar: true,
    showTop10: false,
    showTop10Ticker: false,
  });
});

test('a colour has its layers fetched before they load; a plain jar is there already', async () => {
  const [pin, load, say] = [vi.fn(async () => {}), vi.fn(async () => {}), vi.fn()];
  // Without a variant only the style's one picture is loaded, and pin is not called.
  await prepareJar({ styleId: 'candy', variantId: '', catalog: CATALOG }, { pin, load });
  expect([pin.mock.calls, load.mock.calls]).toEqual([[], [['/shared/jars/candy.webp']]]);

  load.mockClear();
  await prepareJar(
    { styleId: 'bowl-gold', variantId: 'ice', catalog: CATALOG },
    { pin, load },
    say,
  );
  const base = '/shared/jars/variants/v3/bowl-gold/ice';
  const paths = [`${base}-back.webp`, `${base}-front.webp`, `${base}-thumb.webp`];
  expect(pin.mock.calls).toEqual([[paths]]);
  expect(load.mock.calls.flat()).toEqual(paths);
  expect(say.mock.calls.at(-1)).toEqual(['Đã tải 3/3 ảnh']);
  const missing = { styleId: 'no-such', variantId: 'ice', catalog: CATALOG };
  await expect(prepareJar(missing, { load })).rejects.toThrow('Mẫu Hũ không tồn tại');
  // resolve builds a path without asking the catalogue whether the style exists; it is prepareJar
  // that rejects. A style outside the catalogue gets the v2 folder.
  expect(resolve({}, 'no-such', 'ice').image).toBe('/shared/jars/variants/v2/no-such/ice.webp');
});
