/*
 * Runs the channel memory together with a real file of taken gifts in a new temporary directory. A
 * restart is played by building new objects over the same path, so whatever they know has come
 * from the file.
 */
import { appendFileSync, mkdtempSync, readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { sampleEvent } from '../../../../standins/samples/sampleEvent.ts';
import { createChannelMemory } from './channelMemory.ts';
import { createTakenGifts } from './takenGifts.ts';

const newFile = () => join(mkdtempSync(join(tmpdir(), 'live-')), 'taken-gifts');
const gift = (eventId: string, giftCount = 1) => sampleEvent('gift', { eventId, giftCount });

test('after a restart, the gifts that the service has taken are known, and those that waited are new', async () => {
  const file = newFile();
  const takenGifts = createTakenGifts(file);
  const before = createChannelMemory('lan', takenGifts);
  before.receive(gift('taken'));
  before.receive(gift('tap 5', 5), 'streak');
  before.buffer.next(2).settle('taken');
  before.receive(gift('waiting'));
  before.receive(gift('end 8', 8), 'streak');
  // The later objects read the file, so the writes have to be through first.
  await takenGifts.written();

  const after = createChannelMemory('lan', createTakenGifts(file));
  expect(after.receive(gift('taken'))).toBeUndefined();
  expect(after.receive(gift('waiting'))).toBeDefined();
  // The service had taken the streak at 5; the 8 was still waiting when the run ended. So 8 - 5 =
  // 3 gifts are new.
  expect(after.receive(gift('end 8', 8), 'streak')?.payload.giftCount).toBe(3);
  expect(after.receive(gift('end 8', 8), 'streak')).toBeUndefined();
  // Taken gifts are known by channel: the same event is new to another one.
  expect(createChannelMemory('minh', createTakenGifts(file)).receive(gift('taken'))).toBeDefined();
});

test('the file of taken gifts stays small, and a line that was cut off costs no other', async () => {
  const file = newFile();
  const first = createTakenGifts(file);
  for (let index = 0; index < 4_100; index += 1) {
    first.add('lan', [{ gift: `${index}`, total: 1 }]);
    if (index % 100 === 0) await first.written();
  }
  await first.written();
  expect(readFileSync(file, 'utf8').split('\n').length).toBeLessThan(2_200);

  // The cut-off line has no line break, so the next gift must not be glued to it.
  appendFileSync(file, '["lan","cut');
  const second = createTakenGifts(file);
  second.add('lan', [{ gift: 'next', total: 2 }]);
  await second.written();
  const known = createTakenGifts(file).of('lan');
  expect(known.slice(-2)).toEqual([
    { gift: '4099', total: 1 },
    { gift: 'next', total: 2 },
  ]);
});
