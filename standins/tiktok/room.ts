import { gzipSync } from 'node:zlib';
import { BaseProtoMessage, ProtoMessageFetchResult, WebcastPushFrame } from 'tiktok-live-connector';
import type { WebSocket } from 'ws';
import { encode, nextId, record, type StandinMessage, streamEnd } from './messages.ts';

/** One streamer's room, as whoever plays it holds it. Live from the start. */
export interface StandinRoom {
  readonly username: string;
  /** A new one for every LIVE. */
  readonly roomId: string;
  readonly live: boolean;
  /** How many connections are open, and how many ever were. */
  readonly connections: number;
  readonly entries: number;
  /** How many frames the connections say to have read. */
  readonly acknowledged: number;
  /** All in one frame. */
  send(...messages: readonly StandinMessage[]): void;
  /** A frame that nobody can read. */
  sendGarbage(): void;
  /** Cuts every connection without a word. What is still on its way may be lost. */
  drop(): void;
  /** Closes every connection behind what was sent. */
  hangUp(): void;
  endLive(): void;
  goLive(): void;
}

/** The server's side of a room. */
export interface ServedRoom extends StandinRoom {
  /** What the signer answers: the latest messages, and where the rest goes on. */
  opening(pushServer: string, replayed: number): Buffer;
  /** Sends what came after the cursor, and from now on everything. */
  enter(socket: WebSocket, cursor: number): void;
}

const KEPT = 2_000;

export function createRoom(username: string): ServedRoom {
  const sockets = new Set<WebSocket>();
  let roomId = nextId();
  let live = true;
  /** The latest messages of this LIVE; `sent` counts all of them. */
  let latest: StandinMessage[] = [];
  let sent = 0;
  let entries = 0;
  let acknowledged = 0;

  const result = (messages: readonly StandinMessage[], fields: Partial<ProtoMessageFetchResult>) =>
    encode(ProtoMessageFetchResult, {
      messages: messages.map((message) => record(BaseProtoMessage, message)),
      cursor: String(sent),
      internalExt: 'standin',
      ...fields,
    });
  const frame = (payload: Buffer) =>
    encode(WebcastPushFrame, {
      logId: nextId(),
      payloadEncoding: 'pb',
      payloadType: 'msg',
      payload: gzipSync(payload),
    });
  const broadcast = (bytes: Buffer) => {
    for (const socket of sockets) socket.send(bytes);
  };

  const room: ServedRoom = {
    username,
    get roomId() {
      return roomId;
    },
    get live() {
      return live;
    },
    get connections() {
      return sockets.size;
    },
    get entries() {
      return entries;
    },
    get acknowledged() {
      return acknowledged;
    },
    send(...messages) {
      sent += messages.length;
      latest = [...latest, ...messages].slice(-KEPT);
      broadcast(frame(result(messages, { needAck: true })));
    },
    sendGarbage: () => broadcast(frame(Buffer.from('no message'))),
    drop() {
      for (const socket of sockets) socket.terminate();
    },
    hangUp() {
      for (const socket of sockets) socket.close();
    },
    endLive() {
      room.send(streamEnd());
      live = false;
    },
    goLive() {
      roomId = nextId();
      live = true;
      latest = [];
    },
    opening: (pushServer, replayed) => result(latest.slice(-replayed), { pushServer }),
    enter(socket, cursor) {
      entries += 1;
      sockets.add(socket);
      socket.on('close', () => sockets.delete(socket));
      socket.on('message', (bytes: Buffer) => {
        if (WebcastPushFrame.decode(bytes).payloadType === 'ack') acknowledged += 1;
      });
      const missed = Math.min(sent - cursor, latest.length);
      if (missed > 0) socket.send(frame(result(latest.slice(-missed), { needAck: true })));
    },
  };
  return room;
}
