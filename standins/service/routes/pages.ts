/*
 * Serves the pages that a browser opens, with their scripts and two small data routes. The pages
 * are texts from `pages.ts`, wrapped by `html`; scripts are wrapped by `script`. The order of the
 * channel routes matters, because the first match answers: overlays and the bare admin path have
 * to come before the last route, which would take them too.
 */
import { readFile } from 'node:fs/promises';
import { overlayScript } from '../overlayScript.ts';
import { adminPage, overlayPage, publicPage } from '../pages.ts';
import type { StandinRoute } from '../route.ts';

const html = (text: string) =>
  new Response(text, { headers: { 'content-type': 'text/html; charset=utf-8' } });

const script = (text: string) =>
  new Response(text, { headers: { 'content-type': 'text/javascript; charset=utf-8' } });

export const routes: readonly StandinRoute[] = [
  {
    route: 'GET /shared/standin/page.js',
    auth: 'none',
    // Found beside this source and not in the working directory. It is read at each request, so an
    // edited script shows on the next load.
    handle: async () => script(await readFile(new URL('../page.js', import.meta.url), 'utf8')),
  },
  {
    route: 'GET /shared/standin/overlay.js',
    auth: 'none',
    handle: async () => script(await overlayScript()),
  },
  {
    route: 'GET /:slug/api/stats',
    auth: 'bearer',
    handle: (_, account) => ({
      success: true,
      channel: account.slug,
      donations: 3,
      todayAmount: 350_000,
      todayCount: 3,
    }),
  },
  {
    route: 'GET /api/landing',
    auth: 'none',
    handle: () => ({
      success: true,
      noticeTitle: 'Đây là máy chủ thử',
      noticeText: 'Các liên hệ dưới đây chỉ để xem thử.',
      contactUrl: 'mailto:admin@quorvela.example',
      floatingHelpContacts: { hotline: '0900 000 000', email: 'hotro@quorvela.example' },
    }),
  },
  { route: 'GET /', auth: 'none', handle: () => html(publicPage('Quorvela')) },
  { route: 'GET /register', auth: 'none', handle: () => html(publicPage('Đăng ký tài khoản')) },
  {
    route: 'GET /:slug/:page(overlay[^\\/]*)/*?',
    auth: 'channel',
    // `page` is the one segment that begins with `overlay`: `/lan-live/overlay-rocket` gives
    // `overlay-rocket`. What follows a further slash may be there but is not used.
    handle: ({ params }, account) => html(overlayPage(account, params.page ?? '')),
  },
  {
    route: 'GET /:slug/admin',
    auth: 'channel',
    // The address with the slash no longer matches this route and falls to the last one, so the
    // redirect happens once.
    handle: (_, { slug }) =>
      new Response(null, { status: 302, headers: { location: `/${slug}/admin/` } }),
  },
  {
    // Every other page of a channel looks like its admin page.
    route: 'GET /:slug/((?!api/|exec/).*)',
    auth: 'channel',
    // The lookahead leaves `api/` and `exec/` paths out, so an unknown API address does not come
    // back as a page with status 200.
    handle: ({ url }, account) => html(adminPage(account, url.pathname)),
  },
];
