/*
 * Runs the real stage, request and refresh modules against a fake host, where each test decides
 * when a request is answered and with what. Most of what is checked is a matter of order: an edit,
 * a save, a reading or another account arrives while an answer is still awaited. The modules keep
 * their state from one test to the next, so each test begins with a change of account and ends the
 * saves that it has started.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createFakeHost } from '../../../standins/desk/fakeHost.ts';
import { APP_CONTROL } from '../../desk/calls.ts';
import type { StudioLayout } from '../../layout/layout.ts';
import { desk } from './desk.ts';
import { notices, showNotice } from './notices.ts';
import { savePreferences, shownPreferences } from './preferences.ts';
import { pollState, refreshAppState } from './refresh.ts';
import { localApi, serviceApi } from './request.ts';
import { editLayout, saveState, stage, unsaved } from './stage.ts';
import {
  loadRemoteLayout,
  saveLayout,
  setWidgetEnabled,
  syncWithAdminPage,
  watchRemoteLayout,
} from './stageSync.ts';
import { changeAccount } from './store.ts';

const STAGE = '/local/studio-layout';
const STAGE_OF_SERVICE = `${STAGE}?remote=1`;

const stateOf = (name: string, texts = {}) => ({
  ...desk.get(),
  loggedIn: true,
  username: name,
  tenantSlug: name,
  tenantScope: `https://service/${name}`,
  warning: '',
  error: '',
  ...texts,
});

/**
 * Places the named widgets and leaves the others where they are. The revision counts when the
 * result serves as an answer: a reading whose revision is below the saved one is not taken.
 */
const moved = (layout: StudioLayout, x: Record<string, number>, syncRevision: number) => ({
  ...layout,
  widgets: layout.widgets.map((widget) => ({ ...widget, x: x[widget.id] ?? widget.x })),
  syncRevision,
});

const xIn = ({ widgets }: StudioLayout, id: string) =>
  widgets.find((widget) => widget.id === id)?.x ?? 0;
const xOf = (id: string) => xIn(stage.get().layout, id);

/**
 * Stands for the user's hand. The revision 0 lands only in the edited layout; readings are
 * compared with `saved`, which an edit doesn't touch. Answers false while the stage isn't loaded.
 */
const drag = (id: string, x: number) => editLayout((layout) => moved(layout, { [id]: x }, 0));

let host: ReturnType<typeof createFakeHost>;
let untouched: StudioLayout;

/**
 * The refresh has to be started before its request can be awaited, and is finished only after the
 * answer.
 */
async function signIn(name: string) {
  const done = refreshAppState();
  (await host.asked('/local/state')).answer(stateOf(name));
  await done;
}

/**
 * Signing in makes the stage ask for its layout by itself; here that reading is answered. It is
 * taken a few promises later, hence the wait for `loaded`. The default layout is built at each
 * call, from the `untouched` of the running test.
 */
async function signInWithStage(name: string, layout = moved(untouched, {}, 1)) {
  await signIn(name);
  (await host.asked(STAGE_OF_SERVICE)).answer({ success: true, layout, remoteLoaded: true });
  await vi.waitFor(() => expect(stage.get().loaded).toBe(true));
}

// The change of account puts the slices back to their defaults. It has to come before `untouched`
// is read, or that would be what the last test left behind.
beforeEach(() => {
  host = createFakeHost();
  changeAccount();
  untouched = stage.get().layout;
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

// Each row is a list of arguments: `[[]]` hands over one empty array.
test.each([[[]], ['<html>'], [null]])(
  '%j is no success, whatever its status says',
  async (answer) => {
    const asked = localApi(APP_CONTROL, { action: 'hide' });
    (await host.asked('/local/app-control')).answer(answer);
    expect(await asked).toMatchObject({ success: false });
  },
);

test('a stage that could not be read is read again until it is there, and not edited before', async () => {
  // Only the intervals are faked. Promises go on by themselves, and `performance.now()` tells the
  // real time.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  // Bare event targets are enough: the watch only adds its listeners to them and removes them
  // again.
  vi.stubGlobal('window', new EventTarget());
  vi.stubGlobal('document', new EventTarget());
  const stop = watchRemoteLayout();
  await signIn('lan');
  (await host.asked(STAGE_OF_SERVICE)).fail();
  // Lets the failed reading settle without moving the watch on. While it is pending, another pull
  // would only join it.
  await vi.advanceTimersByTimeAsync(0);

  expect(drag('rocket', 1)).toBe(false);
  // The edit is refused and the save then ends before it sends anything, because the stage isn't
  // loaded. So no request for the stage may be open.
  expect(await setWidgetEnabled('rocket', true)).toBe(false);
  expect(host.open()).not.toContain(STAGE);

  // One tick of the watch. A stage that isn't loaded is asked for at every tick, however recent
  // the last reading is.
  vi.advanceTimersByTime(5_000);
  const layout = moved(untouched, { rocket: 30 }, 1);
  (await host.asked(STAGE_OF_SERVICE)).answer({ success: true, layout, remoteLoaded: true });
  await vi.waitFor(() => expect(xOf('rocket')).toBe(30));
  expect(drag('rocket', 1)).toBe(true);
  stop();
});

test('what is edited while a save runs stays, and is the next save', async () => {
  await signInWithStage('lan');
  drag('rocket', 10);
  const first = saveLayout();
  const request = await host.asked(STAGE);
  expect(request).toMatchObject({
    tenant: 'https://service/lan',
    body: { widgets: [{ id: 'rocket', x: 10 }], dirtyIds: ['rocket'] },
  });

  // The first save has already sent 10. This edit belongs to the second one, which waits in the
  // queue until the first is answered.
  drag('rocket', 20);
  const second = saveLayout();
  expect(saveState()).toBe('saving');
  // The answer confirms 10 and brings a pet that was moved on the web. The rocket is at 20 by now,
  // no longer what was sent, so it stays; nobody touched the pet here, so it goes to 66.
  const onTheWeb = moved(untouched, { rocket: 10, pet: 66 }, 2);
  request.answer({ success: true, layout: onTheWeb, remoteSync: { success: true } });
  await first;
  expect([xOf('rocket'), xOf('pet')]).toEqual([20, 66]);

  const next = await host.asked(STAGE);
  // What the edit began from is the first answer, not the stage as it was loaded: 10, then 20.
  expect(next.body).toMatchObject({
    widgets: [{ id: 'rocket', x: 20 }],
    before: { widgets: [{ id: 'rocket', x: 10 }] },
  });
  const layout = moved(onTheWeb, { rocket: 20 }, 3);
  next.answer({ success: true, layout, remoteSync: { success: true } });
  expect(await second).toEqual({ success: true, count: 1 });
  expect(saveState()).toBe('saved');
});

test('a refused save says why until one succeeds, and keeps the edits', async () => {
  await signInWithStage('lan');
  drag('rocket', 10);
  const save = saveLayout();
  // `save` goes by this and not by the outer `success`, which is true here. `unsure` is what puts
  // the sent edits among the tried ones.
  const remoteSync = { success: false, error: 'Không lưu được lên máy chủ', unsure: true };
  (await host.asked(STAGE)).answer({ success: true, layout: untouched, remoteSync });
  expect(await save).toMatchObject(remoteSync);
  expect([saveState(), xOf('rocket')]).toEqual(['error', 10]);
  // Told under the name `layout`, which the save that succeeds settles: that is why the error is
  // empty at the end.
  showNotice(remoteSync.error, 'error', 'layout');

  // Some of it may have arrived: the next save says what counts, also when the edit was taken back.
  drag('rocket', xIn(untouched, 'rocket'));
  // The rocket is back where `saved` has it, so comparing the two finds nothing. Its id comes from
  // `tried` alone and still makes the stage dirty.
  const next = saveLayout();
  const request = await host.asked(STAGE);
  expect(request.body).toMatchObject({
    dirtyIds: ['rocket'],
    tried: [{ widgets: [{ id: 'rocket', x: 10 }] }],
  });
  request.answer({ success: true, layout: moved(untouched, {}, 2), remoteSync: { success: true } });
  await next;
  expect([saveState(), notices.get().error]).toEqual(['saved', '']);
});

test('a load that gives edits up leaves nothing for a save right behind it', async () => {
  await signInWithStage('lan');
  drag('rocket', 10);
  // Both go through the same queue, the load first. When the save's turn comes, the rocket is at
  // 66 in the layout and in `saved`, so it succeeds with a count of 0 and sends nothing.
  const done = Promise.all([loadRemoteLayout(), saveLayout()]);
  const layout = moved(untouched, { rocket: 66 }, 2);
  (await host.asked(STAGE_OF_SERVICE)).answer({ success: true, layout, remoteLoaded: true });
  expect(await done).toEqual([true, { success: true, count: 0 }]);
  expect(xOf('rocket')).toBe(66);
});

test('a load gives up what was edited before it, and nothing else', async () => {
  await signInWithStage('lan');
  drag('rocket', 10);
  const loaded = loadRemoteLayout();
  const reading = await host.asked(STAGE_OF_SERVICE);
  // What is given up was noted when the load was called. The rocket is still at that 10 and yields
  // to 66; the pet has moved since, so its 33 stays and is unsaved.
  drag('pet', 33);
  const layout = moved(untouched, { rocket: 66 }, 2);
  reading.answer({ success: true, layout, remoteLoaded: true });
  expect(await loaded).toBe(true);
  expect([xOf('rocket'), xOf('pet'), unsaved().ids]).toEqual([66, 33, ['pet']]);
});

test('a window that closes leaves nothing behind a slow save', async () => {
  vi.stubGlobal('window', new EventTarget());
  vi.stubGlobal('document', new EventTarget());
  const stop = watchRemoteLayout();
  await signInWithStage('lan');
  drag('rocket', 10);
  const slow = saveLayout();
  const first = await host.asked(STAGE);
  // Taken back while the 10 is on its way. The closing save therefore has to name the rocket
  // although it no longer differs from what is saved.
  drag('rocket', xIn(untouched, 'rocket'));
  drag('pet', 33);
  const waiting = saveLayout();
  window.dispatchEvent(new Event('pagehide'));
  const last = await host.asked(STAGE);
  // The pet comes from the comparison, the rocket from the edits under way, which closing adds to
  // `tried`. Only the pet has a value to write.
  expect(last.body).toMatchObject({
    dirtyIds: ['pet', 'rocket'],
    widgets: [{ id: 'pet', x: 33 }],
    tried: [{ widgets: [{ id: 'rocket', x: 10 }] }],
  });

  stop();
  // The queue outlives the test. The first save has to end before the waiting one sends its own
  // request, and that one is ended too, or later saves would wait behind it.
  first.fail();
  await slow;
  (await host.asked(STAGE)).fail();
  await waiting;
});

test('a save of one account says nothing about the next one', async () => {
  await signInWithStage('lan');
  drag('rocket', 10);
  const save = saveLayout();
  const late = await host.asked(STAGE);

  // The new account starts with `saving` false and a stage of its own, while the old save still
  // waits for its answer.
  await signInWithStage('minh', moved(untouched, { rocket: 77 }, 1));
  late.answer({ success: true, layout: untouched, remoteSync: { success: true } });
  expect(await save).toBeUndefined();
  expect([xOf('rocket'), saveState()]).toEqual([77, 'saved']);
  // Also shows that the old save has left the queue.
  expect(await saveLayout()).toEqual({ success: true, count: 0 });
});

test('edits reach the service before the stage is read after an admin page', async () => {
  await signInWithStage('lan');
  drag('rocket', 10);
  const done = syncWithAdminPage();
  const layout = moved(untouched, { rocket: 10 }, 2);
  (await host.asked(STAGE)).answer({ success: true, layout, remoteSync: { success: true } });
  // Revision 3 follows the 2 of the save. The reading is taken only because the save has left
  // nothing edited.
  const fromTheAdminPage = moved(layout, { rocket: 10, pet: 5 }, 3);
  const reply = { success: true, layout: fromTheAdminPage, remoteLoaded: true };
  (await host.asked(STAGE_OF_SERVICE)).answer(reply);
  await done;
  expect([xOf('rocket'), xOf('pet')]).toEqual([10, 5]);
});

test('the poll waits for a slow answer; a call in between takes its place', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const stop = pollState();
  await vi.waitFor(() => expect(host.open()).toEqual(['/local/state']));
  // However often the poll comes round meanwhile, it adds no second request.
  vi.advanceTimersByTime(20_000);
  expect(host.open()).toEqual(['/local/state']);

  const slow = await host.asked('/local/state');
  // Asked later and answered first: the older answer, with `lan`, must not replace `minh`.
  const done = refreshAppState();
  (await host.asked('/local/state')).answer(stateOf('minh'));
  slow.answer(stateOf('lan'));
  await done;
  expect(desk.get().username).toBe('minh');
  stop();
});

test('a text of the host is told once, and takes only itself back', async () => {
  // Lets the host report a state with these texts and returns the error that is shown afterwards.
  const tell = async (texts: object) => {
    const done = refreshAppState();
    (await host.asked('/local/state')).answer(stateOf('lan', texts));
    await done;
    return notices.get().error;
  };
  expect(await tell({ error: 'Chưa đọc được trạng thái TikTok' })).toMatch('TikTok');
  showNotice('Không lưu được bố cục', 'error');
  // The host repeats what it has told already, so the newer notice stays. The empty text after it
  // takes nothing back either, as the notice shown isn't the host's.
  expect(await tell({ error: 'Chưa đọc được trạng thái TikTok' })).toBe('Không lưu được bố cục');
  expect(await tell({ error: '' })).toBe('Không lưu được bố cục');
  expect(await tell({ error: 'Mất mạng' })).toBe('Mất mạng');
  expect(await tell({ error: '' })).toBe('');
});

test('a state that was read before takes nothing back under the hand', async () => {
  await signIn('lan');
  const { preferences } = desk.get();
  const saved = savePreferences({ closeToTray: false });
  const request = await host.asked('/local/preferences');
  const read = refreshAppState();
  // Carries the preferences from before the change, while the save is still open. The user's
  // choice goes on showing until the save is refused.
  (await host.asked('/local/state')).answer(stateOf('lan', { preferences }));
  await read;
  expect(shownPreferences().closeToTray).toBe(false);

  request.answer({ success: false, error: 'Đĩa đầy', preferences });
  expect(await saved).toBe(false);
  expect([shownPreferences().closeToTray, notices.get().error]).toEqual([true, 'Đĩa đầy']);
});

test('a hanging service leaves a way for what happens on this machine', async () => {
  // Nine are asked and three get out at a time. The rest wait, yet the two local calls below are
  // answered.
  const hanging = Array.from({ length: 9 }, () =>
    serviceApi('/lan/api/stats').catch(() => 'ended'),
  );
  const state = refreshAppState();
  (await host.asked('/local/state')).answer({ loggedIn: false });
  await state;
  const command = localApi(APP_CONTROL, { action: 'hide' });
  (await host.asked('/local/app-control')).answer({ success: true });
  expect(await command).toMatchObject({ success: true });
  expect(host.open()).toHaveLength(3);

  // Each failure makes room for one that waits, so the loop meets all nine.
  for (const _ of hanging) (await host.asked('/lan/api/stats')).fail();
  await Promise.all(hanging);
});
