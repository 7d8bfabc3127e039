/*
 * Passes all work through one queue and counts the turns that ended, failed ones too, so that
 * equal versions mean no turn ended in between.
 */
import { createQueue } from '../../../lib/queue.ts';
import type { LiveConnector } from '../../connector.ts';

/** The order in which the service hears of the channel. */
export function createChannelTurns(): Pick<LiveConnector, 'inTurn' | 'channelVersion'> {
  const queue = createQueue();
  let waiting = 0;
  let version = 0;

  return {
    async inTurn(run) {
      waiting += 1;
      try {
        return await queue(run);
      } finally {
        waiting -= 1;
        version += 1;
      }
    },
    // No version is given while a turn waits or runs.
    channelVersion: () => (waiting === 0 ? version : undefined),
  };
}
