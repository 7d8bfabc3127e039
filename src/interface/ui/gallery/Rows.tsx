/*
 * Shows the kit's rows for settings and for long-running jobs, with values that live only in the
 * two components. Changing a setting updates local state and, for the clock's size, the marks for
 * unsaved changes; nothing is stored. The jobs don't progress either: their buttons only report
 * which one was pressed.
 */
import { useState } from 'preact/hooks';
import {
  Card,
  ColorField,
  type Entry,
  Fold,
  JobRow,
  Menu,
  MenuItem,
  NumberField,
  Row,
  SaveLine,
  type SaveState,
  SearchField,
  SearchSelect,
  Section,
  Select,
  SettingRow,
  Slider,
  Stack,
  Toggle,
} from '../kit/index.ts';

/**
 * The type rejects a misspelt state, but doesn't notice when a new one is absent from this list.
 */
const SAVE_STATES: readonly SaveState[] = ['unsaved', 'saving', 'saved', 'failed', 'conflict'];

/**
 * Two groups of 30, enough to make the search worthwhile. Numbers run on across the groups: region
 * 1, index 0 gives `tinh-1-0` with number 1 * 30 + 0 + 1 = 31. `as const` keeps each option a pair
 * instead of an array of strings.
 */
const CITIES = ['Miền Bắc', 'Miền Nam'].map((label, region) => ({
  label,
  options: Array.from(
    { length: 30 },
    (_, index) => [`tinh-${region}-${index}`, `Tỉnh số ${region * 30 + index + 1}`] as const,
  ),
}));

/** One setting a line, and how the changes stand. */
export function Settings() {
  const [tray, setTray] = useState(true);
  const [font, setFont] = useState<'sans' | 'hand'>('sans');
  const [volume, setVolume] = useState(80);
  // 48 plays the saved value: anything else turns the card's badge to "unsaved" and marks the row,
  // and returning to 48 clears both. The same number is repeated in those two comparisons, so all
  // three must change together.
  const [size, setSize] = useState<Entry>(48);
  // The row's error is fixed text and stays for any price.
  const [price, setPrice] = useState<Entry>(20_000);
  const [colour, setColour] = useState('#ffd54a');
  // Must match an id made in `CITIES`; this one is region 0, index 3, so number 4.
  const [city, setCity] = useState('tinh-0-3');
  // While it holds text the fold stays open, whatever `open` says, so a search can't hide its own
  // field.
  const [query, setQuery] = useState('');
  // Can still change during a search, but shows its effect only once the search is cleared.
  const [open, setOpen] = useState(true);
  return (
    <Card
      title="Cài đặt từng dòng"
      note="8 mốc"
      badge={<SaveLine state={size === 48 ? 'saved' : 'unsaved'} count={1} />}
    >
      <SettingRow label="Cỡ chữ đồng hồ" note="px" unsaved={size !== 48}>
        <NumberField value={size} min={8} max={200} onChange={setSize} />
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
        <NumberField value={price} unit="đ" step={10_000} onChange={setPrice} />
      </SettingRow>
      <SettingRow label="Màu chữ">
        <ColorField value={colour} onChange={setColour} />
      </SettingRow>
      <SettingRow label="Tỉnh thành" note="danh sách dài">
        <SearchSelect options={CITIES} value={city} onChange={setCity} />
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
      <Fold title="Nhóm gập được" count={1} open={open || query !== ''} onToggle={setOpen}>
        <SearchField
          label="Tìm cài đặt"
          placeholder="🔍 Tìm nhanh cài đặt..."
          found="1/40"
          value={query}
          onChange={setQuery}
        />
      </Fold>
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
  // The last action pressed. Its paragraph is drawn even before there is anything to say, because
  // a status region is announced reliably only if it exists before its text changes.
  const [said, setSaid] = useState('');
  // `percent` and `amount` are passed separately, so the caller has to keep them in step: 38.4 of
  // 91.2 is about 42 percent.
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
