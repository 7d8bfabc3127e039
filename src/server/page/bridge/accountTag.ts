/** Where a page that still shows an earlier account would write into the present one. */
const ACCOUNT_PATHS = [
  /^\/local\/(studio-|gift-jar-studio|worlds\/|tts\/)/,
  /^\/([a-z0-9_-]+\/)?api\/upload$/,
];

/** Names the account that the page was served for, on the calls that the desk then checks. */
export function tagWithAccount(
  input: RequestInfo | URL,
  init?: RequestInit,
): RequestInit | undefined {
  const request = input instanceof Request ? input : undefined;
  const target = request?.url ?? String(input);
  if (!URL.canParse(target, location.href)) return init;

  const { origin, pathname } = new URL(target, location.href);
  if (origin !== location.origin || !ACCOUNT_PATHS.some((path) => path.test(pathname))) return init;

  const headers = new Headers(init?.headers ?? request?.headers);
  headers.set('X-Quorvela-Tenant', window.__QUORVELA_TENANT_SCOPE__);
  return { ...init, headers };
}
