import type { ServiceClient, ServiceReply } from '../../account/service.ts';
import type { SessionRecord } from '../../account/session.ts';
import { type Fields, isFields, textOf } from '../../lib/read.ts';
import type { EventRule } from '../../rules/rule.ts';
import { type RemoteSettings, readRemoteSettings } from './remoteSettings.ts';

/** The service's routes for the stage. What is undefined could not be read; a lost connection rejects. */
export interface StudioService {
  readSettings(): Promise<RemoteSettings | undefined>;
  readRules(): Promise<readonly EventRule[] | undefined>;
  /** What older services keep in place of rules. */
  readLegend(): Promise<readonly EventRule[] | undefined>;
  /** Gives the sentence of a refusal; empty when it was saved. */
  saveSettings(changes: Fields): Promise<string>;
  saveRules(rules: readonly EventRule[]): Promise<string>;
}

export const ICONS_NOT_SAVED = 'Không lưu được vị trí icon Time Game';

/** The signal ends every call: the account has left. */
export function createStudioService(
  service: ServiceClient,
  session: SessionRecord,
  signal: AbortSignal,
): StudioService {
  const read = async (path: string, timeoutMs: number) =>
    (await service.call(session, { path, timeoutMs, signal })).body;
  const post = (path: string, body: unknown, timeoutMs: number) =>
    service.call(session, { path, method: 'POST', body, timeoutMs, signal });

  return {
    readSettings: async () => readRemoteSettings(await read('/api/config', 15_000)),
    async readRules() {
      const { rules } = await read('/api/tiktok/event-rules', 12_000);
      return Array.isArray(rules) ? rules.filter(isFields) : undefined;
    },
    async readLegend() {
      const { legend } = await read('/api/tiktok/time-game-rules', 10_000);
      return Array.isArray(legend) ? legend.filter(isFields).map(legendRule) : undefined;
    },
    saveSettings: async (changes) =>
      refusalOf(await post('/api/saveConfig', changes, 20_000), 'Không lưu được lên máy chủ'),
    saveRules: async (rules) =>
      refusalOf(await post('/api/tiktok/event-rules', { rules }, 15_000), ICONS_NOT_SAVED),
  };
}

function refusalOf({ body }: ServiceReply, otherwise: string): string {
  return body.success === true ? '' : textOf(body.error) || otherwise;
}

const LEGEND_ID = 'pub-';

function legendRule(entry: Fields, position: number): EventRule {
  const { giftName, giftId, actionType, deltaSeconds, deltaSecondsPerDiamond, ...icon } = entry;
  const { iconX, iconY, iconSize, labelText } = icon;
  return {
    id: LEGEND_ID + position,
    sourceWidget: 'time-game',
    enabled: true,
    giftName: textOf(giftName),
    giftId: textOf(giftId),
    actions: [
      {
        type: textOf(actionType) || 'time_game_delta',
        seconds: deltaSeconds,
        secondsPerDiamond: deltaSecondsPerDiamond,
        iconX,
        iconY,
        iconSize,
        labelText,
      },
    ],
  };
}

/** Whether none of the rules was read from the service's rule list. */
export function areFromLegend(rules: readonly EventRule[]): boolean {
  return rules.every(({ id }) => textOf(id).startsWith(LEGEND_ID));
}
