/** The desk takes a path without a channel to mean that of whoever is signed in. */
const NO_CHANNEL = /^\/(api|exec)\//i;

/**
 * Names the account that the page was served for, on the calls about an account's own things: a page that still shows
 * an earlier one would otherwise write into the present one.
 */
export function tagWithAccount(
  input: RequestInfo | URL,
  init?: RequestInit,
): RequestInit | undefined {
  const request = input instanceof Request ? input : undefined;
  const target = request?.url ?? String(input);
  if (!URL.canParse(target, location.href)) return init;

  const { origin, pathname } = new URL(target, location.href);
  const isRead = /^(get|head)$/i.test(init?.method ?? request?.method ?? 'get');
  const ofAccount =
    (!isRead && NO_CHANNEL.test(pathname)) ||
    window.__QUORVELA_ACCOUNT_PATHS__.some((path) => new RegExp(path, 'i').test(pathname));
  if (origin !== location.origin || !ofAccount) return init;

  const headers = new Headers(init?.headers ?? request?.headers);
  headers.set('X-Quorvela-Tenant', window.__QUORVELA_TENANT_SCOPE__);
  return { ...init, headers };
}
