/*
 * Turns window messages of framed admin pages into actions of the desk. The listener checks the
 * origin, then the type decides which action runs; unknown types do nothing. The caller must keep
 * the returned function, which removes the listener.
 */
import { openExternalLink } from '../../interface/ui/external.ts';
import { switchPage } from '../../interface/ui/navigation.ts';
import { showNotice } from '../../interface/ui/notices.ts';
import { select } from '../../interface/ui/stage.ts';
import { syncWithAdminPage } from '../../interface/ui/stageSync.ts';
import { fieldsOf, textOf } from '../../lib/read.ts';

function openLayoutEditor(widgetId: string): void {
  switchPage('layout');
  // An empty id still opens the page, but selects nothing and leaves the brackets out of the
  // notice.
  if (widgetId) select(widgetId);
  const which = widgetId && ` (${widgetId})`;
  showNotice(`📐 Đã chuyển sang Trình biên tập bố cục${which}.`);
}

/** Hears what the service's framed admin pages say. They come from the host, like this page: nobody else counts. */
export function listenToAdminPages(): () => void {
  const hear = ({ origin, data }: MessageEvent<unknown>) => {
    // Checked before the data is read, so a message from elsewhere is dropped whatever its type.
    if (origin !== location.origin) return;
    const { type, widgetId, url } = fieldsOf(data);
    if (type === 'qv-open-layout-editor') openLayoutEditor(textOf(widgetId));
    if (type === 'qv-studio-settings-saved') syncWithAdminPage();
    if (type === 'qv-open-external') openExternalLink(textOf(url));
  };
  window.addEventListener('message', hear);
  return () => window.removeEventListener('message', hear);
}
