/*
 * Tests how the settings drawer and its saves behave against a fake host that answers when told
 * to. Each test makes an edit or starts a save, catches the request with host.asked, checks its
 * body and then answers, refuses or drops it. This lets a test look at the state while a request
 * is still open. The saves share one stage and one account, so the setup before each test has to
 * reset both.
 */
import { options, render } from 'preact';
import { act } from 'preact/test-utils';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createFakeHost } from '../../../standins/desk/fakeHost.ts';
import { desk } from '../../interface/ui/desk.ts';
import { saveEventRulesMerged } from '../../interface/ui/eventRules.ts';
import { stage, unsaved } from '../../interface/ui/stage.ts';
import { saveLayout, saveWhileClosing } from '../../interface/ui/stageSync.ts';
import { changeAccount } from '../../interface/ui/store.ts';
import { layerSettings } from '../../widgets/layerSettings.ts';
import { withSeconds } from '../giftTimes.ts';
import { conflictQuestion } from './conflictQuestion.ts';
import { saveWidgetSettings } from './saveWidgetSettings.ts';
import { refusalOf, settingsSave, setWidgetField, unsavedFields } from './settings.ts';
import { WidgetSettingsDrawer } from './WidgetSettingsDrawer.tsx';

const STAGE = '/local/studio-layout';
/**
 * The "lan" here is the tenant slug set in beforeEach; the two must agree.
 */
const RULES = '/lan/api/tiktok/event-rules';
const CLOCK = 'time-game';

/**
 * A rule that belongs to the clock and adds 5 seconds for a Rose.
 */
const rose = { id: 'tg-1', sourceWidget: CLOCK, giftName: 'Rose', actions: [{ seconds: 5 }] };
/**
 * A function, since the layout is replaced on each change and a stored value would go stale.
 */
const clock = () => layerSettings(CLOCK, stage.get().layout);

let host: ReturnType<typeof createFakeHost>;

beforeEach(() => {
  host = createFakeHost();
  // Comes before the desk and stage are filled, because a change of account drops what the stage
  // held, as the last test shows.
  changeAccount();
  desk.set({ loggedIn: true, tenantSlug: 'lan' });
  const { layout } = stage.get();
  const loaded = { ...layout, timeGameRules: [rose], syncRevision: 1 };
  // Layout and saved are the same object, so a test starts with nothing unsaved.
  stage.set({ layout: loaded, saved: loaded, loaded: true });
});

// Keeps globals stubbed in one test from reaching the next.
afterEach(() => vi.unstubAllGlobals());

/** The host has saved what it was asked to. */
const saved = (conflicts = {}) => ({
  success: true,
  layout: { ...stage.get().layout, syncRevision: 2 },
  remoteSync: { success: true, ...conflicts },
});

test('a key in one field draws that field again, not the form', async () => {
  const place = document.createElement('div');
  document.body.append(place);
  act(() => render(<WidgetSettingsDrawer layerId={CLOCK} />, place));
  (await host.asked(RULES)).answer({ success: true, rules: [rose] });
  // Waits until the rules are drawn, so that their drawing is not counted below.
  await vi.waitFor(() => expect(place.querySelector('li b')?.textContent).toBe('Rose'));

  const drawn: string[] = [];
  // Preact calls this after each node it has diffed. Set after the first drawing, it notes the
  // components drawn by the key press.
  options.diffed = ({ type }) => {
    if (typeof type === 'function') drawn.push(type.name);
  };
  const field = place.querySelector<HTMLInputElement>('[data-setting="startTime"] input');
  act(() => {
    if (field) field.value = '01:00:00';
    field?.dispatchEvent(new InputEvent('input', { bubbles: true }));
  });
  expect(clock().startTime).toBe('01:00:00');
  // These are names of component functions. Whoever renames a component must rename it here, or
  // the two checks that follow prove nothing.
  expect(drawn.filter((name) => name === 'SettingRow')).toHaveLength(1);
  expect(drawn).not.toContain('WidgetSettingsPanel');
  expect(drawn).not.toContain('GroupContent');
  act(() => render(null, place));
});

// The restart is a value sent once with a save. If it stayed behind after a failure, the next
// ordinary save would restart the clock unexpectedly.
test.each(['refused', 'lost'])('a restart whose save is %s does not happen later', async (end) => {
  setWidgetField(CLOCK, 'clockBold', false);
  const once = { layerId: CLOCK, key: 'resetNonce', value: 7 };
  const restart = saveWidgetSettings(CLOCK, once);
  const asked = await host.asked(STAGE);
  expect(asked.body).toMatchObject({ appConfigs: { [CLOCK]: { resetNonce: 7 } } });
  // Lost means no answer at all. Refused means the host itself succeeded but the remote sync did
  // not, which must count as a failure too.
  if (end === 'lost') asked.fail();
  else asked.answer({ success: true, remoteSync: { success: false, error: 'Máy chủ bận' } });
  expect(await restart).toBe(false);
  expect(refusalOf(CLOCK)?.reason).toBeTruthy();
  // The ordinary edit stays unsaved for another try, while the restart is not kept among the
  // fields.
  expect([...unsavedFields(CLOCK)]).toEqual(['clockBold']);

  const next = saveLayout();
  const { body, answer } = await host.asked(STAGE);
  expect(JSON.stringify(body)).not.toContain('"resetNonce":7');
  answer(saved());
  await next;
  expect(unsaved().ids).toEqual([]);
});

test('while the user decides whose values stay, nothing else is saved', async () => {
  setWidgetField(CLOCK, 'clockBold', false);
  const first = saveWidgetSettings(CLOCK);
  const conflicts = [{ widgetId: CLOCK, key: 'clockBold' }];
  (await host.asked(STAGE)).answer({
    ...saved(),
    remoteSync: { success: false, needsConfirm: true, conflicts },
  });
  // The question must be open before the second save starts, or that save would not meet it.
  await vi.waitFor(() => expect(conflictQuestion.get().asked?.conflicts).toEqual(conflicts));

  const other = saveLayout();
  // Gives a wrongly sent request 20 ms to show up, as its absence cannot be awaited.
  await new Promise((done) => setTimeout(done, 20));
  expect(host.open()).not.toContain(STAGE);
  // Closing cannot wait for the user's answer, so this save goes out at once and names the keys in
  // dispute as discarded.
  saveWhileClosing();
  expect((await host.asked(STAGE)).body).toMatchObject({ discardKeys: conflicts });

  // Choosing the web's values sends the first save again without the disputed keys. Only then does
  // its promise resolve, and the waiting save can finish.
  conflictQuestion.get().asked?.onAnswer('web');
  const answered = await host.asked(STAGE);
  expect(answered.body).toMatchObject({ conflictPolicy: 'ask', discardKeys: conflicts });
  answered.answer(saved());
  expect(await first).toBe(true);
  await other;
});

test('rules and stage are saved in turn, and a rule keeps what the web has changed beside it', async () => {
  setWidgetField(CLOCK, 'clockBold', false);
  const stageSave = saveLayout();
  const rulesSave = saveEventRulesMerged((rules) => withSeconds(rules, 'tg-1', 30));
  const asked = await host.asked(STAGE);
  // The rules request must not go out while the stage save is open.
  expect(host.open()).not.toContain(RULES);
  asked.answer(saved());
  await stageSave;

  const other = { id: 'vip-1', sourceWidget: 'vip-gift-video' };
  // The first rules request reads. Its answer holds a rule the desk did not know, which the write
  // must carry along.
  (await host.asked(RULES)).answer({ success: true, rules: [other, rose] });
  const written = await host.asked(RULES);
  expect(written.body).toMatchObject({
    rules: [other, { id: 'tg-1', actions: [{}, { seconds: 30 }] }],
  });
  written.answer({ success: true });
  // After the rules are written the stage is read back from the remote, and the save waits for
  // that too.
  (await host.asked(`${STAGE}?remote=1`)).answer(saved());
  expect(await rulesSave).toHaveLength(2);
});

test('an account that has left neither gets an answer nor stays busy', async () => {
  setWidgetField(CLOCK, 'clockBold', false);
  const save = saveWidgetSettings(CLOCK);
  const asked = await host.asked(STAGE);
  changeAccount();
  // The answer comes after the account has changed, so it must be ignored although it reports
  // success.
  asked.answer(saved());
  expect(await save).toBe(false);
  expect([settingsSave.get().running, refusalOf(CLOCK)]).toEqual([0, undefined]);
  // The old account's edit to false is gone.
  expect(clock().clockBold).toBe(true);
});
