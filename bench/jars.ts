/**
 * The gift jar while a live runs: how late the event loop gets while a picture of 1024 × 1024 becomes a jar, and while
 * fifty gifts a second fall, beside that of a process that does nothing. And a picture from the warm store, beside a
 * bare server that reads the same file. `npm run build` draws the pictures first.
 */
import { readFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { Agent, createServer, get } from 'node:http';
import { join } from 'node:path';
import { buffer } from 'node:stream/consumers';
import { setTimeout as pause } from 'node:timers/promises';
import { listen } from '../src/lib/host/listen.ts';
import { fieldsOf, parseJson, textOf } from '../src/lib/read.ts';
import { startWholeDesk, type WholeDesk } from '../standins/desk/wholeDesk.ts';
import { startServiceStandin } from '../standins/service/service.ts';
import { chat } from '../standins/tiktok/messages.ts';
import { environmentFor, startTikTokStandin } from '../standins/tiktok/tiktok.ts';
import { compare, timeOf } from './compare.ts';
import { idle, lateness, playRole, startRole, watchLoop } from './roles.ts';

const STUDIO = '/local/gift-jar-studio';
const PUBLIC = join(import.meta.dirname, '../public');
const PICTURES = 200;

interface Outside {
  readonly service: string;
  readonly tiktok: string;
}

interface Place {
  readonly url: string;
  readonly cookie: string;
}

const roles = {
  idle,
  service: async () => (await startServiceStandin()).url,

  /** Two hundred comments a second. */
  async tiktok(): Promise<string> {
    const tiktok = await startTikTokStandin();
    const room = tiktok.room('lan.live');
    const viewer = { id: '1', name: 'An', uniqueId: 'an', avatar: '' };
    // Twenty comments every 100 ms make the two hundred a second.
    setInterval(() => room.send(...Array.from({ length: 20 }, () => chat(viewer, 'Chào'))), 100);
    return tiktok.url;
  },

  async desk({ service, tiktok }: Outside): Promise<Place> {
    Object.assign(process.env, environmentFor(tiktok));
    const desk: WholeDesk = await startWholeDesk({ baseUrl: service });
    // Fires when the channel to the parent closes, so the desk also clears up when the parent ends
    // first.
    process.once('disconnect', () => desk.remove());
    await desk.signIn();
    await desk.command('/local/live-connector', { action: 'start', tiktokUsername: 'lan.live' });
    // Watched only from here on, so that the start, the sign-in and the connecting stay out of the
    // figures.
    watchLoop();
    return { url: desk.url, cookie: `qvl_desktop=${desk.controller.launchSecret}` };
  },

  async bare(): Promise<Place> {
    const server = createServer(async ({ url = '' }, response) => {
      // Reads the file anew for every request and keeps nothing in memory.
      response.end(await readFile(join(PUBLIC, url)));
    });
    return { url: `http://127.0.0.1:${await listen(server, 0)}`, cookie: '' };
  },
};

if (!(await playRole(roles))) {
  const [service, tiktok, bare, resting] = await Promise.all([
    startRole<string>(import.meta.filename, 'service'),
    startRole<string>(import.meta.filename, 'tiktok'),
    startRole<Place>(import.meta.filename, 'bare'),
    startRole(import.meta.filename, 'idle'),
  ]);
  const outside = { service: service.answer, tiktok: tiktok.answer };
  const desk = await startRole<Place>(import.meta.filename, 'desk', outside);
  const { url, cookie } = desk.answer;

  async function act(action: string, fields: object) {
    const body = JSON.stringify({ action, ...fields });
    const headers = { cookie, origin: url };
    const answer = await fetch(url + STUDIO, { method: 'POST', headers, body });
    return fieldsOf(await answer.json());
  }

  // The answer to generate only names a job. Its state is asked for every 100 ms: XONG ends the
  // wait, LOI throws the job's error, and any other state means another round.
  async function makeJar(): Promise<void> {
    const { jobId } = await act('generate', { prompt: 'Hũ mèo', aiMode: 'openai-api' });
    for (;;) {
      const { state, error } = await act('job-status', { jobId });
      if (state === 'XONG') return;
      if (state === 'LOI') throw new Error(textOf(error));
      await pause(100);
    }
  }

  // Kept outside the function, so that no event id comes twice, however often it runs.
  let gifts = 0;
  async function giveGifts(): Promise<void> {
    const given = [];
    // A pause of 20 ms between gifts gives at most fifty a second, so about 500 in the ten
    // seconds.
    for (const end = Date.now() + 10_000; Date.now() < end; await pause(20)) {
      const user = { id: String(gifts % 500), name: 'Người xem' };
      const payload = { eventId: `gift-${gifts++}`, giftValue: 1, giftCount: 1 };
      // Not awaited here: a slow answer must not slow the gifts down. The answers are gathered
      // after the loop, where a failed request makes the whole run fail.
      given.push(act('record-gift', { event: { user, payload } }));
    }
    await Promise.all(given);
  }

  const list = fieldsOf(
    parseJson(readFileSync(join(PUBLIC, 'shared/jars/desktop-manifest.json'), 'utf8')),
  );
  // The payload is itself JSON in a text, so it is parsed a second time. The first key of its
  // assets serves as the path of the picture on both servers.
  const [picture = ''] = Object.keys(fieldsOf(fieldsOf(parseJson(textOf(list.payload))).assets));
  // Keeps the connection open between loads, so that connecting is not measured with each picture.
  const agent = new Agent({ keepAlive: true });
  const load = (place: Place) =>
    new Promise((done, fail) => {
      get(place.url + picture, { agent }, (answer) => buffer(answer).then(done, fail)).on(
        'error',
        fail,
      );
    });
  async function loadAll(place: Place): Promise<number> {
    // Not timed: it opens the connection and lets the server meet the picture once before the 200
    // that count.
    await load(place);
    const all = await timeOf(async () => {
      for (let count = 0; count < PICTURES; count++) await load(place);
    });
    return all / PICTURES;
  }

  await compare(5, () => lateness(desk.child, resting.child, 'event loop, a new jar', makeJar));
  // A single round, so the median is that one value.
  await compare(1, () =>
    lateness(desk.child, resting.child, 'event loop, fifty gifts a second', giveGifts),
  );
  await compare(
    9,
    async () => ({ desk: { 'a picture': await loadAll(desk.answer) } }),
    async () => ({ least: { 'a picture': await loadAll(bare.answer) } }),
  );
  for (const { child } of [desk, service, tiktok, bare, resting]) child.kill();
  // Closes the sockets that were kept open for further loads.
  agent.destroy();
}
