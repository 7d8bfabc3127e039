import { Refusal } from '../../lib/refusal.ts';
import { ok, type Room } from '../../server/host/room.ts';

/** The games' own server for browser sources. */
export interface GamesStatus {
  readonly running: boolean;
  readonly port: number;
  /** The addresses of each game's overlay page. */
  readonly worlds: Readonly<Record<string, { overlayUrl: string; landscapeUrl: string }>>;
}

export interface Games extends Room {
  status(tenantSlug: string): GamesStatus;
}

/** This desk holds no games: the lobby finds an empty list. */
export function createGames(): Games {
  const status = () => ({ running: false, port: 0, worlds: {} });
  return {
    status,
    routes: [
      {
        methods: ['GET'],
        path: '/local/worlds/status',
        ofAccount: true,
        handle: () => ok({ gateway: status(), catalog: {}, worlds: {} }),
      },
      {
        methods: ['POST'],
        path: '/local/worlds/action',
        queue: 'desk',
        ofAccount: true,
        handle() {
          throw new Refusal(503, 'Phiên bản này chưa có trò chơi trên máy.');
        },
      },
    ],
  };
}
