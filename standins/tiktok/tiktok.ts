import { createServer } from 'node:http';
import { WebSocketServer } from 'ws';
import { close, listen } from '../../src/lib/host/listen.ts';
import { createTroubles, type Troubles } from '../service/trouble.ts';
import { createSigningQuota, type SigningQuota } from './quota.ts';
import { createRoom, type ServedRoom, type StandinRoom } from './room.ts';

export interface TikTokStandinOptions {
  /** Any free one unless named. */
  readonly port?: number;
  /** How many of a room's latest messages every new connection gets again. */
  readonly replayed?: number;
  /** Called when somebody asks for a user who has no room yet, and may open one. */
  readonly onNewcomer?: (username: string) => void;
}

export interface StandinSigning {
  readonly roomId: string;
  readonly headers: Headers;
}

/** TikTok and the signer of its connections in one server. Both have the same address. */
export interface TikTokStandin {
  readonly url: string;
  /** The user's room; opened at the first call. */
  room(username: string): StandinRoom;
  /** What anonymous signing may still do. A request with an `x-api-key` costs none of it. */
  readonly quota: SigningQuota;
  /** Every request for a signed connection, refused ones included, oldest first. */
  readonly signings: readonly StandinSigning[];
  readonly trouble: Troubles['make'];
  readonly calm: Troubles['calm'];
  stop(): Promise<void>;
}

/** The environment in which a desk, and the service's stand-in, take the server at this address for both. */
export function environmentFor(url: string) {
  return { QUORVELA_TIKTOK_URL: url, QUORVELA_SIGN_URL: url };
}

const PUSH_PATH = '/webcast/im/push/';
const SIGNING = new URLPattern({ pathname: '/webcast/rooms/:roomId/connect' });

export async function startTikTokStandin({
  port = 0,
  replayed = 20,
  onNewcomer,
}: TikTokStandinOptions = {}): Promise<TikTokStandin> {
  const rooms = new Map<string, ServedRoom>();
  const signings: StandinSigning[] = [];
  const quota = createSigningQuota();
  const troubles = createTroubles();

  const openRoom = (username: string) => {
    const room = rooms.get(username) ?? createRoom(username);
    rooms.set(username, room);
    return room;
  };
  const roomById = (id: string | null) => [...rooms.values()].find((room) => room.roomId === id);

  function userRoom(username: string): Response {
    if (!rooms.has(username)) onNewcomer?.(username);
    const room = rooms.get(username);
    if (!room) return Response.json({ statusCode: 19_881_007, message: 'user_not_found' });
    return Response.json({
      data: { user: { roomId: room.roomId }, liveRoom: { status: room.live ? 2 : 4 } },
    });
  }

  function sign(roomId: string, headers: Headers): Response {
    if (!headers.has('x-api-key') && !quota.take()) {
      return Response.json({ code: 429, message: 'Too many connections' }, { status: 429 });
    }
    // A room that is over can be entered too, and stays silent.
    const room = roomById(roomId) ?? createRoom('');
    const opening = room.opening(`${url.replace('http', 'ws')}${PUSH_PATH}`, replayed);
    return new Response(new Uint8Array(opening), {
      headers: { 'x-set-tt-cookie': 'ttwid=standin', 'x-room-id': roomId },
    });
  }

  async function answer(address: URL, headers: Headers): Promise<Response | 'drop'> {
    const roomId = SIGNING.exec({ pathname: address.pathname })?.pathname.groups.roomId;
    if (roomId) signings.push({ roomId, headers });

    const trouble = await troubles.meet('GET', address.pathname);
    if (trouble) return trouble;
    if (roomId) return sign(roomId, headers);
    switch (address.pathname) {
      case '/api-live/user/room/':
        return userRoom(address.searchParams.get('uniqueId') ?? '');
      case '/webcast/room/info/': {
        const live = roomById(address.searchParams.get('room_id'))?.live;
        return Response.json({ data: { status: live ? 2 : 4 } });
      }
      case '/accounts/me/rate_limits':
        return Response.json(quota.read());
      default:
        return new Response(null, { status: 404 });
    }
  }

  const server = createServer(async (request, response) => {
    const result = await answer(
      new URL(request.url ?? '/', url),
      new Headers(Object.entries(request.headers).map(([name, value]) => [name, String(value)])),
    );
    if (result === 'drop') {
      request.destroy();
      return;
    }
    response.writeHead(result.status, Object.fromEntries(result.headers));
    response.end(Buffer.from(await result.arrayBuffer()));
  });
  const sockets = new WebSocketServer({ server, path: PUSH_PATH });
  sockets.on('connection', async (socket, request) => {
    const trouble = await troubles.meet('GET', PUSH_PATH);
    if (trouble === 'drop') return socket.terminate();
    // The handshake is over: as a frame, no such answer makes sense.
    if (trouble) return request.socket.write(await trouble.text());

    const query = new URL(request.url ?? '/', url).searchParams;
    roomById(query.get('room_id'))?.enter(socket, Number(query.get('cursor')));
  });
  const url = `http://127.0.0.1:${await listen(server, port)}`;

  return {
    url,
    room: openRoom,
    quota,
    signings,
    trouble: troubles.make,
    calm: troubles.calm,
    async stop() {
      for (const socket of sockets.clients) socket.terminate();
      troubles.calm();
      await close(server);
    },
  };
}
