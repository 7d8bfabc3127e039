/*
 * Runs the loader against a local HTTP server: one good load, then three that fail together, after
 * which the map must still hold the first names.
 */
import { createServer } from 'node:http';
import { expect, onTestFinished, test, vi } from 'vitest';
import { close, listen } from '../../../lib/host/listen.ts';
import { getGiftMap, startGiftMapLoader } from './giftMap.ts';

test('a failed load keeps the names of the last one', async () => {
  const log = vi.spyOn(console, 'log').mockReturnValue();
  const logError = vi.spyOn(console, 'error').mockReturnValue();
  // Each request takes the next body, whichever address it asks for. The fourth finds none left
  // and gets an empty body, which is no JSON either.
  const answers = ['{"_comment":"x","5655":"Hoa Hồng","12":7}', 'null', 'not json'];
  const server = createServer(({ url }, response) => {
    response.statusCode = url === '/shared/tiktok/giftMap.json' ? 200 : 404;
    response.end(answers.shift());
  });
  const base = `http://127.0.0.1:${await listen(server, 0)}`;
  onTestFinished(() => close(server));

  startGiftMapLoader(base);
  await vi.waitFor(() => expect(log).toHaveBeenCalledOnce());
  startGiftMapLoader(base);
  startGiftMapLoader(base);
  startGiftMapLoader(`${base}/elsewhere`);
  await vi.waitFor(() => expect(logError).toHaveBeenCalledTimes(3));
  expect(Object.fromEntries(getGiftMap())).toEqual({ '5655': 'Hoa Hồng', '12': '7' });
});
