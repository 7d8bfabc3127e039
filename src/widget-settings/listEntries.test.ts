/*
 * Checks the number that pollOption gives an option left blank: it starts at the list's length
 * plus one and climbs past taken keywords, so ['1', '3'] tries 3 and lands on 4.
 */
import { expect, test } from 'vitest';
import { pollOption } from './listEntries.ts';

test.each([
  ['after a deletion', ['1', '3'], '4'],
  ['when two are the same', ['3', '3'], '4'],
  ['in the usual order', ['1', '2'], '3'],
  ['among old options without a keyword', [undefined, undefined], '3'],
])('a poll option gets a number of its own %s', (_, keywords, next) => {
  const options = keywords.map((keyword) => ({ keyword, label: 'x' }));
  expect(pollOption({ keyword: ' ', label: '' }, options)).toEqual({
    keyword: next,
    label: `Phương án ${next}`,
    votes: 0,
  });
});
