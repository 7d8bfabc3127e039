import type { Page } from 'playwright-core';
import {
  startWholeDesk,
  type WholeDesk,
  type WholeDeskOptions,
} from '../standins/desk/wholeDesk.ts';
import { type StudioStandin, startStudioStandin } from '../standins/live-studio/studio.ts';
import { startServiceStandin } from '../standins/service/service.ts';
import type { ServiceStandin } from '../standins/service/standin.ts';
import {
  environmentFor,
  startTikTokStandin,
  type TikTokStandin,
} from '../standins/tiktok/tiktok.ts';
import { openBrowser } from './browser.ts';

/** The whole desk in a real browser, in front of the stand-ins of the web service, of TikTok and of LIVE Studio. */
export interface DeskWindow {
  readonly service: ServiceStandin;
  readonly tiktok: TikTokStandin;
  /** With one scene, which shows a page of somebody else. */
  readonly studio: StudioStandin;
  readonly desk: WholeDesk;
  readonly page: Page;
  /** Types the name and the password as a user does. */
  signIn(username: string, password?: string): Promise<void>;
  /** Opens the settings of a widget as users find them, whatever page shows. */
  openSettings(name: string): Promise<void>;
  /** Quits the desk and starts it again, with what it has kept. */
  restart(): Promise<void>;
  close(): Promise<void>;
}

const CHAT = 'https://chat.example/box?key=1';

export async function openDesk(options: Partial<WholeDeskOptions> = {}): Promise<DeskWindow> {
  const [service, tiktok] = await Promise.all([startServiceStandin(), startTikTokStandin()]);
  const studio = await startStudioStandin({
    service: service.url,
    scenes: [{ id: 'main', name: 'Cảnh chính', sources: [{ name: 'Khung chat', url: CHAT }] }],
  });
  Object.assign(process.env, environmentFor(tiktok.url), { QUORVELA_LIVE_STUDIO: studio.url });
  let desk = await startWholeDesk({ baseUrl: service.url, ...options });
  const browser = await openBrowser();
  const context = await browser.newContext({ permissions: ['clipboard-read', 'clipboard-write'] });
  const page = await context.newPage();
  page.setDefaultTimeout(10_000);
  await page.goto(desk.launchUrl);

  return {
    service,
    tiktok,
    studio,
    get desk() {
      return desk;
    },
    page,
    async signIn(username, password = `${username}-2025`) {
      await page.fill('#user', username);
      await page.fill('#pass', password);
      await page.press('#pass', 'Enter');
    },
    async openSettings(name) {
      await page.keyboard.press('Control+k');
      await page.keyboard.type(name);
      await page.keyboard.press('Enter');
      await page.waitForSelector('#nativeLayerSettingsCard');
    },
    async restart() {
      await desk.stop();
      const folders = { ...options.folders, data: desk.data };
      desk = await startWholeDesk({ baseUrl: service.url, ...options, folders });
      await page.goto(desk.launchUrl);
    },
    async close() {
      await browser.close();
      await desk.remove();
      await service.stop();
      await tiktok.stop();
      await studio.stop();
    },
  };
}
