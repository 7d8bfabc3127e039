/*
 * Draws the capture as one compact card, from the facts about its source down to the signing
 * quota. The connector comes from the desk and is handed to the parts below, while the text typed
 * in the form decides whether start is enabled and which name it sends. The commands put their
 * results back on the desk, from which the card redraws.
 */
import type { LiveMode } from '../../account/session.ts';
import { useCommand } from '../../interface/ui/command.ts';
import { desk, savedChannel } from '../../interface/ui/desk.ts';
import { deskCommands } from '../../interface/ui/deskCommands.ts';
import { Badge, Button, type Choice, Hint, Lamp } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import type { OnAir } from '../captureState.ts';
import type { LiveConnectorSnapshot } from '../connector.ts';
import { readOnAir } from '../onAir.ts';
import { CaptureMode } from './CaptureMode.tsx';
import { ChannelForm, useChannelField } from './ChannelForm.tsx';
import { canStart, disconnect, startLive } from './capture.ts';
import styles from './EventSourceCard.module.css';
import { LiveSignQuotaPanel } from './LiveSignQuotaPanel.tsx';

const MODES: readonly Choice<LiveMode>[] = [
  { id: 'app_direct', label: '⚡ Máy này (Mặc định)' },
  { id: 'vps', label: '☁️ VPS dự phòng' },
];

/** What the user is told in other words than by the tally. */
const STATES: Partial<Record<OnAir, string>> = {
  on: 'Đang nhận sự kiện LIVE',
  off: 'Chờ bấm Bắt đầu LIVE',
};

/**
 * The mode decides before the flag: outside vps mode the direct text is given whatever
 * vpsFallbackActive says. In vps mode, false gives the text that this machine is tried first, true
 * the one that events come through the server.
 */
function sourceOf({ mode, vpsFallbackActive }: LiveConnectorSnapshot): string {
  if (mode !== 'vps') {
    return '⚡ Máy tính này bắt trực tiếp từ TikTok LIVE (Không tự kết nối VPS)';
  }
  return vpsFallbackActive
    ? '☁️ Đang nhận qua máy chủ VPS dự phòng (kết nối máy này gặp lỗi)'
    : '🛡️ Kết nối bằng máy này trước • chỉ chuyển qua VPS dự phòng khi gặp lỗi';
}

/** Where events come from, and to whom they go. */
function Facts({ connector }: { readonly connector: LiveConnectorSnapshot }) {
  // The spread adds state and text to the slug and the channel. STATES has words for on and off
  // only, so any other state shows the text that readOnAir gave with it.
  const { slug, channel, state, text } = useStore(() => ({
    slug: desk.get().tenantSlug,
    channel: savedChannel(),
    ...readOnAir(desk.get()),
  }));
  const { gifts, comments, likes } = connector.stats;
  return (
    <div class={styles.facts}>
      <p>
        Phòng Overlay: <code>/{slug || 'chưa-đăng-nhập'}</code>
      </p>
      <p>
        Kênh TikTok: <code>{channel ? `@${channel}` : 'chưa đặt'}</code> • <Lamp state={state} />
        {STATES[state] ?? text}
      </p>
      <p>Nguồn sự kiện: {sourceOf(connector)}</p>
      {connector.mode !== 'vps' && (
        <p>
          Đã nhận: 🎁 {gifts} quà · 💬 {comments} chat · ❤️ {likes} tim
        </p>
      )}
    </div>
  );
}

/** The capture in a narrow column: for whoever works on the stage and wants it to receive something. */
export function EventSourceCard() {
  const connector = useStore(() => desk.get().liveConnector);
  const field = useChannelField();
  // False while a start is awaited or the view is busy. During a running capture the field must
  // also name another channel: with lan saved and running, typing minh enables the button, and
  // clearing the field disables it again.
  const startable = useStore(() => canStart(field.typed));
  // Holds back the disconnect only for the view's own flag, not for an awaited start: that can
  // take minutes, and disconnecting is a way to end the wait.
  const busy = useStore(() => view.get().busy);
  const assistant = useCommand(deskCommands.setUpTikTokAi);
  // Stands below all the hooks, so that their order stays the same when the connector comes or
  // goes.
  if (!connector) return null;

  const isDirect = connector.mode !== 'vps';
  return (
    <div class={styles.card}>
      <Badge id="liveConnectorModeBadge" tone={isDirect ? 'ok' : 'info'}>
        {isDirect ? '⚡ Trực tiếp App' : '☁️ Máy chủ VPS'}
      </Badge>
      <Facts connector={connector} />
      <ChannelForm {...field} placeholder="@tiktok_username" />
      <div class={styles.actions}>
        <Button data-act="start-live" disabled={!startable} onClick={() => startLive(field.typed)}>
          ▶️ Bắt đầu LIVE
        </Button>
        <Button data-act="disconnect" disabled={busy} onClick={disconnect}>
          ⏹️ Ngắt
        </Button>
      </div>
      <CaptureMode mode={connector.mode} choices={MODES} />
      <Hint id="directLiveBox">
        {isDirect
          ? 'Chế độ Máy này đang bật — chỉ kết nối bằng máy này, hệ thống không tự động kết nối VPS.'
          : 'Chế độ VPS dự phòng — vẫn kết nối bằng máy này trước, chỉ khi gặp lỗi mới tự động chuyển qua VPS.'}
      </Hint>
      <LiveSignQuotaPanel connector={connector} />
      <Button id="btnOpenTikTokAiFromLayout" {...assistant}>
        🤖 Cài Đặt TikTok AI (Giao Diện App)
      </Button>
    </div>
  );
}
