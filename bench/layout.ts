/** One read and one save of a full stage, without the service's own time, and one edit from memory. */
import { createAccounts } from '../src/account/host/accounts.ts';
import { sampleSession } from '../src/account/sampleSession.ts';
import type { ServiceClient } from '../src/account/service.ts';
import { createStudio } from '../src/layout/host/studio.ts';
import type { Fields } from '../src/lib/read.ts';
import { WIDGETS } from '../src/widgets/catalogue.ts';
import { DEFAULT_DONATE_EFFECTS_STATE } from '../src/widgets/donateEffects.ts';
import { layerDefaults } from '../src/widgets/layerSettings.ts';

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

const settings: Record<string, unknown> = {
  success: true,
  overlay_ui_settings: JSON.stringify(DEFAULT_DONATE_EFFECTS_STATE),
  app_widgets_settings: JSON.stringify(widgets),
  sakura_enable: 'true',
  speech_template: 'Cảm ơn {name}',
};
let rulesText = JSON.stringify({ success: true, rules });

/** Answers at once. Reading and writing JSON is part of the desk's own work, so it stays in. */
const service: ServiceClient = {
  async call(_, { path, body }) {
    const sent = body === undefined ? undefined : JSON.stringify(body);
    const isRules = path.endsWith('event-rules');
    if (sent && isRules) rulesText = `{"success":true,${sent.slice(1)}`;
    else if (sent && path.endsWith('saveConfig')) Object.assign(settings, JSON.parse(sent));
    const answer: Fields = sent ? { success: true } : isRules ? JSON.parse(rulesText) : settings;
    return { status: 200, ok: true, body: answer };
  },
};
let revision = 0;
const nextRevision = () => {
  revision += 1;
  return revision;
};
const account = createAccounts({ read: () => session }).current();
const studio = createStudio({ service, nextRevision }, account);

async function measure(name: string, limitMs: number, work: (round: number) => unknown) {
  const times: number[] = [];
  for (let round = 0; round < 60; round += 1) {
    const start = performance.now();
    await work(round);
    times.push(performance.now() - start);
  }
  const [median = 0, slowest = 0] = [times.sort((a, b) => a - b)[30], times.at(-1)];
  const verdict = median < limitMs ? 'ok' : 'TOO SLOW';
  console.log(`${name}: ${median.toFixed(2)} ms, at most ${slowest.toFixed(1)} (${verdict})`);
}

const place = (round: number) => ({ widgets: [{ id: 'goal', x: round + 1 }] });
const icon = (round: number) => ({ id: 'tg-icon-rule-1', subType: 'tg-icon', x: round }) as const;

await measure('a read', 20, () => studio.pull());
await measure('a save', 20, async (round) => {
  studio.edit({ ...place(round), subItems: [icon(round)] });
  const { success } = await studio.save({ dirtyIds: ['goal', 'tg-icon-rule-1'] });
  if (!success) throw new Error('Not saved');
});
await measure('an edit', 2, (round) => studio.edit(place(round)));
studio.close();
