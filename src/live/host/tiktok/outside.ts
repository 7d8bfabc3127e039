import './runtimeEnvironment.ts';
import { BUILD } from '../../../desk/buildSettings.ts';
import type { RoomConnectionClass } from './roomConnection.ts';

/** TikTok and its signer, as the capture reaches them. */
export interface LiveOutside {
  /** The client library takes longer to load than the rest of the host: it comes with the first look at a room. */
  readonly loadConnection: () => Promise<RoomConnectionClass>;
  readonly checkIsLive: (username: string) => Promise<boolean>;
  readonly signingBase: string;
}

/** A development build takes `QUORVELA_TIKTOK_URL` and `QUORVELA_SIGN_URL` for them, so that stand-ins can play their part. */
export function liveOutside(packaged: boolean, environment = process.env): LiveOutside {
  const tiktok = packaged ? undefined : environment.QUORVELA_TIKTOK_URL;
  const signer = packaged ? undefined : environment.QUORVELA_SIGN_URL;

  async function loadConnection(): Promise<RoomConnectionClass> {
    const { connectionTo, SecureConnection } = await import('./roomConnection.ts');
    return tiktok ? connectionTo(new URL(tiktok)) : SecureConnection;
  }

  return {
    loadConnection,
    async checkIsLive(username) {
      const Connection = await loadConnection();
      return new Connection(username).fetchIsLive();
    },
    signingBase: signer || BUILD.signingBase,
  };
}
