/*
 * Takes backups through saving, reading, listing, marking and pruning in a real temporary folder.
 * The steps build on each other. The first backup is renamed before thirty more are saved, so
 * pruning, which looks at names ending in .json, passes it by.
 */
import { mkdtempSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { createStudioBackup } from './backup.ts';
import { createStudioBackups } from './backups.ts';

const configPath = '/Studio/services.json';
const added = { SceneId: 'a', EntryId: 'b', Orientation: 'vertical', CreatedOrientation: false };
const backupOf = (path: string) =>
  createStudioBackup(path, {}, { AddedSources: [{ ...added, Expected: 'secret link' }] });

test('backups open for their own user alone, thirty are kept, and each belongs to a scene file', async () => {
  const folder = join(mkdtempSync(join(tmpdir(), 'studio-')), 'backups');
  const options = { folder, configPath, salt: 'salt', passPhrase: 'lan@desk:1' };
  const backups = createStudioBackups(options);
  // Differs from configPath in case alone: list() lower-cases both resolved paths, so it counts as
  // the same scene file.
  const backup = backupOf('/STUDIO/services.json');
  const first = await backups.save(backup);
  expect(readFileSync(first, 'utf8')).not.toContain('secret');
  expect(await backups.read(first)).toEqual(backup);
  const another = createStudioBackups({ ...options, passPhrase: 'minh@desk:1' });
  await expect(another.read(first)).rejects.toThrow('Không mở được bản sao lưu');

  const other = await backups.save(backupOf('/Other/services.json'));
  // The name fits the pattern and sorts as the newest, but list() drops it because its content
  // doesn't parse.
  writeFileSync(join(folder, 'backup-9999.json'), 'no JSON');
  expect(await backups.list()).toEqual([first]);
  await backups.markRestored(first);
  expect(await backups.list()).toEqual([]);

  // Unpruned, 32 names would fit: these 30, backup-9999 and the other scene file's. Pruning counts
  // them together, whatever their scene file, so the other one goes as the oldest.
  for (let count = 0; count < 30; count++) await backups.save(backupOf(configPath));
  const names = readdirSync(folder);
  expect(names.filter((name) => name.endsWith('.json'))).toHaveLength(30);
  expect(names.map((name) => join(folder, name))).toContain(`${first}.restored`);
  expect(names.map((name) => join(folder, name))).not.toContain(other);
});
