/*
 * Drives commands by dispatched keydown events and button clicks on a rendered page. The sample
 * commands and the field's blur write to the shared `ran` log, which `press` starts afresh and
 * hands back. What lies over the page and the `past` slice decide whether a command may run, and
 * the toast tells the outcome.
 */
import { render } from 'preact';
import { act } from 'preact/test-utils';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type Command, useCommand, useKeys } from './command.ts';
import { Dialog } from './kit/index.ts';
import { useLayer } from './kit/layers.ts';
import { notices } from './notices.ts';
import { createSlice } from './store.ts';

const app = document.createElement('div');
app.id = 'app';
document.body.append(app);

const past = createSlice({ steps: 1 });
let ran: string[] = [];

const everywhere: readonly Command[] = [{ keys: ['Alt+C'], run: () => ran.push('copy') }];
const undo: Command = {
  keys: ['Ctrl+Z'],
  cannot: () => past.get().steps === 0 && 'Chưa có gì để hoàn tác',
  run(say) {
    ran.push('undo');
    say('Đã hoàn tác');
  },
};
const stage: readonly Command[] = [undo, { keys: ['ArrowLeft'], run: () => ran.push('left') }];

function Stage() {
  useKeys(stage);
  return (
    <>
      <button type="button" {...useCommand(undo, 'Hoàn tác')} />
      <input onBlur={() => ran.push('left the field')} />
    </>
  );
}

function Desk({ children }: { readonly children?: preact.ComponentChildren }) {
  useKeys(everywhere, 'dialogs');
  return children;
}

function Blocking() {
  return <div ref={useLayer()} />;
}

const show = (what: preact.ComponentChild) => act(() => render(what, app));
const button = () => app.querySelector('button');
const isGrey = () => button()?.getAttribute('aria-disabled') === 'true';

function press(keys: Partial<KeyboardEvent>, target: EventTarget = document.body) {
  // A new array, not an emptied one: results of earlier presses stay intact, so several can stand
  // in one `expect`.
  ran = [];
  const event = new KeyboardEvent('keydown', { bubbles: true, cancelable: true, ...keys });
  act(() => {
    target.dispatchEvent(event);
  });
  return ran;
}

const ALT_C = { altKey: true, key: 'c' };
const CTRL_Z = { ctrlKey: true, key: 'z' };
const HELD_LEFT = { key: 'ArrowLeft', repeat: true };

beforeEach(() => past.set({ steps: 1 }));
// Unmounting removes the window's keydown listeners; one left behind would run its command again
// in the next test.
afterEach(() => show(null));

test("a page's keys count while it shows, and nothing lies over it", () => {
  show(<Desk />);
  expect([press(CTRL_Z), press(ALT_C)]).toEqual([[], ['copy']]);

  const page = <Stage key="stage" />;
  show(<Desk>{page}</Desk>);
  // A held arrow key goes on acting, while a repeated Alt+C is taken but runs nothing.
  expect([press(CTRL_Z), press(HELD_LEFT), press({ ...ALT_C, repeat: true })]).toEqual([
    ['undo'],
    ['left'],
    [],
  ]);
  // A text field has its own use for some.
  const field = app.querySelector('input') ?? app;
  // The field has no focus yet, so the blur that precedes a command fires no event and only "copy"
  // is logged.
  expect([press(CTRL_Z, field), press(HELD_LEFT, field), press(ALT_C, field)]).toEqual([
    [],
    [],
    ['copy'],
  ]);
  // What is typed is there before the command.
  field.focus();
  expect(press(ALT_C, field)).toEqual(['left the field', 'copy']);

  show(
    <Desk>
      {page}
      <Dialog title="Trên" onClose={() => undefined}>
        …
      </Dialog>
    </Desk>,
  );
  expect([press(CTRL_Z), press(ALT_C)]).toEqual([[], ['copy']]);

  show(
    <Desk>
      {page}
      <Blocking />
    </Desk>,
  );
  // This layer blocks even the commands registered for use over dialogs.
  expect([press(CTRL_Z), press(ALT_C)]).toEqual([[], []]);
});

test('what cannot run says why, to a key as to a button', () => {
  show(<Stage />);
  press(CTRL_Z);
  expect(notices.get().toast).toBe('⌨️ Ctrl+Z → Đã hoàn tác');
  expect([button()?.title, isGrey()]).toEqual(['Hoàn tác', false]);

  act(() => past.set({ steps: 0 }));
  expect(press(CTRL_Z)).toEqual([]);
  expect(notices.get().toast).toBe('⌨️ Ctrl+Z → ⚠️ Chưa có gì để hoàn tác');
  expect([button()?.title, isGrey()]).toEqual(['Hoàn tác\nChưa có gì để hoàn tác', true]);
  // A click does not pass through `press`, so the log is emptied by hand.
  ran = [];
  act(() => button()?.click());
  // The button is only marked `aria-disabled`, so the click still arrives; without keys, the toast
  // has no shortcut in front.
  expect([ran, notices.get().toast]).toEqual([[], '⚠️ Chưa có gì để hoàn tác']);
});
