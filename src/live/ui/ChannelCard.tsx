import type { LiveMode } from '../../account/session.ts';
import { desk, savedChannel, unknownUser } from '../../interface/ui/desk.ts';
import {
  Badge,
  Button,
  Card,
  type Choice,
  Choices,
  Row,
  Section,
  Stack,
  TextField,
} from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import type { OnAir } from '../captureState.ts';
import type { LiveConnectorSnapshot } from '../connector.ts';
import { readOnAir } from '../onAir.ts';
import styles from './ChannelCard.module.css';
import {
  canStart,
  deleteChannel,
  disconnect,
  isBusy,
  isEngaged,
  namesAnother,
  saveChannel,
  setCaptureMode,
  startLive,
} from './capture.ts';
import { LiveSignQuotaPanel } from './LiveSignQuotaPanel.tsx';

const TONES = { on: 'ok', wait: 'warn', error: 'danger', off: 'info' } as const;
const TEXTS: Readonly<Record<OnAir, string>> = {
  on: '🟢 Đang nhận',
  wait: 'Đang chờ',
  error: 'Có lỗi',
  off: 'Sẵn sàng',
};

/** Says the same as the tally. */
function OnAirBadge() {
  const { state } = useStore(() => readOnAir(desk.get()));
  return <Badge tone={TONES[state]}>{TEXTS[state]}</Badge>;
}

interface FieldProps {
  /** What the field for the channel says. */
  readonly typed: string;
  onType(name: string): void;
}

function ChannelForm({ typed, onType }: FieldProps) {
  const busy = useStore(isBusy);
  const working = useStore(() => view.get().busy);
  const saved = useStore(savedChannel);
  const isSaved = useStore(() => savedChannel() !== '' && !namesAnother(typed));

  async function remove() {
    if (await deleteChannel()) onType('');
  }
  const unknown = useStore(() => unknownUser());
  return (
    <form
      id="connect"
      onSubmit={(event) => {
        event.preventDefault();
        if (!busy) saveChannel(typed);
      }}
    >
      <TextField
        id="tiktok-user"
        name="tiktokUsername"
        label="Tên người dùng TikTok (@username)"
        placeholder="Ví dụ: @lan.live"
        autocomplete="off"
        spellcheck={false}
        value={typed}
        error={unknown && !namesAnother(typed) ? `TikTok không có tài khoản @${unknown}.` : ''}
        onChange={onType}
        after={
          isSaved ? (
            <Button
              id="btnDeleteTiktokChannel"
              title={`Xóa kênh @${saved} đã lưu`}
              disabled={working}
              onClick={remove}
            >
              🗑️ Xóa kênh
            </Button>
          ) : (
            <Button id="btnSaveTiktokChannel" type="submit" disabled={busy}>
              💾 Lưu kênh
            </Button>
          )
        }
      />
    </form>
  );
}

const MODES: readonly Choice<LiveMode>[] = [
  { id: 'app_direct', label: '⚡ Kết nối bằng máy này (Mặc định)' },
  { id: 'vps', label: '☁️ Qua máy chủ VPS (dự phòng)' },
];

function CaptureMode({ mode }: { readonly mode: LiveMode }) {
  const label = 'Phương thức nhận sự kiện TikTok LIVE';
  return (
    <div id="liveModeSwitch" class={styles.mode}>
      <span>{label}</span>
      <Choices label={label} choices={MODES} selected={mode} onSelect={setCaptureMode} />
    </div>
  );
}

/** Who goes live, and how this machine receives it. */
export function ChannelCard({
  connector,
  ...field
}: FieldProps & { readonly connector: LiveConnectorSnapshot }) {
  const { typed } = field;
  const busy = useStore(() => view.get().busy);
  const startable = useStore(() => canStart(typed));
  const engaged = useStore(isEngaged);
  return (
    <Card title="📡 Bước 1: Kết Nối Tài Khoản TikTok Phát Sóng" badge={<OnAirBadge />}>
      <Stack>
        <ChannelForm {...field} />
        <Row>
          <Button
            data-act="start-live"
            look={engaged ? 'plain' : 'primary'}
            disabled={!startable}
            onClick={() => startLive(typed)}
          >
            ▶️ Bắt đầu phiên LIVE
          </Button>
          <Button
            data-act="disconnect"
            look={engaged ? 'quiet' : 'plain'}
            disabled={busy}
            onClick={disconnect}
          >
            ⏹️ Ngắt kết nối
          </Button>
        </Row>
      </Stack>
      <Section>
        <Stack>
          <CaptureMode mode={connector.mode} />
          <LiveSignQuotaPanel connector={connector} />
        </Stack>
      </Section>
    </Card>
  );
}
