import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { startWholeDesk, type WholeDesk } from '../../../standins/desk/wholeDesk.ts';
import { startServiceStandin } from '../../../standins/service/service.ts';
import { editOnWeb, settingsOf } from '../../../standins/service/settings.ts';
import type { ServiceStandin } from '../../../standins/service/standin.ts';
import { type Fields, fieldsOf, listOf, parseJson } from '../../lib/read.ts';

const ROUTE = '/local/studio-layout';

let service: ServiceStandin;
let desk: WholeDesk;

beforeAll(async () => {
  service = await startServiceStandin();
});
beforeEach(async () => {
  desk = await startWholeDesk({ baseUrl: service.url });
});
afterEach(async () => {
  service.calm();
  await desk.remove();
});
afterAll(() => service.stop());

const signIn = async () => {
  await desk.signIn();
  service.forget();
};
const read = async (query = '') => fieldsOf(await (await desk.ask(ROUTE + query)).json());
/**
 * The edit is spread first, so it can't replace the mode or the one dirty id.
 */
const save = (dirtyId: string, edit: Fields) =>
  desk.command(ROUTE, { ...edit, syncMode: 'save', dirtyIds: [dirtyId] });
const widgetOf = ({ layout }: Fields, id: string) =>
  listOf(fieldsOf(layout).widgets)
    .map(fieldsOf)
    .find((widget) => widget.id === id);
/**
 * The service keeps these settings as JSON text, so they are parsed anew at each look.
 */
const onService = (id: string) => {
  const { app_widgets_settings: text } = settingsOf(service.account('lan-live'));
  return fieldsOf(fieldsOf(parseJson(text))[id]);
};
const account = () => service.account('lan-live');

test('an edit is answered from memory, within its bounds', async () => {
  await signIn();
  // Each field meets another bound: x 150 is cut to 100, the unreadable y leaves 91.1 standing,
  // width 10 is raised to 40, and the text '42' is read as a number. The unknown id adds no
  // widget, so the count stays 25.
  const edit = { id: 'rocket', x: 150, y: 'no number', width: 10, height: '42' };
  const answer = await desk.command(ROUTE, { ratio: '16:9', widgets: [edit, { id: 'nobody' }] });
  expect(answer).toMatchObject({ success: true, layout: { ratio: '16:9', subItems: [] } });
  expect(widgetOf(answer, 'rocket')).toMatchObject({ x: 100, y: 91.1, width: 40, height: 42 });
  expect(listOf(fieldsOf(answer.layout).widgets)).toHaveLength(25);
  expect(service.requests).toEqual([]);

  await desk.stop();
  // The second desk opens the data folder of the first, which shows that the ratio was stored
  // there. It goes into the shared variable so that the cleanup removes the desk that is running.
  desk = await startWholeDesk({ baseUrl: service.url, folders: { data: desk.data } });
  await signIn();
  expect(await read('?remote=1')).toMatchObject({ layout: { ratio: '16:9' } });
});

test('a save writes the edited fields alone, even before the stage was loaded', async () => {
  const position = { preset: 'top-left' };
  // The place is stored under a name. Saving a width must not turn it into coordinates, nor drop
  // the theme, which was set on the web.
  editOnWeb(account(), 'app_widgets_settings', { goal: { position, theme: 'dark' } });
  await signIn();

  expect(await save('goal', { widgets: [{ id: 'goal', width: 420 }] })).toMatchObject({
    success: true,
    remoteSync: { success: true },
    layout: { syncRevision: 1 },
  });
  expect(onService('goal')).toEqual({
    enabled: true,
    width: 420,
    height: 110,
    position,
    theme: 'dark',
    config: {},
  });
  // One POST with a single key: the account's other settings are not sent along, so the save can't
  // overwrite them.
  const written = service.requests.filter(({ method }) => method === 'POST');
  expect(written.map(({ path }) => path)).toEqual(['/lan-live/api/saveConfig']);
  expect(Object.keys(written[0]?.body ?? {})).toEqual(['app_widgets_settings']);
});

test('whoever is asked about a conflict may keep the value of the web', async () => {
  await signIn();
  const { layout } = await read('?remote=1');
  const { syncRevision: baseRevision } = fieldsOf(layout);
  // The web changes the width after the desk has read its base, so the width differs on both
  // sides, while y is changed by the desk alone.
  editOnWeb(account(), 'app_widgets_settings', { 'gift-jar': { width: 500, height: 600 } });

  const edit = { widgets: [{ id: 'gift-jar', width: 400, y: 20 }], baseRevision };
  const { remoteSync } = await save('gift-jar', { ...edit, conflictPolicy: 'ask' });
  const conflicts = [{ widgetId: 'gift-jar', key: 'geometry.width' }];
  // Only the width is a conflict, yet nothing at all is written while the question is open: y is
  // still 60 on the service.
  expect(remoteSync).toMatchObject({ success: false, needsConfirm: true, conflicts });
  expect(onService('gift-jar')).toMatchObject({ width: 500, position: { y: 60 } });

  // The edit isn't sent again, because the desk still holds it. Discarding the width key leaves y
  // 20 to be written, and the stage takes over 500 and 600 from the web.
  const answer = await save('gift-jar', { baseRevision, discardKeys: conflicts });
  expect(answer.remoteSync).toEqual({ success: true });
  expect(onService('gift-jar')).toMatchObject({ width: 500, position: { y: 20 } });
  expect(widgetOf(answer, 'gift-jar')).toMatchObject({ width: 500, height: 600, y: 20 });
});

test('a window with an older copy does not undo what another one has saved', async () => {
  await signIn();
  const copy = fieldsOf((await read('?remote=1')).layout);
  const widgets = listOf(copy.widgets).map(fieldsOf);
  const baseRevision = copy.syncRevision;
  await save('goal', { widgets: [{ id: 'goal', x: 20 }], baseRevision });

  // The window posts its whole copy, in which goal still has the place from before the save above.
  // With the old base revision and rocket as the one dirty id, goal must stay at 20 while rocket
  // moves to 30.
  const moved = widgets.map((widget) => (widget.id === 'rocket' ? { ...widget, x: 30 } : widget));
  await save('rocket', { widgets: moved, baseRevision });
  const stage = await read('?remote=1');
  expect([widgetOf(stage, 'goal')?.x, widgetOf(stage, 'rocket')?.x]).toEqual([20, 30]);
});

// Text that breaks off, a list and a bare number: none of them is an object of settings by widget
// id. Merging into an empty object instead would wipe what the account holds.
test.each(['{"goal": ', '["goal"]', '7'])(
  'settings that read %j are not written over',
  async (text) => {
    const settings = settingsOf(account());
    const { app_widgets_settings } = settings;
    settings.app_widgets_settings = text;
    await signIn();

    expect(await read('?remote=1')).toMatchObject({ success: true, remoteLoaded: false });
    const { remoteSync } = await save('goal', { widgets: [{ id: 'goal', x: 20 }] });
    expect(remoteSync).toEqual({ success: false, error: 'Không đọc được cấu hình hiện tại' });
    expect(settings.app_widgets_settings).toBe(text);
    // The account is shared with the tests that follow, so its readable settings are put back.
    settings.app_widgets_settings = app_widgets_settings;
  },
);

test('a window that keeps its edits finds none of them here after a save that failed', async () => {
  await signIn();
  await read('?remote=1');
  // Only the writing call is refused, and for both saves below; reading still works.
  service.trouble('POST /:slug/api/saveConfig', { kind: 'refuse', status: 500, error: 'Bảo trì' });
  const edit = { widgets: [{ id: 'time-game', x: 20 }] };
  const remoteSync = { success: false, error: 'Bảo trì' };
  // With `before`, the failed save puts x back to 24 on the stage, since the window keeps the edit
  // itself. Without it, the edit to 20 stays here and even survives a fresh read from the service.
  expect(
    await save('time-game', { ...edit, before: { widgets: [{ id: 'time-game', x: 24 }] } }),
  ).toMatchObject({ remoteSync });
  expect(widgetOf(await read(), 'time-game')).toMatchObject({ x: 24 });
  expect(await save('time-game', edit)).toMatchObject({ remoteSync });
  expect(widgetOf(await read('?remote=1'), 'time-game')).toMatchObject({ x: 20 });
});

test("no answer shows the next account's stage", async () => {
  await signIn();
  service.trouble('GET /:slug/api/config', { kind: 'hold' });
  const reading = desk.ask(`${ROUTE}?remote=1`);
  const saving = save('goal', { widgets: [{ id: 'goal', x: 20 }] });
  // The account may change only once the calls are held at the service; otherwise neither answer
  // would be caught halfway.
  await vi.waitFor(() => expect(service.requests.length).toBeGreaterThan(2));

  // The service drops the session, and asking for the state lets the desk notice. Only then are
  // the held calls released, so both return to a stage that is no longer current.
  service.sessions.clear();
  await desk.ask('/local/state');
  service.calm();
  expect((await reading).status).toBe(409);
  expect(await saving).toEqual({ success: false, error: 'Tài khoản đã thay đổi.' });
  expect(await save('goal', {})).toMatchObject({ success: false, error: 'Chưa đăng nhập' });
});

test('previews hold up nothing, and of one item only the newest waits', async () => {
  await signIn();
  service.trouble('POST /:slug/api/tiktok/widget-settings-preview', { kind: 'hold', times: 1 });
  const preview = (x: number) =>
    desk.command('/local/studio-live-preview', { kind: 'widget', appId: 'goal', x, y: 50 });
  // The preview of 10 is held under way, 20 waits, and 30 takes its place. Three sends therefore
  // end in two requests, and each is answered before the service has replied.
  for (const x of [10, 20, 30]) expect(await preview(x)).toEqual({ success: true });
  expect(await desk.command(ROUTE)).toMatchObject({ success: true });

  service.calm();
  await vi.waitFor(() => expect(service.requests).toHaveLength(2));
  // The window sent only a place; width and enabled are filled in from the stage.
  expect(service.requests.map(({ body }) => body)).toMatchObject([
    { appId: 'goal', width: 300, enabled: true, position: { preset: 'custom', x: 10, y: 50 } },
    { position: { x: 30 } },
  ]);
});

test('a preview shows what the window has not saved yet', async () => {
  await signIn();
  await read('?remote=1');
  service.forget();
  const unsaved = {
    subItems: [{ id: 'tg-icon-tg-1', subType: 'tg-icon', iconSize: 77 }],
    appConfigs: { 'time-game': { theme: 'neon' } },
  };
  await desk.command('/local/studio-live-preview', { items: [{ appId: 'time-game' }], unsaved });
  // The clock's move preview goes out before its settings, so the request is found by its path and
  // not by its position.
  const isShown = ({ path }: { readonly path: string }) =>
    path.endsWith('/widget-settings-preview');
  await vi.waitFor(() => expect(service.requests.some(isShown)).toBe(true));
  expect(service.requests.find(isShown)?.body).toMatchObject({
    config: { theme: 'neon' },
    timeGameRules: [{ id: 'tg-1', actions: [{ iconSize: 77, iconX: 20 }] }, { id: 'tg-2' }],
  });
  // The unsaved edits were laid over the stage for the preview alone and must not stay in it.
  expect((await read()).layout).not.toMatchObject({
    appConfigs: { 'time-game': unsaved.appConfigs['time-game'] },
  });
});

test('only a short list of records is previewed, and only for a channel', async () => {
  const preview = (items: unknown) => desk.command('/local/studio-live-preview', { items });
  expect(await preview([])).toMatchObject({ success: false, skipped: true });

  await signIn();
  const error = 'Danh sách xem trước không hợp lệ.';
  expect(await preview(Array(51).fill({}))).toMatchObject({ success: false, error });
  expect(await preview([5])).toMatchObject({ success: false, error });
  // The empty record names no item and causes no call. For the other, the missing size becomes
  // 400x210 and the null y becomes 0.
  expect(await preview([{ kind: 'core', x: 5, y: null }, {}])).toEqual({ success: true });
  await vi.waitFor(() => expect(service.requests).toHaveLength(1));
  expect(service.requests[0]?.body).toEqual({ stateKey: 'popup', giftName: '400x210', x: 5, y: 0 });
});
