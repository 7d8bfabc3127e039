import { PREVIEW_DRAG } from '../../layout/calls.ts';
import { pause } from '../../lib/pause.ts';
import { type Fields, textOf } from '../../lib/read.ts';
import { localApi } from './request.ts';
import { unsaved } from './stage.ts';
import { accountSignal } from './store.ts';

const SPACING_MS = 70;
/** The host takes no more at once. */
const MOST_ITEMS = 50;

/** What the overlays have not seen: each dragged item in its newest state. */
const pending = new Map<string, Fields>();
let account = accountSignal();
let sending = false;

const nameOf = (item: Fields) =>
  ['kind', 'appId', 'widgetId', 'giftId', 'giftName'].map((key) => textOf(item[key])).join(' ');

async function sendLivePreview(): Promise<void> {
  if (sending) return;
  sending = true;
  while (pending.size > 0 && !account.aborted) {
    const batch = [...pending].slice(0, MOST_ITEMS);
    for (const [name] of batch) pending.delete(name);
    const items = batch.map(([, item]) => item);
    const { ids, body } = unsaved();
    const asked = { items, ...(ids.length > 0 && { unsaved: body }) };
    // A lost preview is made good by the next one, and by the save.
    await localApi(PREVIEW_DRAG, asked).catch(() => undefined);
    await pause(SPACING_MS);
  }
  sending = false;
}

/**
 * Shows edited items on the real overlays while they move. One request is under way at a time; what changes meanwhile
 * goes next.
 */
export function schedulePreviewPush(...items: readonly Fields[]): void {
  if (account.aborted) pending.clear();
  account = accountSignal();
  for (const item of items) pending.set(nameOf(item), item);
  sendLivePreview();
}
