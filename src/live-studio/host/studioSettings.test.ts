/*
 * Checks, with real files in temporary folders, that changing the settings neither destroys an
 * unreadable file nor, on undo, reaches beyond the named sources.
 */
import { mkdtempSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { manageSources, revertSources } from './sourceSettings.ts';
import { createStudioSettings } from './studioSettings.ts';

const source = (EntryId: string) => ({
  SceneId: 'a',
  EntryId,
  Marker: '',
  UrlHash: '',
  Width: 1080,
  Height: 1920,
  FitMode: 'none' as const,
});

test('settings that cannot be read are set aside, not written over', () => {
  const folder = mkdtempSync(join(tmpdir(), 'studio-'));
  const file = join(folder, 'settings.json');
  // Cut off in the middle of a record, so it can't be parsed.
  writeFileSync(file, '{"Sources":[{"SceneId":');
  const settings = createStudioSettings(folder);
  expect(settings.read()).toMatchObject({ Watch: true, TargetWidth: 1080, Sources: [] });

  settings.change((current) => manageSources(current, [source('one')]));
  expect(JSON.parse(readFileSync(file, 'utf8')).Sources).toHaveLength(1);
  // If nothing was set aside, the empty default makes the path below the folder itself, and
  // reading that fails the test.
  const [aside = ''] = readdirSync(folder).filter((name) => name !== 'settings.json');
  expect(readFileSync(join(folder, aside), 'utf8')).toBe('{"Sources":[{"SceneId":');
});

test('an undo takes back the settings of its own sources alone', () => {
  const settings = createStudioSettings(mkdtempSync(join(tmpdir(), 'studio-')));
  const before = settings.change((current) => manageSources(current, [source('one')]));
  // Stands for what happens after the recorded state: a new width for 'one', another source, and
  // other settings.
  settings.change((current) => ({
    ...manageSources(current, [{ ...source('one'), Width: 720 }, source('two')]),
    Watch: false,
    ControlPort: 9333,
  }));
  const after = settings.change((current) => revertSources(current, before, [source('one')]));
  expect(after).toMatchObject({ Watch: false, ControlPort: 9333 });
  // 'one' is back at 1080 instead of 720, and last, because reverted sources are appended.
  expect(after.Sources).toEqual([source('two'), source('one')]);
});
