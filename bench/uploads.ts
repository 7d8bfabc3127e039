/**
 * Two uploads of 100 MiB at once through the proxy, beside a bare Node.js server that passes the same bytes
 * on as they come. The event loop's delay tells how long everybody else waits.
 */
import { createServer, request as sendRequest } from 'node:http';
import { sampleSession } from '../src/account/sampleSession.ts';
import { listen } from '../src/lib/host/listen.ts';
import { createProxy } from '../src/server/host/proxy.ts';
import { startTestDesk } from '../src/server/host/testDesk.ts';
import { playRole, readLoop, startRole, watchLoop } from './roles.ts';

const FILE_SIZE = 100 * 1024 * 1024;
const PATH = '/lan-live/api/upload';

interface Place {
  readonly url: string;
  readonly cookie: string;
}

const roles = {
  /** The web service: takes everything in and says yes. */
  async service(): Promise<Place> {
    const server = createServer((request, response) => {
      request.resume().on('end', () => response.end('{"success":true}'));
    });
    return { url: `http://127.0.0.1:${await listen(server, 0)}`, cookie: '' };
  },

  async desk({ url }: Place): Promise<Place> {
    watchLoop();
    const media = { accept: async () => undefined, status: () => ({}) };
    const proxy = createProxy({ baseUrl: url, media, sessionRefused: () => undefined });
    const desk = await startTestDesk(() => proxy, sampleSession({ baseUrl: url }));
    return { url: desk.origin, cookie: desk.cookie };
  },

  async bare({ url }: Place): Promise<Place> {
    watchLoop();
    const server = createServer((request, response) => {
      const { method, headers } = request;
      const onwards = sendRequest(url + request.url, { method, headers });
      request.pipe(onwards).on('response', (answer) => answer.pipe(response));
    });
    return { url: `http://127.0.0.1:${await listen(server, 0)}`, cookie: '' };
  },

  async uploads({ url, cookie }: Place): Promise<number> {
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

async function measure(role: 'desk' | 'bare', service: Place): Promise<void> {
  const { child, answer: place } = await startRole<Place>(FILE, role, service);
  for (const round of ['cold', 'warm']) {
    const { child: client, answer: seconds } = await startRole<number>(FILE, 'uploads', place);
    client.kill();
    const { p99, max } = await readLoop(child);
    const loop = `loop p99 ${p99.toFixed(1)} ms, worst ${max.toFixed(1)} ms`;
    console.log(`${role}, ${round}: ${seconds.toFixed(2)} s; ${loop}`);
  }
  child.kill();
}

const FILE = import.meta.filename;

if (!(await playRole(roles))) {
  const { child, answer } = await startRole<Place>(FILE, 'service');
  await measure('desk', answer);
  await measure('bare', answer);
  child.kill();
}
