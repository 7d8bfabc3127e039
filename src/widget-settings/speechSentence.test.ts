/*
 * Checks that placeholders are filled in either case and repeatedly, while the unknown {khác}
 * stays.
 */
import { expect, test } from 'vitest';
import { previewSpeechSentence } from './speechSentence.ts';

test('every place of the sentence is filled, however it is written', () => {
  expect(previewSpeechSentence('{NAME} tặng {amount}, {name}! {khác}')).toBe(
    'Khán Giả VIP tặng 50.000đ, Khán Giả VIP! {khác}',
  );
});
