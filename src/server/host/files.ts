import { createReadStream } from 'node:fs';
import { readFile, stat } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { extname, resolve, sep } from 'node:path';
import { pipeline } from 'node:stream/promises';

const TYPES: ReadonlyMap<string, string> = new Map([
  ['.html', 'text/html; charset=utf-8'],
  ['.css', 'text/css; charset=utf-8'],
  ['.js', 'application/javascript; charset=utf-8'],
  ['.mjs', 'application/javascript; charset=utf-8'],
  ['.json', 'application/json; charset=utf-8'],
  ['.svg', 'image/svg+xml'],
  ['.png', 'image/png'],
  ['.jpg', 'image/jpeg'],
  ['.jpeg', 'image/jpeg'],
  ['.webp', 'image/webp'],
  ['.gif', 'image/gif'],
  ['.ico', 'image/x-icon'],
  ['.mp3', 'audio/mpeg'],
  ['.wav', 'audio/wav'],
  ['.ogg', 'audio/ogg'],
  ['.mp4', 'video/mp4'],
  ['.webm', 'video/webm'],
  ['.woff', 'font/woff'],
  ['.woff2', 'font/woff2'],
  ['.ttf', 'font/ttf'],
  ['.otf', 'font/otf'],
  ['.glb', 'model/gltf-binary'],
  ['.gltf', 'model/gltf+json'],
]);

export interface FoundFile {
  readonly path: string;
  readonly size: number;
}

/** The regular file at a path of the folder; nothing when the path leads out of it. */
export async function findFile(folder: string, path: string): Promise<FoundFile | undefined> {
  const root = resolve(folder);
  const file = resolve(root, path.replace(/^\/+/, ''));
  if (!file.startsWith(root + sep)) return;

  const stats = await stat(file).catch(() => undefined);
  return stats?.isFile() ? { path: file, size: stats.size } : undefined;
}

/** The same for a page's address: a folder stands for its index page, whether or not the address says so. */
export async function findPageFile(folder: string, path: string): Promise<FoundFile | undefined> {
  const file = path.endsWith('/') ? undefined : await findFile(folder, path);
  return file ?? findFile(folder, `${path}/index.html`);
}

/** An overlay asks for hundreds of pictures at once, and a stream takes many steps for each. */
const SMALL = 1024 * 1024;

export async function sendFile(
  response: ServerResponse,
  { path, size }: FoundFile,
  cacheControl = 'no-store',
  headers: Readonly<Record<string, string>> = {},
): Promise<'sent'> {
  response.writeHead(200, {
    'Content-Type': TYPES.get(extname(path).toLowerCase()) ?? 'application/octet-stream',
    'Content-Length': size,
    'Cache-Control': cacheControl,
    ...headers,
  });
  if (response.req.method === 'HEAD') response.end();
  else if (size <= SMALL) response.end(await readFile(path));
  else await pipeline(createReadStream(path), response).catch(() => response.destroy());
  return 'sent';
}
