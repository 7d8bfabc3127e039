import { render } from 'preact';
import { act } from 'preact/test-utils';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { createFakeHost } from '../../../standins/desk/fakeHost.ts';
import { changeAccount } from '../../interface/ui/store.ts';
import { StudioSourcePanel } from './StudioSourcePanel.tsx';

const READ = '/local/studio-source?live=1';
const ACT = '/local/studio-source';

/** The same overlay in two scenes, under one id. */
const source = (sceneId: string, id: string, fields: object = {}) => ({
  id,
  key: `${sceneId}/${id}`,
  sceneId,
  sceneName: sceneId,
  name: `${sceneId} ${id}`,
  url: 'https://app.quorvela.example/lan-live/overlay/',
  marker: '',
  width: 800,
  height: 600,
  visible: true,
  supported: true,
  available: true,
  linkStatus: 'Quorvela',
  ...fields,
});
const STUDIO = {
  success: true,
  ok: true,
  found: true,
  mode: 'file',
  studioRunning: false,
  scenes: [
    { Id: 'one', Name: 'Một' },
    { Id: 'two', Name: 'Hai' },
  ],
  sources: [source('one', 'a'), source('one', 'b'), source('two', 'a')],
  watch: true,
  allowExternal: false,
  backupCount: 0,
  message: 'Chế độ FILE',
  presetLinks: [
    { id: 'full', name: 'Tổng hợp', sourceName: 'Tổng', url: 'https://a.example/#key' },
  ],
};

let host: ReturnType<typeof createFakeHost>;
let place: HTMLElement;

const find = (selector: string) => place.querySelector<HTMLInputElement>(selector);
const press = (selector: string) => act(() => find(selector)?.click());
const message = () => find('#ssStatusBanner')?.textContent;
const tick = (at: number) =>
  act(() => place.querySelectorAll<HTMLInputElement>('#ssSourceList input')[at]?.click());

async function answer(path: string, json: object, status = 200) {
  const asked = await host.asked(path);
  await act(async () => {
    asked.answer(json, status);
    await new Promise((resolve) => setTimeout(resolve, 5));
  });
  return asked.body;
}

beforeEach(async () => {
  host = createFakeHost();
  changeAccount();
  place = document.body.appendChild(document.createElement('div'));
  act(() => render(<StudioSourcePanel />, place));
  await answer(READ, STUDIO);
});

afterEach(() => {
  act(() => render(null, place));
  place.remove();
});

test('what is ticked is meant, scene by scene; with nothing ticked, all are', async () => {
  tick(0);
  press('#ssApply1080Btn');
  const size = { width: 1080, height: 1920, fit: false };
  const asked = { action: 'resolution', sceneId: '', ...size };
  expect(await answer(ACT, STUDIO)).toEqual({ ...asked, selectedKeys: ['one/b', 'two/a'] });

  tick(1);
  tick(2);
  expect(find('#ssApply1080Btn')?.textContent).toContain('tất cả nguồn');
  expect(find('#ssRestoreDefaultBtn')?.getAttribute('aria-disabled')).toBe('true');
  press('#ssApply1080Btn');
  expect(await answer(ACT, STUDIO)).toEqual({
    ...asked,
    selectedKeys: ['one/a', 'one/b', 'two/a'],
  });
});

test('the links of others are changed only when they are ticked', async () => {
  const chat = source('one', 'chat', { url: 'https://chat.example/box' });
  press('#ssAllowExternalCheckbox');
  await answer(ACT, { ...STUDIO, sources: [...STUDIO.sources, chat], allowExternal: true });
  expect(find('#ssApply1080Btn')?.textContent).toContain('3 nguồn');
  tick(2);
  press('#ssHideBtn');
  const keys = ['one/a', 'one/b', 'two/a', 'one/chat'];
  expect(await answer(ACT, STUDIO)).toMatchObject({ action: 'hide', selectedKeys: keys });
});

test('impatient clicks do a thing once, and the line says that it runs', async () => {
  press('#ssAddSourceBtn');
  press('#ssAddSourceBtn');
  press('#ssOpenConnectBtn');
  expect(message()).toBe('Đang thêm “Tổng”…');
  const body = await answer(ACT, { ...STUDIO, message: 'Đã thêm' });
  expect(body).toMatchObject({ action: 'add', name: 'Tổng', url: 'https://a.example/#key' });
  expect([message(), host.open()]).toEqual(['Đã thêm', []]);
});

test('a refusal stays in sight while LIVE Studio is read anew', async () => {
  press('#ssApply1080Btn');
  await answer(ACT, { success: false, error: 'LIVE Studio vừa đóng' }, 400);
  await answer(READ, { ...STUDIO, sources: [] });
  expect(message()).toBe('LIVE Studio vừa đóng');
  expect(find('#ssSourceList')?.textContent).toContain('Chưa phát hiện nguồn');
});

test('a reading that fails says why, keeps the list, and lets nothing be changed by it', async () => {
  press('#ssScanBtn');
  await answer(READ, { success: false, error: 'File hỏng' }, 400);
  expect([message(), place.querySelectorAll('#ssSourceList input').length]).toEqual([
    'File hỏng',
    3,
  ]);
  press('#ssApply1080Btn');
  expect(host.open()).toEqual([]);
});

test('the switch for the sources’ size takes nothing else from its answer', async () => {
  press('#ssWatchCheckbox');
  expect(find('#ssWatchCheckbox')?.checked).toBe(false);
  await answer(ACT, { ...STUDIO, sources: [], watch: false, message: 'Đã tắt' });
  expect([find('#ssWatchCheckbox')?.checked, message()]).toEqual([false, 'Đã tắt']);
  expect(place.querySelectorAll('#ssSourceList input').length).toBe(3);
});
