/**
 * Two windows of the desk and somebody on the web edit the same stage at random, while the service answers late, refuses
 * and loses answers, and accounts come and go. Whatever the order, nobody loses an edit.
 */
import fc from 'fast-check';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { readUntouched, SAMPLE_FIELDS, type SampleField } from './stageFields.ts';
import { loadInterface, openPlainPage, type StageWindow } from './stageWindows.ts';
import { createStageWorld, type Outcome, type StageWorld } from './stageWorld.ts';

vi.mock(
  '../../src/lib/host/listen.ts',
  async () => (await import('./inProcessServer.ts')).listening,
);

type OpenWindow = (world: StageWorld) => StageWindow;
let interfaces: readonly OpenWindow[];

beforeAll(async () => {
  interfaces = [await loadInterface(), await loadInterface()];
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterAll(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

type Account = keyof StageWorld['accounts'];
type Step =
  | { readonly do: 'edit'; readonly window: number; readonly field: number; readonly value: number }
  | { readonly do: 'edit on the web'; readonly field: number; readonly value: number }
  | { readonly do: 'pull' | 'save' | 'poll'; readonly window: number }
  | { readonly do: 'sign in'; readonly name: Account }
  | { readonly do: 'sign out' | 'wait' | 'read often' }
  | { readonly do: 'let the service go on'; readonly call: number; readonly outcome: Outcome };

const pick = <Item>(list: readonly Item[], index: number) => list[index % list.length];
async function settled() {
  for (let turn = 0; turn < 4; turn += 1) await new Promise(setImmediate);
}

/** Each side has fields of its own, so that it is plain what has to become of them. */
async function play(
  kinds: readonly OpenWindow[],
  fields: readonly SampleField[],
  script: readonly Step[],
) {
  const world = await createStageWorld();
  const sides = kinds.length + 1;
  const fieldsOfSide = (side: number) => fields.filter((_, index) => index % sides === side);
  const untouched = readUntouched(world.accounts.lan);
  const work: Promise<unknown>[] = [];
  await world.command('/local/login', { username: 'lan' });
  const windows = kinds.map((open) => open(world));

  /** What every field was set to last; nothing when the edit was given up. */
  const wanted = Object.values(world.accounts).map((account) => ({
    account,
    values: new Map(SAMPLE_FIELDS.map((field) => [field, field.onService(account)] as const)),
  }));
  const valuesOf = (slug: string) => wanted.find(({ account }) => account.slug === slug)?.values;

  async function poll(side: number): Promise<void> {
    const window = windows[side];
    if (!window) return;
    // Only another account drops edits.
    if (window.account() !== world.session()?.tenantSlug && !window.isClean()) {
      for (const field of fieldsOfSide(side)) valuesOf(window.account())?.delete(field);
    }
    await window.poll();
  }

  async function take(step: Step): Promise<void> {
    switch (step.do) {
      case 'edit': {
        const side = step.window % windows.length;
        const [window, field] = [windows[side], pick(fieldsOfSide(side), step.field)];
        if (!window || !field || !window.edit(field, pick(field.values, step.value))) break;
        valuesOf(window.account())?.set(field, field.onStage(window.layout()));
        break;
      }
      case 'edit on the web': {
        const field = pick(fieldsOfSide(windows.length), step.field);
        if (!field || world.isWriting()) break;
        const { lan } = world.accounts;
        field.editOnWeb(lan, pick(field.values, step.value));
        valuesOf(lan.slug)?.set(field, field.onService(lan));
        break;
      }
      case 'pull':
        work.push(Promise.resolve(pick(windows, step.window)?.pull()));
        break;
      case 'save':
        work.push(Promise.resolve(pick(windows, step.window)?.save()));
        break;
      case 'poll':
        await poll(step.window % windows.length);
        break;
      case 'sign in':
        work.push(world.command('/local/login', { username: step.name }));
        break;
      case 'sign out':
        work.push(world.command('/local/logout'));
        break;
      case 'wait':
        await vi.advanceTimersByTimeAsync(3_000);
        break;
      case 'read often':
        for (let time = 0; time < 33; time += 1) {
          await world.finish(world.request('/local/studio-layout?remote=1'));
        }
        break;
      case 'let the service go on': {
        const [goOn] = world.waiting.splice(step.call % Math.max(1, world.waiting.length), 1);
        goOn?.(step.outcome);
      }
    }
    await settled();
  }

  try {
    for (const side of windows.keys()) await poll(side);
    await world.finish(Promise.all(windows.map((window) => window.pull())));
    for (const step of script) await take(step);
  } finally {
    await world.finish(Promise.allSettled(work));
  }
  if (world.session()?.username !== 'lan') await world.command('/local/login', { username: 'lan' });
  for (const side of windows.keys()) await poll(side);
  await settled();
  for (const window of windows) {
    await world.finish(window.pull());
    for (let time = 0; time < 3 && !window.isClean(); time += 1) await world.finish(window.save());
    expect(window.isClean()).toBe(true);
  }
  for (const window of windows) await world.finish(window.pull());

  const { lan } = world.accounts;
  expect(readUntouched(lan)).toEqual(untouched);
  for (const { account, values } of wanted) {
    for (const [field, value] of values) {
      expect([account.slug, field.name, field.onService(account)]).toEqual([
        account.slug,
        field.name,
        value,
      ]);
    }
  }
  for (const [side, window] of windows.entries()) {
    for (const field of SAMPLE_FIELDS) {
      expect([side, field.name, field.onStage(window.layout())]).toEqual([
        side,
        field.name,
        field.onService(lan),
      ]);
    }
  }
}

/** Few fields at a time, often of one item, so that all sides meet in it. */
const someFields = fc.oneof(
  fc.shuffledSubarray([...SAMPLE_FIELDS], { minLength: 1, maxLength: 6 }),
  fc
    .constantFrom(...SAMPLE_FIELDS)
    .chain(({ item }) => fc.shuffledSubarray(SAMPLE_FIELDS.filter((field) => field.item === item))),
);
const number = fc.nat(1000);
const window = fc.nat(1);
const outcome = fc.oneof(
  { weight: 4, arbitrary: fc.constant('answer' as const) },
  fc.constantFrom('refuse' as const, 'stay silent' as const, 'lose the answer' as const),
);
const does = <Name extends string>(...names: readonly Name[]) => fc.constantFrom(...names);
const steps = fc.array(
  fc.oneof(
    {
      weight: 25,
      arbitrary: fc.record({ do: does('edit'), window, field: number, value: number }),
    },
    {
      weight: 15,
      arbitrary: fc.record({ do: does('edit on the web'), field: number, value: number }),
    },
    { weight: 25, arbitrary: fc.record({ do: does('pull', 'save', 'save', 'poll'), window }) },
    {
      weight: 2,
      arbitrary: fc.record({ do: does('sign in'), name: does('lan', 'lan', 'minh') }),
    },
    { weight: 2, arbitrary: fc.record({ do: does('sign out', 'wait') }) },
    {
      weight: 80,
      arbitrary: fc.record({ do: does('let the service go on'), call: number, outcome }),
    },
  ),
  { minLength: 5, maxLength: 80 },
);

const edit = (value: number, side = 0): Step => ({ do: 'edit', window: side, field: 0, value });
const save = (side = 0): Step => ({ do: 'save', window: side });
const answers = (count: number, last: Outcome = 'answer'): readonly Step[] =>
  Array.from({ length: count }, (_, index) => ({
    do: 'let the service go on',
    call: 0,
    outcome: index === count - 1 ? last : 'answer',
  }));

/** Chance seldom comes upon these. The fields are the first window's, the second one's, and the web's. */
const examples: [SampleField[], Step[]][] = [
  // A save arrives without an answer, and the user takes the edit back.
  [fieldsNamed('goal.x'), [edit(0), save(), ...answers(3, 'lose the answer'), edit(2)]],
  // The same, and meanwhile another window saves something else of that item.
  [
    fieldsNamed('speechTemplate', 'voiceDonate:volume'),
    [edit(1), save(), ...answers(3, 'lose the answer'), edit(1, 1), save(1), ...answers(4)],
  ],
  // A save of one icon fails after the web has changed another one.
  [
    fieldsNamed('rule-0.labelText', 'goal.x', 'tg-1.iconSize'),
    [{ do: 'edit on the web', field: 0, value: 2 }, edit(1), save(), ...answers(5, 'stay silent')],
  ],
  // The web has moved an icon up; here it is moved aside, and again before that is saved.
  [
    fieldsNamed('rule-0.iconX', 'goal.x', 'rule-0.iconY'),
    [{ do: 'edit on the web', field: 0, value: 1 }, edit(1), save(), ...answers(3), edit(2)],
  ],
  // An icon's first label arrives without an answer, and the user takes it back.
  [fieldsNamed('rule-0.labelText'), [edit(1), save(), ...answers(5, 'lose the answer'), edit(0)]],
  // The host has long forgotten what the window saw.
  [fieldsNamed('goal.x'), [edit(0), { do: 'read often' }, save()]],
];

function fieldsNamed(...names: readonly string[]): SampleField[] {
  return names.flatMap((name) => SAMPLE_FIELDS.find((field) => field.name === name) ?? []);
}

const numRuns = Number(process.env.RUNS ?? 200);

test('nobody loses an edit, and nothing else is written', async () => {
  const story = fc.asyncProperty(someFields, steps, (fields, script) =>
    play(interfaces, fields, script),
  );
  await fc.assert(story, { numRuns, examples });
}, 3_600_000);

test('nor do a window and a simple page, which leaves its edits to the host', async () => {
  const isSwitch = ({ do: name }: Step) => name === 'sign in' || name === 'sign out';
  const story = fc.asyncProperty(someFields, steps, (fields, script) =>
    play(
      [...interfaces.slice(1), openPlainPage],
      fields,
      script.filter((one) => !isSwitch(one)),
    ),
  );
  await fc.assert(story, { numRuns });
}, 3_600_000);
