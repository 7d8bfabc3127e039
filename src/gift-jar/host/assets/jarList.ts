import { verify } from 'node:crypto';
import { BUILD } from '../../../desk/buildSettings.ts';
import { type Fields, fieldsOf, isFields, parseJson, textOf } from '../../../lib/read.ts';

const MIB = 1024 * 1024;
const MOST_LIST_BYTES = 8 * MIB;
const MOST_ASSETS = 10_000;

/** The list as it is published and stored: what was signed, and the signature. */
export interface JarAssetManifest {
  readonly algorithm: 'Ed25519';
  readonly payload: string;
  readonly signature: string;
}

export interface JarAsset {
  readonly sha256: string;
  readonly size: number;
  readonly url: string;
}

/** The coloured jars' pictures by their paths on the local server. */
export interface JarLibrary {
  readonly version: string;
  /** A list gives way only to a higher one. */
  readonly revision: number;
  readonly assets: ReadonlyMap<string, JarAsset>;
}

const PICTURE = /^\/shared\/jars\/variants\/v[23]\/[a-z0-9-]+\/[a-z0-9-]+\.webp$/;
const DIGEST = /^[0-9a-f]{64}$/;

/** What a list says, when the key's owner has signed it and this desk understands it. */
export function verifyJarManifest(manifest: unknown, publicKey: string): JarLibrary {
  const { algorithm, payload, signature } = fieldsOf(manifest);
  const isSigned =
    algorithm === 'Ed25519' &&
    typeof payload === 'string' &&
    payload.length <= MOST_LIST_BYTES &&
    verify(null, Buffer.from(payload), publicKey, Buffer.from(textOf(signature), 'base64'));
  if (!isSigned) throw new Error('Chữ ký thư viện Hũ không hợp lệ');

  const { schema, minAppVersion, version, revision, assets } = fieldsOf(JSON.parse(payload));
  const entries = Object.entries(fieldsOf(assets));
  const isKnown =
    schema === 1 &&
    // A constant of this form of list, whatever version the app has.
    minAppVersion === '2.5.4' &&
    Boolean(version) &&
    isWhole(revision, 1, Number.MAX_SAFE_INTEGER) &&
    isFields(assets) &&
    entries.length <= MOST_ASSETS;
  if (!isKnown) throw new Error('Manifest Hũ không tương thích');

  return {
    version: textOf(version),
    revision,
    assets: new Map(entries.map(([path, asset]) => [path, readAsset(path, fieldsOf(asset))])),
  };
}

function readAsset(path: string, { sha256, size, url }: Fields): JarAsset {
  const isRight =
    PICTURE.test(path) &&
    typeof sha256 === 'string' &&
    DIGEST.test(sha256) &&
    isWhole(size, 20, 16 * MIB) &&
    url === `${BUILD.serviceBase}/r2/jar-assets/${sha256}.webp`;
  if (!isRight) throw new Error('Đường ảnh Hũ không hợp lệ');
  return { sha256, size, url };
}

function isWhole(value: unknown, min: number, max: number): value is number {
  return Number.isSafeInteger(value) && Number(value) >= min && Number(value) <= max;
}

/** The list that the service has now. */
export async function readList(origin: string, signal: AbortSignal): Promise<unknown> {
  const answer = await fetch(`${origin}/shared/jars/desktop-manifest.json`, {
    redirect: 'error',
    signal: AbortSignal.any([signal, AbortSignal.timeout(15_000)]),
  });
  if (!answer.ok || !answer.body) throw new Error('Không tải được manifest Hũ');
  const chunks: Uint8Array[] = [];
  let size = 0;
  for await (const chunk of answer.body) {
    size += chunk.length;
    if (size > MOST_LIST_BYTES) throw new Error('Manifest quá lớn');
    chunks.push(chunk);
  }
  return parseJson(Buffer.concat(chunks).toString());
}
