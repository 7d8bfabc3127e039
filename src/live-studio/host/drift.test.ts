/*
 * Feeds `findDriftedSources` one scan of hand-made rows and checks which of them come back, and
 * with what size and fit. The settings go through `readStudioSettings` first, so its treatment of
 * stored values is part of what is checked.
 */
import { expect, test } from 'vitest';
import { findDriftedSources } from './drift.ts';
import type { StudioSourceRow } from './sourceRows.ts';
import { readStudioSettings } from './sourceSettings.ts';

const OWN = 'https://app.quorvela.example/lan-live/overlay/';
const MARKER = '0123456789abcdef';

/** Standing at LIVE Studio's own size. */
const row = (EntryId: string, fields: Partial<StudioSourceRow> = {}): StudioSourceRow => ({
  SceneId: 'open',
  EntryId,
  Key: `${fields.SceneId ?? 'open'}/${EntryId}`,
  SceneName: '',
  Name: EntryId,
  Url: OWN,
  Width: 800,
  Height: 600,
  Custom: false,
  Visible: true,
  Supported: true,
  Marker: '',
  ...fields,
});
const upright = { Width: 1080, Height: 1920, Custom: true };

test('a source gets back its own size, and nobody else the size that another one was given', () => {
  // The user has just turned one of them.
  const settings = readStudioSettings({
    TargetWidth: 1920,
    TargetHeight: 1080,
    FitMode: 'none',
    ExcludedSources: [{ SceneId: 'open', EntryId: 'released' }],
    Sources: [
      { SceneId: 'open', EntryId: 'turned', Width: 1920, Height: 1080, FitMode: 'none' },
      { SceneId: 'open', EntryId: 'kept', Width: 1080, Height: 1920, FitMode: 'contain' },
      { SceneId: 'gone', EntryId: 'gone', Marker: MARKER, Width: 50, Height: 700 },
    ],
  });
  // Each row meets another rule. "turned" is already right, "upright" is custom and no longer 800
  // × 600, and the last four are excluded, foreign, in another scene or unsupported.
  const rows = [
    row('turned', { Width: 1920, Height: 1080, Custom: true }),
    row('kept', { ...upright, ActualWidth: 800, ActualHeight: 600 }),
    row('marked', { ...upright, Marker: MARKER }),
    row('upright', upright),
    row('new'),
    row('released'),
    row('foreign', { Url: 'https://a.example/' }),
    row('elsewhere', { SceneId: 'other' }),
    row('locked', { Supported: false }),
  ];
  const scan = { port: 0, openScene: 'open', scenes: [], sceneLoaded: true, isBroken: false, rows };
  const drifted = findDriftedSources(scan, settings).map(
    ({ row: { Name }, width, height, fitMode }) => [Name, width, height, fitMode],
  );
  // "kept" has the right size on paper but is drawn at 800 × 600. "marked" finds the entry of
  // "gone" by its marker alone; that entry's width of 50 is read as 1080, while 700 stays. "new"
  // takes the target size.
  expect(drifted).toEqual([
    ['kept', 1080, 1920, 'contain'],
    ['marked', 1080, 700, 'none'],
    ['new', 1920, 1080, 'none'],
  ]);
});
