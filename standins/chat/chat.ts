import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import { text } from 'node:stream/consumers';
import { encodeRgbaToPngBuffer } from '../../src/gift-jar/host/pictures/pngWriter.ts';
import { renderProceduralJarRgba } from '../../src/gift-jar/host/pictures/proceduralJar.ts';
import { close, listen } from '../../src/lib/host/listen.ts';
import { type Fields, fieldsOf, parseJson } from '../../src/lib/read.ts';
import { drawStudioJar } from '../service/drawings.ts';

export interface ChatStandin {
  readonly url: string;
  /** The prompts that were sent, with type and size of what was attached. */
  readonly sent: readonly Fields[];
  /** While it is set, nobody gets through to the page. */
  isOffline: boolean;
  stop(): Promise<void>;
}

/** A picture that is not finished is smaller. */
const draw = async (search: string) =>
  search === '?done'
    ? drawStudioJar(search)
    : encodeRgbaToPngBuffer(renderProceduralJarRgba({ prompt: search, styleSuggestion: '' }));

/** A page that looks to the desk like ChatGPT's, and draws one jar for every prompt. */
export async function startChatStandin(): Promise<ChatStandin> {
  const page = await readFile(new URL('page.html', import.meta.url));
  const pictures = new Map<string, Promise<Buffer>>();
  const sent: Fields[] = [];

  const server = createServer(async (request, response) => {
    const { pathname, search } = new URL(request.url ?? '/', 'http://standin');
    if (chat.isOffline) return request.socket.destroy();
    if (pathname === '/sent') sent.push(fieldsOf(parseJson(await text(request))));
    if (pathname !== '/picture') return response.setHeader('content-type', 'text/html').end(page);

    const picture = pictures.get(search) ?? draw(search);
    pictures.set(search, picture);
    response.setHeader('content-type', 'image/png');
    response.setHeader('access-control-allow-origin', chat.url);
    response.setHeader('access-control-allow-credentials', 'true');
    response.end(await picture);
  });
  const chat = {
    url: `http://127.0.0.1:${await listen(server, 0)}`,
    sent,
    isOffline: false,
    stop: () => close(server),
  };
  return chat;
}
