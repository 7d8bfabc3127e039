/**
 * Two uploads of 100 MiB at once through the proxy, beside a bare Node.js server that passes the same bytes
 * on as they come. The event loop's delay tells how long everybody else waits, beside the one of a process that does
 * nothing meanwhile.
 */
import { createServer } from 'node:http';
import { listen } from '../src/lib/host/listen.ts';
import { createProxy } from '../src/server/host/proxy.ts';
import { startTestDesk } from '../standins/desk/testDesk.ts';
import { sampleSession } from '../standins/samples/sampleSession.ts';
import { compare } from './compare.ts';
import { passOn } from './passOn.ts';
import { idle, lateness, playRole, startRole, watchLoop } from './roles.ts';

const FILE_SIZE = 100 * 1024 * 1024;
const PATH = '/lan-live/api/upload';

interface Place {
  readonly url: string;
  readonly cookie: string;
}

const roles = {
  idle,

  /** The web service: takes everything in and says yes. */
  async service(): Promise<Place> {
    const server = createServer((request, response) => {
      // The body has to be read away, or 'end' would never come. Answering only then makes an
      // upload's time cover all of its bytes.
      request.resume().on('end', () => response.end('{"success":true}'));
    });
    return { url: `http://127.0.0.1:${await listen(server, 0)}`, cookie: '' };
  },

  async desk({ url }: Place): Promise<Place> {
    // Makes this process answer the messages that `lateness` sends. The bare server doesn't do
    // this, so asking it for its delays would wait without end.
    watchLoop();
    const media = { accept: async () => undefined, status: () => ({}) };
    const proxy = createProxy({ baseUrl: url, media, doubt: () => undefined });
    const desk = await startTestDesk(() => proxy, { session: sampleSession({ baseUrl: url }) });
    return { url: desk.origin, cookie: desk.cookie };
  },

  async bare({ url }: Place): Promise<Place> {
    const server = createServer((request, response) => passOn(url, request, response));
    return { url: `http://127.0.0.1:${await listen(server, 0)}`, cookie: '' };
  },

  async uploads({ url, cookie }: Place): Promise<number> {
    // Filled before the clock starts, and shared by both uploads, so making 100 MiB costs no
    // measured time.
    const file = new File([Buffer.alloc(FILE_SIZE, 'x')], 'video.mp4', { type: 'video/mp4' });
    const upload = async () => {
      const body = new FormData();
      body.append('file', file);
      const headers = { cookie, origin: url };
      const answer = await fetch(url + PATH, { method: 'POST', headers, body });
      // An error here ends the process before it has sent an answer, and `startRole` then rejects
      // instead of reporting a time for a failed upload.
      if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
    };
    const start = performance.now();
    // Both run at once, so the time is that of the slower one: 900 ms and 1,100 ms give 1,100.
    await Promise.all([upload(), upload()]);
    return performance.now() - start;
  },
};

type Server = Awaited<ReturnType<typeof startRole<Place>>>;

/**
 * Each measurement sends from a new process, which keeps the sender's work off the event loop of
 * the server under test.
 */
async function upload({ answer: place }: Server): Promise<number> {
  const { child, answer: time } = await startRole<number>(FILE, 'uploads', place);
  child.kill();
  return time;
}

/**
 * Has to be set before the block below runs, since `upload` reads it when called.
 */
const FILE = import.meta.filename;

// Each role starts this same file again with its name as an argument. There `playRole` gives true
// and the block is skipped, so roles don't start further roles.
if (!(await playRole(roles))) {
  // The service comes first because the desk and the bare server are given its address.
  const service = await startRole<Place>(FILE, 'service');
  const desk = await startRole<Place>(FILE, 'desk', service.answer);
  const bare = await startRole<Place>(FILE, 'bare', service.answer);
  const resting = await startRole(FILE, 'idle');

  await compare(
    9,
    async () => {
      // `lateness` returns only the delays, so the upload's time is carried out of the callback in
      // this variable.
      let time = 0;
      const loops = await lateness(desk.child, resting.child, 'event loop', async () => {
        time = await upload(desk);
      });
      // The later `desk` replaces the one in `loops`, so its delays are spread in again. The idle
      // process's `least` stays as it is.
      return { ...loops, desk: { 'both uploads': time, ...loops.desk } };
    },
    async () => ({ least: { 'both uploads': await upload(bare) } }),
  );
  // The servers go on listening, and their open channels would keep this process from ending.
  for (const { child } of [service, desk, bare, resting]) child.kill();
}
