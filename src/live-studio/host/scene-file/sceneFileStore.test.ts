/*
 * Plays LIVE Studio saving at the worst moment: the store asks whether it runs after writing the
 * temporary file and before comparing bytes, so a save made inside that question must make the
 * write refuse.
 */
import { mkdtempSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { createSceneFileStore } from './sceneFileStore.ts';

test('what LIVE Studio saves in the last moment is never overwritten', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'scenes-'));
  const file = join(folder, 'services.json');
  const save = (number: number) =>
    writeFileSync(file, `{"SourceService":{"state":{}},"save":${number}}`);
  save(1);
  let whileAsking = () => save(2);
  const store = createSceneFileStore(file, async () => {
    whileAsking();
    return false;
  });
  async function write(): Promise<void> {
    const read = await store.read();
    if (read) await store.atomicWriteConfig(read, read.text.replace('"save"', '"ours":1,"save"'));
  }

  await expect(write()).rejects.toThrow('vừa thay đổi trên ổ đĩa');
  expect(readFileSync(file, 'utf8')).toContain('{}},"save":2');
  whileAsking = () => {};
  await write();
  expect(readFileSync(file, 'utf8')).toContain('"ours":1,"save":2');
  // The temporary file is gone both ways: removed after the refusal, renamed into place by the
  // second write.
  expect(readdirSync(folder)).toEqual(['services.json']);
});
