/**
 * How quickly the desk answers, idle and under load, beside a bare Node.js server that answers the same
 * bytes and asks the service the same. The load comes at its own pace, however quick the server is: two uploads
 * of 100 MiB at once, 200 live events a second, 200 pictures at once.
 */
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { Agent, createServer, request as sendRequest } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { buffer, text } from 'node:stream/consumers';
import { setTimeout as pause } from 'node:timers/promises';
import { listen } from '../src/lib/host/listen.ts';
import { connectionTo, SignConfig } from '../src/live/host/tiktok/roomConnection.ts';
import { startWholeDesk } from '../standins/desk/wholeDesk.ts';
import { startServiceStandin } from '../standins/service/service.ts';
import { chat } from '../standins/tiktok/messages.ts';
import { environmentFor, startTikTokStandin } from '../standins/tiktok/tiktok.ts';
import { compare, type Figures } from './compare.ts';
import { passOn } from './passOn.ts';
import { idle, lateness, playRole, startRole, watchLoop } from './roles.ts';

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
/** Lets idle connections go before the server does, which would cost the next request. */
const agent = new Agent({ keepAlive: true, timeout: 3_000 });

/** A connection that closes just then costs the time of a second try. */
async function ask(place: Place, question: Question): Promise<Buffer> {
  return askOnce(place, question).catch(() => askOnce(place, question));
}

function askOnce({ url, cookie }: Place, { path, body }: Question): Promise<Buffer> {
  return new Promise((resolve, reject) => {
    const method = body === undefined ? 'GET' : 'POST';
    sendRequest(url + path, { method, agent, headers: { cookie, origin: url } })
      .on('response', (response) => resolve(buffer(response)))
      .on('error', reject)
      .end(body);
  });
}

/** How much of an upload arrives each second, and how often the next one begins. */
const UPLOAD_BYTES = 25 * 1024 * 1024;
const UPLOAD_EVERY_MS = 5_000;

/** A form with a file of 100 MiB, as it comes over a line. */
async function* formInPace(began: number): AsyncIterable<Buffer> {
  const file = Buffer.alloc(64 * 1024, 'x');
  yield Buffer.from(
    '--b\r\nContent-Disposition: form-data; name="file"; filename="video.mp4"\r\n\r\n',
  );
  for (let sent = 0; sent < 100 * 1024 * 1024; sent += file.length) {
    const early = began + (sent / UPLOAD_BYTES) * 1000 - performance.now();
    if (early > 0) await pause(early);
    yield file;
  }
  yield Buffer.from('\r\n--b--\r\n');
}

const roles = {
  idle,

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

  /** Answers what the desk answered, passes uploads on as they come, and hears the live without doing anything. */
  async bare({
    service,
    tiktok,
    answers,
  }: Outside & { answers: Record<string, string> }): Promise<Place> {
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
    SignConfig.basePath = tiktok;
    const live = new (connectionTo(new URL(tiktok)))('lan');
    live.on('chat', () => undefined);
    await live.connect();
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

  async uploads({ url, cookie }: Place): Promise<void> {
    const headers = { cookie, origin: url, 'content-type': 'multipart/form-data; boundary=b' };
    const upload = () => {
      const request = sendRequest(`${url}/lan-live/api/upload`, { method: 'POST', headers });
      request.on('response', (response) => response.resume()).on('error', () => undefined);
      Readable.from(formInPace(performance.now())).pipe(request);
    };
    const uploadTwo = () => [upload(), upload()];
    uploadTwo();
    setInterval(uploadTwo, UPLOAD_EVERY_MS);
  },

  async pictures(place: Place): Promise<void> {
    setInterval(() => {
      for (let count = 0; count < 200; count++) {
        ask(place, { path: PICTURE }).catch(() => undefined);
      }
    }, 1_000);
  },
};

async function slowestAnswers(name: string, place: Place): Promise<Figures> {
  const { child, answer } = await startRole<readonly number[]>(FILE, 'questions', place);
  child.kill();
  return Object.fromEntries(
    QUESTIONS.map(({ path }, index) => [`${name}, ${path}`, answer[index] ?? 0]),
  );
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

  // The least is an answer of a server that nothing else holds up, while another one bears the load.
  const burdened = await startRole<Place>(FILE, 'bare', { ...outside.answer, answers });
  const resting = await startRole(FILE, 'idle');

  async function underLoad(place: Place, burden: Place): Promise<Figures> {
    outside.child.send('events');
    const load = await Promise.all(
      ['uploads', 'pictures'].map((role) => startRole(FILE, role, burden)),
    );
    const answers = await slowestAnswers('under load', place);
    outside.child.send('events');
    for (const { child } of load) child.kill();
    return answers;
  }

  console.log('The slowest of a hundred answers:');
  await compare(
    ROUNDS,
    async () => {
      const idle = await slowestAnswers('idle', desk.answer);
      let loaded: Figures = {};
      const loops = await lateness(desk.child, resting.child, 'event loop under load', async () => {
        loaded = await underLoad(desk.answer, desk.answer);
      });
      return { ...loops, desk: { ...idle, ...loaded, ...loops.desk } };
    },
    async () => ({
      least: {
        ...(await slowestAnswers('idle', bare.answer)),
        ...(await underLoad(bare.answer, burdened.answer)),
      },
    }),
  );
  for (const { child } of [outside, desk, bare, burdened, resting]) child.kill();
  agent.destroy();
}
