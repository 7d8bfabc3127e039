import { Gate } from './Gate.tsx';
import styles from './LockedScreen.module.css';

/** The host refuses this window. Only opening the app anew helps, so there is nothing to press. */
export function LockedScreen() {
  return (
    <Gate id="gate">
      <div class={styles.locked}>
        <span aria-hidden="true">🔒</span>
        <h1>Đã khóa bảo vệ truy cập cục bộ</h1>
        <p>
          Hãy mở ứng dụng từ biểu tượng <b>Quorvela Desktop</b> trên màn hình nền hoặc Start Menu
          Windows.
        </p>
      </div>
    </Gate>
  );
}
