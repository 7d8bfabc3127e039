/*
 * Builds prompts from one shared order with small changes and checks their lines: empty fields
 * fall back on defaults, and the title shows up only when it is to be baked in.
 */
import { expect, test } from 'vitest';
import { buildGiftJarMasterPrompt } from './masterPrompt.ts';

/**
 * The title holds a separate accent, quotes and a line break, for normalizing, escaping and
 * trimming.
 */
const order = {
  prompt: '',
  styleSuggestion: '',
  titleText: 'Tê\u0301t "2026"\n',
  titleMode: 'baked',
} as const;

test('a title is quoted, so that it adds no order of its own', () => {
  const lines = buildGiftJarMasterPrompt(order).split('\n');
  // A raw line break within the title would make a seventh line.
  expect(lines).toHaveLength(6);
  expect(lines[1]).toContain(': A luxurious crystal gift jar. Style: premium glossy 3D.');
  expect(lines[3]).toContain(`rim: ${JSON.stringify('Tết "2026"'.normalize('NFC'))}.`);
  expect(lines[4]).toMatch(/^No character/);
});

// An empty name still means that there is a picture; only undefined means none.
test.each([
  ['meo.png', 'in reference (meo.png)'],
  ['', 'in the attached reference image'],
])('the character of "%s" stands beside an empty name plate', (character, named) => {
  const prompt = buildGiftJarMasterPrompt({ ...order, titleMode: 'editable', character });
  expect(prompt).toContain(named);
  expect(prompt).toContain('EMPTY decorative nameplate');
  expect(prompt).not.toContain('2026');
});
