/**
 * A window of the desk and somebody on the web edit the same stage at random, while the service answers late, refuses,
 * and loses answers. Whatever the order, nobody loses an edit.
 */
import fc from 'fast-check';
import { afterAll, expect, test, vi } from 'vitest';
import { readUntouched, SAMPLE_FIELDS, type SampleField } from './stageFields.ts';
import { WINDOWS, type WindowKind } from './stageWindows.ts';
import { createStageWorld, type Outcome } from './stageWorld.ts';

afterAll(() => vi.unstubAllGlobals());

type Step =
  | { readonly do: 'edit' | 'edit on the web'; readonly field: number; readonly value: number }
  | { readonly do: 'pull' | 'save' | 'switch the account' }
  | { readonly do: 'let the service go on'; readonly call: number; readonly outcome: Outcome };

const pick = <Item>(list: readonly Item[], index: number) => list[index % list.length];
const settled = () => new Promise(setImmediate);

/** Each side has fields of its own, so that it is plain what has to become of them. */
async function play(kind: WindowKind, fields: readonly SampleField[], script: readonly Step[]) {
  const ours = fields.filter((_, index) => index % 2 === 0);
  const theirs = fields.filter((_, index) => index % 2 === 1);
  const world = createStageWorld();
  const untouched = readUntouched(world.account());
  let page = WINDOWS[kind](world);
  const work: Promise<unknown>[] = [];

  /** What every field was set to last; nothing when the edit was given up. */
  const values = new Map(
    SAMPLE_FIELDS.map((field) => [field, field.onService(world.account())] as const),
  );

  async function take(step: Step): Promise<void> {
    switch (step.do) {
      case 'edit': {
        const field = pick(ours, step.field);
        if (!field || !page.edit(field, pick(field.values, step.value))) break;
        values.set(field, field.onStage(page.layout()));
        break;
      }
      case 'edit on the web': {
        const field = pick(theirs, step.field);
        if (!field || world.isWriting()) break;
        field.editOnWeb(world.account(), pick(field.values, step.value));
        values.set(field, field.onService(world.account()));
        break;
      }
      case 'pull':
        work.push(page.pull());
        break;
      case 'save':
        work.push(page.save());
        break;
      case 'switch the account':
        world.switchAccount();
        page = WINDOWS[kind](world);
        values.clear();
        break;
      case 'let the service go on': {
        const [goOn] = world.waiting.splice(step.call % Math.max(1, world.waiting.length), 1);
        goOn?.(step.outcome);
      }
    }
    await settled();
  }

  await world.finish(page.pull());
  for (const step of script) await take(step);
  await world.finish(Promise.all(work));
  while (!page.isClean()) await world.finish(page.save());
  await world.finish(page.pull());

  const account = world.account();
  expect(readUntouched(account)).toEqual(untouched);
  for (const field of SAMPLE_FIELDS) {
    const value = field.onService(account);
    expect([field.name, field.onStage(page.layout())]).toEqual([field.name, value]);
    if (values.has(field)) expect([field.name, value]).toEqual([field.name, values.get(field)]);
  }
}

const someKind = fc.constantFrom<WindowKind>('interface', 'plain page');
/** Few fields at a time, often of one item, so that both sides meet in it. */
const someFields = fc.oneof(
  fc.shuffledSubarray([...SAMPLE_FIELDS], { minLength: 1, maxLength: 5 }),
  fc
    .constantFrom(...SAMPLE_FIELDS)
    .chain(({ item }) => fc.shuffledSubarray(SAMPLE_FIELDS.filter((field) => field.item === item))),
);
const number = fc.nat(1000);
const edit = (name: 'edit' | 'edit on the web') =>
  fc.record({ do: fc.constant(name), field: number, value: number });
const outcome = fc.oneof(
  { weight: 4, arbitrary: fc.constant('answer' as const) },
  fc.constantFrom('refuse' as const, 'stay silent' as const, 'lose the answer' as const),
);
const steps = fc.array(
  fc.oneof(
    { weight: 25, arbitrary: edit('edit') },
    { weight: 15, arbitrary: edit('edit on the web') },
    { weight: 8, arbitrary: fc.record({ do: fc.constant('pull' as const) }) },
    { weight: 12, arbitrary: fc.record({ do: fc.constant('save' as const) }) },
    { weight: 1, arbitrary: fc.record({ do: fc.constant('switch the account' as const) }) },
    {
      weight: 70,
      arbitrary: fc.record({
        do: fc.constant('let the service go on' as const),
        call: number,
        outcome,
      }),
    },
  ),
  { minLength: 5, maxLength: 80 },
);

const set = (name: 'edit' | 'edit on the web', value: number): Step => ({
  do: name,
  field: 0,
  value,
});
const answers = (count: number, last: Outcome): readonly Step[] =>
  Array.from({ length: count }, (_, index) => ({
    do: 'let the service go on',
    call: 0,
    outcome: index === count - 1 ? last : 'answer',
  }));

/** Chance seldom comes upon these. */
const examples: [WindowKind, SampleField[], Step[]][] = [
  // A save arrives without an answer, and the user takes the edit back.
  [
    'interface',
    fieldsNamed('goal.x'),
    [set('edit', 0), { do: 'save' }, ...answers(3, 'lose the answer'), set('edit', 2)],
  ],
  // A save of one icon fails after the web has changed another one.
  [
    'interface',
    fieldsNamed('rule-0.labelText', 'tg-1.iconSize'),
    [set('edit on the web', 2), set('edit', 1), { do: 'save' }, ...answers(5, 'stay silent')],
  ],
  // The web has moved an icon up; here it is moved aside, and again before that is saved.
  [
    'interface',
    fieldsNamed('rule-0.iconX', 'rule-0.iconY'),
    [
      set('edit on the web', 1),
      set('edit', 1),
      { do: 'save' },
      ...answers(3, 'answer'),
      set('edit', 2),
    ],
  ],
  // An icon's first label arrives without an answer, and the user takes it back.
  [
    'interface',
    fieldsNamed('rule-0.labelText'),
    [set('edit', 1), { do: 'save' }, ...answers(5, 'lose the answer'), set('edit', 0)],
  ],
];

function fieldsNamed(...names: readonly string[]): SampleField[] {
  return names.flatMap((name) => SAMPLE_FIELDS.find((field) => field.name === name) ?? []);
}

test('nobody loses an edit, and nothing else is written', async () => {
  const numRuns = Number(process.env.RUNS ?? 1000);
  const story = fc.asyncProperty(someKind, someFields, steps, play);
  await fc.assert(story, { numRuns, examples });
}, 600_000);
