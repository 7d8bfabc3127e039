import { afterAll, beforeAll, expect, test } from 'vitest';
import { startServiceStandin } from '../../../standins/service/service.ts';
import type { ServiceStandin } from '../../../standins/service/standin.ts';
import { fetchWithin } from './fetchWithin.ts';

let service: ServiceStandin;
let elsewhere: ServiceStandin;
beforeAll(async () => {
  [service, elsewhere] = await Promise.all([startServiceStandin(), startServiceStandin()]);
});
afterAll(() => Promise.all([service.stop(), elsewhere.stop()]));

test('a redirect is followed on the same server, and nowhere else', async () => {
  const url = `${service.url}/api/moved`;
  const request = { headers: { authorization: 'Bearer qvd_1' } };
  service.trouble('/api/moved', { kind: 'redirect', to: '/api/landing' });
  expect(await (await fetchWithin(url, request)).json()).toMatchObject({ success: true });

  service.trouble('/api/moved', { kind: 'redirect', to: `${elsewhere.url}/api/landing` });
  await expect(fetchWithin(url, request)).rejects.toThrow('Chuyển hướng');
  // The refusal comes before the next request is made, so the other server has seen neither the
  // header nor anything else.
  expect(elsewhere.requests).toEqual([]);

  // The origin stays the same here, so only the count ends the loop: the first request and five
  // redirects, then the refusal.
  service.trouble('/api/moved', { kind: 'redirect', to: '/api/moved' });
  await expect(fetchWithin(url, request)).rejects.toThrow('Chuyển hướng');
});
