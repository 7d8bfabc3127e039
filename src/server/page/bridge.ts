/**
 * What the desk puts before everything else into each page of the service that it serves, so that the
 * page works inside the desk. The values on `window` are those of the moment when the page was served.
 */
import { tagWithAccount } from './bridge/accountTag.ts';
import { openOutside } from './bridge/links.ts';
import { forwardEscape, forwardShortcut } from './bridge/shortcuts.ts';
import { isSingleEditor, startSingleEditor } from './bridge/singleEditor.ts';
import { serviceSocketUrl } from './bridge/sockets.ts';

declare global {
  interface Window {
    readonly __QUORVELA_PUBLIC_ORIGIN__: string;
    readonly __QUORVELA_TENANT_SCOPE__: string;
    /** Patterns of the paths whose calls name the account. */
    readonly __QUORVELA_ACCOUNT_PATHS__: readonly string[];
  }
}

const pageFetch = window.fetch;
window.fetch = async (input, init) => pageFetch(input, tagWithAccount(input, init));

window.WebSocket = class extends WebSocket {
  constructor(url: string | URL, protocols?: string | string[]) {
    super(serviceSocketUrl(url), protocols);
  }
};

window.addEventListener('keydown', forwardShortcut, true);
window.addEventListener('keydown', forwardEscape);
window.addEventListener('click', openOutside);

try {
  // The admin page wants a token of its own. The proxy drops it and adds the real one.
  sessionStorage.quorvela_tab_admin_token ||= 'wqn-relay-stubx';
  if (isSingleEditor()) localStorage.quorvela_studio_side_open_v1 = '0';
} catch {
  // A page without storage goes on without them.
}

if (isSingleEditor()) document.addEventListener('DOMContentLoaded', startSingleEditor);
