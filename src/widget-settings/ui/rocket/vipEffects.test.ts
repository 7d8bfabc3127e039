/*
 * Tests the VIP store against a fake host whose requests are answered by hand, so the test decides
 * when an answer arrives and what is typed before it does. Each test starts with a changed account
 * and one effect, "Galaxy", already read.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createFakeHost } from '../../../../standins/desk/fakeHost.ts';
import { notices } from '../../../interface/ui/notices.ts';
import { changeAccount } from '../../../interface/ui/store.ts';
import {
  editVipEffect,
  isLibraryUnsaved,
  loadVipLibrary,
  saveVipEffect,
  vipEffects,
} from './vipEffects.ts';

const EFFECTS = '/api/vip/effects';
let host: ReturnType<typeof createFakeHost>;

async function load(name: string) {
  // Not awaited yet: the loading ends only after both requests have got the answers given below.
  const loaded = loadVipLibrary();
  (await host.asked(EFFECTS)).answer({ success: true, effects: [{ id: 'e', name }] });
  (await host.asked('/api/vip/profiles?limit=15')).answer({ success: true, profiles: [] });
  await loaded;
}

beforeEach(async () => {
  host = createFakeHost();
  changeAccount();
  await load('Galaxy');
});
afterEach(() => vi.unstubAllGlobals());

test('an effect keeps what was typed until that is saved, and saves follow each other', async () => {
  editVipEffect('e', { popupText: 'Chào' });
  await load('Renamed on the web');
  expect(vipEffects()).toMatchObject([{ name: 'Renamed on the web', popupText: 'Chào' }]);

  const first = saveVipEffect('e');
  const sent = await host.asked(EFFECTS);
  // Typed while the first save is on its way, so that save doesn't carry it.
  editVipEffect('e', { videoUrl: '/a.webm' });
  const saves = [saveVipEffect('e'), saveVipEffect('e')];
  // The first save has no answer yet, so neither of the two queued ones has sent anything.
  expect(host.open()).toEqual([]);
  sent.answer({ success: true });
  await first;
  // The popup text is stored by now, but the video link is still an edit.
  expect(isLibraryUnsaved()).toBe(true);

  const second = await host.asked(EFFECTS);
  expect(second.body).toMatchObject({ id: 'e', popupText: 'Chào', videoUrl: '/a.webm' });
  second.answer({ success: false, error: 'Máy chủ bận' }, 500);
  // The failed save left the edits in place, so the next in the queue sends them again. Had it
  // succeeded, this one would have found nothing to send.
  const third = await host.asked(EFFECTS);
  expect(notices.get().toast).toBe('Máy chủ bận');
  third.answer({ success: true });
  await Promise.all(saves);
  expect([isLibraryUnsaved(), host.open()]).toEqual([false, []]);
});
