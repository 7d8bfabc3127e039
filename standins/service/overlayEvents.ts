/*
 * Forwards chosen POST calls to the WebSockets opened for the same channel. An upgrade request
 * files its socket under the slug in its path, and `tell` sends the path and body to sockets whose
 * slug begins the called path. Closing a socket removes its entry.
 */
import type { Server } from 'node:http';
import { WebSocketServer } from 'ws';
import type { StandinCall } from './route.ts';

const PATH = /^\/([^/]+)\/overlay-events$/;
/** What overlays on air follow: previews, commands and saves. */
const FOLLOWED = /-preview$|\/gift-jar-command$|\/saveConfig$|\/event-rules$/;

/** Tells the channels' open overlay pages what happens to them. */
export function createOverlayEvents(server: Server) {
  const sockets = new WebSocketServer({ noServer: true });
  const channels = new Map<unknown, string>();

  server.on('upgrade', (request, socket, head) => {
    const channel = PATH.exec(request.url ?? '')?.[1];
    // With `noServer`, this listener decides on upgrades itself, so a path without a channel has
    // its socket destroyed here.
    if (!channel) return socket.destroy();
    sockets.handleUpgrade(request, socket, head, (opened) => {
      channels.set(opened, channel);
      opened.on('close', () => channels.delete(opened));
    });
  });

  return {
    /** The call was answered. */
    tell({ method, url: { pathname }, body }: StandinCall): void {
      if (method !== 'POST' || !FOLLOWED.test(pathname)) return;
      for (const socket of sockets.clients) {
        // The closing slash keeps channel "lan" from receiving calls to "/lan-live/…".
        if (pathname.startsWith(`/${channels.get(socket)}/`)) {
          socket.send(JSON.stringify({ path: pathname, body }));
        }
      }
    },
    close(): void {
      for (const socket of sockets.clients) socket.terminate();
    },
  };
}
