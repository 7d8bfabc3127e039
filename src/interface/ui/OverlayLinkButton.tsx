import { getCanvasDimensions } from '../../widgets/geometry.ts';
import { copyLink } from './clipboard.ts';
import { desk } from './desk.ts';
import { Button } from './kit/index.ts';
import { showNotice } from './notices.ts';
import { stage } from './stage.ts';
import { useStore } from './store.ts';

/** How large the account's overlay is drawn: "1080×1920". */
export function overlaySize(): string {
  const { cw, ch } = getCanvasDimensions(stage.get().layout.ratio);
  return `${cw}×${ch}`;
}

async function copy(size: string) {
  const link = desk.get().links.overlay;
  if (!link) {
    showNotice(
      `Chưa lấy được đường dẫn Hiển thị ${size}. Vui lòng kiểm tra phiên đăng nhập.`,
      'error',
    );
  } else {
    const done = `📋 Đã sao chép đường dẫn Hiển thị ${size} vào bộ nhớ tạm!`;
    await copyLink(link, done, `📋 Đường dẫn Hiển thị ${size}: `);
  }
}

/** Copies the overlay's link, for a browser source of the size that it names. */
export function OverlayLinkButton() {
  const size = useStore(overlaySize);
  return <Button onClick={() => copy(size)}>📋 Sao chép Link Hiển thị Tổng thể ({size})</Button>;
}
