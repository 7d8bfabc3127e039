import { ownPageHeaders, sendPage } from '../../server/host/page.ts';
import type { Room } from '../../server/host/room.ts';
import { CLASSIC_PAGE } from './classicPage.ts';

const HEADERS = ownPageHeaders({
  scripts: "'unsafe-inline'",
  styles: "'unsafe-inline'",
  connections: "'self' blob: data: https: http:",
});

/** The plain control page. It also stands in for the interface where that one is not built. */
export function createClassic(): Room {
  return {
    routes: [
      {
        methods: ['GET'],
        path: /^\/(?:legacy)?$/,
        handle: ({ response }) => sendPage(response, CLASSIC_PAGE, HEADERS),
      },
    ],
  };
}
