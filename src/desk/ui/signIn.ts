import { desk } from '../../interface/ui/desk.ts';
import { notices, showNotice } from '../../interface/ui/notices.ts';
import { userAgrees } from '../../interface/ui/questions.ts';
import { refreshAppState } from '../../interface/ui/refresh.ts';
import { localApi } from '../../interface/ui/request.ts';
import { hasUnsavedEdits } from '../../interface/ui/unsavedEdits.ts';
import { view } from '../../interface/ui/view.ts';
import { waitAtMost } from '../../lib/timeLimit.ts';
import { LOGIN, LOGOUT } from '../calls.ts';

const REFUSED = 'Không đăng nhập được. Vui lòng kiểm tra lại tài khoản.';
const NO_CONNECTION = 'Không kết nối được máy chủ Quorvela. Vui lòng thử lại.';

/** Signs in. An older service only knows its web login, which ends the session in the browser: the user decides. */
export async function signIn(username: string, password: string): Promise<void> {
  if (view.get().busy) return;
  view.set({ busy: true });
  notices.set({ error: '' });
  try {
    const account = { username: username.trim(), password };
    let reply = await localApi(LOGIN, account);
    if (
      !reply.success &&
      reply.requiresWebLoginConfirmation &&
      (await userAgrees({ text: `${reply.error} Tiếp tục đăng nhập?`, yes: 'Đăng nhập' }))
    ) {
      reply = await localApi(LOGIN, { ...account, allowWebLogin: true });
    }
    if (reply.success) await refreshAppState();
    else showNotice(reply.error || REFUSED, 'error');
  } catch {
    showNotice(NO_CONNECTION, 'error');
  } finally {
    view.set({ busy: false });
  }
}

const LEAVE = {
  text: 'Có thay đổi chưa lưu xong. Nếu đăng xuất bây giờ, chúng có thể mất.',
  yes: 'Đăng xuất',
  danger: true,
};

const AT_ONCE_MS = 250;

/**
 * Signs out. When the host can't be asked, the account stays signed in. The host forgets it at once; how long the
 * service takes to hear of it is nothing to wait for.
 */
export async function signOut(): Promise<void> {
  if (hasUnsavedEdits() && !(await userAgrees(LEAVE))) return;
  view.set({ busy: true });
  try {
    const left = localApi(LOGOUT);
    await waitAtMost(left, AT_ONCE_MS);
    await refreshAppState();
    if (!desk.get().loggedIn) return;

    // The host is still busy with a command from before, such as a slow save.
    await left;
    await refreshAppState();
  } catch {
    showNotice('Không kết nối được ứng dụng.', 'error');
  } finally {
    view.set({ busy: false });
  }
}
