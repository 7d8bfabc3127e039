import { useState } from 'preact/hooks';
import {
  Card,
  JobRow,
  Menu,
  MenuItem,
  Row,
  SaveLine,
  type SaveState,
  Section,
  Select,
  SettingRow,
  Slider,
  Stack,
  TextField,
  Toggle,
} from '../kit/index.ts';

const SAVE_STATES: readonly SaveState[] = ['unsaved', 'saving', 'saved', 'failed', 'conflict'];

/** One setting a line, and how the changes stand. */
export function Settings() {
  const [tray, setTray] = useState(true);
  const [font, setFont] = useState<'sans' | 'hand'>('sans');
  const [volume, setVolume] = useState(80);
  const [size, setSize] = useState('48');
  return (
    <Card
      title="Cài đặt từng dòng"
      note="8 mốc"
      badge={<SaveLine state={size === '48' ? 'saved' : 'unsaved'} count={1} />}
    >
      <SettingRow label="Cỡ chữ đồng hồ" note="px" unsaved={size !== '48'}>
        <TextField type="number" value={size} onChange={setSize} />
      </SettingRow>
      <SettingRow label="Phông chữ đồng hồ">
        <Select
          options={[
            ['sans', 'Mặc định (Sans-serif)'],
            ['hand', 'Viết tay'],
          ]}
          value={font}
          onChange={setFont}
        />
      </SettingRow>
      <SettingRow
        label="Mức tiền tương ứng"
        note="VNĐ"
        error="Số tiền bị trùng với luật phía trên."
      >
        <TextField type="number" value="20000" onChange={() => {}} />
      </SettingRow>
      <SettingRow label="Âm lượng">
        <Slider min={0} max={100} unit="%" value={volume} onChange={setVolume} />
      </SettingRow>
      <SettingRow
        label="➖ Bấm X để chạy ngầm dưới khay"
        hint="Đóng cửa sổ vẫn giữ LIVE, Overlay và TikTok AI."
      >
        <Toggle checked={tray} onChange={setTray} />
      </SettingRow>
      <Section>
        <Row>
          {SAVE_STATES.map((state) => (
            <SaveLine key={state} state={state} />
          ))}
        </Row>
      </Section>
    </Card>
  );
}

/** Long work, and what is needed now and then. */
export function Jobs() {
  const [said, setSaid] = useState('');
  return (
    <Card
      title="Việc lâu"
      badge={
        <Menu label="Thêm lựa chọn">
          <MenuItem
            icon="⚙️"
            label="Web"
            note="Mở trang cài đặt nâng cao"
            onClick={() => setSaid('Web')}
          />
          <MenuItem icon="📐" label="Vị trí" keys="Alt+3" onClick={() => setSaid('Vị trí')} />
          <MenuItem icon="📋" label="Link riêng" disabled />
        </Menu>
      }
    >
      <Stack>
        <JobRow
          title="Đang tải bản mới"
          percent={42}
          amount="38,4 / 91,2 MB"
          onCancel={() => setSaid('Hủy')}
        />
        <JobRow title="Đang tạo bản nháp" step="Bước 3 / 4 · Xóa nền xanh" />
        <JobRow
          title="Xóa nền xanh"
          failure="Không tách được nền trên máy: video dài 12 phút, bộ nhớ chỉ đủ cho 4 phút. Hãy cắt ngắn video rồi thử lại."
          onRetry={() => setSaid('Thử lại')}
          onClose={() => setSaid('Đóng')}
        />
        <p role="status">{said && `Đã chọn: ${said}`}</p>
      </Stack>
    </Card>
  );
}
