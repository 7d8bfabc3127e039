import { useLayoutEffect, useRef } from 'preact/hooks';
import { Sent } from '../../interface/ui/kit/index.ts';
import type { RecentEventRow } from '../connector.ts';
import { LIVE_EVENT_ICONS, liveEventText } from '../feed.ts';
import styles from './LiveEventFeed.module.css';

const SHOWN = 25;
const NEAR_TOP_PX = 8;

const NOTHING =
  'Chưa có sự kiện trên máy. Khi nhận bình luận, quà, tim hoặc lượt vào phòng, nội dung sẽ hiện tại đây.';

function Row({ row }: { readonly row: RecentEventRow }) {
  const name = row.nickname || row.uniqueId || 'Khán giả';
  const icon = LIVE_EVENT_ICONS[row.type] ?? '⚡';
  return (
    <p data-event-type={row.type}>
      <Sent aria-hidden="true">{icon}</Sent>
      <span>
        <b data-sent>{name}:</b> <Sent>{liveEventText(row, name, icon)}</Sent>
      </span>
      {row.timeText && <time>{row.timeText}</time>}
    </p>
  );
}

interface LiveEventFeedProps {
  /** The newest first. */
  readonly events: readonly RecentEventRow[];
  readonly id?: string;
  /** Empty where the card around it says what it is. */
  readonly title?: string;
  readonly emptyText?: string;
}

/** What happens in the room, as it happens. Whoever has scrolled down goes on reading undisturbed. */
export function LiveEventFeed(props: LiveEventFeedProps) {
  const { events, id = 'directEventFeed', emptyText = NOTHING } = props;
  const { title = '💬 Nhật ký trực tiếp' } = props;
  const rows = events.slice(0, SHOWN);
  const list = useRef<HTMLDivElement>(null);

  // Chromium holds the rows in view while others arrive above them, but not at the very top: there the newest one
  // shows. Asking for the place at each redraw would have the whole page laid out each time.
  const place = useRef(0);
  useLayoutEffect(() => {
    if (place.current > 0 && place.current <= NEAR_TOP_PX) list.current?.scrollTo(0, 0);
  });

  return (
    <section class={styles.feed} aria-label="Bình luận và sự kiện trực tiếp">
      <header hidden={!title}>
        <b>{title}</b>
        <span>
          {rows.length > 0
            ? `${rows.length} sự kiện gần nhất · Mới nhất ở trên`
            : 'Đang chờ sự kiện'}
        </span>
      </header>
      <div
        ref={list}
        id={id}
        role="log"
        aria-label="Nhật ký sự kiện trực tiếp"
        aria-live="off"
        onScroll={(event) => {
          place.current = event.currentTarget.scrollTop;
        }}
      >
        {rows.length > 0 ? (
          rows.map((row) => <Row key={row.id} row={row} />)
        ) : (
          <p class={styles.empty}>{emptyText}</p>
        )}
      </div>
    </section>
  );
}
