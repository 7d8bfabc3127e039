/**
 * A window of the desk and somebody on the web edit the same accounts at random, while the service answers
 * late, refuses, and loses answers. Whatever the order: each save writes exactly what a careful person would.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { readUntouched, SAMPLE_FIELDS, type SampleField } from './sampleFields.ts';
import { createWeb, type Outcome } from './sampleWeb.ts';
import { createWindow } from './sampleWindow.ts';

type Step =
  | { readonly do: 'edit' | 'edit on the web'; readonly field: number; readonly value: number }
  | { readonly do: 'pull' | 'switch the account' }
  | { readonly do: 'save'; readonly ask: boolean; readonly keepWeb: boolean }
  | { readonly do: 'let the service go on'; readonly call: number; readonly outcome: Outcome };

const number = fc.nat(1000);
const edits = (name: 'edit' | 'edit on the web') =>
  fc.record({ do: fc.constant(name), field: number, value: number });
const steps = fc.array(
  fc.oneof(
    { weight: 5, arbitrary: edits('edit') },
    { weight: 4, arbitrary: edits('edit on the web') },
    { weight: 2, arbitrary: fc.record({ do: fc.constant('pull' as const) }) },
    {
      weight: 3,
      arbitrary: fc.record({
        do: fc.constant('save' as const),
        ask: fc.boolean(),
        keepWeb: fc.boolean(),
      }),
    },
    { weight: 1, arbitrary: fc.record({ do: fc.constant('switch the account' as const) }) },
    {
      weight: 16,
      arbitrary: fc.record({
        do: fc.constant('let the service go on' as const),
        call: number,
        outcome: fc.oneof(
          { weight: 4, arbitrary: fc.constant('answer' as const) },
          fc.constantFrom('refuse' as const, 'stay silent' as const, 'lose the answer' as const),
        ),
      }),
    },
  ),
  { minLength: 5, maxLength: 80 },
);

const pick = <Item>(list: readonly Item[], index: number) => list[index % list.length];
const settled = () => new Promise(setImmediate);

async function play(names: readonly string[], script: readonly Step[]): Promise<void> {
  const fields = SAMPLE_FIELDS.filter(({ name }) => names.includes(name));
  const web = createWeb();
  const untouched = web.accounts.map(readUntouched);
  const desk = createWindow(web);
  const work: Promise<unknown>[] = [];
  /** Who has edited a field, and its last value; nothing when both sides have, or an edit was given up. */
  const edited = new Map<
    SampleField,
    { readonly by: string; readonly value: unknown } | undefined
  >();
  function note(by: string, field: SampleField, value: unknown): void {
    const isTheirs = edited.has(field) && edited.get(field)?.by !== by;
    edited.set(field, isTheirs ? undefined : { by, value });
  }

  /** A failure shows when everything has come to rest. */
  function begin(task: Promise<unknown>): void {
    task.catch(() => undefined);
    work.push(task);
  }

  async function take(step: Step): Promise<void> {
    switch (step.do) {
      case 'edit': {
        const field = pick(fields, step.field);
        const value = pick(field?.values ?? [], step.value);
        if (field && desk.edit(field, value)) note('desk', field, value);
        break;
      }
      case 'edit on the web': {
        const field = pick(fields, step.field);
        const value = pick(field?.values ?? [], step.value);
        if (field && !web.isWriting()) {
          web.edit(desk.account(), field, value);
          note('web', field, value);
        }
        break;
      }
      case 'pull':
        begin(desk.pull());
        break;
      case 'save':
        begin(desk.save(step.ask, step.keepWeb));
        break;
      case 'switch the account':
        desk.switchAccount();
        for (const field of SAMPLE_FIELDS) edited.set(field, undefined);
        break;
      case 'let the service go on': {
        const [goOn] = web.waiting.splice(step.call % Math.max(1, web.waiting.length), 1);
        goOn?.(step.outcome);
      }
    }
    await settled();
  }

  async function finish(): Promise<void> {
    while (web.waiting.length > 0) {
      web.waiting.shift()?.('answer');
      await settled();
    }
    await Promise.all(work);
  }

  for (const step of script) await take(step);
  await finish();
  while (!desk.isClean()) {
    await take({ do: 'save', ask: false, keepWeb: false });
    await finish();
  }
  await take({ do: 'pull' });
  await finish();
  expect(web.accounts.map(readUntouched)).toEqual(untouched);
  for (const field of SAMPLE_FIELDS) {
    const onService = field.onService(desk.account());
    expect([field.name, field.onStage(desk.view())]).toEqual([field.name, onService]);
    const { value } = edited.get(field) ?? { value: onService };
    expect([field.name, onService]).toEqual([field.name, value]);
  }
}

/** Few fields at a time, often of one item, so that both sides meet in them. */
const namesOf = (fields: readonly SampleField[]) => fields.map(({ name }) => name);
const someFields = fc.oneof(
  fc.subarray(namesOf(SAMPLE_FIELDS), { minLength: 1, maxLength: 5 }),
  fc
    .constantFrom(...SAMPLE_FIELDS)
    .map(({ item }) => namesOf(SAMPLE_FIELDS.filter((field) => field.item === item))),
);

const answers = (count: number, last: Outcome = 'answer'): readonly Step[] =>
  Array.from({ length: count }, (_, index) => ({
    do: 'let the service go on',
    call: 0,
    outcome: index === count - 1 ? last : 'answer',
  }));
const edit = (field: number, value: number): Step => ({ do: 'edit', field, value });
const editOnWeb = (field: number, value: number): Step => ({
  do: 'edit on the web',
  field,
  value,
});
const save: Step = { do: 'save', ask: false, keepWeb: false };
const loaded: readonly Step[] = [{ do: 'pull' }, ...answers(4)];

/** Chance seldom comes upon these. */
const examples: [string[], Step[]][] = [
  // A save arrives without an answer, and the user takes the edit back.
  [['goal.x'], [...loaded, edit(0, 0), save, ...answers(3, 'lose the answer'), edit(0, 2)]],
  // Only half of a save succeeds, and the user takes that half back.
  [
    ['goal.x', 'tg-1.iconX'],
    [...loaded, edit(0, 0), edit(1, 2), save, ...answers(5, 'refuse'), edit(0, 2)],
  ],
  // An icon without a stored place is moved and put back, while the web moves it.
  [['rule-0.iconX'], [...loaded, edit(0, 1), edit(0, 0), editOnWeb(0, 2), save]],
  // The web has moved an icon up; here it is moved aside, and again before that is saved.
  [
    ['rule-0.iconX', 'rule-0.iconY'],
    [...loaded, editOnWeb(1, 1), edit(0, 1), save, ...answers(3), edit(0, 2)],
  ],
  // A save of one icon fails after the web has changed another one.
  [
    ['tg-1.iconSize', 'rule-0.labelText'],
    [...loaded, editOnWeb(0, 2), edit(1, 1), save, ...answers(5, 'stay silent')],
  ],
  // An icon's first label arrives without an answer, and the user takes it back.
  [
    ['rule-0.labelText'],
    [...loaded, edit(0, 1), save, ...answers(5, 'lose the answer'), edit(0, 0)],
  ],
];

test('no edit is lost, nothing else is written, and only true conflicts are asked', async () => {
  const numRuns = Number(process.env.RUNS ?? 700);
  await fc.assert(fc.asyncProperty(someFields, steps, play), { numRuns, examples });
}, 600_000);
