import { Button, Card, Choices, Row, SettingRow, Stack } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { setTheme, theme } from '../../interface/ui/theme.ts';
import { reopenOnboarding } from './onboarding.ts';

const THEMES = [
  { id: 'dark', label: '🌙 Tối (Dark Studio)' },
  { id: 'light', label: '☀️ Sáng (Light Clean)' },
  { id: 'system', label: '💻 Theo hệ thống Windows' },
] as const;

/** The colours of the desk, and its guide. */
export function AppearanceCard() {
  const choice = useStore(() => theme.get().choice);
  return (
    <Card title="🎨 Giao diện Sáng / Tối & Trải nghiệm" note="Cá nhân hoá">
      <Stack>
        <SettingRow label="Chọn tông màu giao diện phù hợp với ánh sáng phòng stream của bạn.">
          <Choices
            label="Chế độ giao diện"
            choices={THEMES}
            selected={choice}
            onSelect={setTheme}
          />
        </SettingRow>
        <Row>
          <Button id="btnReopenOnboarding" onClick={reopenOnboarding}>
            🧭 Mở lại Hướng dẫn 5 bước cho người mới
          </Button>
        </Row>
      </Stack>
    </Card>
  );
}
