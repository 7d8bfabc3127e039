/*
 * Shows a capture that outlives the sign-in, or the error that ended it, with a button to stop
 * what still runs or waits. Both the capture and its tally are read from the desk, so the section
 * disappears once neither a held room nor an error is left.
 */
import { desk } from '../../interface/ui/desk.ts';
import { Button, Lamp } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { holdsRoom } from '../captureState.ts';
import type { LiveConnectorSnapshot } from '../connector.ts';
import { readOnAir } from '../onAir.ts';
import { stopCapture } from './capture.ts';
import styles from './LiveGoesOn.module.css';

/**
 * Waiting is tested before running, so it wins when both are set. For a stopped capture the error
 * follows the message unless the message contains it already; an empty error is contained in any
 * string and adds nothing.
 */
function explain({ running, waitingLive, message, error }: LiveConnectorSnapshot): string {
  if (waitingLive) return 'Đăng nhập lại để ứng dụng tự kết nối khi phiên LIVE bắt đầu.';
  if (!running) return message.includes(error) ? message : `${message} ${error}`;
  return 'Chỉ phiên đăng nhập đã kết thúc, ứng dụng vẫn nhận LIVE như trước. Đăng nhập tài khoản khác sẽ dừng phiên này.';
}

/** For whoever is not signed in any more: what the desk still does, or what became of it, and the way to stop it. */
export function LiveGoesOn() {
  const capture = useStore(() => desk.get().liveConnector);
  const { state, text } = useStore(() => readOnAir(desk.get()));
  if (!capture || !(holdsRoom(capture) || capture.status === 'error')) return null;

  return (
    <section id="liveGoesOn" class={styles.live} data-state={state}>
      <p>
        <Lamp state={state} />
        <b>{text}</b> <small>@{capture.username}</small>
      </p>
      {(capture.running || capture.waitingLive) && (
        <Button id="btnStopLeftLive" onClick={stopCapture}>
          {capture.waitingLive ? '⏹️ Ngừng chờ' : '⏹️ Dừng phiên LIVE'}
        </Button>
      )}
      <p>{explain(capture)}</p>
    </section>
  );
}
