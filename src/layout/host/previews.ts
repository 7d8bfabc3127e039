import type { ServiceCall } from '../../account/service.ts';
import { type Fields, isFields, numberOf, own, textOf } from '../../lib/read.ts';
import type { StudioLayout } from '../layout.ts';
import { numbersUnder } from './saveRequest.ts';

/** What the service's overlays have to hear of one item that is being moved. */
export interface Preview {
  /** Two previews of the same item: the newer one replaces the older. */
  readonly item: string;
  readonly calls: readonly ServiceCall[];
}

/** Nothing for an item without a name. */
export function previewOf(item: Fields, layout: StudioLayout): Preview | undefined {
  const { kind, giftId, giftName } = item;
  const [x, y] = [numberOf(item.x), numberOf(item.y)];

  if (kind === 'tg-icon') {
    const gift = { giftName: textOf(giftName), giftId: textOf(giftId) };
    const { timeGameRules } = layout;
    return {
      item: JSON.stringify(gift),
      calls: [
        movePreview({ stateKey: 'tg-icon', ...gift, x, y }),
        ...(item.includeRules === true && timeGameRules.length > 0
          ? [settingsPreview({ appId: 'time-game', timeGameRules })]
          : []),
      ],
    };
  }

  if (kind === 'core') {
    const stateKey = textOf(item.widgetId) || 'popup';
    const width = Math.round(numberOf(item.width) || 400);
    const height = Math.round(numberOf(item.height) || 210);
    return {
      item: stateKey,
      calls: [movePreview({ stateKey, giftName: `${width}x${height}`, x, y })],
    };
  }

  const id = (textOf(item.appId) || textOf(item.widgetId)).trim();
  return id ? { item: id, calls: widgetCalls(id, item, layout) } : undefined;
}

/** What the item leaves out is as the stage has it. */
function widgetCalls(id: string, item: Fields, layout: StudioLayout): readonly ServiceCall[] {
  const widget = layout.widgets.find((one) => one.id === id);
  const place = { ...widget, ...numbersUnder(item, ['x', 'y', 'width', 'height']) };
  const isPlaced = place.x !== undefined && place.y !== undefined;
  const isClock = id === 'time-game';
  const settings = settingsPreview({
    appId: id,
    width: place.width,
    height: place.height,
    enabled: typeof item.enabled === 'boolean' ? item.enabled : widget?.enabled,
    position: isPlaced ? { preset: 'custom', x: place.x, y: place.y } : undefined,
    config: isFields(item.config) ? item.config : own(layout.appConfigs, id),
    timeGameRules: isClock ? layout.timeGameRules : undefined,
  });
  const { x, y } = place;
  return isClock && isPlaced && !item.config
    ? [movePreview({ stateKey: id, giftName: '', x, y }), settings]
    : [settings];
}

function movePreview(body: Fields): ServiceCall {
  return preview('/api/tiktok/time-game-position-preview', body, 5_000);
}

function settingsPreview(body: Fields): ServiceCall {
  return preview('/api/tiktok/widget-settings-preview', body, 6_000);
}

function preview(path: string, body: Fields, timeoutMs: number): ServiceCall {
  return { path, method: 'POST', body, timeoutMs };
}

export interface PreviewSender {
  /** Returns at once. Of each item one preview is under way, and only the newest waits. */
  send(preview: Preview): void;
  stop(): void;
}

/** Previews are lost without harm: the next one, or the save, puts the overlays right. */
export function createPreviewSender(call: (call: ServiceCall) => Promise<unknown>): PreviewSender {
  const waiting = new Map<string, Preview>();
  const underWay = new Set<string>();
  const stopped = new AbortController();

  async function sendWaiting(item: string): Promise<void> {
    underWay.add(item);
    for (let next = waiting.get(item); next; next = waiting.get(item)) {
      waiting.delete(item);
      for (const one of next.calls) {
        await call({ ...one, signal: stopped.signal }).catch(() => undefined);
      }
    }
    underWay.delete(item);
  }

  return {
    send(preview) {
      if (stopped.signal.aborted) return;
      waiting.set(preview.item, preview);
      if (!underWay.has(preview.item)) sendWaiting(preview.item);
    },
    stop() {
      waiting.clear();
      stopped.abort();
    },
  };
}
