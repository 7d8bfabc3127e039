/**
 * A minute of 200 events a second from 50,000 viewers, through the whole desk to the service. The client
 * library alone, with handlers that do nothing, watches the same room at the same time.
 */

import { setTimeout as pause } from 'node:timers/promises';
import { fieldsOf, numberOf, textOf } from '../src/lib/read.ts';
import { connectionTo, SignConfig } from '../src/live/host/tiktok/roomConnection.ts';
import { startWholeDesk } from '../standins/desk/wholeDesk.ts';
import { receivedEvents } from '../standins/service/routes/live.ts';
import { startServiceStandin } from '../standins/service/service.ts';
import { chat, gift, join, like, type StandinMessage } from '../standins/tiktok/messages.ts';
import { environmentFor, startTikTokStandin } from '../standins/tiktok/tiktok.ts';
import { askRole, playRole, readLoop, startRole, watchLoop } from './roles.ts';

const SECONDS = 60;
const EVENTS_A_SECOND = 200;
const VIEWERS = 50_000;
const FRAME_MS = 100;

const LION = { id: '6369', name: 'Sư Tử', coins: 29_999 };

/**
 * The last digit of the viewer's number chooses the kind: one in ten is a gift, two are joins,
 * three likes and four comments. Viewer 4217 ends in 7 and so writes a comment.
 */
function happening(): StandinMessage | undefined {
  const number = Math.floor(Math.random() * VIEWERS);
  const viewer = {
    id: String(6_800_000_000_000_000_000n + BigInt(number)),
    name: `Người xem ${number}`,
    uniqueId: `nguoi.xem.${number}`,
    avatar: `https://p16-sign.tiktokcdn.example/avatar/${number}~c5_100x100.webp`,
    gifterLevel: number % 40,
  };
  switch (number % 10) {
    case 0:
      return gift(viewer, LION)[0];
    case 1:
    case 2:
      return join(viewer);
    case 3:
    case 4:
    case 5:
      return like(viewer, 15);
    default:
      return chat(viewer, `Chào cả nhà, hôm nay live vui quá ${number}`);
  }
}

interface Places {
  readonly tiktok: string;
  readonly service: string;
}

/**
 * Arrived counts every event and known only the different ids, so the gap between them is what
 * came more than once. The ages are in milliseconds.
 */
interface Arrivals {
  readonly arrived: number;
  readonly known: number;
  readonly median: number;
  readonly p99: number;
  readonly max: number;
}

const roles = {
  /** Plays when it is asked, and answers with the number of its events. */
  async tiktok(): Promise<string> {
    const tiktok = await startTikTokStandin();
    const room = tiktok.room('lan.live');
    let sent = 0;
    // Waits for a message, so that nothing is played before the watchers are in the room.
    process.on('message', () => {
      const began = Date.now();
      const playing = setInterval(() => {
        // Reckoned from the clock and not from the ticks, so a late tick catches up. After 250 ms
        // 50 events are due; if 20 were sent, 30 go now. The cap on the time ends it at 12,000.
        const due = Math.min(Date.now() - began, SECONDS * 1000) * (EVENTS_A_SECOND / 1000);
        const messages = Array.from({ length: Math.floor(due) - sent }, happening);
        sent += messages.length;
        room.send(...messages.filter((message) => message !== undefined));
        if (sent < SECONDS * EVENTS_A_SECOND) return;
        clearInterval(playing);
        // The answer that askRole waits for in the main process.
        process.send?.(sent);
      }, FRAME_MS);
    });
    return tiktok.url;
  },

  async service(): Promise<string> {
    const service = await startServiceStandin();
    const arriving = receivedEvents(service.account('lan-live'));
    const ids = new Set<string>();
    const ages: number[] = [];
    setInterval(() => {
      // Emptying the list counts each event once, and looking every millisecond keeps the wait in
      // the list out of its age.
      for (const event of arriving.splice(0)) {
        ids.add(textOf(fieldsOf(event.payload).eventId));
        // Sender and receiver run on one machine, so both times come from the same clock.
        ages.push(Date.now() - numberOf(event.timestamp));
      }
    }, 1);
    process.on('message', () => {
      const sorted = ages.toSorted((a, b) => a - b);
      // With 12,000 ages, 0.99 gives index 11,879 and 1 the last one. With none at all the result
      // is NaN.
      const at = (share: number) => sorted[Math.floor((ages.length - 1) * share)] ?? Number.NaN;
      const age = { median: at(0.5), p99: at(0.99), max: at(1) };
      process.send?.({ arrived: ages.length, known: ids.size, ...age } satisfies Arrivals);
    });
    return service.url;
  },

  async desk({ tiktok, service }: Places): Promise<unknown> {
    // Has to be in place before the desk starts.
    Object.assign(process.env, environmentFor(tiktok));
    const desk = await startWholeDesk({ baseUrl: service });
    process.once('disconnect', () => desk.remove());
    await desk.signIn();
    // The interface asks as often.
    setInterval(() => desk.ask('/local/state').then((answer) => answer.text()), 5_000);
    watchLoop();
    return await desk.command('/local/live-connector', {
      action: 'start',
      tiktokUsername: 'lan.live',
    });
  },

  async library({ tiktok }: Places): Promise<void> {
    SignConfig.basePath = tiktok;
    const connection = new (connectionTo(new URL(tiktok)))('lan.live');
    // The handlers do nothing, so what is measured here is the library's own work for the same
    // events.
    for (const event of ['chat', 'gift', 'member', 'barrage', 'like', 'follow', 'share']) {
      connection.on(event, () => undefined);
    }
    await connection.connect();
    watchLoop();
  },
};

async function measure(): Promise<void> {
  const file = import.meta.filename;
  const tiktok = await startRole<string>(file, 'tiktok');
  const service = await startRole<string>(file, 'service');
  const places: Places = { tiktok: tiktok.answer, service: service.answer };
  const desk = await startRole<{ readonly success: boolean }>(file, 'desk', places);
  const library = await startRole(file, 'library', places);
  // Without a capture the run would only measure a desk at rest.
  if (!desk.answer.success) throw new Error('The desk did not start the capture');

  const watched = { Desk: desk.child, 'Library alone': library.child };
  // Read before the first event, to print beside the heap at the end.
  const heaps = new Map<string, number>();
  for (const [name, child] of Object.entries(watched))
    heaps.set(name, (await readLoop(child)).heap);
  const sent = await askRole<number>(tiktok.child);
  // Time for the last events to reach the service; what comes later counts as lost.
  await pause(2_000);

  const { arrived, known, median, p99, max } = await askRole<Arrivals>(service.child);
  // If 12,000 are sent and 12,001 arrive with 11,999 different ids, one is lost and two are
  // repeats.
  console.log(`${sent} events sent, ${sent - known} lost, ${arrived - known} twice`);
  console.log(`Age on arrival: median ${median} ms, p99 ${p99} ms, worst ${max} ms`);
  for (const [name, child] of Object.entries(watched)) {
    const loop = await readLoop(child);
    const delay = `loop p99 ${loop.p99.toFixed(1)} ms, worst ${loop.max.toFixed(1)} ms`;
    const heap = `heap ${heaps.get(name)?.toFixed(1)} → ${loop.heap.toFixed(1)} MiB`;
    console.log(`${name}: ${delay}; ${heap}`);
  }
  for (const { child } of [desk, library, service, tiktok]) child.kill();
}

if (!(await playRole(roles))) await measure();
