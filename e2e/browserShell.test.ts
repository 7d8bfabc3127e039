/*
 * Tests the shell that shows the desk's windows in a browser, against a small server whose
 * ordinary pages carry their own path as the title. The title therefore tells where a window
 * stands. openWindow ties a window to that server, with the events and the partition that a test
 * needs, and returns once the page is loaded. The tests share one shell and one profile folder.
 */
import { mkdtempSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { close, listen } from '../src/lib/host/listen.ts';
import { createBrowserShell } from '../src/shell/host/browserShell.ts';
import type { Shell, WindowEvents } from '../src/shell/shell.ts';

let server: Server;
let origin = '';
let folder = '';
let shell: Shell;

beforeAll(async () => {
  server = createServer((request, response) => {
    // Starts at an allowed address and leads to a forbidden one, so the target of a redirect has
    // to be checked too.
    if (request.url === '/away') {
      response.writeHead(302, { location: origin.replace('127.0.0.1', 'localhost') }).end();
      return;
    }
    // Ends the connection without a word, which the browser reports as ERR_EMPTY_RESPONSE.
    if (request.url === '/broken') return request.destroy();
    response.setHeader('content-type', 'text/html');
    response.end(`<title>${request.url}</title>`);
  });
  origin = `http://127.0.0.1:${await listen(server, 0)}`;
  folder = mkdtempSync(join(tmpdir(), 'shell-'));
  shell = createBrowserShell(folder);
});

afterAll(() => {
  shell.destroyWindows();
  return close(server);
});

async function openWindow(path: string, on: WindowEvents = {}, partition?: string) {
  const window = await shell.openWindow({
    title: 'Test',
    width: 700,
    height: 500,
    // The same port under the name localhost doesn't begin with the origin, so it counts as
    // elsewhere.
    mayNavigate: (url) => url.startsWith(origin),
    on,
    ...(partition && { partition }),
  });
  await window.load(origin + path);
  return window;
}

test('a page goes nowhere but where it may, and opens no window', async () => {
  const asked: string[] = [];
  const window = await openWindow('/desk', { windowRequested: (url) => asked.push(url) });
  for (const leave of [
    `location = ${JSON.stringify(origin.replace('127.0.0.1', 'localhost'))}`,
    `location = '/away'`,
    `open('/second')`,
  ]) {
    await window.run(`${leave}; null`);
    // A move that is refused gives no sign to wait for, so the page gets 300 ms in which it could
    // have gone astray.
    await new Promise((done) => setTimeout(done, 300));
    expect(await window.run('document.title')).toBe('/desk');
  }
  expect(asked).toEqual([`${origin}/second`]);

  await window.run(`location = '/allowed'; null`);
  await vi.waitFor(async () => expect(await window.run('document.title')).toBe('/allowed'));
});

test('a page that crashed comes back with a reload, again and again', async () => {
  // The window is declared only on the next line, but this runs after a crash, when it has long
  // been set.
  const crashed = vi.fn(() => window.reload());
  const window = await openWindow('/fragile', { crashed });
  for (const times of [1, 2]) {
    // This address makes the browser crash the page, so the load can't succeed. Its failure is
    // swallowed, as only the crash event counts here.
    window.load('chrome://crash').catch(() => {});
    await vi.waitFor(() => expect(crashed).toHaveBeenCalledTimes(times), 5000);
    await vi.waitFor(async () => expect(await window.run('document.title')).toBe('/fragile'), 5000);
  }
});

test('a load that fails is told, with its address', async () => {
  const loadFailed = vi.fn();
  const window = await openWindow('/desk', { loadFailed });
  await expect(window.load(`${origin}/broken`)).rejects.toThrow('ERR_EMPTY_RESPONSE');
  // The failure is told twice over: the caller's promise rejects, and the event comes exactly
  // once.
  expect(loadFailed).toHaveBeenCalledExactlyOnceWith(`${origin}/broken`, 'net::ERR_EMPTY_RESPONSE');
});

test('each partition keeps its own cookies', async () => {
  const desk = await openWindow('/desk');
  await desk.run(`document.cookie = 'account=lan'; null`);
  const same = await openWindow('/desk');
  const other = await openWindow('/desk', {}, 'persist:chat');
  expect(await same.run('document.cookie')).toBe('account=lan');
  expect(await other.run('document.cookie')).toBe('');
});

test('a window that is destroyed asks nobody, and tells once', async () => {
  const [closing, closed] = [vi.fn(), vi.fn()];
  const window = await openWindow('/desk', { closing, closed });
  window.destroy();
  expect(window.isAlive()).toBe(false);
  await vi.waitFor(() => expect(closed).toHaveBeenCalledOnce());
  // Looked at only after the window has closed, so that a question asked on the way would have
  // been noticed.
  expect(closing).not.toHaveBeenCalled();
});
