import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { startTestDesk, type TestDesk } from '../../../standins/desk/testDesk.ts';
import { type StudioStandin, startStudioStandin } from '../../../standins/live-studio/studio.ts';
import { sampleSession } from '../../../standins/samples/sampleSession.ts';
import { type Fields, fieldsOf, listOf, textOf } from '../../lib/read.ts';
import { createLiveStudio } from './liveStudio.ts';
import { studioMachine } from './program/outside.ts';

const KEY = 'overlay_token=very-secret';
const PAGE = 'https://app.quorvela.example/lan-live/overlay/';
const OWN = { url: `${PAGE}?only=goal#${KEY}` };

let studio: StudioStandin;
let desk: TestDesk;
let isOnAir = false;

beforeEach(async () => {
  studio = await startStudioStandin({
    scenes: [
      {
        id: 'up',
        name: 'Dọc',
        sources: [
          { id: 'camera', name: 'Camera' },
          { id: 'own', name: 'Quorvela', ...OWN },
          { id: 'alerts', name: 'Alerts', url: 'https://alerts.example/?key=1', width: 500 },
        ],
      },
      {
        id: 'wide',
        name: 'Ngang',
        orientation: 'horizontal',
        sources: [{ id: 'own', name: 'Quorvela', ...OWN }],
      },
      { id: 'both', name: 'Hai khung', orientation: 'dual', sources: [] },
    ],
  });
  isOnAir = false;
  const { routes } = createLiveStudio({
    machine: studioMachine(false, '', { QUORVELA_LIVE_STUDIO: studio.url }),
    scriptFile: '',
    toolFile: '',
    readOverlayLink: async () => `${PAGE}#${KEY}`,
    isOnAir: () => isOnAir,
    patienceMs: 100,
  });
  desk = await startTestDesk(() => routes, { session: sampleSession() });
});
afterEach(async () => {
  await desk.stop();
  await studio.stop();
});

/**
 * Without an action this is a plain read of the state; with one it is a POST whose other fields
 * are the action's own.
 */
async function ask(action?: string, asked: Fields = {}): Promise<Fields> {
  const body = { method: 'POST', body: JSON.stringify({ action, ...asked }) };
  const answer = await (await desk.ask('/local/studio-source', action ? body : {})).text();
  // No answer may give away the overlay key, except in the preset links, which need it. The
  // pattern cuts from there to the end of the line, which loses nothing else of a read because the
  // route puts `presetLinks` last.
  expect(answer.replace(/"presetLinks":.*/, '')).not.toContain('secret');
  return fieldsOf(JSON.parse(answer));
}
const fileText = () => readFileSync(studio.sceneFile, 'utf8');
const dataFile = (name: string) => join(studio.folder, 'Local/Quorvela/StudioSourceTool', name);
const managed = () => JSON.parse(readFileSync(dataFile('settings.json'), 'utf8')).Sources;
const sourcesOf = (state: Fields) => listOf(state.sources).map(fieldsOf);

// The camera has no address and is not listed. The alerts source is listed but not supported, so
// three sources give a `supportedCount` of 2. Its `?key=1` is gone from the address shown, as is
// the fragment of the own ones.
test('the sources of the scene file are listed without their keys, and new ones offered', async () => {
  const state = await ask();
  expect(state).toMatchObject({ mode: 'file', studioRunning: false, supportedCount: 2 });
  expect(sourcesOf(state)).toMatchObject([
    { key: 'up/own', url: `${PAGE} · goal`, width: 800, available: true, linkStatus: 'Quorvela' },
    { key: 'up/alerts', url: 'https://alerts.example/', available: false, supported: false },
    { key: 'wide/own', sceneName: 'Ngang' },
  ]);
  expect(state.presetLinks).toHaveLength(27);
});

// Asked without a size, "fullscreen" gives 1080 × 1920 even in the horizontal scene. "hide" leaves
// the size alone, and "restore-default" counts as a change although the source already stands at
// 800 × 600.
test.each<[string, Fields, Fields]>([
  ['resolution', { width: 720, height: 1280 }, { cx: 720, cy: 1280 }],
  ['fullscreen', {}, { cx: 1080, cy: 1920 }],
  ['hide', {}, { cx: 800, cy: 600 }],
  ['restore-default', {}, { cx: 800, cy: 600 }],
])(
  '"%s" changes the ticked source alone, and is undone to the letter',
  async (action, asked, size) => {
    const before = fileText();
    const answer = await ask(action, { ...asked, selectedKeys: ['wide/own'] });
    expect(answer).toMatchObject({ success: true, changedCount: 1, backupCount: 1 });

    const { up, wide } = JSON.parse(fileText()).SourceService.state.sceneSource;
    // Both scenes hold a source with the id "own", so a choice that went by the id without its
    // scene would show up here.
    expect(up).toEqual(JSON.parse(before).SourceService.state.sceneSource.up);
    expect(wide.data.own.payload).toMatchObject(size);
    expect(wide.data.own.visible).toBe(action !== 'hide');
    // This number is 2^53 + 1, which a JavaScript number can't hold: parsing the file and writing
    // it back would turn it into 9007199254740992. Numbers that the edit doesn't concern must keep
    // their digits.
    expect(fileText()).toContain('9007199254740993');
    // The backup holds no key, yet the undo below must bring back the file's exact text, keys
    // included.
    const [backup = ''] = readdirSync(dataFile('backups-json'));
    expect(readFileSync(join(dataFile('backups-json'), backup), 'utf8')).not.toContain('secret');

    expect(await ask('undo')).toMatchObject({ success: true, backupCount: 0 });
    expect(fileText()).toBe(before);
    // The settings file need not exist after the undo. If it does, it must no longer keep a size
    // for the source.
    expect(existsSync(dataFile('settings.json')) ? managed() : []).toEqual([]);
  },
);

// "quorvela" counts as taken by "Quorvela", whatever the case, and becomes "quorvela (2)". The
// link is sent without a key, so the one in the result was added on the way, behind the marker: a
// query has to come before the fragment.
test('a new source comes on top, with a marker, its key and a free name', async () => {
  const before = fileText();
  await ask('add', { sceneId: 'up', url: PAGE, name: 'quorvela', fillScene: true });
  const { data, order } = JSON.parse(fileText()).SourceService.state.sceneSource.up;
  const added = data[order[0]];
  expect(added.name).toBe('quorvela (2)');
  expect(added.payload.url).toMatch(/\/overlay\/\?qvl_studio_source=[0-9a-f]{16}#overlay_token=/);
  expect(managed()).toMatchObject([{ EntryId: order[0], Width: 1080, FitMode: 'fill' }]);

  await ask('undo');
  expect(fileText()).toBe(before);

  // The first source of its kind of scene.
  await ask('add', { sceneId: 'both', url: PAGE });
  // The scene had no sources, so adding one also needs a `dual` entry in the layer map. The undo
  // has to take that out again, or the text would differ.
  expect(JSON.parse(fileText()).SourceService.state.layerMap).toHaveProperty('dual');
  await ask('undo');
  expect(fileText()).toBe(before);
});

// Permission raises `supportedCount` from 2 to 3, and the same request that was refused before
// then goes through.
test('other sources may be changed once the user allows it', async () => {
  const chosen = { selectedKeys: ['up/alerts'] };
  expect(await ask('hide', chosen)).toMatchObject({ success: false });
  expect(await ask('set-allow-external', { allowExternal: true })).toMatchObject({
    allowExternal: true,
    supportedCount: 3,
  });
  expect(await ask('hide', chosen)).toMatchObject({ changedCount: 1 });
});

test('while LIVE Studio runs, or nobody knows, its scene file stays and nothing is left to undo', async () => {
  const before = fileText();
  await studio.open();
  expect(await ask('resolution')).toMatchObject({ error: expect.stringContaining('Hãy tắt') });
  // Now the list of running programs gives no answer. Not knowing is treated like running: the
  // edit is refused, with another sentence. Neither refusal may leave a backup behind.
  studio.manners.isListSilent = true;
  expect(await ask('resolution')).toMatchObject({
    error: expect.stringContaining('chưa cho biết'),
  });
  expect(await ask()).toMatchObject({ studioRunning: true, backupCount: 0 });
  expect(JSON.parse(fileText())).toEqual(JSON.parse(before));
});

test('an undo stops where somebody has changed the same since', async () => {
  await ask('resolution', { fit: true });
  await ask('hide', { selectedKeys: ['up/own'] });
  // Plays somebody who shows the hidden source again by hand. A plain string replaces only the
  // first match. The undo must then refuse and leave the whole file as it is, rather than
  // overwrite that change.
  writeFileSync(studio.sceneFile, fileText().replace('"visible":false', '"visible":true'));
  const changed = fileText();
  expect(await ask('undo')).toMatchObject({ error: expect.stringContaining('chỉnh tay') });
  expect(fileText()).toBe(changed);
});

// The file breaks off in the middle of an object. Reading and editing both answer with the same
// reason.
test('a damaged scene file is told as such', async () => {
  writeFileSync(studio.sceneFile, '{"SourceService":');
  const reason = 'Không đọc được file JSON cấu hình TikTok LIVE Studio.';
  expect(await ask()).toMatchObject({ success: false, error: reason });
  expect(await ask('resolution')).toMatchObject({ success: false, error: reason });
  // What needs no scenes works.
  expect(await ask('set-watch', { watch: false })).toMatchObject({ success: true, watch: false });
});

test('the scene file of an older LIVE Studio is changed only when every source in it is surely a web page', async () => {
  const page = { sourceId: 'own', name: 'Cũ', property: { ...OWN, width: 500, height: 400 } };
  const write = (...sources: Fields[]) =>
    writeFileSync(
      studio.sceneFile,
      JSON.stringify({ scenesData: { list: [{ id: 'a', sources }] } }),
    );

  // The camera entry has no `property` to show what it is. That one doubtful source blocks edits
  // to the whole file, and the refusal repeats the message that the listing already gave.
  write(page, { sourceId: 'camera', name: 'Camera' });
  const before = fileText();
  const listed = await ask();
  expect(sourcesOf(listed)).toMatchObject([{ name: 'Cũ', width: 500, available: false }]);
  expect(await ask('resolution')).toMatchObject({ error: listed.message });
  expect(fileText()).toBe(before);

  // With the page alone the same request succeeds, takes the width from 500 to 1080, and keeps the
  // older layout of the file.
  write(page);
  expect(await ask('resolution')).toMatchObject({ changedCount: 1 });
  expect(sourcesOf(await ask())).toMatchObject([{ name: 'Cũ', width: 1080 }]);
  expect(fileText()).toContain('"scenesData"');
});

// `connection.find` reports a running LIVE Studio without a live connection or a reason, and the
// desk has not started one itself, so `createOpenStudio` refuses. Ending the program is reserved
// for one whose scenes are broken, hence no `taskkill` among the commands.
test('a LIVE Studio that runs without a port for the desk is left alone', async () => {
  await studio.open();
  const answer = await ask('open-connect');
  expect(textOf(answer.error)).toContain('từ lối tắt ngoài');
  expect(studio.commands.join()).not.toMatch(/taskkill|powershell/);
});
