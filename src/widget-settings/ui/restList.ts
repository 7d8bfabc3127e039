import { syncRestList } from '../../interface/listSync.ts';
import { requestJson } from '../../interface/ui/request.ts';
import { accountSignal, createSlice } from '../../interface/ui/store.ts';
import { holdsEdits } from '../../interface/ui/unsavedEdits.ts';
import { mergeRemoteKeepingLocal, valueEqual } from '../../layout/merge.ts';
import { messageOf } from '../../lib/failure.ts';
import { createQueue } from '../../lib/queue.ts';
import { type Fields, isFields, listOf } from '../../lib/read.ts';

/** An entry of such a list. A new one has an id of its own until the service gives it one. */
export type RestRow = Fields & { readonly id: string | number };

type Rows = readonly RestRow[];

interface ListState {
  /** What the service holds; missing until it was read. */
  readonly known?: Rows;
  /** The same as it is edited here. */
  readonly edited: Rows | undefined;
  /** Why the last reading failed. */
  readonly failure: string;
  readonly saving: boolean;
}

interface ListOptions {
  /** The list's route. It answers with `data`, and has a route below it for each entry. */
  path(): string;
  /** What is written for an entry at its place in the list. */
  toWrite(row: RestRow, index: number): RestRow;
}

export type RestList = ReturnType<typeof createRestList>;

const isRow = (entry: unknown): entry is RestRow =>
  isFields(entry) && ['string', 'number'].includes(typeof entry.id);

const rowsOf = (list: unknown): Rows => listOf(list).filter(isRow);

/** A list that the service keeps by itself, as it is edited here. The edits stay until they are saved or given up. */
export function createRestList({ path, toWrite }: ListOptions) {
  const slice = createSlice<ListState>({ edited: undefined, failure: '', saving: false });
  const oneAtATime = createQueue();
  const rows = () => slice.get().edited ?? slice.get().known ?? [];

  const isUnsaved = () => !valueEqual(rows(), slice.get().known ?? []);
  holdsEdits(isUnsaved);

  async function read(account: AbortSignal): Promise<void> {
    account.throwIfAborted();
    const fresh = rowsOf((await requestJson(path())).data);
    account.throwIfAborted();
    slice.set(({ known, edited }) => {
      // Each side keeps what it did to single entries.
      const merge = () =>
        mergeRemoteKeepingLocal({ list: fresh }, { list: edited }, { list: known }).list;
      return { known: fresh, edited: edited && rowsOf(merge()), failure: '' };
    });
  }

  async function write(account: AbortSignal): Promise<void> {
    const { known = [], edited: sent } = slice.get();
    if (!sent) return;
    const request = async (route: string, method?: string, body?: unknown) => {
      account.throwIfAborted();
      return requestJson(route, method, body);
    };
    const written = sent.map((row, index): Fields & Partial<Pick<RestRow, 'id'>> => {
      const { id, ...fields } = toWrite(row, index);
      return known.some((one) => one.id === id) ? { ...fields, id } : fields;
    });

    let ids = new Map<RestRow['id'], RestRow['id']>();
    const withIds = (list: Rows) => list.map((row) => ({ ...row, id: ids.get(row.id) ?? row.id }));
    await syncRestList(request, path(), known, written, (done, stored) => {
      if (account.aborted) return;
      ids = new Map(sent.flatMap(({ id }, index) => [[id, done[index]?.id ?? id]]));
      slice.set({ known: rowsOf(stored), edited: withIds(rows()) });
    });
    // What was typed meanwhile is the next save's.
    slice.set(({ edited }) => ({ edited: valueEqual(edited, withIds(sent)) ? undefined : edited }));
  }
  return {
    rows,
    isLoaded: () => slice.get().known !== undefined,
    failure: () => slice.get().failure,
    isSaving: () => slice.get().saving,
    isUnsaved,

    set(next: Rows) {
      slice.set({ edited: next });
    },
    add(row: Fields) {
      slice.set({ edited: [...rows(), { ...row, id: crypto.randomUUID() }] });
    },
    edit(id: RestRow['id'], changes: Fields) {
      slice.set({ edited: rows().map((row) => (row.id === id ? { ...row, ...changes } : row)) });
    },
    remove(id: RestRow['id']) {
      slice.set({ edited: rows().filter((row) => row.id !== id) });
    },
    giveUp() {
      slice.set({ edited: undefined });
    },

    async load(): Promise<void> {
      const account = accountSignal();
      try {
        await oneAtATime(() => read(account));
      } catch (failure) {
        if (!account.aborted) slice.set({ failure: messageOf(failure) });
      }
    },
    /** Fails with a sentence for the user. What was written until then is no edit any more. */
    async save(): Promise<void> {
      const account = accountSignal();
      slice.set({ saving: true });
      try {
        await oneAtATime(async () => {
          await read(account);
          await write(account);
        });
      } finally {
        if (!account.aborted) slice.set({ saving: false });
      }
    },
  };
}
