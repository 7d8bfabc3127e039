import { Refusal } from '../../lib/refusal.ts';

const MOST_REDIRECTS = 5;

/**
 * A request that may be redirected, but never to another server: a redirect would carry the credentials
 * and the body along.
 */
export async function fetchWithin(url: string, request: RequestInit): Promise<Response> {
  const { origin } = new URL(url);
  let address = url;
  let sent = request;
  for (let redirects = 0; redirects <= MOST_REDIRECTS; redirects++) {
    const answer = await fetch(address, { ...sent, redirect: 'manual' });
    const location = answer.headers.get('location');
    if (answer.status < 300 || answer.status > 399 || !location) return answer;

    await answer.body?.cancel();
    const next = new URL(location, address);
    if (next.origin !== origin) throw new Refusal(502, 'Chuyển hướng không hợp lệ');
    address = next.href;
    // Only these two send the same request again; the others ask for a page.
    if (answer.status !== 307 && answer.status !== 308) {
      const { body: _, ...rest } = sent;
      sent = { ...rest, method: 'GET' };
    }
  }
  throw new Refusal(502, 'Chuyển hướng không hợp lệ');
}
