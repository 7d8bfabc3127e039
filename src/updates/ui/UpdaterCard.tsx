/*
 * Shows the updater's state from the desk store and offers two actions on it: asking for a check
 * and installing what is loaded. Both call the local API through updates.ts, which hands the
 * replied state to the store, so the card redraws from there and keeps only its own waiting flag.
 * Until the store has an updater, placeholders stand in and the install button stays disabled.
 */
import { useState } from 'preact/hooks';
import { displayVersion } from '../../desk/version.ts';
import { useCommand } from '../../interface/ui/command.ts';
import { desk } from '../../interface/ui/desk.ts';
import { Button, Card, Notice, SettingRow, Stack } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { updateStatusText } from '../updateTexts.ts';
import { checkForUpdates, install } from './updates.ts';

/** Which version runs, whether there is a newer one, and the way to it. */
export function UpdaterCard() {
  const updater = useStore(() => desk.get().updater);
  const [checking, setChecking] = useState(false);
  const version = displayVersion(updater?.currentVersion ?? '');
  // False as well while there is no updater yet, so a true value also proves that `updater` is
  // there for the next line.
  const isReady = updater?.status === 'downloaded';
  // Loaded, but held back by a running live: the button loses its primary look and its hint, and
  // the notice below appears.
  const waits = isReady && updater.blockedByLive;

  async function check() {
    setChecking(true);
    // A failed request is caught in there and told as a notice, so the button is freed afterwards
    // in that case, too.
    await checkForUpdates();
    setChecking(false);
  }

  return (
    <Card title="🚀 Cập nhật tự động (Auto-Update)" note={`Phiên bản v${version}`}>
      <Stack>
        <div>
          <SettingRow
            label={
              <>
                Phiên bản đang chạy: <b id="settingsCurrentVersion">{version}</b>
              </>
            }
            note={`Kênh: ${updater?.channel ?? 'latest'}`}
          >
            <Button id="btnCheckUpdate" disabled={checking} onClick={check}>
              {checking ? '⏳ Đang kiểm tra...' : '🔍 Kiểm tra cập nhật'}
            </Button>
          </SettingRow>
          <SettingRow
            label={
              <>
                Trạng thái cập nhật:{' '}
                <b id="settingsUpdaterStatus">{updater ? updateStatusText(updater) : '…'}</b>
              </>
            }
          >
            <Button
              id="btnInstallUpdate"
              look={isReady && !waits ? 'primary' : 'plain'}
              disabled={!isReady}
              {...useCommand(install, waits ? '' : 'Cài đặt và khởi động lại ứng dụng')}
            >
              ⚡ Cài đặt & Khởi động lại
            </Button>
          </SettingRow>
        </div>
        {waits && (
          <Notice id="updaterLiveBlockedNotice" tone="warn">
            🛡️ Đang bảo vệ phiên phát sóng: Nút Khởi động lại cập nhật được khoá tạm thời khi đang
            bắt TikTok LIVE.
          </Notice>
        )}
      </Stack>
    </Card>
  );
}
