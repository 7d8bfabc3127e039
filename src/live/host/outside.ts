import { BUILD } from '../../desk/buildSettings.ts';
import { connectionThrough, type RoomConnectionClass, SecureConnection } from './roomConnection.ts';

/** TikTok and its signer, as the capture reaches them. */
export interface LiveOutside {
  readonly Connection: RoomConnectionClass;
  readonly checkIsLive: (username: string) => Promise<boolean>;
  readonly signingBase: string;
}

/** A development build takes `QUORVELA_TIKTOK_URL` and `QUORVELA_SIGN_URL` for them, so that stand-ins can play their part. */
export function liveOutside(packaged: boolean, environment = process.env): LiveOutside {
  const tiktok = packaged ? undefined : environment.QUORVELA_TIKTOK_URL;
  const signer = packaged ? undefined : environment.QUORVELA_SIGN_URL;
  const Connection = tiktok ? connectionTo(new URL(tiktok)) : SecureConnection;
  return {
    Connection,
    checkIsLive: (username) => new Connection(username).fetchIsLive(),
    signingBase: signer || BUILD.signingBase,
  };
}

function connectionTo(base: URL): RoomConnectionClass {
  return connectionThrough((address) => {
    address.protocol = base.protocol;
    address.host = base.host;
  });
}
