import type { Room } from '../../server/host/room.ts';
import { type ChannelRouteOptions, createChannelRoute } from './channelRoute.ts';
import { createConnectorRoutes } from './connectorRoutes.ts';

/** The streamer's live, as the interface drives it. */
export function createLive(options: ChannelRouteOptions): Room {
  const { connector } = options;
  return {
    routes: [createChannelRoute(options), ...createConnectorRoutes(options)],
    accountChanged: connector.accountChanged,
  };
}
