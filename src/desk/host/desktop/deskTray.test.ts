import { expect, test, vi } from 'vitest';
import { createRecordingShell } from '../../../../standins/desk/recordingShell.ts';
import { sampleLiveSnapshot } from '../../../../standins/samples/sampleSnapshot.ts';
import type { MenuItem } from '../../../shell/shell.ts';
import { createDeskTray } from './deskTray.ts';

function setUp(setAutoLaunch = vi.fn()) {
  const shell = createRecordingShell({ isInstalled: true });
  const savePreferences = vi.fn();
  const tray = createDeskTray({
    shell,
    icon: '',
    getPreferences: () => ({ closeToTray: true, trayHintShown: false }),
    savePreferences,
    getAutoLaunch: () => false,
    setAutoLaunch,
    showMainWindow: () => {},
  });
  tray.ensure();
  const check = (place: number, checked: boolean) => {
    const item = shell.tray?.menu[place];
    if (item?.kind === 'check' && item.enabled) item.change(checked);
  };
  return { ...tray, shell, savePreferences, check };
}

function label(item: MenuItem): string {
  if (item.kind === 'separator') return '—';
  return item.kind === 'check' ? `[${item.checked ? 'x' : ' '}] ${item.label}` : item.label;
}

test('the menu carries the whole live status, the tip as much as Windows holds', () => {
  const { shell, showLive } = setUp();
  const username = 'l'.repeat(120);
  showLive(sampleLiveSnapshot({ status: 'connected', running: true, username }));
  expect(shell.tray?.tooltip).toHaveLength(120);
  expect(shell.tray?.menu.map(label)).toEqual([
    '🪟 Mở Quorvela Desktop',
    `📡 🏠 Đang nhận @${username} bằng máy này`,
    '—',
    '[ ] 🚀 Chạy cùng Windows',
    '[x] ➖ Bấm X để chạy ngầm',
    '—',
    '❌ Thoát Quorvela',
  ]);
});

test('its boxes change the preferences, and say when Windows refuses', () => {
  const refuse = vi.fn(() => {
    throw new Error('policy');
  });
  const { shell, savePreferences, check } = setUp(refuse);
  check(4, false);
  expect(savePreferences).toHaveBeenCalledWith({ closeToTray: false });
  check(3, true);
  expect(refuse).toHaveBeenCalledWith(true);
  expect(shell.messages[0]).toContain('Windows chưa lưu được tuỳ chọn.');
});
