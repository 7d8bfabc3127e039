/*
 * Renders pieces of the kit into a real page element and checks what a keyboard or screen reader
 * user would meet: focus, inert state, selection and names. The helpers wrap rendering and key
 * presses in `act`, so effects and state changes are done before the next expectation.
 */
import { render } from 'preact';
import { act } from 'preact/test-utils';
import { afterEach, expect, test, vi } from 'vitest';
import { Choices, Dialog, NumberField, SettingRow, TextField } from './index.ts';

const app = document.createElement('div');
// `layers.ts` looks up the page by this id to make it inert.
app.id = 'app';
document.body.append(app);

const show = (what: preact.ComponentChild) => act(() => render(what, app));
const press = (key: string) =>
  act(() => {
    // It must bubble, because Escape is handled on the window.
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
    (document.activeElement ?? document.body).dispatchEvent(event);
  });

// Unmounts what a test has left, so no open layer reaches the next one.
afterEach(() => show(null));

test('Escape closes only the top dialog, and the focus goes back to where it was', () => {
  const close = vi.fn();
  const opener = <button type="button">Mở</button>;
  // `onClose` merely records the call; a dialog goes away when the next `show` leaves it out. The
  // keys keep the lower one mounted while the upper comes and goes.
  const lower = (
    <Dialog key="lower" title="Dưới" onClose={() => close('lower')}>
      <TextField label="Tên" value="" autofocus onChange={() => {}} />
    </Dialog>
  );
  const upper = (
    <Dialog key="upper" title="Trên" onClose={() => close('upper')}>
      Chắc chứ?
    </Dialog>
  );

  show([opener]);
  app.querySelector('button')?.focus();
  show([opener, lower]);
  expect(document.activeElement?.tagName).toBe('INPUT');
  expect(app.inert).toBe(true);

  show([opener, lower, upper]);
  press('Escape');
  expect(close.mock.calls).toEqual([['upper']]);

  show([opener, lower]);
  expect(document.activeElement?.tagName).toBe('INPUT');
  press('Escape');
  expect(close.mock.calls).toEqual([['upper'], ['lower']]);

  show([opener]);
  expect(app.inert).toBe(false);
  expect(document.activeElement?.textContent).toBe('Mở');
  // With no layer left, Escape must not call anything, so the count stays at 2.
  press('Escape');
  expect(close).toHaveBeenCalledTimes(2);
});

test('the arrow keys select the neighbour, around the end', () => {
  const select = vi.fn();
  const choices = ['dark', 'light', 'system'].map((id) => ({ id, label: id }));
  show(<Choices<string> label="Giao diện" {...{ choices }} selected="system" onSelect={select} />);

  app.querySelector<HTMLElement>('[aria-checked="true"]')?.focus();
  press('ArrowRight');
  press('ArrowLeft');
  // From "system", the last, right wraps to "dark", and left wraps back. `selected` never changes
  // here, so the second step must start from the focused choice: from "system" it would have given
  // "light".
  expect(select.mock.calls).toEqual([['dark'], ['system']]);
});

test('a row names the control in it, and says what is wrong with its value', () => {
  const row = (error?: string) => (
    <SettingRow label="Cỡ chữ" note="px" hint="Của đồng hồ" error={error}>
      <NumberField value={480} />
    </SettingRow>
  );
  // Follows the ids as a screen reader does, from the input to its label and its note. The number
  // field gets neither id nor label here, so both have to come from the row.
  const read = () => {
    const field = app.querySelector('input');
    const about = document.getElementById(`${field?.getAttribute('aria-describedby')}`);
    const name = app.querySelector(`label[for="${field?.id}"]`);
    return [name?.textContent, about?.textContent, field?.getAttribute('aria-invalid')];
  };
  show(row());
  expect(read()).toEqual(['Cỡ chữ (px)', 'Của đồng hồ', 'false']);
  // The error takes the hint's place under the same note id.
  show(row('Tối đa 200'));
  expect(read()).toEqual(['Cỡ chữ (px)', 'Tối đa 200', 'true']);
});
