import { useCommand } from '../../interface/ui/command.ts';
import { desk } from '../../interface/ui/desk.ts';
import { deskCommands } from '../../interface/ui/deskCommands.ts';
import { Button, Card, Row, Stack } from '../../interface/ui/kit/index.ts';
import { showNotice } from '../../interface/ui/notices.ts';

function downloadDiagnostics(): void {
  const link = document.createElement('a');
  link.href = '/local/diagnostics';
  link.download = `Quorvela-Diagnostics-${desk.get().tenantSlug || 'desktop'}.zip`;
  link.click();
  showNotice(
    '📦 Đang tải xuống gói Chẩn đoán (.zip) — mọi mật khẩu và khoá phiên đã được tự động ẩn an toàn.',
  );
}

/** What helps when something is wrong. */
export function SupportCard() {
  return (
    <Card title="🛠️ Chẩn đoán kỹ thuật & Hỗ trợ" note="An toàn bảo mật">
      <Stack>
        <p>
          Xuất file nén <code>.zip</code> chứa thông tin hệ thống, trạng thái kết nối và bố cục hiện
          tại để gửi đội ngũ hỗ trợ Quorvela. Toàn bộ mật khẩu, cookie và <code>overlay_token</code>{' '}
          đều được tự động che thành <code>[REDACTED]</code>.
        </p>
        <Row>
          <Button id="settingsContactBtn" {...useCommand(deskCommands.contactSupport)}>
            💬 Liên hệ Admin / Hỗ trợ
          </Button>
          <Button id="btnExportDiagnostics" onClick={downloadDiagnostics}>
            📦 Xuất gói Chẩn đoán (.zip)
          </Button>
          <Button id="btnOpenLegacyUi" look="quiet" onClick={() => location.assign('/legacy')}>
            🕰️ Mở giao diện cổ điển 1.x (/legacy)
          </Button>
        </Row>
      </Stack>
    </Card>
  );
}
