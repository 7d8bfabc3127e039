import { normalizeBaseUrl } from '../account/address.ts';
import { BUILD } from './buildSettings.ts';

const TELEPHONE = /^tel:\+?\d{6,16}$/i;
const MAIL = /^mailto:[^\s@]+@[^\s@]+\.[^\s@]+$/i;

/**
 * The link that the interface may open outside the desk: a page of the service by its name, or an
 * address of the kinds and hosts that the build allows. Empty for anything else.
 */
export function resolveExternalLink(target: string, url: string, baseUrl: string): string {
  const base = normalizeBaseUrl(baseUrl) || BUILD.serviceBase;
  const page = target.trim().toLowerCase();
  if (page === 'register') return `${base}/register`;
  if (page === 'home') return `${base}/`;

  const link = url.trim();
  if (TELEPHONE.test(link) || MAIL.test(link)) return link;
  if (!URL.canParse(link)) return '';

  const { protocol, host, href } = new URL(link);
  const allowed = [new URL(base).host, ...BUILD.externalHosts].includes(host);
  return allowed && (protocol === 'https:' || protocol === 'http:') ? href : '';
}
