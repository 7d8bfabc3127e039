/** The web service with two accounts, for the random test of the sync. It knows what each save may write. */
import { AsyncLocalStorage } from 'node:async_hooks';
import { expect } from 'vitest';
import type { StandinAccount } from '../../../standins/service/accounts.ts';
import { routes } from '../../../standins/service/routes/layout.ts';
import type { ServiceCall, ServiceClient, ServiceReply } from '../../account/service.ts';
import { fieldsOf } from '../../lib/read.ts';
import { createStudioLayout } from '../edit.ts';
import { valueEqual } from '../merge.ts';
import { prepareSampleAccount, SAMPLE_FIELDS, type SampleField } from './sampleFields.ts';

/**
 * Keyed by the field object itself, so a lookup needs the very objects out of SAMPLE_FIELDS, not
 * copies of them.
 */
export type Values = ReadonlyMap<SampleField, unknown>;

/** When the desk read what it knows. */
export interface ReadTimes {
  /**
   * Both times are ticks of the web's own clock, not real time; 0 means that the part was not read
   * yet.
   */
  readonly settings: number;
  readonly rules: number;
}

interface Saved {
  readonly edits: Values;
  /** What the window knew; nothing before the first read. */
  readonly base: ReadTimes | undefined;
}

interface Verdict {
  readonly found: unknown;
  readonly isEdit: boolean;
  /**
   * After the write the service has to hold a value equal to one of these. Several of them mean
   * that the result can't be told beforehand.
   */
  readonly allowed: readonly unknown[];
  /**
   * The save has to report a 'yes', may report a 'perhaps', and must not report what is only a
   * 'no'.
   */
  readonly conflict: 'yes' | 'no' | 'perhaps';
}

/** One read or save of the desk, as the service sees it. */
export interface Operation {
  readonly read: { settings?: number; rules?: number };
  readonly save?: Saved;
  /** What the save found, and what it has to leave there; without what it has written. */
  readonly judged: Map<SampleField, Verdict>;
  /**
   * Held as JSON text, since a set would compare conflict objects by identity.
   */
  readonly conflicts: Readonly<Record<Verdict['conflict'], Set<string>>>;
  /** Between a save's read and its write: an edit of the web could not be kept there. */
  isWriting: boolean;
}

/**
 * 'refuse' and 'stay silent' leave the service untouched; 'lose the answer' carries the request
 * out and then fails it for the desk.
 */
export type Outcome = 'answer' | 'refuse' | 'stay silent' | 'lose the answer';

const noEdit = (found: unknown): Verdict => ({
  found,
  isEdit: false,
  allowed: [found],
  conflict: 'no',
});

export const newOperation = (save?: Saved): Operation => ({
  read: {},
  ...(save && { save }),
  judged: new Map(),
  conflicts: { yes: new Set(), perhaps: new Set(), no: new Set() },
  isWriting: false,
});

const isIcon = ({ item }: SampleField) => item === 'time-game-rules';
/**
 * Comparing the two booleans gives the icons for the rules' path, and all other fields for any
 * other path.
 */
const fieldsBehind = (path: string) =>
  SAMPLE_FIELDS.filter((field) => isIcon(field) === path.endsWith('event-rules'));

/** The service with two accounts, and all that ever happened to their settings. */
export function createWeb() {
  // A service call doesn't say which operation it belongs to. This storage carries it through the
  // awaits inside `run`.
  const operations = new AsyncLocalStorage<Operation>();
  // A request that gets through queues here twice: the first callback carries it out, the second
  // delivers the reply. Other operations and web edits can so fall in between.
  const waiting: ((outcome: Outcome) => void)[] = [];
  const running = new Set<Operation>();
  const history = new Map<string, { at: number; value: unknown; byWeb: boolean }[]>();
  let now = 1;

  const accounts = ['lan-live', 'minh-live'].map((slug): StandinAccount => {
    const account = { slug, username: slug, password: '', data: new Map(), earlier: new Map() };
    prepareSampleAccount(account);
    return account;
  });
  /** What the desk tried to write, without ever hearing whether it arrived. */
  const unanswered = new Map<string, unknown>();
  const keyOf = ({ slug }: StandinAccount, { name }: SampleField) => `${slug} ${name}`;
  const past = (account: StandinAccount, field: SampleField) =>
    history.get(keyOf(account, field)) ?? [];
  function note(account: StandinAccount, field: SampleField, byWeb: boolean): void {
    const value = field.onService(account);
    const entries = past(account, field);
    // An edit of the web is noted even when the value stays the same, because `judge` asks whether
    // the web touched the field. The desk's writes count only when they change something.
    if (byWeb || entries.length === 0 || !valueEqual(entries.at(-1)?.value, value)) {
      history.set(keyOf(account, field), [...entries, { at: now, value, byWeb }]);
    }
  }
  for (const account of accounts) for (const field of SAMPLE_FIELDS) note(account, field, false);

  /** What a save of this value may leave on the service, by the three-way rule. */
  function judge(
    account: StandinAccount,
    field: SampleField,
    wanted: unknown,
    base: ReadTimes | undefined,
  ): Verdict {
    const found = field.onService(account);
    const since = base?.[isIcon(field) ? 'rules' : 'settings'] ?? 0;
    const entries = past(account, field);
    // The value that the window began from: the last one noted up to its read, or the default of a
    // fresh stage when it had read nothing.
    const start = base
      ? entries.findLast(({ at }) => at <= since)?.value
      : field.onStage(createStudioLayout());
    // With a read at 5, a web edit at 4 was seen and one at 6 was not. Without a base every entry
    // counts, the account's first value too.
    const byWeb = entries.filter((entry) => !base || (entry.byWeb && entry.at > since));
    const isUntouched = valueEqual(wanted, start);

    if (base && byWeb.length === 0)
      return { found, isEdit: true, allowed: [wanted], conflict: 'no' };
    // Entries are not removed from `unanswered`, so one unanswered save leaves the field unclear
    // from then on.
    const isUnanswered = unanswered.has(keyOf(account, field));
    if (isUntouched && !isUnanswered) return noEdit(found);
    // Whose value it is can't be told when the web went through the same one, or back to the start,
    // or when nobody knows what became of a save.
    const isUnclear =
      isUnanswered ||
      byWeb.some(({ value }) => valueEqual(value, wanted) || valueEqual(value, start));
    // For example, the window began at A, the web went to B and back to A, and the desk wants C:
    // both A and C are allowed, and a conflict may be reported or not.
    if (isUnclear) {
      const before = base ? [] : entries.map(({ value }) => value);
      const allowed = [found, wanted, ...before];
      return { found, isEdit: true, allowed, conflict: base ? 'perhaps' : 'no' };
    }
    // Both sides changed the field, as from 10 to 20 on the web and to 30 on the desk: 30 has to
    // win, and the conflict has to be told.
    return { found, isEdit: true, allowed: [wanted], conflict: base ? 'yes' : 'no' };
  }

  function answer(account: StandinAccount, call: ServiceCall, operation: Operation): ServiceReply {
    now += 1;
    const { path, method = 'GET', body } = call;
    const route = routes.find((one) => one.route === `${method} /:slug${path}`);
    if (!route || route.auth === 'none') throw new Error(path);

    const part = path.endsWith('-rules') ? 'rules' : 'settings';
    const { save, read, judged, conflicts } = operation;
    // A write sets the time as well, so web edits from before it don't count as news for the next
    // save.
    read[part] = now;
    if (save && method === 'GET') {
      operation.isWriting = true;
      for (const field of fieldsBehind(path)) {
        const found = field.onService(account);
        // Fields that are not in the save have to stay as they were found.
        const verdict = save.edits.has(field)
          ? judge(account, field, save.edits.get(field), save.base)
          : noEdit(found);
        judged.set(field, verdict);
        if (field.conflict) conflicts[verdict.conflict].add(JSON.stringify(field.conflict));
      }
    }
    // The round trip through JSON drops undefined values and shared references, as a real request
    // would. `save` does nothing, because the accounts live in memory.
    const request = {
      method,
      url: new URL('http://standin'),
      params: {},
      headers: new Headers(),
      bytes: Buffer.alloc(0),
      body: fieldsOf(JSON.parse(JSON.stringify(body ?? {}))),
      store: { accounts, sessions: new Map(), save: () => undefined },
    };
    const reply = route.handle(request, account);
    if (save && method === 'POST' && /saveConfig|event-rules/.test(path)) {
      operation.isWriting = false;
      for (const field of fieldsBehind(path)) {
        expect(judged.get(field)?.allowed, field.name).toContainEqual(field.onService(account));
        // What stays in `judged` was read but not written; the window checks that part once the
        // save has succeeded.
        judged.delete(field);
        note(account, field, false);
      }
    }
    return { status: 200, ok: true, body: fieldsOf(JSON.parse(JSON.stringify(reply))) };
  }

  const service: ServiceClient = {
    call({ tenantSlug }, call) {
      const operation = operations.getStore();
      const account = accounts.find(({ slug }) => slug === tenantSlug);
      if (!operation || !account) throw new Error('Nobody asked');
      // A save may read a part and find nothing to write there. Its next read has to lower the
      // flag, or web edits would stay barred.
      if (call.method !== 'POST') operation.isWriting = false;

      return new Promise((resolve, reject) => {
        waiting.push((outcome) => {
          // Marked before the outcome is carried out, and for all edits of the save, whichever of
          // its writes this is.
          if (call.method === 'POST' && outcome !== 'answer') {
            for (const [field, value] of operation.save?.edits ?? []) {
              unanswered.set(keyOf(account, field), value);
            }
          }
          if (outcome === 'stay silent') return reject(new Error('time-out'));
          if (outcome === 'refuse') return resolve({ status: 503, ok: false, body: {} });

          // This runs in the callback, so a failed expectation is thrown at whoever calls it, not
          // into the desk's promise.
          const reply = answer(account, call, operation);
          waiting.push(() =>
            outcome === 'answer' ? resolve(reply) : reject(new Error('time-out')),
          );
        });
      });
    },
  };

  return {
    accounts,
    service,
    waiting,
    judge,
    isWriting: () => [...running].some((operation) => operation.isWriting),
    async run<Result>(operation: Operation, work: () => Promise<Result>): Promise<Result> {
      running.add(operation);
      const result = await operations.run(operation, work);
      running.delete(operation);
      return result;
    },
    edit(account: StandinAccount, field: SampleField, value: unknown): void {
      // The clock moves first, so that the edit is later than any read so far.
      now += 1;
      field.editOnWeb(account, value);
      note(account, field, true);
    },
  };
}

export type Web = ReturnType<typeof createWeb>;
