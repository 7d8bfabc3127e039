import { readFile } from 'node:fs/promises';
import { own } from '../../../src/lib/read.ts';
import { overlayScript } from '../overlayScript.ts';
import { adminPage, overlayPage, publicPage } from '../pages.ts';
import type { StandinRoute } from '../route.ts';

const html = (text: string) =>
  new Response(text, { headers: { 'content-type': 'text/html; charset=utf-8' } });

const script = (text: string) =>
  new Response(text, { headers: { 'content-type': 'text/javascript; charset=utf-8' } });

const GIFT_SIGNS = { '5655': '🌹', '5269': '💖', '6064': '🍩', '6369': '🦁', '5487': '🧴' };

const picture = (sign: string) =>
  new Response(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><text x="50" y="50" font-size="64" text-anchor="middle" dominant-baseline="central">${sign}</text></svg>`,
    { headers: { 'content-type': 'image/svg+xml' } },
  );

export const routes: readonly StandinRoute[] = [
  {
    route: 'GET /shared/standin/page.js',
    auth: 'none',
    handle: async () => script(await readFile(new URL('../page.js', import.meta.url), 'utf8')),
  },
  {
    route: 'GET /shared/standin/overlay.js',
    auth: 'none',
    handle: async () => script(await overlayScript()),
  },
  {
    // The gifts' own pictures are TikTok's: these are drawn.
    route: 'GET /shared/tiktok/gift-icons/:id.png',
    auth: 'none',
    handle: ({ params }) => picture(own(GIFT_SIGNS, params.id ?? '') ?? '🎁'),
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
    handle: ({ params }, account) => html(overlayPage(account, params.page ?? '')),
  },
  {
    route: 'GET /:slug/admin',
    auth: 'channel',
    handle: (_, { slug }) =>
      new Response(null, { status: 302, headers: { location: `/${slug}/admin/` } }),
  },
  {
    // Every other page of a channel looks like its admin page.
    route: 'GET /:slug/((?!api/|exec/).*)',
    auth: 'channel',
    handle: ({ url }, account) => html(adminPage(account, url.pathname)),
  },
];
