/** A page connects to its own origin, which is this machine's; its sockets belong to the service. */
export function serviceSocketUrl(url: string | URL): string {
  const address = new URL(url, location.href).href.replace(/^http/, 'ws');
  const service = window.__QUORVELA_PUBLIC_ORIGIN__.replace(/^http/, 'ws');
  return address.replace(/^wss?:\/\/127\.0\.0\.1:\d+/, () => service);
}
