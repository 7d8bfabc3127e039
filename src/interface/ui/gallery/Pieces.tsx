/*
 * Shows the pieces of the kit with made-up content, grouped into cards, so that their looks and
 * states can be compared at once. Each card keeps its own state with `useState` and passes value
 * and setter straight to the pieces; no card reads another's state, and none calls the service.
 * Handlers that do nothing are there because the example has nothing to react with. `Pieces` puts
 * these cards together with those from the neighbouring modules. The gallery draws it in a
 * separate frame for each theme, so a choice made in one frame doesn't show in the other.
 */
import { useState } from 'preact/hooks';
import {
  Badge,
  Button,
  Card,
  Checkbox,
  Chips,
  Choices,
  Columns,
  Confirmation,
  Counters,
  Dialog,
  Empty,
  Failure,
  Hint,
  IconButton,
  Keys,
  Lamp,
  Loading,
  Notice,
  Page,
  PageHeader,
  Row,
  Section,
  Select,
  Slider,
  Stack,
  StepperBar,
  Tabs,
  TextArea,
  TextField,
  Tooltips,
} from '../kit/index.ts';
import { Jobs, Settings } from './Rows.tsx';
import { Work } from './Work.tsx';

/**
 * Tries two things at once: many words that have to wrap, and one long word joined by underscores
 * that offers no space to break at. `Messages` puts it into a card title, a notice and a text
 * field.
 */
const LONG =
  'Một dòng chữ dài đến mức không khung nào chứa nổi, kèm một_tên_không_có_khoảng_trắng_nào_cả_để_xuống_dòng';

/**
 * Needs no state, since nothing here reacts to a click. The button without a `look` falls back to
 * "plain" and the badge without a `tone` to "info", so the defaults are on show as well.
 */
function Buttons() {
  return (
    <Card title="Nút và nhãn" badge={<Badge tone="ok">Đang nhận</Badge>}>
      <Stack>
        <Row>
          <Button look="primary">▶️ Bắt đầu phiên LIVE</Button>
          <Button>⏹️ Ngắt kết nối</Button>
          <Button look="quiet">Bỏ qua</Button>
          <Button look="danger">🗑️ Xoá hẳn</Button>
          <IconButton label="Sao chép">📋</IconButton>
        </Row>
        <Row>
          <Button look="primary" disabled>
            ▶️ Bắt đầu phiên LIVE
          </Button>
          <Button disabled>⏹️ Ngắt kết nối</Button>
        </Row>
        <Row>
          <Badge>Chỉ máy này</Badge>
          <Badge tone="ok">Đang nhận</Badge>
          <Badge tone="warn">Đang chờ LIVE</Badge>
          <Badge tone="danger">Lỗi kết nối</Badge>
          <Badge tone="neutral">Đang tắt</Badge>
          <Keys>Ctrl+K</Keys>
        </Row>
      </Stack>
    </Card>
  );
}

/**
 * Name, voice, volume and the tick follow what the user does. The empty field, the wrong one and
 * the text area have handlers that do nothing, so their `value` never changes here and the error
 * stays whatever is typed.
 */
function Fields() {
  const [name, setName] = useState('@lan.live');
  // Has to be the value of one of the options, here the first inside the nested group.
  const [voice, setVoice] = useState('nu-bac');
  const [volume, setVolume] = useState(80);
  // `Checkbox` hands over a plain boolean instead of the event, which is why the setter can be
  // passed as it is.
  const [isPlayed, setPlayed] = useState(true);
  return (
    <Card title="Ô nhập" note="Tự lưu">
      <Stack>
        <TextField
          label="Tên người dùng TikTok (@username)"
          value={name}
          onChange={setName}
          after={<Button>🗑️ Xóa kênh</Button>}
        />
        <TextField
          label="Ô trống"
          value=""
          placeholder="Nhập URL (https://…)"
          onChange={() => {}}
        />
        <TextField
          label="Ô sai"
          value="lan live"
          error="Tên không có khoảng trắng."
          onChange={() => {}}
        />
        <Select
          label="Giọng đọc"
          hint="Dùng cho mọi thông báo."
          options={[
            ['', 'Giọng mặc định của kênh'],
            {
              label: '🔵 Edge TTS Miễn phí (2 giọng)',
              options: [
                ['nu-bac', 'Nữ miền Bắc — [Model: Edge TTS · Microsoft Neural]', 'Nữ miền Bắc'],
                ['nam-nam', 'Nam miền Nam — [Model: Edge TTS · Microsoft Neural]', 'Nam miền Nam'],
              ],
            },
          ]}
          value={voice}
          onChange={setVoice}
        />
        <Slider label="Âm lượng" min={0} max={100} unit="%" value={volume} onChange={setVolume} />
        <Checkbox checked={isPlayed} onChange={setPlayed}>
          Phát âm thanh nguồn
        </Checkbox>
        <TextArea
          label="Câu cảm ơn"
          value="Cảm ơn {name} đã donate {amount} đồng."
          onChange={() => {}}
        />
      </Stack>
    </Card>
  );
}

/**
 * Three ways to choose one of several, each with its own state. Only the tabs change what is drawn
 * below them; the other two just mark what was chosen.
 */
function Views() {
  // Exactly one of the three panels matches at a time. Retrying from "failure" sets "loading", and
  // nothing moves on from there until another tab is picked, as no real work runs behind it.
  const [tab, setTab] = useState<'empty' | 'loading' | 'failure'>('empty');
  // The union and the ids in `choices` have to agree: an id added to the one belongs in the other
  // too.
  const [source, setSource] = useState<'desk' | 'relay'>('desk');
  const [group, setGroup] = useState<'all' | 'enabled'>('all');
  return (
    <Card title="Chọn và chuyển">
      <Choices
        label="Phương thức nhận sự kiện"
        choices={[
          { id: 'desk', label: '⚡ Kết nối bằng máy này' },
          { id: 'relay', label: '☁️ Qua máy chủ VPS' },
        ]}
        selected={source}
        onSelect={setSource}
      />
      <Chips
        label="Nhóm lớp"
        choices={[
          { id: 'all', label: 'Tất cả (25)' },
          { id: 'enabled', label: 'Đang bật' },
        ]}
        selected={group}
        onSelect={setGroup}
      />
      <Section>
        <Tabs
          label="Trạng thái"
          choices={[
            { id: 'empty', label: 'Trống' },
            { id: 'loading', label: 'Đang tải' },
            { id: 'failure', label: 'Lỗi' },
          ]}
          selected={tab}
          onSelect={setTab}
        >
          {tab === 'empty' && (
            <Empty title="Chưa có hiệu ứng nào" icon="✨">
              Tải video đầu tiên để bắt đầu.
            </Empty>
          )}
          {tab === 'loading' && <Loading />}
          {tab === 'failure' && (
            <Failure title="Không kết nối được máy chủ" icon="📡" onRetry={() => setTab('loading')}>
              Kiểm tra mạng rồi thử lại. Phiên LIVE trên máy này không bị ảnh hưởng.
            </Failure>
          )}
        </Tabs>
      </Section>
    </Card>
  );
}

/**
 * Notices stay in the page, while the buttons open a layer over it. The notices that can be closed
 * have an empty handler, so they remain after a click.
 */
function Messages() {
  // Undefined while nothing is open. One value serves the dialog and the question, so the two
  // can't be open together: "question" draws the `Confirmation`, while "center" and "side" go on
  // to `Dialog` as its place.
  const [place, setPlace] = useState<'center' | 'side' | 'question'>();
  // Takes no argument, so whatever answer the question gives is ignored: yes and no both just
  // close. Cancel and save in the dialog do the same.
  const close = () => setPlace(undefined);
  return (
    <Card title={`Thông báo. ${LONG}`} note="Dài">
      <Stack>
        <Notice>📋 Đã sao chép liên kết màn hình hiển thị (Overlay) an toàn.</Notice>
        <Notice tone="ok" onClose={() => {}}>
          ✅ Đã lưu 3 mục lên máy chủ.
        </Notice>
        <Notice tone="warn">Phiên đăng nhập chỉ giữ đến khi đóng ứng dụng.</Notice>
        <Notice tone="danger" onClose={() => {}}>
          {LONG}
        </Notice>
        <Row>
          <Button onClick={() => setPlace('center')}>Mở hộp thoại</Button>
          <Button onClick={() => setPlace('side')}>Mở ngăn kéo</Button>
          <Button title="Mở hộp hỏi trước khi làm" onClick={() => setPlace('question')}>
            Hỏi lại
          </Button>
        </Row>
        <Hint>Esc đóng lớp trên cùng.</Hint>
      </Stack>
      {place === 'question' && (
        <Confirmation
          danger
          text="Ngắt kết nối TikTok hiện tại?"
          yes="Ngắt kết nối"
          onAnswer={close}
        />
      )}
      {place && place !== 'question' && (
        <Dialog
          title="Đổi tên tiện ích"
          place={place}
          onClose={close}
          footer={
            <>
              <Button look="quiet" onClick={close}>
                Hủy
              </Button>
              <Button look="primary" onClick={close}>
                Lưu
              </Button>
            </>
          }
        >
          <TextField label="Tên" value={LONG} autofocus onChange={() => {}} />
        </Dialog>
      )}
    </Card>
  );
}

/**
 * Draws every lamp beside the same heading, so only the lamp differs, and puts a seven-digit count
 * next to a zero.
 */
function State() {
  // Moves the active step only. Which steps are done is fixed in the list: going back to step 1
  // leaves it done, and step 2 stays undone.
  const [step, setStep] = useState(2);
  return (
    <Card title="Trạng thái">
      <Stack>
        {(['on', 'wait', 'error', 'off'] as const).map((state) => (
          <h1 key={state}>
            <Lamp state={state} /> Đang nhận sự kiện
          </h1>
        ))}
        <Counters
          counts={[
            { id: 'likes', label: '❤️ Tim', value: 1_234_567 },
            { id: 'gifts', label: '🎁 Quà', value: 0 },
          ]}
        />
        <StepperBar
          label="Các bước"
          panelId="state"
          steps={[
            { step: 1, title: 'Bước 1: Kết nối', subtitle: '@lan.live', done: true },
            { step: 2, title: 'Bước 2: Thử', subtitle: 'Kiểm tra quà', done: false },
          ]}
          activeStep={step}
          onSelect={setStep}
        />
      </Stack>
    </Card>
  );
}

/**
 * A card is seen only if it is placed here; nothing gathers them by itself. `Tooltips` stands once
 * for the whole page, outside the columns.
 */
export function Pieces() {
  return (
    <Page>
      <PageHeader title="Bộ giao diện" note="Mọi mảnh ghép của bàn điều khiển" />
      <Columns>
        <Buttons />
        <State />
        <Views />
        <Settings />
        <Jobs />
        <Work />
        <Fields />
        <Messages />
      </Columns>
      <Tooltips />
    </Page>
  );
}
