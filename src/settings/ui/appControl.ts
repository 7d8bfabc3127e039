import { showNotice } from '../../interface/ui/notices.ts';
import { localApi } from '../../interface/ui/request.ts';

const QUIT = 'Thoát Quorvela sẽ ngừng nhận LIVE và Overlay trên máy này. Bạn muốn thoát?';

/** Hides the window or ends the desk, which the user must confirm. */
export async function controlApp(action: 'hide' | 'quit'): Promise<void> {
  if (action === 'quit' && !window.confirm(QUIT)) return;
  try {
    const reply = await localApi('/local/app-control', { action });
    if (!reply.success) showNotice(reply.error || 'Chưa thực hiện được lệnh ứng dụng.', 'error');
  } catch {
    showNotice('Không kết nối được ứng dụng.', 'error');
  }
}
