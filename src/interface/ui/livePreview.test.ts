/*
 * Checks through a fake host how drag previews queue while a request is under way, and that an
 * account change drops what still waited.
 */
import { expect, test } from 'vitest';
import { createFakeHost } from '../../../standins/desk/fakeHost.ts';
import { schedulePreviewPush } from './livePreview.ts';
import { changeAccount } from './store.ts';

const ROUTE = '/local/studio-live-preview';
const rocket = (x: number) => ({ kind: 'widget', appId: 'rocket', x });

test('one preview is under way, and each item goes next as it stands then', async () => {
  const host = createFakeHost();
  schedulePreviewPush(rocket(1));
  const first = await host.asked(ROUTE);
  schedulePreviewPush(rocket(2));
  schedulePreviewPush({ kind: 'core', widgetId: 'popup', x: 9 });
  schedulePreviewPush(rocket(3));
  expect(host.open()).toEqual([]);

  first.answer({ success: true });
  const next = await host.asked(ROUTE);
  // Setting a Map key again keeps its place, so rocket(3) takes the slot of rocket(2), ahead of
  // the popup that was queued before it.
  expect(next.body).toEqual({ items: [rocket(3), { kind: 'core', widgetId: 'popup', x: 9 }] });

  schedulePreviewPush(rocket(4));
  changeAccount();
  schedulePreviewPush(rocket(50));
  expect((await host.asked(ROUTE)).body).toEqual({ items: [rocket(50)] });
});
