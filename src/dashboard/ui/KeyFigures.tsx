/*
 * Shows three clickable figures: the live connection, the support received, and how the overlay
 * stands in LIVE Studio. Each reads its own values from the shared stores and hands Figure a
 * finished value, a line below it and a flag that tells whether it stands out. Nothing is fetched
 * here, so a dash or a fallback shows until other code has filled the stores.
 */
import type { ComponentChildren } from 'preact';
import { type Command, useCommand } from '../../interface/ui/command.ts';
import { desk, savedChannel } from '../../interface/ui/desk.ts';
import { Keys, Lamp } from '../../interface/ui/kit/index.ts';
import { sections } from '../../interface/ui/navigation.ts';
import { overlaySize } from '../../interface/ui/OverlayLinkButton.tsx';
import { statsToday } from '../../interface/ui/stats.ts';
import { useStore } from '../../interface/ui/store.ts';
import { readOnAir } from '../../live/onAir.ts';
import { NO_STATS } from '../../live/recentEvents.ts';
import styles from './KeyFigures.module.css';
import { studio } from './studio.ts';

/**
 * Built once and shared by the figures. The vi-VN format groups thousands with dots, so 1250000
 * reads 1.250.000. The format getter gives a bound function, so it works when taken off its
 * formatter.
 */
const { format } = new Intl.NumberFormat('vi-VN');

interface FigureProps {
  readonly name: string;
  readonly command: Command;
  readonly keys: string;
  readonly title: string;
  readonly value: ComponentChildren;
  /** It has something to say: else it steps back. */
  readonly isTelling: boolean;
  /** What stands below the value. */
  readonly children: ComponentChildren;
}

/**
 * Within this button isTelling changes only the data-telling attribute; command, title and texts
 * are the same either way.
 */
function Figure({ name, command, keys, title, value, isTelling, children }: FigureProps) {
  return (
    <button type="button" data-telling={isTelling} {...useCommand(command, title)}>
      <span>
        {name}
        <Keys>{keys}</Keys>
      </span>
      <b>{value}</b>
      <span>{children}</span>
    </button>
  );
}

function OnAirFigure() {
  const { state, text } = useStore(() => readOnAir(desk.get()));
  const channel = useStore(savedChannel);
  // Without a connector snapshot the mode is undefined, which is not 'vps', so the line then names
  // the direct connection.
  const isDirect = useStore(() => desk.get().liveConnector?.mode !== 'vps');
  return (
    <Figure
      name="📡 Trạng thái TikTok LIVE"
      command={sections.live}
      keys="Alt+2"
      title="Bấm để mở Mục 2: Phát LIVE (Alt+2)"
      isTelling={state !== 'off'}
      value={
        <>
          <Lamp state={state} />
          {text}
        </>
      }
    >
      {channel ? `@${channel}` : 'Chưa nhập @username'} ·{' '}
      {isDirect ? '⚡ Kết nối bằng máy này' : '☁️ Máy chủ VPS (dự phòng)'}
    </Figure>
  );
}

function SupportFigure() {
  const { totalAmount, donationCount, loaded } = useStore(() => statsToday.get());
  // NO_STATS stands in while there is no snapshot, so the counts below can be read without further
  // checks.
  const stats = useStore(() => desk.get().liveConnector?.stats ?? NO_STATS);
  // Likes and follows do not count as events here: 500 likes alone leave the figure stepped back.
  const hasEvents = stats.gifts > 0 || stats.comments > 0;
  const counts = `${format(stats.gifts)} quà · ${format(stats.comments)} chat`;
  const amount = (
    <>
      {format(totalAmount)} <small>đ</small>
    </>
  );
  // The value has three cases: money received shows the amount; otherwise the counts show once the
  // totals are loaded or an event has come; otherwise a dash. With no money, nothing loaded and 3
  // comments it reads "0 quà · 3 chat".
  return (
    <Figure
      name="💰 Ủng hộ & quà trong phiên"
      command={sections.payment}
      keys="Alt+6"
      title="Bấm để mở Mục 6: Thanh toán QR (Alt+6)"
      isTelling={totalAmount > 0 || hasEvents}
      value={totalAmount > 0 ? amount : loaded || hasEvents ? counts : '–'}
    >
      {donationCount > 0 && `${format(donationCount)} lượt chuyển khoản hôm nay · `}
      <span>
        ❤️ {format(stats.likes)} tim · ➕ {format(stats.follows)} follow
      </span>
    </Figure>
  );
}

function StudioFigure() {
  const seen = useStore(() => studio.get().seen);
  const size = useStore(overlaySize);
  // Only an object holds a summary. The words 'never' and 'failed' both give a dash as the value,
  // and 'failed' also gets its own sentence below. An empty size in the summary falls back to the
  // current overlay size.
  const summary = typeof seen === 'object' ? seen : undefined;
  return (
    <Figure
      name="🎬 TikTok LIVE Studio"
      command={sections.layout}
      keys="Alt+3"
      title="Bấm để mở Mục 3: Bố cục màn hình (Alt+3)"
      isTelling={(summary?.count ?? 0) > 0}
      value={
        <>
          {summary ? `${summary.ready}/${summary.count}` : '–'}{' '}
          <small>nguồn {summary?.size || size}</small>
        </>
      }
    >
      {summary ? (
        <>
          <Lamp state={summary.running ? 'on' : 'off'} />
          LIVE Studio đang {summary.running ? 'mở' : 'đóng'}
        </>
      ) : seen === 'failed' ? (
        'Chưa đọc được LIVE Studio'
      ) : (
        '–'
      )}
    </Figure>
  );
}

/** Whether the stream is received, what it brings, and whether the overlay stands in it. */
export function KeyFigures() {
  return (
    <div class={styles.figures}>
      <OnAirFigure />
      <SupportFigure />
      <StudioFigure />
    </div>
  );
}
