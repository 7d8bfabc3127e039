// The library reads the environment when it is imported: this comes first, and everybody takes the library from here.
import './runtimeEnvironment.ts';
import {
  IsLiveRouteConfig,
  RoomIdRouteConfig,
  TikTokLiveConnection,
  type TikTokLiveConstructorConnectionOptions,
  WebcastDeserializeConfig,
} from 'tiktok-live-connector';

export { ControlEvent, SignConfig, WebcastEvent } from 'tiktok-live-connector';

/** What the capture asks of the client library's connection. */
export interface RoomConnection {
  /** The room that was found, or empty. */
  readonly roomId: string;
  connect(roomId?: string): Promise<unknown>;
  disconnect(): Promise<void>;
  fetchIsLive(): Promise<unknown>;
  on(event: string, listener: (...details: readonly unknown[]) => void): unknown;
  removeAllListeners(): unknown;
}

export type RoomConnectionOptions = Pick<
  TikTokLiveConstructorConnectionOptions,
  'signApiKey' | 'eulerApiInstance' | 'enableExtendedGiftInfo' | 'fetchRoomInfoOnConnect'
>;

export type RoomConnectionClass = new (
  username: string,
  options: RoomConnectionOptions,
) => RoomConnection;

// Reading TikTok's page is slow and often blocked; asking the signer for a room id costs quota.
for (const routes of [RoomIdRouteConfig, IsLiveRouteConfig]) {
  routes.skipFetchRoomInfoFromHtmlRoute = true;
  routes.skipFetchRoomIdFromEulerRoute = true;
}
// An undecodable message would otherwise put itself, whole, into the log.
WebcastDeserializeConfig.showBase64OnDecodeError = false;

/** The library's connection, with every address of TikTok led elsewhere on the way out. */
export function connectionThrough(lead: (address: URL) => void): RoomConnectionClass {
  return class extends TikTokLiveConnection {
    constructor(username: string, options: RoomConnectionOptions) {
      super(username, {
        ...options,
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
    }
  };
}

/** The library asks TikTok over plain http; this one doesn't. */
export const SecureConnection = connectionThrough((address) => {
  address.protocol = 'https:';
});

/** Asks TikTok alone, so it costs no signing. */
export async function checkIsLive(
  username: string,
  Connection: RoomConnectionClass = SecureConnection,
): Promise<boolean> {
  const connection = new Connection(username, { enableExtendedGiftInfo: false });
  return (await connection.fetchIsLive()) === true;
}
