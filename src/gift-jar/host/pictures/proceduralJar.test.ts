/*
 * Draws jars from words and checks the chosen shape and colour, the rows that the drawing fills,
 * and that a usable geometry is found in it. A second test reads a single pixel to tell an emblem
 * from bare glass.
 */
import { expect, test } from 'vitest';
import { checkJarPicture } from '../../engine/jarCheck.ts';
import { inferStyleFromPrompt } from './jarFromWords.ts';
import { measureJarInteriorFromAlpha } from './jarInterior.ts';
import { renderProceduralJarRgba } from './proceduralJar.ts';

// Capitals and accents written as separate characters must lead to a shape as well.
test.each([
  ['', 'crystal_jar', [255, 118, 190]],
  ['Sen Vàng', 'lotus_bowl', [245, 188, 66]],
  ['halloween', 'cauldron', [156, 88, 255]],
  ['Ta\u0301ch tra\u0300', 'teacup', [255, 118, 190]],
  ['lư hương bằng đồng', 'incense_burner', [245, 188, 66]],
] as const)('"%s" asks for a %s', (prompt, shapeKind, primary) => {
  expect(inferStyleFromPrompt(prompt)).toMatchObject({ shapeKind, primary });

  const jar = renderProceduralJarRgba({ prompt, styleSuggestion: '' });
  // A row has 256 * 4 = 1024 bytes, so shifting by 10 turns the place of a byte into its row: the
  // jar reaches from row 36 to row 229.
  expect(jar.rgba.findIndex(Boolean) >> 10).toBe(36);
  expect(jar.rgba.findLastIndex(Boolean) >> 10).toBe(229);
  // Its glass is too strong for the measure, and clear enough for the second look.
  expect(measureJarInteriorFromAlpha(jar)).toBeUndefined();
  const checked = checkJarPicture(jar);
  expect(checked.geometry?.interiorPolygon.length).toBeGreaterThan(20);
  expect(checked.interiorAreaRatio).toBeGreaterThan(0.2);
});

test('a character picture gives the jar an emblem in its colour', () => {
  const at = (accent?: readonly [number, number, number]) => {
    const { rgba } = renderProceduralJarRgba({ prompt: '', styleSuggestion: '', accent });
    // Row 117 is at 117 / 255 = 0.459 of the height, almost the centre of the emblem.
    return [...rgba.subarray((117 * 256 + 128) * 4, (117 * 256 + 129) * 4)];
  };
  expect(at([10, 200, 90])).toEqual([10, 200, 90, 238]);
  // Bare glass has an alpha of about 112 in its middle.
  expect(at()[3]).toBeLessThan(120);
});
