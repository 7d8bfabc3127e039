import { useState } from 'preact/hooks';
import {
  Button,
  Card,
  Row,
  SaveLine,
  type SaveState,
  SettingRow,
  Stack,
  Toggle,
} from '../../interface/ui/kit/index.ts';
import { notices } from '../../interface/ui/notices.ts';
import { savePreferences, shownPreferences } from '../../interface/ui/preferences.ts';
import { useStore } from '../../interface/ui/store.ts';
import type { PublicPreferences } from '../preferences.ts';
import { controlApp } from './appControl.ts';

const SWITCHES = [
  {
    id: 'chkAutoLaunch',
    key: 'autoLaunch',
    label: '🚀 Tự chạy ngầm cùng Windows',
    hint: 'Mỗi lần bật máy, Quorvela tự mở ở khay hệ thống (góc phải thanh Taskbar), không bật cửa sổ.',
  },
  {
    id: 'chkCloseToTray',
    key: 'closeToTray',
    label: '➖ Bấm X để chạy ngầm dưới khay',
    hint: 'Đóng cửa sổ vẫn giữ LIVE, Overlay và TikTok AI. Muốn tắt hẳn: chuột phải biểu tượng khay → Thoát Quorvela.',
  },
  {
    id: 'chkAutoResumeLive',
    key: 'autoResumeLive',
    label: '⚡ Tự kết nối LIVE khi mở App',
    hint: 'App tự chờ bạn lên LIVE rồi kết nối bằng máy này (kiểm tra miễn phí mỗi 60 giây).',
  },
] as const;

const SAVE_TEXTS: Partial<Record<SaveState, string>> = {
  saved: 'Đã lưu tuỳ chọn.',
  failed: 'Chưa lưu được. Xem thông báo lỗi.',
};

/** How the desk starts, and what goes on without its window. */
export function StartupCard() {
  const shown = useStore(shownPreferences);
  const [outcome, setState] = useState<SaveState>();
  // The line points to the notice, and goes with it.
  const isTold = useStore(() => notices.get().error !== '');
  const state = outcome === 'failed' && !isTold ? undefined : outcome;

  // The switches stay in reach while a save runs: a disabled one would lose the keyboard's focus.
  async function save(patch: Partial<PublicPreferences>) {
    setState('saving');
    setState((await savePreferences(patch)) ? 'saved' : 'failed');
  }

  return (
    <Card
      id="settingsStartupCard"
      title="🖥️ Khởi động & Chạy ngầm"
      note="Tiện dụng khi LIVE"
      badge={
        <SaveLine id="startupSaveStatus" state={state}>
          {state && SAVE_TEXTS[state]}
        </SaveLine>
      }
    >
      <Stack>
        <div>
          {SWITCHES.map(({ key, ...texts }) => (
            <SettingRow key={key} {...texts}>
              <Toggle checked={shown[key]} onChange={(checked) => save({ [key]: checked })} />
            </SettingRow>
          ))}
        </div>
        <Row>
          <Button id="btnHideToTray" onClick={() => controlApp('hide')}>
            ➖ Ẩn xuống khay ngay
          </Button>
          <Button id="btnQuitApp" look="danger" onClick={() => controlApp('quit')}>
            ✕ Thoát Quorvela
          </Button>
        </Row>
      </Stack>
    </Card>
  );
}
