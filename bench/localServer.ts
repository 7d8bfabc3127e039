/**
 * How quickly the desk answers, idle and under load, beside a bare Node.js server that answers the same
 * bytes and asks the service the same. The load: two uploads of 100 MiB at once, 200 live events a second,
 * 200 pictures at once.
 */
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { Agent, createServer, request as sendRequest } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buffer, text } from 'node:stream/consumers';
import { setTimeout as pause } from 'node:timers/promises';
import { listen } from '../src/lib/host/listen.ts';
import { startWholeDesk } from '../standins/desk/wholeDesk.ts';
import { startServiceStandin } from '../standins/service/service.ts';
import { chat } from '../standins/tiktok/messages.ts';
import { environmentFor, startTikTokStandin } from '../standins/tiktok/tiktok.ts';
import { compare, type Figures } from './compare.ts';
import { passOn } from './passOn.ts';
import { playRole, readLoop, startRole, watchLoop } from './roles.ts';

const ROUNDS = 5;
const SECONDS = 4;
const PICTURE = '/shared/bench/jar.webp';
const PICTURE_SIZE = 200 * 1024;

interface Place {
  readonly url: string;
  readonly cookie: string;
}

interface Outside {
  readonly service: string;
  readonly tiktok: string;
}

/** What is measured: a path, and for a command what it sends. */
interface Question {
  readonly path: string;
  readonly body?: string;
}

const QUESTIONS: readonly Question[] = [
  { path: '/local/state' },
  {
    path: '/local/studio-layout',
    body: JSON.stringify({ widgets: [{ id: 'gift-jar', x: 200, y: 300 }] }),
  },
];

/** What the desk asks the service before it tells its state. */
const STATUS: Question = { path: '/lan-live/api/tiktok/status' };

const picture = Buffer.alloc(PICTURE_SIZE, 'x');
const agent = new Agent({ keepAlive: true });

function ask({ url, cookie }: Place, { path, body }: Question): Promise<Buffer> {
  return new Promise((resolve, reject) => {
    const method = body === undefined ? 'GET' : 'POST';
    sendRequest(url + path, { method, agent, headers: { cookie, origin: url } })
      .on('response', (response) => resolve(buffer(response)))
      .on('error', reject)
      .end(body);
  });
}

const roles = {
  /** The web service and TikTok. Every message switches the events on or off. */
  async outside(): Promise<Outside> {
    const service = await startServiceStandin();
    // The stand-in joins whatever it gets, and whoever asked for a status would wait for that.
    const entrance = createServer((request, response) => {
      if (!request.url?.endsWith('/api/upload')) passOn(service.url, request, response);
      else request.resume().on('end', () => response.end('{"success":true}'));
    });
    const tiktok = await startTikTokStandin();
    const room = tiktok.room('lan');
    let sending: NodeJS.Timeout | undefined;
    process.on('message', () => {
      if (sending) clearInterval(sending);
      const viewer = { id: '7001', uniqueId: 'mai', name: 'Mai' };
      sending = sending
        ? undefined
        : setInterval(() => {
            room.send(...Array.from({ length: 10 }, () => chat(viewer, 'Xin chào')));
          }, 50);
    });
    return { service: `http://127.0.0.1:${await listen(entrance, 0)}`, tiktok: tiktok.url };
  },

  async desk({ service, tiktok }: Outside): Promise<Place> {
    Object.assign(process.env, environmentFor(tiktok));
    const files = mkdtempSync(join(tmpdir(), 'bench-'));
    mkdirSync(join(files, 'shared/bench'), { recursive: true });
    writeFileSync(join(files, PICTURE), picture);

    const desk = await startWholeDesk({ baseUrl: service, folders: { public: files } });
    await desk.signIn();
    const live = await desk.command('/local/live-connector', {
      action: 'start',
      tiktokUsername: 'lan',
    });
    if (!live.success) throw new Error(String(live.error));
    watchLoop();
    return { url: desk.url, cookie: `qvl_desktop=${desk.controller.launchSecret}` };
  },

  /** Answers what the desk answered, and passes uploads on as they come. */
  async bare({ service, answers }: Outside & { answers: Record<string, string> }): Promise<Place> {
    const file = join(mkdtempSync(join(tmpdir(), 'bench-')), 'jar.webp');
    writeFileSync(file, picture);
    const server = createServer(async (request, response) => {
      const { url = '' } = request;
      if (url.endsWith('/api/upload')) return passOn(service, request, response);
      await text(request);
      // Whether the service lets it in or not: the way there and back is the same.
      if (url === '/local/state') await ask({ url: service, cookie: '' }, STATUS);
      response.end(answers[url] ?? (await readFile(file)));
    });
    watchLoop();
    return { url: `http://127.0.0.1:${await listen(server, 0)}`, cookie: '' };
  },

  /** Asks 50 times a second, whatever the answers take, and gives the 99th percentile of each question. */
  async questions(place: Place): Promise<readonly number[]> {
    const times = QUESTIONS.map((): number[] => []);
    const open: Promise<void>[] = [];
    for (let round = 0; round < SECONDS * 50; round++) {
      const index = round % QUESTIONS.length;
      const question = QUESTIONS[index];
      const began = performance.now();
      if (question) {
        open.push(
          ask(place, question).then(() => void times[index]?.push(performance.now() - began)),
        );
      }
      await pause(20);
    }
    await Promise.all(open);
    return times.map((list) => list.sort((a, b) => a - b)[Math.floor(list.length * 0.99)] ?? 0);
  },

  async uploads(place: Place): Promise<void> {
    const form = new FormData();
    form.append('file', new File([Buffer.alloc(100 * 1024 * 1024, 'x')], 'video.mp4'));
    const { url, cookie } = place;
    const upload = async () => {
      for (;;) {
        const headers = { cookie, origin: url };
        await fetch(`${url}/lan-live/api/upload`, { method: 'POST', headers, body: form });
      }
    };
    void upload();
    void upload();
  },

  async pictures(place: Place): Promise<void> {
    setInterval(() => {
      for (let count = 0; count < 200; count++) void ask(place, { path: PICTURE });
    }, 1_000);
  },
};

type Server = Awaited<ReturnType<typeof startRole<Place>>>;

async function measure(name: string, { child, answer: place }: Server): Promise<Figures> {
  await readLoop(child);
  const questions = await startRole<readonly number[]>(FILE, 'questions', place);
  questions.child.kill();
  const { p99 } = await readLoop(child);
  return {
    ...Object.fromEntries(
      QUESTIONS.map(({ path }, index) => [`${name}, ${path}`, questions.answer[index] ?? 0]),
    ),
    [`${name}, event loop`]: p99,
  };
}

const FILE = import.meta.filename;

if (!(await playRole(roles))) {
  const outside = await startRole<Outside>(FILE, 'outside');
  const desk = await startRole<Place>(FILE, 'desk', outside.answer);
  const answers: Record<string, string> = {};
  for (const question of QUESTIONS) {
    answers[question.path] = (await ask(desk.answer, question)).toString();
  }
  const bare = await startRole<Place>(FILE, 'bare', { ...outside.answer, answers });

  async function idleAndLoaded(server: Server): Promise<Figures> {
    const idle = await measure('idle', server);
    outside.child.send('events');
    const load = [
      await startRole(FILE, 'uploads', server.answer),
      await startRole(FILE, 'pictures', server.answer),
    ];
    const loaded = await measure('under load', server);
    outside.child.send('events');
    for (const { child } of load) child.kill();
    return { ...idle, ...loaded };
  }
  console.log('The slowest of a hundred answers:');
  await compare(
    ROUNDS,
    () => idleAndLoaded(desk),
    () => idleAndLoaded(bare),
  );
  for (const { child } of [outside, desk, bare]) child.kill();
  agent.destroy();
}
