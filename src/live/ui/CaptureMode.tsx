/*
 * Offers the ways of receiving the stream and hands the chosen one to setCaptureMode. The
 * selection shown is the mode passed in, so it moves only when the owner passes a new one.
 */
import type { LiveMode } from '../../account/session.ts';
import { type Choice, Choices } from '../../interface/ui/kit/index.ts';
import styles from './CaptureMode.module.css';
import { setCaptureMode } from './capture.ts';

const MODES: readonly Choice<LiveMode>[] = [
  { id: 'app_direct', label: '⚡ Kết nối bằng máy này (Mặc định)' },
  { id: 'vps', label: '☁️ Qua máy chủ VPS (dự phòng)' },
];

interface CaptureModeProps {
  readonly mode: LiveMode;
  /**
   * Lets a caller put its own wording or selection in place of MODES.
   */
  readonly choices?: readonly Choice<LiveMode>[];
}

/** Whether this machine alone receives the stream. */
export function CaptureMode({ mode, choices = MODES }: CaptureModeProps) {
  const label = 'Phương thức nhận sự kiện TikTok LIVE';
  return (
    <div id="liveModeSwitch" class={styles.mode}>
      <span>{label}</span>
      <Choices label={label} choices={choices} selected={mode} onSelect={setCaptureMode} />
    </div>
  );
}
