/**
 * Two uploads of 100 MiB at once through the proxy, beside a bare Node.js server that passes the same bytes
 * on as they come. The event loop's delay tells how long everybody else waits.
 */
import { createServer } from 'node:http';
import { sampleSession } from '../src/account/sampleSession.ts';
import { listen } from '../src/lib/host/listen.ts';
import { createProxy } from '../src/server/host/proxy.ts';
import { startTestDesk } from '../src/server/host/testDesk.ts';
import { compare, type Figures } from './compare.ts';
import { passOn } from './passOn.ts';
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
    const proxy = createProxy({ baseUrl: url, media, doubt: () => undefined });
    const desk = await startTestDesk(() => proxy, { session: sampleSession({ baseUrl: url }) });
    return { url: desk.origin, cookie: desk.cookie };
  },

  async bare({ url }: Place): Promise<Place> {
    watchLoop();
    const server = createServer((request, response) => passOn(url, request, response));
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
    return performance.now() - start;
  },
};

type Server = Awaited<ReturnType<typeof startRole<Place>>>;

async function measure({ child, answer: place }: Server): Promise<Figures> {
  await readLoop(child);
  const { child: client, answer: time } = await startRole<number>(FILE, 'uploads', place);
  client.kill();
  const { p99, max } = await readLoop(child);
  return { 'both uploads': time, 'event loop, p99': p99, 'event loop, worst': max };
}

const FILE = import.meta.filename;

if (!(await playRole(roles))) {
  const service = await startRole<Place>(FILE, 'service');
  const desk = await startRole<Place>(FILE, 'desk', service.answer);
  const bare = await startRole<Place>(FILE, 'bare', service.answer);
  await compare(
    9,
    () => measure(desk),
    () => measure(bare),
  );
  for (const { child } of [service, desk, bare]) child.kill();
}
