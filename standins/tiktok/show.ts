/*
 * Plays random activity into a room through timers that run until the process ends. One chain of
 * timeouts picks a moment, sends its messages and schedules the next, while a separate interval
 * reports the audience. Both keep ticking while the room is off, so the show resumes by itself
 * when the room goes live again.
 */
import { COMMENTS, GIFTS, VIEWERS } from './cast.ts';
import {
  audience,
  chat,
  follow,
  garbled,
  gift,
  join,
  like,
  type StandinMessage,
  share,
  teamLevelUp,
} from './messages.ts';
import type { StandinRoom } from './room.ts';

const TAP_MS = 250;

function oneOf<T>(list: readonly T[]): T {
  const chosen = list[Math.floor(Math.random() * list.length)];
  if (chosen === undefined) throw new Error('Nothing to choose from');
  return chosen;
}

/** Something small is more likely than something big. */
function moment(likes: number): readonly StandinMessage[] {
  const viewer = oneOf(VIEWERS);
  const dice = Math.random();
  if (dice < 0.42) return [chat(viewer, oneOf(COMMENTS))];
  if (dice < 0.64) return [like(viewer, 1 + Math.floor(Math.random() * 15), likes)];
  if (dice < 0.78) return [join(viewer)];
  if (dice < 0.92) {
    // Two draws favour the front: 0.3 gives ceil(2.7) = 3, a choice among the first three. The
    // ninth gift needs a draw above 8/9 and then one chance in nine, about 1 in 81.
    const chosen = oneOf(GIFTS.slice(0, Math.ceil(Math.random() * GIFTS.length)));
    return gift(viewer, chosen, chosen.streak ? 1 + Math.floor(Math.random() * 12) : 1);
  }
  if (dice < 0.95) return [follow(viewer)];
  if (dice < 0.98) return [share(viewer)];
  return [teamLevelUp(viewer, 2 + Math.floor(Math.random() * 20)), garbled()];
}

/** Fills the room with life whenever it is live. */
export function playShow(room: StandinRoom): void {
  let likes = 12_000;
  const next = () => {
    likes += 10;
    const messages = room.live ? moment(likes) : [];
    // A streak of 3 is four messages, sent after 0, 250, 500 and 750 ms.
    for (const [tap, message] of messages.entries()) {
      setTimeout(() => room.send(message), tap * TAP_MS);
    }
    // This doesn't wait for the taps above, so a long streak can overlap with later moments.
    setTimeout(next, 200 + Math.random() * 1_400);
  };
  next();
  setInterval(() => room.live && room.send(audience(80 + Math.floor(Math.random() * 40))), 10_000);
}
