/*
 * Pins down, with mocked requests, which calls a sync sends and in which order, what it reports on
 * the way, and what it refuses. The dictionary parser is checked on its own at the end.
 */
import { expect, test, vi } from 'vitest';
import { parseReadingDictionary, syncRestList, syncTextRules } from './listSync.ts';

const asked = (answer: object = {}) => vi.fn(async () => ({ success: true, ...answer }));

test('a list is deleted, changed and added to, and a new row takes its id from the answer', async () => {
  const request = asked({ data: { id: 7 } });
  const progress = vi.fn();
  // Row 1 is missing from the edited list and gets deleted, row 2 is changed, and the row without
  // an id is created.
  const saved = [1, 2].map((id) => ({ id, name: '' }));
  const edited = [{ id: 2, name: 'hai' }, { name: 'mới' }];
  const result = await syncRestList(request, '/rows', saved, edited, progress);
  expect(request.mock.calls).toEqual([
    ['/rows/1', 'DELETE'],
    ['/rows/2', 'PUT', edited[0]],
    ['/rows', 'POST', edited[1]],
  ]);
  // The number 7 from the answer becomes the text "7" in the row.
  expect(result).toEqual([edited[0], { name: 'mới', id: '7' }]);
  expect(progress).toHaveBeenLastCalledWith(result, result);
});

test('a failure leaves word of what the service holds by then', async () => {
  const request = vi.fn(async (_: string, method?: string) => {
    if (method === 'PUT') throw new Error('Máy chủ bận');
    return { success: true };
  });
  const progress = vi.fn();
  // Row 2 is the same in both lists and is still sent with PUT. The delete before it succeeds, so
  // the single report shows row 1 gone.
  const rows = [{ id: 1 }, { id: 2 }];
  await expect(syncRestList(request, '/rows', rows, [{ id: 2 }], progress)).rejects.toThrow('bận');
  expect(progress.mock.calls).toEqual([[[{ id: 2 }], [{ id: 2 }]]]);
  // An answer without an id for a new row counts as a failure.
  await expect(syncRestList(asked(), '/rows', [], [{}])).rejects.toThrow('không trả ID');
});

test('text rules: words go together, entries one by one', async () => {
  const request = asked();
  const saved = {
    filterWords: [{ word: 'cũ' }, { word: 'a' }],
    dictionary: [{ key: 'x', value: 'y' }],
  };
  // The words are trimmed, and blanks and repeats dropped. Only "cũ" is deleted; "a" stays and is
  // sent again with the others.
  const result = await syncTextRules(request, '/text', saved, ' a, b,a ,, c', 'idol=ai đồ');
  expect(request.mock.calls).toEqual([
    ['/text/filter-words', 'DELETE', { word: 'cũ' }],
    ['/text/filter-words', 'POST', { word: 'a,b,c' }],
    ['/text/dictionary', 'DELETE', { key: 'x' }],
    ['/text/dictionary', 'POST', { key: 'idol', value: 'ai đồ' }],
  ]);
  expect(result.dictionary).toEqual([{ key: 'idol', value: 'ai đồ' }]);

  const refused = asked();
  await expect(syncTextRules(refused, '/text', saved, '', 'ab=')).rejects.toThrow(
    'từ_gốc=cách_đọc',
  );
  // The faulty dictionary line is found before the first request, so the filter words are not
  // touched either.
  expect(refused).not.toHaveBeenCalled();
});

// A line is split at its first "=", and the later entry for "ab" wins.
test.each([
  ['ab = c d \r\n\n ab=e=f', [['ab', 'e=f']]],
  ['', []],
])('the dictionary %j', (text, entries) => {
  expect([...parseReadingDictionary(text)]).toEqual(entries);
});
