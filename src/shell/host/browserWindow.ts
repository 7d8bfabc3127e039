import type { CDPSession, Page } from 'playwright-core';
import type { ShellWindow, WindowOptions, WindowPlacement } from '../shell.ts';

/** Chromium doesn't tell when the user moves a window. */
const PLACEMENT_CHECK_MS = 1000;

/** One app window of the browser, driven by the page's own protocol, which outlives a crash of the page. */
export async function createBrowserWindow(
  page: Page,
  options: WindowOptions,
): Promise<ShellWindow> {
  const { on = {}, mayNavigate } = options;
  const protocol = await page.context().newCDPSession(page);
  const { targetInfo } = await protocol.send('Target.getTargetInfo');
  const mainFrame = targetInfo.targetId;

  let isAlive = true;
  let isLoading = false;
  let loaded = () => {};

  await guardNavigation(protocol, mainFrame, mayNavigate);
  protocol.on('Page.windowOpen', ({ url }) => on.windowRequested?.(url));
  page.on('popup', (popup) => void popup.close());
  protocol.on('Inspector.targetCrashed', () => on.crashed?.());
  protocol.on('Page.frameStartedLoading', ({ frameId }) => {
    if (frameId === mainFrame) isLoading = true;
  });
  protocol.on('Page.frameStoppedLoading', ({ frameId }) => {
    if (frameId !== mainFrame) return;
    isLoading = false;
    loaded();
  });
  page.on('requestfailed', (request) => {
    const reason = request.failure()?.errorText ?? '';
    if (!request.isNavigationRequest() || request.frame() !== page.mainFrame()) return;
    if (reason !== 'net::ERR_ABORTED') on.loadFailed?.(request.url(), reason);
  });
  await protocol.send('Inspector.enable');
  await protocol.send('Page.enable');

  const frame = await createWindowFrame(protocol, options, () => on.placed?.());
  page.once('close', () => {
    const byUser = isAlive;
    if (byUser) on.closing?.(); // Too late to keep it, but not to save its place.
    isAlive = false;
    frame.forget();
    loaded();
    on.closed?.();
  });
  const ignoreClosed = () => {};

  return {
    isAlive: () => isAlive,
    async load(url) {
      const finished = new Promise<void>((done) => {
        loaded = done;
      });
      const { errorText } = await protocol.send('Page.navigate', { url });
      if (errorText === 'net::ERR_ABORTED') return;
      if (errorText) throw new Error(`${errorText}: ${url}`);
      await finished;
    },
    reload: () => void protocol.send('Page.reload').catch(ignoreClosed),
    isLoading: () => isLoading,
    url: () => page.url(),
    async run(script) {
      const { result, exceptionDetails } = await protocol.send('Runtime.evaluate', {
        expression: script,
        awaitPromise: true,
        returnByValue: true,
        userGesture: true,
      });
      if (exceptionDetails) {
        throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
      }
      return result.value;
    },
    show: () => void frame.show().catch(ignoreClosed),
    hide: frame.minimize,
    placement: frame.placement,
    destroy() {
      isAlive = false;
      page.close().catch(ignoreClosed);
    },
  };
}

/** Cancels what would lead the window's page elsewhere; pages in frames go where they like. */
async function guardNavigation(
  protocol: CDPSession,
  mainFrame: string,
  mayNavigate: (url: string) => boolean,
): Promise<void> {
  protocol.on('Fetch.requestPaused', ({ requestId, frameId, request }) => {
    const isAllowed = frameId !== mainFrame || mayNavigate(request.url);
    const answered = isAllowed
      ? protocol.send('Fetch.continueRequest', { requestId })
      : protocol.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
    answered.catch(() => {}); // The page has gone on meanwhile.
  });
  await protocol.send('Fetch.enable', { patterns: [{ resourceType: 'Document' }] });
}

/** The window around the page: its place on the screen. */
async function createWindowFrame(
  protocol: CDPSession,
  { position, width, height, hidden, maximized }: WindowOptions,
  onPlaced: () => void,
) {
  const { windowId } = await protocol.send('Browser.getWindowForTarget');
  const setBounds = (bounds: {
    left?: number;
    top?: number;
    width?: number;
    height?: number;
    windowState?: 'normal' | 'minimized' | 'maximized';
  }) => protocol.send('Browser.setWindowBounds', { windowId, bounds }).catch(() => {});

  await setBounds({ width, height, ...(position && { left: position.x, top: position.y }) });
  if (hidden) await setBounds({ windowState: 'minimized' });
  else if (maximized) await setBounds({ windowState: 'maximized' });

  let placement: WindowPlacement = {
    bounds: { x: position?.x ?? 0, y: position?.y ?? 0, width, height },
    state: 'normal',
  };
  async function look(): Promise<void> {
    const { bounds } = await protocol.send('Browser.getWindowBounds', { windowId });
    const { left = 0, top = 0, windowState } = bounds;
    const state =
      windowState === 'minimized' || windowState === 'maximized' ? windowState : 'normal';
    const seen: WindowPlacement = {
      state,
      bounds:
        state === 'normal'
          ? { x: left, y: top, width: bounds.width ?? width, height: bounds.height ?? height }
          : placement.bounds,
    };
    if (JSON.stringify(seen) === JSON.stringify(placement)) return;
    placement = seen;
    onPlaced();
  }
  await look();
  const timer = setInterval(() => void look().catch(() => {}), PLACEMENT_CHECK_MS);

  return {
    placement: () => placement,
    async show() {
      await look();
      if (placement.state === 'minimized') await setBounds({ windowState: 'normal' });
      await protocol.send('Page.bringToFront');
    },
    minimize: () => void setBounds({ windowState: 'minimized' }),
    forget: () => clearInterval(timer),
  };
}
