/** The look for HEVC in a video of 100 MiB, in a real browser, beside plain reading of the same file. */
import { randomBytes } from 'node:crypto';
import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { openBrowser } from '../e2e/browser.ts';
import ownTemporaryFolder from '../scripts/temporaryFolder.ts';

process.once('exit', ownTemporaryFolder());
const MIB = 1024 * 1024;
const folder = mkdtempSync(join(tmpdir(), 'hevc-'));
const file = join(folder, 'video.mp4');
writeFileSync(file, randomBytes(100 * MIB));

const browser = await openBrowser();
const page = await browser.newPage();
await page.setContent('<input type="file">');
await page.addScriptTag({ path: join(import.meta.dirname, '../dist/page/media-upload.js') });
await page.setInputFiles('input', file);
const protocol = await page.context().newCDPSession(page);

async function memory(): Promise<number> {
  const { usedSize, backingStorageSize } = await protocol.send('Runtime.getHeapUsage');
  return (usedSize + backingStorageSize) / MIB;
}

/** Runs it in the page with the file, and reads the page's memory all the while. */
async function measure(name: string, run: string): Promise<void> {
  const before = await memory();
  let most = before;
  const work = page.evaluate<number>(`(async () => {
    const file = document.querySelector('input').files[0];
    const start = performance.now();
    await (${run})(file);
    return performance.now() - start;
  })()`);
  let running = true;
  work.finally(() => {
    running = false;
  });
  while (running) most = Math.max(most, await memory());
  console.log(`${name}: ${Math.round(await work)} ms, ${Math.round(most - before)} MiB`);
}

for (const _ of [1, 2, 3]) {
  await measure('looking for HEVC', 'QuorvelaMediaUpload.hasHevcCodec');
  await measure('plain reading', 'async (file) => { for await (const _ of file.stream()); }');
}
await browser.close();
