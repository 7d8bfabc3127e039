import { type Fields, fieldsOf, parseJson } from '../../src/lib/read.ts';
import { OVERLAY_WIDGET_ALIASES } from '../../src/widgets/catalogue.ts';
import type { StandinAccount } from './accounts.ts';
import { settingsOf } from './settings.ts';

const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** One labelled box, on a stage of 1080 × 1920. A place that is no pair of numbers counts as the middle. */
function box([id, entry]: readonly [string, unknown]): string {
  const { enabled, width, height, boxWidth, boxHeight, position } = fieldsOf(entry);
  if (enabled === false || enabled === undefined) return '';

  const { x, y } = fieldsOf(position);
  const number = (value: unknown, otherwise: number) =>
    typeof value === 'number' ? value : otherwise;
  const style = [
    `left: ${number(x, 50)}%`,
    `top: ${number(y, 50)}%`,
    `width: ${number(width ?? boxWidth, 300) / 10.8}%`,
    `height: ${number(height ?? boxHeight, 120) / 19.2}%`,
  ].join('; ');
  const name = escapeHtml(id);
  return `<div class="box" data-widget="${name}" style="${style}">${name}</div>`;
}

function stage(account: StandinAccount, only = ''): string {
  const settings = settingsOf(account);
  const { popup, topDonate } = fieldsOf(parseJson(settings.overlay_ui_settings));
  const widgets: Fields = {
    popup,
    topDonate,
    ...fieldsOf(parseJson(settings.app_widgets_settings)),
  };
  return `<div id="stage" data-only="${only}">${Object.entries(widgets).map(box).join('')}</div>`;
}

const STYLE = `<style>
  body { margin: 0; font: 14px system-ui, sans-serif; color: #eceffb; }
  #stage { position: relative; container-type: inline-size; }
  .box { position: absolute; transform: translate(-50%, -50%); box-sizing: border-box; display: grid;
    place-items: center; border: 2px solid #8d9bff; border-radius: 8px; background: #5566f2aa; font-size: 3.5cqw; }
  #messages { margin: 0; padding: 0; list-style: none; font: 12px monospace; }
  .admin { background: #0b0e1d; padding: 24px; }
  .admin #stage { width: 270px; height: 480px; background: #191e36; margin: 16px 0; }
  .admin button { font: inherit; padding: 6px 12px; }
  .overlay #stage { width: 100vw; height: 100vh; overflow: hidden; }
  .overlay #messages { position: fixed; left: 0; bottom: 0; background: #000a; }
  #qvStudioDock { position: fixed; right: 0; top: 0; bottom: 0; width: 200px; background: #12162a; }
  #qvStudioFab { position: fixed; right: 210px; bottom: 12px; }
  body.qv-studio-docked { padding-right: 224px; }
</style>`;

const page = (kind: string, title: string, content: string) => `<!doctype html>
<html lang="vi">
<head><meta charset="utf-8"><title>${escapeHtml(title)}</title>${STYLE}</head>
<body class="${kind}">
${content}
<ul id="messages"></ul>
<script src="/shared/standin/page.js"></script>
</body>
</html>
`;

/** A page of the service itself, which belongs to no channel. */
export function publicPage(title: string): string {
  return page('admin', title, `<h1>${escapeHtml(title)}</h1><div id="stage"></div>`);
}

/** The combined overlay, or that of one widget, named as in "overlay-rocket". */
export function overlayPage(account: StandinAccount, name: string): string {
  const widget = OVERLAY_WIDGET_ALIASES.get(name.replace('overlay-', '')) ?? '';
  return page('overlay', `Overlay ${account.slug}`, stage(account, widget));
}

export function adminPage(account: StandinAccount, path: string): string {
  return page(
    'admin qv-studio-docked',
    `Quản trị ${account.slug}`,
    `<h1>${escapeHtml(account.slug)}</h1>
<p>${escapeHtml(path)}</p>
<p>Ủng hộ: <output id="stats">…</output></p>
<input type="file" id="file" aria-label="Tải tệp lên"> <output id="upload"></output>
<input id="note" aria-label="Ghi chú">
<button type="button" id="signOut">Đăng xuất</button>
${stage(account)}
<aside id="qvStudioDock">Bố cục</aside><button type="button" id="qvStudioFab">Bố cục</button>`,
  );
}
