/*
 * Shows a loading line inside the Gate, or a failure with a retry once the desk state says that
 * the host is unreachable. The retry runs refreshAppState, and the screen follows the flag through
 * useStore.
 */
import { desk } from '../../interface/ui/desk.ts';
import { Failure, Loading } from '../../interface/ui/kit/index.ts';
import { refreshAppState } from '../../interface/ui/refresh.ts';
import { useStore } from '../../interface/ui/store.ts';
import { Gate } from './Gate.tsx';

/** Until the host has said who is signed in. */
export function WaitingScreen() {
  const unreachable = useStore(() => desk.get().unreachable);
  return (
    <Gate>
      {unreachable ? (
        <Failure title="Chưa kết nối được với ứng dụng" icon="🔌" onRetry={refreshAppState}>
          Quorvela Desktop chưa trả lời cửa sổ này. Bàn điều khiển sẽ tự mở khi kết nối lại.
        </Failure>
      ) : (
        <Loading>Đang mở bàn điều khiển…</Loading>
      )}
    </Gate>
  );
}
