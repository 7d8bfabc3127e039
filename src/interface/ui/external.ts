import { BUILD } from '../../desk/buildSettings.ts';
import { OPEN_EXTERNAL } from '../../desk/calls.ts';
import { CHANNEL } from '../../live/calls.ts';
import { showNotice } from './notices.ts';
import { localApi } from './request.ts';

const openedByHost = (link: { url: string } | { target: 'register' }) =>
  localApi(OPEN_EXTERNAL, link).then(
    ({ success }) => success,
    () => false,
  );

/** Opens a link in the system's browser, else in a window of its own. The desk's own window allows only some. */
export async function openExternalLink(url: string): Promise<void> {
  if (await openedByHost({ url })) return;
  window.open(url, '_blank', 'noopener');
  showNotice(`Nếu trang chưa mở, hãy chép liên kết này vào trình duyệt: ${url}`, 'warning');
}

/** Opens a page of the account in an app window of its own. */
export async function openControlPage(target: 'overlay' | 'admin'): Promise<void> {
  const reply = await localApi(CHANNEL, { action: 'open', target }).catch(() => undefined);
  if (!reply?.success) showNotice(reply?.error || 'Không mở được liên kết', 'error');
}

/** Where one signs up, without the scheme: as it is shown. */
export const REGISTER_PAGE = `${new URL(BUILD.serviceBase).host}/register`;

export async function openRegisterPage(): Promise<void> {
  if (await openedByHost({ target: 'register' })) {
    showNotice(`🚀 Đã mở trang Đăng ký tài khoản mới (${REGISTER_PAGE}) trên trình duyệt web.`);
  } else {
    window.open(`${BUILD.serviceBase}/register`, '_blank', 'noopener');
  }
}
