/*
 * Checks the store from both of its ends: views that are drawn into a detached element and redraw
 * by what they selected, and slices and pending answers when the account changes.
 */
import { render } from 'preact';
import { act } from 'preact/test-utils';
import { expect, test } from 'vitest';
import { changeAccount, createSlice, forAccount, useStore } from './store.ts';

test('a view redraws for what it reads, and for nothing else', () => {
  const room = createSlice({ items: [{ id: 'a', x: 1 }], other: 0 });
  let drawn = 0;
  function View() {
    drawn += 1;
    return <>{useStore(() => room.get().items.map((item) => item.x)).join()}</>;
  }
  const place = document.createElement('div');
  act(() => render(<View />, place));

  act(() => room.set({ other: 1 }));
  // The record is new and so is its id, but the selection is `[1]` again: the view looks and isn't
  // drawn.
  act(() => room.set({ items: [{ id: 'b', x: 1 }] }));
  expect(drawn).toBe(1);
  act(() => room.set(({ items }) => ({ items: [...items, { id: 'c', x: 2 }] })));
  expect([drawn, place.textContent]).toEqual([2, '1,2']);
});

test('a view follows the slices that it has come to read', () => {
  const which = createSlice({ isLive: false });
  const [plan, live] = [createSlice({ text: 'plan' }), createSlice({ text: 'live' })];
  const View = () => <>{useStore(() => (which.get().isLive ? live : plan).get().text)}</>;
  const place = document.createElement('div');
  act(() => render(<View />, place));
  // This look also replaces what the view reads: `live` instead of `plan`. Otherwise the next
  // change would pass it by.
  act(() => which.set({ isLive: true }));
  act(() => live.set({ text: 'on air' }));
  expect(place.textContent).toBe('on air');
});

test('a new account starts every room anew, except for what the room keeps', async () => {
  const room = createSlice({ rules: ['mine'] });
  const window = createSlice({ wide: false, rule: '' }, ({ wide }) => ({ wide, rule: '' }));
  room.set({ rules: [] });
  window.set({ wide: true, rule: 'mine' });
  // Both are asked before the change and so hold the old account's signal, though they are awaited
  // after it.
  const answer = forAccount(Promise.resolve('mine'));
  const failure = forAccount(Promise.reject(new Error('mine')));

  changeAccount();
  expect([room.get(), window.get()]).toEqual([{ rules: ['mine'] }, { wide: true, rule: '' }]);
  expect(await Promise.all([answer, failure])).toEqual([undefined, undefined]);
  // Asked under the new account, so the failure comes through.
  await expect(forAccount(Promise.reject(new Error('now')))).rejects.toThrow('now');
});
