import { useState } from 'preact/hooks';
import { displayVersion } from '../../desk/version.ts';
import { desk } from '../../interface/ui/desk.ts';
import { Button, Card, Notice, Row, Stack } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { updateStatusText } from '../updateTexts.ts';
import { checkForUpdates, installUpdate } from './updates.ts';

/** Which version runs, whether there is a newer one, and the way to it. */
export function UpdaterCard() {
  const updater = useStore(() => desk.get().updater);
  const [checking, setChecking] = useState(false);
  const version = displayVersion(updater?.currentVersion ?? '');
  const blocked = updater?.blockedByLive === true;
  const canInstall = updater?.status === 'downloaded' && !blocked;

  async function check() {
    setChecking(true);
    await checkForUpdates();
    setChecking(false);
  }

  return (
    <Card title="🚀 Cập nhật tự động (Auto-Update)" badge={`Phiên bản v${version}`}>
      <Stack>
        <div>
          <p>
            Phiên bản đang chạy: <b id="settingsCurrentVersion">{version}</b> (Kênh:{' '}
            {updater?.channel ?? 'latest'})
          </p>
          <p>
            Trạng thái cập nhật:{' '}
            <b id="settingsUpdaterStatus">{updater ? updateStatusText(updater) : '…'}</b>
          </p>
        </div>
        {blocked && (
          <Notice id="updaterLiveBlockedNotice" tone="warn">
            🛡️ Đang bảo vệ phiên phát sóng: Nút Khởi động lại cập nhật được khoá tạm thời khi đang
            bắt TikTok LIVE.
          </Notice>
        )}
        <Row>
          <Button id="btnCheckUpdate" disabled={checking} onClick={check}>
            {checking ? '⏳ Đang kiểm tra...' : '🔍 Kiểm tra cập nhật'}
          </Button>
          <Button
            id="btnInstallUpdate"
            look={canInstall ? 'primary' : 'plain'}
            disabled={!canInstall}
            title={
              blocked
                ? 'Hãy ngắt kết nối TikTok LIVE trước khi khởi động lại cập nhật'
                : 'Cài đặt và khởi động lại ứng dụng'
            }
            onClick={installUpdate}
          >
            ⚡ Cài đặt & Khởi động lại
          </Button>
        </Row>
      </Stack>
    </Card>
  );
}
