const LEADS_OUT = /^(https?|mailto|tel):/;

/** A link to another site has no place in a frame of the desk: the desk opens it outside. */
export function openOutside(event: MouseEvent): void {
  const link =
    event.target instanceof Element && event.target.closest<HTMLAnchorElement>('a[href]');
  if (!link || event.defaultPrevented || window.parent === window) return;

  const { protocol, origin, href } = new URL(link.href, location.href);
  if (!LEADS_OUT.test(protocol) || origin === location.origin) return;
  event.preventDefault();
  window.parent.postMessage({ type: 'qv-open-external', url: href }, '*');
}
