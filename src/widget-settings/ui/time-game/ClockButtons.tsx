/*
 * Offers buttons that move the running clock by fixed steps. Each posts its seconds to the service
 * as a simulated event and reports the outcome in a notice; nothing here reads the clock or keeps
 * its time.
 */
import { tenantPathPrefix } from '../../../interface/ui/desk.ts';
import { showNotice } from '../../../interface/ui/notices.ts';
import { requestJson } from '../../../interface/ui/request.ts';
import { forAccount } from '../../../interface/ui/store.ts';
import { messageOf } from '../../../lib/failure.ts';
import styles from './TimeGame.module.css';

/**
 * Labels beside the seconds they send, where "p" counts minutes: "-10p" sends -600. The labels
 * also serve as keys, so they have to differ from each other.
 */
const STEPS = [
  ['-10p', -600],
  ['-1p', -60],
  ['-30s', -30],
  ['+30s', 30],
  ['+1p', 60],
  ['+10p', 600],
] as const;

/** Turns the clock that runs on air. */
async function adjustTimeGameClock(deltaSeconds: number): Promise<void> {
  const path = `${tenantPathPrefix()}/api/tiktok/simulate-event`;
  try {
    const body = { type: 'time_game_adjust', deltaSeconds };
    const done = await forAccount(requestJson(path, 'POST', body));
    // Only a gain needs its sign added: 600 becomes "+600", while -30 already carries its minus.
    const signed = deltaSeconds > 0 ? `+${deltaSeconds}` : deltaSeconds;
    if (done) showNotice(`⏱️ Đã chỉnh đồng hồ ${signed} giây!`, 'success');
  } catch (failure) {
    showNotice(messageOf(failure), 'error');
  }
}

export function ClockButtons() {
  return (
    <div class={styles.clock}>
      <h3>⏱️ Chỉnh Tay Nhanh Đồng Hồ Đang Chạy</h3>
      <div>
        {STEPS.map(([label, seconds]) => (
          <button key={label} type="button" onClick={() => adjustTimeGameClock(seconds)}>
            {label}
          </button>
        ))}
      </div>
    </div>
  );
}
