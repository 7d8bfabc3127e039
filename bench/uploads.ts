/**
 * Two uploads of 100 MiB at once through the proxy, beside a bare Node.js server that passes the same bytes
 * on as they come. The event loop's delay tells how long everybody else waits.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { createServer, request as sendRequest } from 'node:http';
import { monitorEventLoopDelay } from 'node:perf_hooks';
import { sampleSession } from '../src/account/sampleSession.ts';
import { listen } from '../src/lib/host/listen.ts';
import { createProxy } from '../src/server/host/proxy.ts';
import { startTestDesk } from '../src/server/host/testDesk.ts';

const FILE_SIZE = 100 * 1024 * 1024;
const PATH = '/lan-live/api/upload';

interface Place {
  readonly url: string;
  readonly cookie: string;
}

/** Each runs in a process of its own, so that only the server under test is measured. */
const roles: Readonly<Record<string, (to: Place) => Promise<unknown>>> = {
  /** The web service: takes everything in and says yes. */
  async service() {
    const server = createServer((request, response) => {
      request.resume().on('end', () => response.end('{"success":true}'));
    });
    return { url: `http://127.0.0.1:${await listen(server, 0)}`, cookie: '' };
  },

  async desk({ url }) {
    measureDelay();
    const media = { accept: async () => undefined, status: () => ({}) };
    const proxy = createProxy({ baseUrl: url, media, sessionRefused: () => undefined });
    const desk = await startTestDesk(() => proxy, sampleSession({ baseUrl: url }));
    return { url: desk.origin, cookie: desk.cookie };
  },

  async bare({ url }) {
    measureDelay();
    const server = createServer((request, response) => {
      const { method, headers } = request;
      const onwards = sendRequest(url + request.url, { method, headers });
      request.pipe(onwards).on('response', (answer) => answer.pipe(response));
    });
    return { url: `http://127.0.0.1:${await listen(server, 0)}`, cookie: '' };
  },

  async uploads({ url, cookie }) {
    const file = new File([Buffer.alloc(FILE_SIZE, 'x')], 'video.mp4', { type: 'video/mp4' });
    const upload = async () => {
      const body = new FormData();
      body.append('file', file);
      const headers = { cookie, origin: url };
      const answer = await fetch(url + PATH, { method: 'POST', headers, body });
      if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
    };
    const start = performance.now();
    await Promise.all([upload(), upload()]);
    return (performance.now() - start) / 1000;
  },
};

/** Answers every message with the worst delays of the event loop since the last one, in milliseconds. */
function measureDelay(): void {
  const delay = monitorEventLoopDelay({ resolution: 1 });
  delay.enable();
  process.on('message', () => {
    process.send?.({ p99: delay.percentile(99) / 1e6, max: delay.max / 1e6 });
    delay.reset();
  });
}

async function start<T>(role: string, to?: Place) {
  const child = fork(import.meta.filename, [role, JSON.stringify(to ?? {})]);
  const [answer]: T[] = await once(child, 'message');
  if (answer === undefined) throw new Error(`"${role}" did not start`);
  return { child, answer };
}

async function measure(role: string, service: Place): Promise<void> {
  const { child, answer: place } = await start<Place>(role, service);
  for (const round of ['cold', 'warm']) {
    const { child: client, answer: seconds } = await start<number>('uploads', place);
    client.kill();
    child.send('measure');
    const [delay]: { p99: number; max: number }[] = await once(child, 'message');
    const [p99, max] = [delay?.p99.toFixed(1), delay?.max.toFixed(1)];
    console.log(`${role}, ${round}: ${seconds.toFixed(2)} s; loop p99 ${p99} ms, worst ${max} ms`);
  }
  child.kill();
}

const [, , role, to] = process.argv;
if (role && to) {
  process.send?.(await roles[role]?.(JSON.parse(to)));
} else {
  const { child, answer } = await start<Place>('service');
  await measure('desk', answer);
  await measure('bare', answer);
  child.kill();
}
