import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { normalizeBaseUrl } from '../../account/address.ts';
import { type SessionRecord, tenantScopeKey } from '../../account/session.ts';
import { BUILD } from '../../desk/buildSettings.ts';
import type { Route } from './room.ts';

export interface BridgeOptions {
  /** Everything that the local server answers: pages name their account on the calls about its own things. */
  readonly routes: readonly Route[];
  /** The service while nobody is signed in. */
  readonly baseUrl: string;
  /** The built scripts for pages that are not the interface. */
  readonly pageScripts: string;
}

/**
 * Gives a page of the service the script that adapts it to life inside the desk, with the values of the
 * account that it is served for. `overlayOnly` is the one widget that the page shows.
 */
export type AddBridge = (
  html: string,
  session: SessionRecord | null,
  overlayOnly?: string,
) => Promise<string>;

export function createBridge({ routes, baseUrl, pageScripts }: BridgeOptions): AddBridge {
  const accountPaths = routes
    .filter(({ ofAccount }) => ofAccount)
    .map(({ path }) => (typeof path === 'string' ? `^${path}$` : path.source));

  return async (html, session, overlayOnly) => {
    const service = normalizeBaseUrl(session?.baseUrl ?? baseUrl) || BUILD.serviceBase;
    const values = {
      __QUORVELA_DESKTOP_STUDIO__: true,
      __QUORVELA_PUBLIC_ORIGIN__: service,
      __QUORVELA_TENANT_SLUG__: session?.tenantSlug ?? '',
      __QUORVELA_TENANT_SCOPE__: tenantScopeKey(session),
      __QUORVELA_ACCOUNT_PATHS__: accountPaths,
      __OVERLAY_ONLY__: overlayOnly,
    };
    // A "<" in a value could end the script.
    const settings = JSON.stringify(values).replaceAll('<', '\\u003c');
    const code = await readFile(join(pageScripts, 'bridge.js'), 'utf8');
    return injectBridge(html, `<script>Object.assign(window, ${settings});\n${code}</script>`);
  };
}

/** Puts the script before every other one. The document type stays first: without it a page looks different. */
export function injectBridge(html: string, script: string): string {
  const head = html.indexOf('<head>');
  const start = /^\s*<!doctype[^>]*>/i.exec(html)?.[0].length ?? 0;
  const at = head < 0 ? start : head + '<head>'.length;
  return html.slice(0, at) + script + html.slice(at);
}
