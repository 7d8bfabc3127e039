import { expect, test } from 'vitest';
import { GiftJarSessionLedger } from './giftLedger.ts';
import { validateReferenceImageBuffer } from './referenceImage.ts';
import { STOCK_JAR_SKINS } from './stockSkins.ts';
import { normalizeJarTitle } from './texts.ts';

const gift = (eventId: string, id: string, giftCount = 1, giftValue = 1) => ({
  user: { id, name: id.toUpperCase() },
  payload: { eventId, giftCount, giftValue },
});

test('a gift counts once, also after the ledger was stored and read again', () => {
  const first = new GiftJarSessionLedger();
  first.recordGift(gift('1', 'an', 5));
  first.recordGift(gift('2', 'binh', 1, 99));
  expect(first.recordGift(gift('1', 'an', 5))).toEqual({ counted: false, donor: null });

  const next = new GiftJarSessionLedger();
  next.restoreSnapshot(JSON.parse(JSON.stringify(first.exportSnapshot())));
  expect(next.recordGift(gift('2', 'binh', 1, 99)).counted).toBe(false);
  expect(next.recordGift({ giftCount: 2 })).toMatchObject({ counted: true });
  expect(next.exportSnapshot()).toMatchObject({
    balls: 8,
    coins: 104,
    donors: [{ name: 'BINH', coins: 99 }, { name: 'AN', gifts: 5 }, { name: 'Ẩn danh' }],
  });

  expect(next.clear({ scope: 'balls' })).toMatchObject({ balls: 0, coins: 104 });
  expect(next.clear()).toMatchObject({ gifts: 0, donors: [] });
  expect(next.recordGift(gift('1', 'an')).counted).toBe(false);
});

test('a title is one line of at most 24 characters, however they are stored', () => {
  expect(normalizeJarTitle('  Hu\u0303\n Quà ', 'x')).toBe('Hũ Quà');
  expect(normalizeJarTitle('🎁'.repeat(30), 'x')).toBe('🎁'.repeat(24));
  expect(normalizeJarTitle(' \t', 'Hũ')).toBe('Hũ');
});

test.each([
  [[0xff, 0xd8, 0xff, 0xe0], { ok: true, mime: 'image/jpeg', sizeBytes: 4 }],
  [[...'RIFF1234WEBP'].map((sign) => sign.charCodeAt(0)), { ok: true, mime: 'image/webp' }],
  [[...'GIF89a'].map((sign) => sign.charCodeAt(0)), { ok: false, code: 'INVALID_IMAGE_TYPE' }],
  [[], { ok: false, code: 'EMPTY_FILE' }],
  [Array(20).fill(0), { ok: false, code: 'FILE_TOO_LARGE' }],
])('a character picture is known by its first bytes: %o', (bytes, result) => {
  expect(validateReferenceImageBuffer(Uint8Array.from(bytes), 16)).toMatchObject(result);
});

test('the stock jars have their places within the picture', () => {
  for (const { mouth, interiorPolygon, titleBounds, donorBounds } of Object.values(
    STOCK_JAR_SKINS,
  )) {
    expect(mouth.right - mouth.left).toBeGreaterThan(0.3);
    expect(interiorPolygon.length).toBeLessThanOrEqual(128);
    for (const { x, y, width, height } of [titleBounds, donorBounds]) {
      expect(Math.min(x, y)).toBeGreaterThan(0);
      expect(Math.max(x + width, y + height)).toBeLessThan(1);
    }
  }
});
