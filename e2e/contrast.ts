/*
 * Finds the texts of a page that stand out too little from what lies behind them. findFaintTexts
 * runs in the browser and goes through the text nodes: it reduces the colours of text and
 * background to opaque ones, turns each into a brightness and compares the two by the contrast
 * formula of WCAG. An empty list means that no text it looked at fell below the limit.
 */
import type { Page } from 'playwright-core';

/** Runs in the page, so it stands on nothing outside. */
function findFaintTexts(least: number): readonly string[] {
  type Color = readonly [red: number, green: number, blue: number, alpha: number];
  const CLEAR: Color = [0, 0, 0, 0];

  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 1;
  const brush = canvas.getContext('2d', { willReadFrequently: true });
  // Whatever way a colour is written, the pixel says what it is.
  function read(color: string): Color {
    if (!brush) return CLEAR;
    // Emptied first, since a half-clear colour would otherwise mix with the one painted before.
    brush.clearRect(0, 0, 1, 1);
    brush.fillStyle = color;
    brush.fillRect(0, 0, 1, 1);
    const [red = 0, green = 0, blue = 0, alpha = 0] = brush.getImageData(0, 0, 1, 1).data;
    // Only alpha is scaled to the range 0 to 1; the colours stay between 0 and 255.
    return [red, green, blue, alpha / 255];
  }

  function over([red, green, blue, alpha]: Color, ground: Color): Color {
    // Black at half alpha over white gives 0 × 0.5 + 255 × 0.5 = 127.5.
    const mix = (top: number, below: number) => top * alpha + below * (1 - alpha);
    return [mix(red, ground[0]), mix(green, ground[1]), mix(blue, ground[2]), 1];
  }

  function groundOf(element: Element | null): Color {
    // Above the root element there is the browser's canvas, taken as white.
    if (!element) return [255, 255, 255, 1];
    const { backgroundColor, backgroundImage } = getComputedStyle(element);
    const color = read(backgroundColor);
    // A gradient counts by its first colour: "linear-gradient(90deg, rgb(1, 2, 3), …)" gives
    // "rgb(1, 2, 3)". A picture gives no tint.
    const tint = /gradient\((?:[^,(]*, )?((?:rgba?|color)\([^)]*\))/.exec(backgroundImage)?.[1];
    // A background that is not opaque shows its parent's, so the search climbs until one is.
    const plain = color[3] === 1 ? color : over(color, groundOf(element.parentElement));
    return tint ? over(read(tint), plain) : plain;
  }

  function brightness([red, green, blue]: Color): number {
    const [r = 0, g = 0, b = 0] = [red, green, blue].map((value) => {
      const part = value / 255;
      return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
    });
    return 0.2126 * r + 0.7152 * g + 0.0722 * b;
  }

  const faint: string[] = [];
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const text = texts.currentNode.textContent?.trim() ?? '';
    const element = texts.currentNode.parentElement;
    const seen = element?.checkVisibility({ opacityProperty: true, visibilityProperty: true });
    if (!element || !seen || !/[\p{L}\p{N}]/u.test(text)) continue;
    // What shows in the streamer's own colours is the streamer's affair.
    if (element.closest(':disabled, [inert], [data-streamers-colors], script, style')) continue;

    const ground = groundOf(element);
    const ink = over(read(getComputedStyle(element).color), ground);
    // Sorted so that the lighter one is on top whichever way round they are: black on white gives
    // 1.05 / 0.05 = 21, and equal colours give 1.
    const [light = 0, dark = 0] = [brightness(ink), brightness(ground)].sort((a, b) => b - a);
    const contrast = (light + 0.05) / (dark + 0.05);
    if (contrast < least) faint.push(`${contrast.toFixed(2)} "${text.slice(0, 40)}"`);
  }
  return faint;
}

/** The texts that show with less than the contrast that everyone can read: 4.5 to 1. */
export const faintTexts = (page: Page) => page.evaluate(findFaintTexts, 4.5);
