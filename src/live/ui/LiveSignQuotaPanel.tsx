/*
 * Shows who signs the connection and, outside vps mode, how many signings this machine's address
 * has left. The figures live in the desk's connector: a refresh writes them there, and they come
 * back down as props. Only the flag for a request under way is kept in the component.
 */
import { useEffect, useState } from 'preact/hooks';
import { desk } from '../../interface/ui/desk.ts';
import { Badge, Button, Hint } from '../../interface/ui/kit/index.ts';
import { localApi } from '../../interface/ui/request.ts';
import { forAccount } from '../../interface/ui/store.ts';
import { CAPTURE } from '../calls.ts';
import type { IpSignQuotaSnapshot, LiveConnectorSnapshot } from '../connector.ts';
import { clockText } from '../recentEvents.ts';
import type { SignQuotaWindows } from '../signQuotaWindows.ts';
import styles from './LiveSignQuotaPanel.module.css';
import { signingBadge } from './signingBadge.ts';

const REFRESH_MS = 30_000;

/** The host reads anew at most every 30 seconds, unless the user wants it. A failure stands in the quota itself. */
async function requestQuotaRefresh(force: boolean): Promise<void> {
  const asked = localApi(CAPTURE, { action: 'refresh-quota', force });
  // A failed request becomes undefined, and an answer for a former account is dropped by
  // forAccount. Either way the figures on the desk stay as they are.
  const signQuota = (await forAccount(asked.catch(() => undefined)))?.quota;
  if (!signQuota) return;
  // Merges into the connector that the desk has now, not the one from before the request, so
  // whatever else changed meanwhile is kept. Without a connector the empty patch changes nothing.
  desk.set(({ liveConnector }) =>
    liveConnector ? { liveConnector: { ...liveConnector, signQuota } } : {},
  );
}

/**
 * The first item of each pair is the key into SignQuotaWindows, so it has to match a field there;
 * as const keeps it a literal that can be used as one.
 */
const WINDOWS = [
  ['day', 'Ngày'],
  ['hour', 'Giờ'],
  ['minute', 'Phút'],
] as const;

const MOMENT = new Intl.DateTimeFormat('vi-VN', { dateStyle: 'short', timeStyle: 'medium' });

function Windows({ windows }: { readonly windows: SignQuotaWindows }) {
  return (
    <p id="liveIpSignQuotaWindows" class={styles.windows}>
      {WINDOWS.map(([id, label], index) => {
        const { remaining, max, resetAt } = windows[id];
        // An absent resetAt skips the formatting, since new Date(null) would give a moment in
        // 1970. A null then becomes an empty title below.
        const reset = resetAt && `Đặt lại hạn mức: ${MOMENT.format(new Date(resetAt))}`;
        return (
          <>
            {index > 0 && ' · '}
            <span key={id} title={reset ?? ''}>
              {label}: còn{' '}
              <b>
                {remaining}/{max}
              </b>{' '}
              lượt
            </span>
          </>
        );
      })}
    </p>
  );
}

interface QuotaProps {
  readonly quota: IpSignQuotaSnapshot;
  /** The account's service signs instead. */
  readonly isSpent: boolean;
}

function Quota({ quota, isSpent }: QuotaProps) {
  // Starts as true because the effect asks right after mounting: the button is disabled and the
  // waiting text shows from the first drawing on.
  const [asking, setAsking] = useState(true);
  const busy = asking || quota.loading;

  // Only the button passes true for force; mounting and the timer pass false and leave it to the
  // host whether to read anew.
  async function refresh(force: boolean) {
    setAsking(true);
    await requestQuotaRefresh(force);
    setAsking(false);
  }
  // The empty list gives one request at mounting and one timer for the component's life. Quota is
  // mounted only outside vps mode, so a change to vps clears the timer and ends the asking.
  useEffect(() => {
    refresh(false);
    const timer = setInterval(() => refresh(false), REFRESH_MS);
    return () => clearInterval(timer);
  }, []);

  // Old windows stay visible when stale is set, but then no number is promised as available now.
  // The test is for null, so an availableNow of 0 is shown as 0 and not taken for unknown.
  const { windows, stale, availableNow, checkedAt, error } = quota;
  return (
    <div id="liveIpSignQuota" class={styles.quota}>
      <header>
        <b>Hạn mức kết nối theo IP máy</b>
        <Button
          id="refreshLiveSignQuota"
          look="quiet"
          disabled={busy}
          onClick={() => refresh(true)}
        >
          ↻ {busy ? 'Đang lấy…' : 'Cập nhật'}
        </Button>
      </header>
      {windows ? (
        <>
          <Windows windows={windows} />
          <Hint id="liveIpSignQuotaAvailable">
            {stale || availableNow === null
              ? 'Số liệu lần trước — cần cập nhật để biết số lượt hiện tại.'
              : `Có thể yêu cầu kết nối thêm ${availableNow} lượt ngay lúc này.`}
          </Hint>
          <Hint>
            Cập nhật: {checkedAt && clockText(Date.parse(checkedAt))}. Cùng IP mạng sẽ dùng chung
            hạn mức.
          </Hint>
        </>
      ) : (
        <Hint id="liveIpSignQuotaUnknown">
          {busy ? 'Đang lấy hạn mức…' : 'Chưa có số liệu hạn mức theo IP máy.'}
        </Hint>
      )}
      {error && <p role="status">{error}</p>}
      {isSpent && (
        <Hint>Phiên này đang dùng key hệ thống; số liệu phía trên là hạn mức IP máy.</Hint>
      )}
      <Hint>
        1 lần ký thường dùng 1 lượt; thử kết nối lại có thể tốn thêm. Chờ lên LIVE không dùng lượt
        ký.
      </Hint>
    </div>
  );
}

/** How the connection to the room comes about, and what this machine's address may still sign. */
export function LiveSignQuotaPanel({ connector }: { readonly connector: LiveConnectorSnapshot }) {
  const { mode, signMode, signQuota } = connector;
  const { tone, text } = signingBadge(connector);
  return (
    <div class={styles.panel}>
      <Badge id="liveSignModeBadge" tone={tone} title="Nguồn ký kết nối TikTok LIVE hiện tại">
        {text}
      </Badge>
      {mode !== 'vps' && <Quota quota={signQuota} isSpent={signMode === 'system'} />}
    </div>
  );
}
