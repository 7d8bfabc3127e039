/*
 * Renders the whole dashboard into the DOM against a fake host and checks what the user reads
 * there. Each test begins signed in, with an overlay link and a sample connector snapshot. It then
 * changes the stores or answers the page's requests by hand, and reads the page again.
 */
import { render } from 'preact';
import { act } from 'preact/test-utils';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { createFakeHost } from '../../../standins/desk/fakeHost.ts';
import { sampleLiveSnapshot } from '../../../standins/samples/sampleSnapshot.ts';
import { desk } from '../../interface/ui/desk.ts';
import { changeAccount } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { DashboardPage } from './DashboardPage.tsx';

const STUDIO = '/local/studio-source?live=0';

let host: ReturnType<typeof createFakeHost>;
let place: HTMLElement;

const source = (width: number, height: number, supported = true) => ({ width, height, supported });
const text = (selector: string) => place.querySelector(selector)?.textContent ?? '';
/**
 * The LIVE Studio figure is found by the shortcut in its title; its value is the bold text.
 */
const figure = () => text('[title*="Alt+3"] b');
/**
 * Written for five steps: with another number of them this gives undefined, and the expectations
 * fail.
 */
const count = () => /\d\/5/.exec(text('#dashboardReadiness'))?.[0];
const next = () => place.querySelector('li[data-next="true"]')?.getAttribute('data-item');

/**
 * Waits until the page has sent its request, then answers it. The short pause inside act lets the
 * promises behind the answer reach the store and the page draw again before the test reads on.
 */
async function answerStudio(answer: object) {
  const asked = await host.asked(STUDIO);
  await act(async () => {
    asked.answer(answer);
    await new Promise((resolve) => setTimeout(resolve, 5));
  });
}

/**
 * Unmounting first makes this a fresh opening, with new component state and effects. The stores
 * live outside the page and keep their contents.
 */
function open() {
  act(() => render(null, place));
  act(() => render(<DashboardPage />, place));
}

beforeEach(() => {
  host = createFakeHost();
  changeAccount();
  const { links } = desk.get();
  // Set before the page opens, so that its first render finds two steps done: the login, and the
  // overlay, whose link holds a "#".
  desk.set({
    loggedIn: true,
    tenantSlug: 'lan-live',
    links: { ...links, overlay: 'https://app.example/lan-live/overlay/#overlay_token=key' },
    liveConnector: sampleLiveSnapshot(),
  });
  place = document.body.appendChild(document.createElement('div'));
  open();
});

afterEach(() => {
  act(() => render(null, place));
  place.remove();
});

test('what nobody has read is not told: before the first answer, and after a failed one', async () => {
  expect(figure()).toMatch(/^–/);
  await answerStudio({ success: true, ok: true, studioRunning: false, sources: [] });
  expect([figure(), text('#pageDashboard')]).toEqual([
    expect.stringMatching(/^0\/0/),
    expect.stringContaining('LIVE Studio đang đóng'),
  ]);
  // The earlier answer is still in the store here. The failed one has to replace it, or the figure
  // would go on showing 0/0.
  open();
  await answerStudio({ success: false, error: 'Yêu cầu không hợp lệ' });
  expect(figure()).toMatch(/^–/);
  expect(text('#pageDashboard')).not.toContain('đang đóng');
});

test('sources count in both sizes of the overlay, those of others never', async () => {
  // The first two fit an overlay size and the third does not. The fourth would fit but is not
  // supported, so it is missing from the total as well: 2/3.
  const sources = [
    source(1080, 1920),
    source(1920, 1080),
    source(800, 600),
    source(1080, 1920, false),
  ];
  await answerStudio({ success: true, ok: true, studioRunning: true, sources });
  expect(figure()).toMatch(/^2\/3/);
});

test('the list leads from step to step, folds when all is done, and opens when something is lost', async () => {
  expect([count(), next()]).toEqual(['2/5', 'tiktok']);
  // The step's button has the focus without a click, because the list has just opened.
  expect(document.activeElement?.textContent).toBe('Mở Mục 2 (Alt+2)');
  act(() => desk.set({ connection: { tiktok_username: 'lan.live' } }));
  // Nobody has looked into LIVE Studio yet.
  expect([count(), next()]).toEqual(['3/5', 'test_event']);
  // One landscape source is enough for the LIVE Studio step.
  await answerStudio({ success: true, ok: true, sources: [source(1920, 1080)] });
  expect([count(), next()]).toEqual(['4/5', 'test_event']);
  act(() => view.set({ testedEventOnce: true }));
  // The folded card renders no items, so the query finds null.
  expect([count(), place.querySelector('[data-item]')]).toEqual(['5/5', null]);

  act(() => desk.set({ connection: { tiktok_username: '' } }));
  expect([count(), next()]).toEqual(['4/5', 'tiktok']);
});

test('an overlay link that is missing is read first, then copied', async () => {
  const { links } = desk.get();
  // An empty link has no "#", which sends the click through the refresh before anything is copied.
  act(() => desk.set({ links: { ...links, overlay: '' } }));
  place.querySelector<HTMLElement>('[data-item="overlay"] button')?.click();
  (await host.asked('/local/action')).answer({ success: true });
  const state = await host.asked('/local/state');
  state.answer({ success: true, loggedIn: true, tenantScope: '', links });
  // Copying starts only after the state has been read, some time after the answer, so the
  // clipboard is polled.
  await expect.poll(() => navigator.clipboard.readText()).toBe(links.overlay);
});
