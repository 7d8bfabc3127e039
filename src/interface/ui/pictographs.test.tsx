/*
 * Renders a button with the hook installed and compares the text that reaches the page.
 */
import { options, render } from 'preact';
import { afterEach, expect, test } from 'vitest';
import { Button, Sent } from './kit/index.ts';
import { drawPlainPictographs } from './pictographs.ts';

afterEach(() => {
  // Preact's options are global: a hook left in place would also change what later tests render.
  delete options.vnode;
});

test('the desk’s own pictographs are drawn like icons, and those of viewers as they were sent', () => {
  drawPlainPictographs();
  const place = document.createElement('div');
  const count = 2;
  render(
    <Button title="❤️">
      ❤️ {count} <>❤️ Tim</>
      <Sent>❤️ Mai</Sent>
    </Button>,
    place,
  );
  expect(place.textContent).toBe('❤ 2 ❤ Tim❤️ Mai');
});
