/*
 * Builds the HTML for public, overlay and admin pages as strings. Public and admin pages share the
 * frame in `page`, which escapes the title but inserts `content` as finished markup, so its
 * callers escape their own text. The overlay has a separate document that carries the account's
 * settings and rules as JSON for its module script.
 */
import { OVERLAY_WIDGET_ALIASES } from '../../src/widgets/catalogue.ts';
import type { StandinAccount } from './accounts.ts';
import { rulesOf, settingsOf } from './settings.ts';

/**
 * Writes numeric references, so "<" becomes "&#60;". Single quotes stay as they are, so attributes
 * that take this text need double quotes.
 */
const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

const STYLE = `<style>
  body { margin: 0; padding: 24px; background: #0b0e1d; color: #eceffb; font: 14px system-ui, sans-serif; }
  button { font: inherit; padding: 6px 12px; }
  #messages { margin: 0; padding: 0; list-style: none; font: 12px monospace; }
  #qvStudioDock { position: fixed; right: 0; top: 0; bottom: 0; width: 200px; background: #12162a; }
  #qvStudioFab { position: fixed; right: 210px; bottom: 12px; }
  body.qv-studio-docked { padding-right: 224px; }
</style>`;

const page = (title: string, content: string, bodyClass = '') => `<!doctype html>
<html lang="vi">
<head><meta charset="utf-8"><title>${escapeHtml(title)}</title>${STYLE}</head>
<body class="${bodyClass}">
${content}
<ul id="messages"></ul>
<script src="/shared/standin/page.js"></script>
</body>
</html>
`;

/** A page of the service itself, which belongs to no channel. */
export function publicPage(title: string): string {
  return page(title, `<h1>${escapeHtml(title)}</h1>`);
}

/** The combined overlay, or that of one widget, named as in "overlay-rocket". Its script draws what it holds. */
export function overlayPage(account: StandinAccount, name: string): string {
  // "overlay-rocket" is looked up as "rocket"; a name without an alias leaves `data-only` empty.
  const widget = OVERLAY_WIDGET_ALIASES.get(name.replace('overlay-', '')) ?? '';
  const data = { settings: settingsOf(account), rules: rulesOf(account).rules };
  return `<!doctype html>
<html lang="vi">
<head><meta charset="utf-8"><title>Overlay ${escapeHtml(account.slug)}</title></head>
<body>
<div id="stage" data-only="${widget}"></div>
<ul id="messages"></ul>
<script type="application/json" id="data">${JSON.stringify(data).replaceAll('<', '\\u003c')}</script>
<script type="module" src="/shared/standin/overlay.js"></script>
</body>
</html>
`;
}

export function adminPage(account: StandinAccount, path: string): string {
  return page(
    `Quản trị ${account.slug}`,
    `<h1>${escapeHtml(account.slug)}</h1>
<p>${escapeHtml(path)}</p>
<p>Ủng hộ: <output id="stats">…</output></p>
<input type="file" id="file" aria-label="Tải tệp lên"> <output id="upload"></output>
<input id="note" aria-label="Ghi chú">
<button type="button" id="signOut">Đăng xuất</button>
<aside id="qvStudioDock">Bố cục</aside><button type="button" id="qvStudioFab">Bố cục</button>`,
    'qv-studio-docked',
  );
}
