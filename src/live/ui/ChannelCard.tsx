/*
 * Draws the first step: naming the channel, starting or ending the session, and choosing how
 * events are received. The typed name belongs to the caller and comes in with its change handler,
 * so the form and the start button work on the same text. The badge reads the desk store by
 * itself.
 */
import { desk } from '../../interface/ui/desk.ts';
import { Badge, Button, Card, Row, Section, Stack } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import type { OnAir } from '../captureState.ts';
import type { LiveConnectorSnapshot } from '../connector.ts';
import { readOnAir } from '../onAir.ts';
import { CaptureMode } from './CaptureMode.tsx';
import { ChannelForm, type FieldProps } from './ChannelForm.tsx';
import { canStart, disconnect, isEngaged, startLive } from './capture.ts';
import { LiveSignQuotaPanel } from './LiveSignQuotaPanel.tsx';

/**
 * The state is translated twice, into a tone here and into words below, so a new state needs an
 * entry in both.
 */
const TONES = { on: 'ok', wait: 'warn', error: 'danger', off: 'info' } as const;
const TEXTS: Readonly<Record<OnAir, string>> = {
  on: '🟢 Đang nhận',
  wait: 'Đang chờ',
  error: 'Có lỗi',
  off: 'Sẵn sàng',
};

/** Says the same as the tally. */
function OnAirBadge() {
  // Only the state is used; the badge has shorter words of its own.
  const { state } = useStore(() => readOnAir(desk.get()));
  return <Badge tone={TONES[state]}>{TEXTS[state]}</Badge>;
}

/** Who goes live, and how this machine receives it. */
export function ChannelCard({
  connector,
  ...field
}: FieldProps & { readonly connector: LiveConnectorSnapshot }) {
  // The rest of the props goes to the form untouched.
  const { typed } = field;
  const busy = useStore(() => view.get().busy);
  const startable = useStore(() => canStart(typed));
  // Changes only the look of the two buttons. Disconnecting stays possible without a running
  // capture, as long as the view isn't busy.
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
