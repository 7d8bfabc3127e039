// The library reads the environment when it is imported: this comes first, and everybody takes the library from here.
import './runtimeEnvironment.ts';
import type { EventEmitter } from 'node:events';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { gunzipSync } from 'node:zlib';
import {
  type createEulerClient,
  RoomIdRouteConfig,
  RouteConfig,
  TikTokLiveConnection,
  WebcastDeserializeConfig,
  WebcastPushFrame,
} from 'tiktok-live-connector';
import { createQueue } from '../../../lib/queue.ts';

export { ControlEvent, createEulerClient, SignConfig, WebcastEvent } from 'tiktok-live-connector';

/** What the capture asks of the client library's connection. */
export interface RoomConnection {
  /** The room that was found, or empty. */
  readonly roomId: string;
  /** Enters the room that is named, else the one that was found, else looks for it. */
  connect(roomId?: string): Promise<unknown>;
  /** Settles when everything that had arrived is read. The listeners hear it until then. */
  disconnect(): Promise<void>;
  /** Asks TikTok alone, so it costs no signing. Finds the room as well. */
  fetchIsLive(): Promise<boolean>;
  on(event: string, listener: (...details: readonly unknown[]) => void): unknown;
  removeAllListeners(): unknown;
}

export type SigningClient = ReturnType<typeof createEulerClient>;

/** Without a signing client of its own, a connection signs as the library's settings say. */
export type RoomConnectionClass = new (
  username: string,
  signingClient?: SigningClient,
) => RoomConnection;

// Reading TikTok's page is slow and often blocked; asking the signer for a room id costs quota.
RoomIdRouteConfig.skipFetchRoomInfoFromHtmlRoute = true;
RoomIdRouteConfig.skipFetchRoomIdFromEulerRoute = true;
// An undecodable message would otherwise put itself, whole, into the log.
WebcastDeserializeConfig.showBase64OnDecodeError = false;

const OFFLINE = 4;

/**
 * The frame without its compression. The library would send each one to another thread and back: on a
 * machine that is busy with a game, a burst of gifts took seconds.
 */
function unpack(frame: Buffer): Buffer {
  try {
    const content = WebcastPushFrame.decode(frame);
    const payload = gunzipSync(content.payload);
    return Buffer.from(WebcastPushFrame.encode({ ...content, payload }).finish());
  } catch {
    // It isn't compressed, or the library will say what is wrong with it.
    return frame;
  }
}

/**
 * The library unpacks frames side by side: in a burst, small ones overtake a large one, and the end of a
 * LIVE its last gifts. Here each waits for the one before, and the close for all of them: with it, the
 * library stops listening. Gives what settles when all that has arrived by then is read.
 */
function readInTurn(socket: EventEmitter): () => Promise<void> {
  const inTurn = createQueue();
  const [read] = socket.listeners('message');
  socket.removeAllListeners('message');
  socket.on('message', (frame) =>
    inTurn(async () => {
      await read?.(unpack(frame));
      // The library hands out the messages of a frame one by one, within this turn of the loop.
      await nextTurn();
    }),
  );

  const emit = socket.emit.bind(socket);
  socket.emit = (event, ...details) => {
    if (event !== 'close') return emit(event, ...details);
    void inTurn(async () => emit(event, ...details));
    return true;
  };
  return () => inTurn(async () => undefined);
}

/** The library's connection, with every address of TikTok led elsewhere on the way out. */
function connectionThrough(lead: (address: URL) => void): RoomConnectionClass {
  return class extends TikTokLiveConnection {
    #arrivedIsRead = async () => {};

    constructor(username: string, signingClient?: SigningClient) {
      super(username, {
        ...(signingClient && { eulerApiInstance: signingClient }),
        enableExtendedGiftInfo: false,
        fetchRoomInfoOnConnect: false,
        // @ts-expect-error The library asks for a cookie jar here, only to put in its own.
        webClientOptions: {
          hooks: {
            beforeRequest: [
              ({ url }) => {
                if (url instanceof URL) lead(url);
              },
            ],
          },
        },
      });
      const openSocket = this._wsClientProvider;
      this._wsClientProvider = (params) => {
        const socket = openSocket(params);
        this.#arrivedIsRead = readInTurn(socket);
        // The library listens for errors a moment too late: one right behind the handshake would end the desk.
        return socket.on('error', () => undefined);
      };
    }

    /** The library's own waits for the server's goodbye, which may take two seconds. */
    override async disconnect(): Promise<void> {
      super.disconnect().catch(() => undefined);
      await this.#arrivedIsRead();
    }

    /** The library's own would throw the room id of the answer away, and look it up again to connect. */
    override async fetchIsLive(): Promise<boolean> {
      const { uniqueId, webClient } = this;
      const { data } = await RouteConfig.fetchRoomInfoFromApiLive({ uniqueId, webClient });
      if (!data?.user || !data.liveRoom) throw new Error('TikTok không cho biết phòng LIVE');
      webClient.roomId = data.user.roomId;
      return data.liveRoom.status !== OFFLINE;
    }
  };
}

/** The library asks TikTok over plain http; this one doesn't. */
export const SecureConnection = connectionThrough((address) => {
  address.protocol = 'https:';
});

/** The connection to a stand-in of TikTok. */
export function connectionTo(base: URL): RoomConnectionClass {
  return connectionThrough((address) => {
    address.protocol = base.protocol;
    address.host = base.host;
  });
}
