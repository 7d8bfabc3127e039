import type { ServerResponse } from 'node:http';

/** A page that must be fetched anew each time, since it depends on who is signed in or on the build. */
export function sendPage(
  response: ServerResponse,
  html: string,
  headers: Readonly<Record<string, string>> = {},
): 'sent' {
  response.writeHead(200, {
    'Content-Type': 'text/html; charset=utf-8',
    'Cache-Control': 'no-store',
    ...headers,
  });
  response.end(html);
  return 'sent';
}

/** What a page of the desk's own may run and reach. No other page can frame it. */
export function ownPageHeaders(allowed: {
  readonly scripts: string;
  readonly styles: string;
  readonly connections: string;
}): Readonly<Record<string, string>> {
  const policy = [
    "default-src 'self'",
    `script-src ${allowed.scripts}`,
    `style-src ${allowed.styles}`,
    "img-src 'self' data: blob: https: http:",
    "media-src 'self' blob: data: https: http:",
    "frame-src 'self'",
    "frame-ancestors 'none'",
    "form-action 'self'",
    `connect-src ${allowed.connections}`,
  ];
  return { 'Referrer-Policy': 'no-referrer', 'Content-Security-Policy': policy.join('; ') };
}
