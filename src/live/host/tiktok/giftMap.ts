/*
 * Keeps one gift-name map for the whole process and swaps it for a new one after each successful
 * fetch. A failed fetch is logged and yields undefined, so the loader leaves the old map in place
 * and the timer tries again.
 */
import { messageOf } from '../../../lib/failure.ts';
import { isFields } from '../../../lib/read.ts';
import type { GiftMap } from '../../normalize.ts';

const REFRESH_INTERVAL_MS = 600_000;

let giftMap: GiftMap = new Map();
let timer: NodeJS.Timeout | undefined;

/** The names for gifts that arrive without one. Empty until the first load. */
export function getGiftMap(): GiftMap {
  return giftMap;
}

/** Loads the names from the web service now and every ten minutes. Later calls replace earlier ones. */
export function startGiftMapLoader(baseUrl: string): void {
  const load = async () => {
    const loaded = await fetchGiftMap(baseUrl);
    if (!loaded) return;

    // Compares the entries in order, so that an unchanged table isn't logged again every ten
    // minutes.
    const changed = JSON.stringify([...loaded]) !== JSON.stringify([...giftMap]);
    giftMap = loaded;
    if (changed) console.log(`[GiftMap] Đã tải giftMap.json — ${loaded.size} gift đã map.`);
  };
  clearInterval(timer);
  // Unref'd, so waiting for the next refresh doesn't keep the process alive.
  timer = setInterval(load, REFRESH_INTERVAL_MS).unref();
  void load();
}

async function fetchGiftMap(baseUrl: string): Promise<GiftMap | undefined> {
  try {
    const address = `${baseUrl}/shared/tiktok/giftMap.json`;
    const response = await fetch(address, { cache: 'no-store', credentials: 'omit' });
    if (!response.ok) throw new Error(`HTTP ${response.status}`);

    const body: unknown = await response.json();
    if (!isFields(body)) throw new Error('không phải bảng tên gift');
    const names = Object.entries(body).filter(([id]) => id !== '_comment');
    // A number such as 7 becomes the name '7'.
    return new Map(names.map(([id, name]) => [id, String(name)]));
  } catch (error) {
    console.error(
      '[GiftMap] Tải giftMap.json thất bại (dùng map hiện có, không chặn luồng chính):',
      messageOf(error),
    );
  }
}
