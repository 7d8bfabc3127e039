import { mkdtempSync, readdirSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { startDeskProcess } from '../standins/desk/deskProcess.ts';
import { startServiceStandin } from '../standins/service/service.ts';
import type { ServiceStandin } from '../standins/service/standin.ts';
import {
  environmentFor,
  startTikTokStandin,
  type TikTokStandin,
} from '../standins/tiktok/tiktok.ts';

let service: ServiceStandin;
let tiktok: TikTokStandin;
const data = mkdtempSync(join(tmpdir(), 'desk-'));

beforeAll(async () => {
  [service, tiktok] = await Promise.all([startServiceStandin(), startTikTokStandin()]);
});
afterAll(() => Promise.all([service.stop(), tiktok.stop()]));

test('whoever quits during a live hands it over first, and is still signed in next time', async () => {
  const environment = { ...environmentFor(tiktok.url), QUORVELA_BASE_URL: service.url };
  const room = tiktok.room('lan.live');
  const desk = await startDeskProcess(data, environment);
  await desk.ask('/local/login', { username: 'lan', password: 'lan-2025' });
  await desk.ask('/local/live-connector', {
    action: 'start',
    mode: 'vps',
    tiktokUsername: 'lan.live',
  });
  // There must be a capture running before the quit, or there would be nothing to hand over.
  await vi.waitFor(() => expect(room.connections).toBe(1), 5_000);

  // The release takes its time: the process must outlive it.
  service.trouble('/:slug/api/tiktok/local-connector/release', { kind: 'delay', ms: 1_000 });
  service.forget();
  // The answer to the quit comes while the process is still at work, so success here does not mean
  // that it has ended.
  expect(await desk.ask('/local/app-control', { action: 'quit' })).toEqual({ success: true });
  await vi.waitFor(() => expect(service.requests.at(-1)?.path).toContain('/release'), 5_000);
  // An exitCode of null means the child still runs. The release has arrived but is held back for a
  // second, and the process must wait for it.
  expect(desk.child.exitCode).toBeNull();
  // Whoever opens the desk again meanwhile gets it as soon as the old one has gone.
  const opened = startDeskProcess(data, environment);
  expect(await desk.ended).toBe(0);
  expect(service.requests.find(({ path }) => path.endsWith('/release'))?.body).toMatchObject({
    handoverToVps: true,
  });

  const next = await opened;
  expect(await next.ask('/local/state')).toMatchObject({ loggedIn: true, username: 'lan' });
  next.child.kill();
  // kill() sends SIGTERM. A process that dies of a signal has no exit code in Node, so 0 shows
  // that the desk caught it and shut down by itself.
  expect(await next.ended).toBe(0);
  // A browser that was killed would leave its profile locked.
  expect(readdirSync(join(data, 'browser/desk'))).not.toContain('SingletonLock');
});
