import type { LiveConnectorSnapshot } from '../../../live/connector.ts';
import type { PublicPreferences } from '../../../settings/preferences.ts';
import type { Shell, Tray } from '../../../shell/shell.ts';
import { BUILD } from '../../buildSettings.ts';
import { liveStatusText } from './liveStatusText.ts';

/** The tip of a Windows notification icon holds no more. */
const LONGEST_TOOLTIP = 120;

export interface DeskTrayOptions {
  readonly shell: Shell;
  readonly icon: string;
  getPreferences(): Pick<PublicPreferences, 'closeToTray' | 'trayHintShown'>;
  savePreferences(patch: Partial<PublicPreferences>): void;
  getAutoLaunch(): boolean;
  setAutoLaunch(enabled: boolean): void;
  showMainWindow(): void;
}

export interface DeskTray {
  isAlive(): boolean;
  /** Makes the icon if there is none, and brings its menu up to date. */
  ensure(): void;
  refreshMenu(): void;
  showLive(snapshot: LiveConnectorSnapshot): void;
  /** Tells the user, once for good, that the desk goes on without its window. */
  showHintOnce(): void;
  destroy(): void;
}

export function createDeskTray(options: DeskTrayOptions): DeskTray {
  const { shell, icon } = options;
  let tray: Tray | null = null;
  let status = liveStatusText(null);

  const isAlive = () => tray?.isAlive() ?? false;

  function ensure(): void {
    try {
      if (!isAlive()) tray = shell.createTray({ icon, onClick: options.showMainWindow });
      refreshMenu();
    } catch (error) {
      // Without the icon, closing the main window quits instead of hiding it out of reach.
      tray = null;
      console.error('[Quorvela Desktop] Không tạo được biểu tượng khay:', error);
    }
  }

  function refreshMenu(): void {
    if (!tray?.isAlive()) return;
    tray.setTooltip(`${BUILD.appName} — ${status}`.slice(0, LONGEST_TOOLTIP));
    tray.setMenu([
      { kind: 'command', label: `🪟 Mở ${BUILD.appName}`, run: options.showMainWindow },
      { kind: 'note', label: `📡 ${status}` },
      { kind: 'separator' },
      {
        kind: 'check',
        label: '🚀 Chạy cùng Windows',
        enabled: shell.loginEntries !== null,
        checked: options.getAutoLaunch(),
        change: changeAutoLaunch,
      },
      {
        kind: 'check',
        label: '➖ Bấm X để chạy ngầm',
        enabled: true,
        checked: options.getPreferences().closeToTray,
        change: (closeToTray) => options.savePreferences({ closeToTray }),
      },
      { kind: 'separator' },
      { kind: 'command', label: '❌ Thoát Quorvela', run: shell.quit },
    ]);
  }

  function changeAutoLaunch(enabled: boolean): void {
    try {
      options.setAutoLaunch(enabled);
    } catch {
      void shell.showMessage(
        'Khởi động cùng Windows',
        'Windows chưa lưu được tuỳ chọn. Hãy kiểm tra Startup Apps trong Windows và thử lại.',
      );
      refreshMenu(); // The box in the menu shows the real state again.
    }
  }

  return {
    isAlive,
    ensure,
    refreshMenu,
    showLive(snapshot) {
      const text = liveStatusText(snapshot);
      if (text === status) return;
      status = text;
      refreshMenu();
    },
    showHintOnce() {
      if (!tray?.isAlive() || options.getPreferences().trayHintShown) return;
      tray.showBalloon(
        'Quorvela Desktop vẫn đang chạy ngầm',
        'App tiếp tục nhận LIVE, Overlay và TikTok AI. Bấm biểu tượng ở khay để mở lại, chuột phải → Thoát để tắt hẳn.',
      );
      options.savePreferences({ trayHintShown: true });
    },
    destroy() {
      tray?.destroy();
      tray = null;
    },
  };
}
