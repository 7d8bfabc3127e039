import { APP_CONTROL } from '../../desk/calls.ts';
import { showNotice } from '../../interface/ui/notices.ts';
import { userAgrees } from '../../interface/ui/questions.ts';
import { localApi } from '../../interface/ui/request.ts';
import { hasUnsavedEdits } from '../../interface/ui/unsavedEdits.ts';

function agreesToQuit(): Promise<boolean> {
  const lost = hasUnsavedEdits() ? 'Có thay đổi chưa lưu xong, chúng có thể mất. ' : '';
  return userAgrees({
    text: `Thoát Quorvela sẽ ngừng nhận LIVE và Overlay trên máy này. ${lost}Bạn muốn thoát?`,
    yes: 'Thoát Quorvela',
    danger: true,
  });
}

/** Hides the window or ends the desk, which the user must confirm. */
export async function controlApp(action: 'hide' | 'quit'): Promise<void> {
  if (action === 'quit' && !(await agreesToQuit())) return;
  try {
    const reply = await localApi(APP_CONTROL, { action });
    if (!reply.success) showNotice(reply.error || 'Chưa thực hiện được lệnh ứng dụng.', 'error');
  } catch {
    showNotice('Không kết nối được ứng dụng.', 'error');
  }
}
