import { type Fields, fieldsOf, isFields, listOf, textOf } from '../lib/read.ts';

/** Asks the service; fails with a sentence for the user unless it succeeds. */
export type Request = (path: string, method?: string, body?: unknown) => Promise<Fields>;

type Row = Fields & { readonly id?: string | number };

const pathOf = (collection: string, { id }: Row) => `${collection}/${encodeURIComponent(`${id}`)}`;

/**
 * Brings a list of the service to where the user edited it: what is gone, then each row in its order. After every step
 * `onProgress` tells how far it is, so that a next try neither repeats nor forgets anything.
 */
export async function syncRestList<R extends Row>(
  request: Request,
  collection: string,
  saved: readonly R[],
  edited: readonly R[],
  onProgress: (edited: readonly R[], stored: readonly R[]) => void = () => undefined,
): Promise<readonly R[]> {
  const sameId = (a: R) => (b: R) => `${a.id}` === `${b.id}`;
  let rows = edited;
  let stored = saved;

  for (const row of saved.filter((old) => !edited.some(sameId(old)))) {
    await request(pathOf(collection, row), 'DELETE');
    stored = stored.filter((held) => held !== row);
    onProgress(rows, stored);
  }
  for (const [index, row] of edited.entries()) {
    const answer = row.id
      ? await request(pathOf(collection, row), 'PUT', row)
      : await request(collection, 'POST', row);
    const id = row.id || textOf(answer.id) || textOf(fieldsOf(answer.data).id);
    if (!id) {
      throw new Error('Máy chủ không trả ID sau khi lưu; hãy tải lại danh sách trước khi thử tiếp');
    }
    const written = { ...row, id };
    rows = rows.with(index, written);
    stored = [...stored.filter((held) => !sameId(written)(held)), written];
    onProgress(rows, stored);
  }
  return rows;
}

export interface TextRules {
  readonly filterWords: readonly { readonly word: string }[];
  readonly dictionary: readonly { readonly key: string; readonly value: string }[];
}

/** The rules as the service lists them: a word may stand by itself. */
export function readTextRules(answer: Fields): TextRules {
  const words = listOf(answer.filterWords).map((item) => textOf(isFields(item) ? item.word : item));
  const entries = listOf(answer.dictionary).map(fieldsOf);
  return {
    filterWords: words.map((word) => ({ word })),
    dictionary: entries.map(({ key, value }) => ({ key: textOf(key), value: textOf(value) })),
  };
}

/** One "word=how to read it" a line. A later line for the same word counts. */
export function parseReadingDictionary(text: string): ReadonlyMap<string, string> {
  const lines = text.split(/[\r\n]+/).filter((line) => line.trim());
  return new Map(
    lines.map((line) => {
      const [key = '', ...rest] = line.split('=');
      const reading = rest.join('=').trim();
      if (!key || !reading) throw new Error('Mỗi dòng từ điển cần có dạng từ_gốc=cách_đọc');
      return [key.trim(), reading];
    }),
  );
}

/** Saves the banned words, separated by commas, and the reading dictionary. */
export async function syncTextRules(
  request: Request,
  base: string,
  saved: TextRules,
  bannedWords: string,
  dictionaryText: string,
): Promise<TextRules> {
  const dictionary = parseReadingDictionary(dictionaryText);
  const words = new Set(bannedWords.split(',').map((word) => word.trim()));
  words.delete('');

  for (const { word } of saved.filterWords.filter((old) => !words.has(old.word))) {
    await request(`${base}/filter-words`, 'DELETE', { word });
  }
  if (words.size > 0) await request(`${base}/filter-words`, 'POST', { word: [...words].join(',') });
  for (const { key } of saved.dictionary.filter((old) => !dictionary.has(old.key))) {
    await request(`${base}/dictionary`, 'DELETE', { key });
  }
  for (const [key, value] of dictionary) {
    await request(`${base}/dictionary`, 'POST', { key, value });
  }
  return {
    filterWords: [...words].map((word) => ({ word })),
    dictionary: [...dictionary].map(([key, value]) => ({ key, value })),
  };
}
