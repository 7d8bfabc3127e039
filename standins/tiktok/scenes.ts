import type { StandinRoom } from './room.ts';
import { playShow } from './show.ts';
import { startTikTokStandin, type TikTokStandin } from './tiktok.ts';

const MINUTE = 60_000;

interface Scene {
  readonly username: string;
  readonly plot: string;
  readonly begin: (room: StandinRoom, tiktok: TikTokStandin) => void;
}

/** Whom to name in the desk to see how it takes trouble. Everybody else is simply live. */
const SCENES: readonly Scene[] = [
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

const UNKNOWN_USER = 'khong.co';

function beginScene(tiktok: TikTokStandin, username: string): void {
  if (username === UNKNOWN_USER) return;
  const room = tiktok.room(username);
  playShow(room);
  SCENES.find((scene) => scene.username === username)?.begin(room, tiktok);
}

/** TikTok for somebody who tries the desk: whoever is named there has a lively room. It plays for the life of the process. */
export async function startLivelyTikTok(port = 0): Promise<TikTokStandin> {
  const tiktok = await startTikTokStandin({
    port,
    onNewcomer: (username) => beginScene(tiktok, username),
  });
  console.log(`Stand-in of TikTok: ${tiktok.url}`);
  console.log('Every user is live there, but');
  for (const { username, plot } of SCENES) console.log(`  @${username} ${plot}`);
  console.log(`  @${UNKNOWN_USER} doesn't exist`);
  return tiktok;
}
