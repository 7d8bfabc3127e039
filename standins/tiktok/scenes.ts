import type { StandinRoom } from './room.ts';
import { playShow } from './show.ts';
import type { TikTokStandin } from './tiktok.ts';

const MINUTE = 60_000;

interface Scene {
  readonly username: string;
  readonly plot: string;
  readonly begin: (room: StandinRoom, tiktok: TikTokStandin) => void;
}

/** Whom to name in the desk to see how it takes trouble. Everybody else is simply live. */
export const SCENES: readonly Scene[] = [
  {
    username: 'sap.live',
    plot: 'goes live after a minute',
    begin(room) {
      room.endLive();
      setTimeout(room.goLive, MINUTE);
    },
  },
  {
    username: 'live.ngan',
    plot: 'is live for a minute, then off for a minute, and so on',
    begin(room) {
      setInterval(() => (room.live ? room.endLive() : room.goLive()), MINUTE);
    },
  },
  {
    username: 'rot.mang',
    plot: 'loses every connection twice a minute',
    begin(room) {
      setInterval(room.drop, MINUTE / 2);
    },
  },
  {
    username: 'het.luot',
    plot: "finds this machine's signing quota used up",
    begin: (_, tiktok) => tiktok.quota.exhaust(),
  },
];

export const UNKNOWN_USER = 'khong.co';

export function beginScene(tiktok: TikTokStandin, username: string): void {
  if (username === UNKNOWN_USER) return;
  const room = tiktok.room(username);
  playShow(room);
  SCENES.find((scene) => scene.username === username)?.begin(room, tiktok);
}
