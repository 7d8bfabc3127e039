import { valueEqual } from '../../layout/merge.ts';
import { messageOf } from '../../lib/failure.ts';
import { isFields } from '../../lib/read.ts';
import { mergeEditedEventRules } from '../../rules/editedRules.ts';
import type { EventRule } from '../../rules/rule.ts';
import { tenantPathPrefix } from './desk.ts';
import { requestJson } from './request.ts';
import { adoptRules, stage } from './stage.ts';
import { inTurn, takeIfUntouched } from './stageSync.ts';
import { accountSignal, createSlice, forAccount } from './store.ts';

type Rules = readonly EventRule[];

const reading = createSlice({
  /** Until the list was read, nothing of it may be edited. */
  loaded: false,
  /** Why the last reading failed. */
  failure: '',
});

/** The account's whole list, as the service had it last: what every editor of rules shows and starts from. */
export const eventRules = {
  get() {
    const { saved, loaded } = stage.get();
    const { failure, ...read } = reading.get();
    return { rules: saved.timeGameRules, loaded: loaded && read.loaded, failure };
  },
};

const routeOf = () => `${tenantPathPrefix()}/api/tiktok/event-rules`;

async function readRules(): Promise<Rules> {
  const { rules } = await requestJson(routeOf());
  if (!Array.isArray(rules)) throw new Error('Không tải được luật hiện tại');
  return rules.filter(isFields);
}

function take(rules: Rules): void {
  adoptRules(rules);
  reading.set({ loaded: true, failure: '' });
}

let writes = 0;

/** Reads the list as the service has it now. */
export async function loadEventRules(): Promise<void> {
  const before = writes;
  try {
    const rules = await forAccount(readRules());
    // What was read beside a write may be older than it.
    if (rules && before === writes) take(rules);
  } catch (failure) {
    reading.set({ failure: messageOf(failure) });
  }
}

/**
 * Writes the list with a change, which is made to the list as the service has it then. Takes its turn among the stage's
 * saves: they write the places of the icons into the same list. `before` does what else belongs to the change, and tells
 * whether the service has changed the list for it. Fails with a sentence for the user; undefined when the account has
 * changed.
 */
export function writeEventRules(
  change: (stored: Rules) => Rules,
  before?: () => Promise<boolean>,
): Promise<Rules | undefined> {
  return inTurn(async () => {
    const account = accountSignal();
    let stored = await readRules();
    let rules = change(stored);
    account.throwIfAborted();
    if (await before?.()) {
      stored = await readRules();
      rules = change(stored);
    }
    account.throwIfAborted();
    if (!valueEqual(rules, stored)) await requestJson(routeOf(), 'POST', { rules });
    account.throwIfAborted();
    writes += 1;
    take(rules);
    // The host has a copy of its own, and would tell the old rules with its next answer.
    await takeIfUntouched();
    return rules;
  });
}

/**
 * Writes an edit of the list. What the web has changed since stays; a rule that both sides have changed refuses the
 * save. An edit begins at the list as it is when its turn comes, unless it says from which one it started.
 */
export function saveEventRulesMerged(
  edit: (rules: Rules) => Rules,
  start?: Rules,
  before?: () => Promise<boolean>,
): Promise<Rules | undefined> {
  return writeEventRules((stored) => {
    const base = start ?? eventRules.get().rules;
    return mergeEditedEventRules(stored, base, edit(base));
  }, before);
}
