import { useState } from 'preact/hooks';
import { Button, Card, Hint, Row, Section, ToggleRow } from '../../interface/ui/kit/index.ts';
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

/** How the desk starts, and what goes on without its window. */
export function StartupCard() {
  const shown = useStore(shownPreferences);
  const [status, setStatus] = useState('');

  // The switches stay in reach while a save runs: a disabled one would lose the keyboard's focus.
  async function save(patch: Partial<PublicPreferences>) {
    setStatus('Đang lưu...');
    const saved = await savePreferences(patch);
    setStatus(saved ? 'Đã lưu tuỳ chọn.' : 'Chưa lưu được. Xem thông báo lỗi.');
  }

  return (
    <Card id="settingsStartupCard" title="🖥️ Khởi động & Chạy ngầm" badge="Tiện dụng khi LIVE">
      {SWITCHES.map(({ key, ...texts }) => (
        <ToggleRow
          key={key}
          {...texts}
          checked={shown[key]}
          onChange={(checked) => save({ [key]: checked })}
        />
      ))}
      <Section>
        <Row>
          <Button id="btnHideToTray" onClick={() => controlApp('hide')}>
            ➖ Ẩn xuống khay ngay
          </Button>
          <Button id="btnQuitApp" look="danger" onClick={() => controlApp('quit')}>
            ✕ Thoát Quorvela
          </Button>
          <Hint id="startupSaveStatus" role="status">
            {status}
          </Hint>
        </Row>
      </Section>
    </Card>
  );
}
