import type { IncomingMessage } from 'node:http';
import { Refusal } from '../../lib/refusal.ts';

const KIB = 1024;
const JSON_LIMIT = 4 * KIB;
const BYTES_LIMIT = 25 * KIB * KIB;

const unreadable = () => new Refusal(400, 'Yêu cầu không hợp lệ');
const tooLarge = () => new Refusal(413, 'Dữ liệu gửi lên vượt quá giới hạn cho phép.');

export interface Body {
  bytes(maxBytes?: number): Promise<Buffer>;
  json(maxBytes?: number): Promise<unknown>;
}

/** The body of one request. It is received once, however often it is asked for. */
export function createBody(request: IncomingMessage): Body {
  let received: Promise<Buffer> | undefined;

  async function bytes(maxBytes = BYTES_LIMIT): Promise<Buffer> {
    received ??= receive(request, maxBytes).then((chunks) => Buffer.concat(chunks));
    const body = await received;
    if (body.length > maxBytes) throw tooLarge();
    return body;
  }

  return {
    bytes,
    async json(maxBytes = JSON_LIMIT) {
      const body = await bytes(maxBytes).catch(() => {
        throw unreadable();
      });
      if (body.length === 0) return {};
      try {
        return JSON.parse(body.toString('utf8'));
      } catch {
        throw unreadable();
      }
    },
  };
}

/**
 * The body in the pieces in which it comes: joining a large one would hold up the event loop.
 * Over the limit, the rest is received and dropped: a client that is still sending when the
 * connection closes never sees the refusal.
 */
export function receive(
  request: IncomingMessage,
  maxBytes: number,
  look?: (chunk: Buffer) => void,
): Promise<readonly Buffer[]> {
  return new Promise((resolve, reject) => {
    let chunks: Buffer[] = [];
    let size = 0;
    request.on('data', (chunk: Buffer) => {
      size += chunk.length;
      if (size <= maxBytes) {
        chunks.push(chunk);
        look?.(chunk);
        return;
      }
      chunks = [];
      reject(tooLarge());
    });
    request.on('end', () => resolve(chunks));
    request.on('error', reject);
    // Whoever has gone by now sends nothing more, not even an end.
    if (request.destroyed) reject(unreadable());
  });
}
