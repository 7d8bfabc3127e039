/**
 * One read and one save of a full stage, without the service's own time, and one edit from memory with its answer,
 * beside the plain parsing and printing of the same texts.
 */
import { createAccounts } from '../src/account/host/accounts.ts';
import type { ServiceClient } from '../src/account/service.ts';
import { createStudio } from '../src/layout/host/studio.ts';
import { fieldsOf } from '../src/lib/read.ts';
import { WIDGETS } from '../src/widgets/catalogue.ts';
import { DEFAULT_DONATE_EFFECTS_STATE } from '../src/widgets/donateEffects.ts';
import { layerDefaults } from '../src/widgets/layerSettings.ts';
import { sampleSession } from '../standins/samples/sampleSession.ts';
import { compare, type Turn, timeOf } from './compare.ts';

const session = sampleSession();
const widgets = Object.fromEntries(
  WIDGETS.map(({ id, size: [width, height] }) => [
    id,
    {
      enabled: true,
      width,
      height,
      position: { preset: 'custom', x: 50, y: 50 },
      config: layerDefaults(id),
    },
  ]),
);
const rules = Array.from({ length: 500 }, (_, index) => ({
  id: `rule-${index}`,
  name: `Luật ${index}`,
  sourceWidget: index % 2 ? 'time-game' : 'vip-gift-video',
  trigger: { type: 'gift' },
  conditions: [{ giftIdIn: [String(index)], minGiftCount: 2 }],
  actions: [{ type: 'time_game_delta', seconds: 30, iconX: index % 100, iconY: 20, iconSize: 34 }],
}));

const settings = {
  success: true,
  overlay_ui_settings: JSON.stringify(DEFAULT_DONATE_EFFECTS_STATE),
  app_widgets_settings: JSON.stringify(widgets),
  sakura_enable: 'true',
  speech_template: 'Cảm ơn {name}',
};
const texts = {
  settings: JSON.stringify(settings),
  rules: JSON.stringify({ success: true, rules }),
};

/** The texts that an operation has read and sent. */
let read: string[] = [];
let sent: { readonly isRules: boolean; readonly text: string }[] = [];

/** Answers at once. Reading and printing JSON is part of the desk's own work, so it stays in. */
const service: ServiceClient = {
  async call(_, { path, body }) {
    const isRules = path.endsWith('event-rules');
    if (body !== undefined) {
      sent.push({ isRules, text: JSON.stringify(body) });
      return { status: 200, ok: true, body: { success: true } };
    }
    const text = isRules ? texts.rules : texts.settings;
    read.push(text);
    return { status: 200, ok: true, body: fieldsOf(JSON.parse(text)) };
  },
};

/** Takes what was sent into the account, in the service's own time. */
function store(): void {
  for (const { isRules, text } of sent) {
    const name = isRules ? 'rules' : 'settings';
    texts[name] = JSON.stringify({ ...JSON.parse(texts[name]), ...JSON.parse(text) });
  }
}

let revision = 0;
const nextRevision = () => {
  revision += 1;
  return revision;
};
const account = createAccounts({ read: () => session }).current();
const studio = createStudio({ service, nextRevision, ratio: () => '9:16' }, account);

/** Parses and prints what an operation had to, with the records that lie in it as texts. */
function least(): Promise<number> {
  const records = sent.map(({ text }) => JSON.parse(text));
  return timeOf(() => {
    for (const text of read) {
      for (const value of Object.values(fieldsOf(JSON.parse(text)))) {
        if (typeof value === 'string' && value.startsWith('{')) JSON.parse(value);
      }
    }
    for (const record of records) JSON.stringify(record);
  });
}

async function measure(name: string, work: () => unknown): Promise<Turn> {
  [read, sent] = [[], []];
  const desk = await timeOf(work);
  store();
  return { desk: { [name]: desk }, least: { [name]: await least() } };
}

let round = 0;
const place = () => ({ widgets: [{ id: 'goal', x: (round % 90) + 1 }] });

await compare(
  60,
  () => measure('a read', studio.pull),
  () =>
    measure('a save', async () => {
      round += 1;
      const icon = { id: 'tg-icon-rule-1', subType: 'tg-icon', x: round % 90 } as const;
      studio.edit({ ...place(), subItems: [icon] });
      const { success } = await studio.save({ dirtyIds: ['goal', 'tg-icon-rule-1'] });
      if (!success) throw new Error('Not saved');
    }),
  async () => {
    round += 1;
    const request = JSON.stringify(place());
    const answer = () => JSON.stringify(studio.layout());
    const desk = await timeOf(() => {
      studio.edit(JSON.parse(request));
      answer();
    });
    const least = await timeOf(() => {
      JSON.parse(request);
      answer();
    });
    return { desk: { 'an edit': desk }, least: { 'an edit': least } };
  },
);
studio.close();
