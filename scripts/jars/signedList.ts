import {
  createPrivateKey,
  createPublicKey,
  generateKeyPairSync,
  type KeyObject,
  sign,
  verify,
} from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';
import { BUILD } from '../../src/desk/buildSettings.ts';
import { type DrawnFile, replaceFile } from './folder.ts';

/** What the service's list looks like. The version of the app is a constant of its form. */
const FORM = { schema: 1, minAppVersion: '2.5.4' } as const;

export interface SignedList {
  readonly algorithm: 'Ed25519';
  readonly payload: string;
  readonly signature: string;
}

type Files = ReadonlyMap<string, DrawnFile>;

/** Names every picture of the variants with its digest. */
function signList(files: Files, revision: number, key: KeyObject): SignedList {
  const version = new Date(revision * 1000).toISOString().slice(0, 16);
  const payload = JSON.stringify({ ...FORM, version, revision, assets: assetsOf(files) });
  const signature = sign(null, Buffer.from(payload), key).toString('base64');
  return { algorithm: 'Ed25519', payload, signature };
}

const assetsOf = (files: Files) =>
  Object.fromEntries(
    [...files].map(([name, { sha256, size }]) => [
      `/shared/jars/${name}`,
      { sha256, size, url: `${BUILD.serviceBase}/r2/jar-assets/${sha256}.webp` },
    ]),
  );

/** The list as it was when it still holds, else a new one: a desk takes only a list with a higher revision. */
export function renewList(old: string | undefined, files: Files, key: KeyObject): string {
  const now = Math.floor(Date.now() / 1000);
  if (!old) return JSON.stringify(signList(files, now, key));

  const { payload, signature }: SignedList = JSON.parse(old);
  const { revision, assets } = JSON.parse(payload);
  const isOurs = verify(
    null,
    Buffer.from(payload),
    createPublicKey(key),
    Buffer.from(signature, 'base64'),
  );
  if (isOurs && JSON.stringify(assets) === JSON.stringify(assetsOf(files))) return old;
  return JSON.stringify(signList(files, Math.max(now, revision + 1), key));
}

export const publicHalf = (key: KeyObject): string =>
  createPublicKey(key).export({ type: 'spki', format: 'pem' }).toString();

/**
 * The release's key, whose private half the build is handed as PEM text; a build without it has one of its
 * own, which stays on this machine.
 */
export function loadListKey(ownKeyFile: string, releaseKey = process.env.QUORVELA_JAR_LIST_KEY) {
  if (releaseKey) {
    const key = createPrivateKey(releaseKey);
    if (publicHalf(key).trim() !== BUILD.jarListKey.trim()) {
      throw new Error('QUORVELA_JAR_LIST_KEY is not the private half of BUILD.jarListKey.');
    }
    return { key, isOwn: false };
  }
  if (!existsSync(ownKeyFile)) {
    const { privateKey } = generateKeyPairSync('ed25519');
    replaceFile(ownKeyFile, privateKey.export({ type: 'pkcs8', format: 'pem' }), 0o600);
  }
  return { key: createPrivateKey(readFileSync(ownKeyFile)), isOwn: true };
}
