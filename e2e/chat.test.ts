import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { createChatGptWebProvider } from '../src/gift-jar/host/chat/chatGptWebProvider.ts';
import { createChatWindowDriver } from '../src/gift-jar/host/chat/chatWindowDriver.ts';
import { inspectPngBuffer } from '../src/gift-jar/host/pictures/pngHeader.ts';
import { createBrowserShell } from '../src/shell/host/browserShell.ts';
import type { Shell, ShellWindow } from '../src/shell/shell.ts';
import { type ChatStandin, startChatStandin } from '../standins/chat/chat.ts';

let chat: ChatStandin;
let folder: string;
let shell: Shell;
let window: ShellWindow | undefined;

beforeAll(async () => {
  chat = await startChatStandin();
  folder = mkdtempSync(join(tmpdir(), 'chat-'));
  shell = createBrowserShell(folder);
});
afterAll(async () => {
  shell.destroyWindows();
  await chat.stop();
  // The browser may hold on to files in its folder for a moment after its windows are gone, hence
  // the retries.
  rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
});

let provider: ReturnType<typeof createChatGptWebProvider>;
beforeEach(() => {
  const driver = createChatWindowDriver({
    pageScripts: join(import.meta.dirname, '../dist/page'),
    startUrl: `${chat.url}/`,
    async openWindow(options) {
      window = await shell.openWindow(options);
      return window;
    },
  });
  provider = createChatGptWebProvider(driver);
});
afterEach(() => window?.destroy());

const order = (prompt: string) => ({
  prompt,
  confirmedRisk: true,
  signal: AbortSignal.timeout(30_000),
});

test('a prompt of several lines is sent with its picture, and the new picture comes back', async () => {
  expect(await provider.status()).toMatchObject({ ready: true, challenge: false });
  const picture = await provider.draw({
    ...order('Một cái hũ\n\n"Tết" \\ 2025\nhết'),
    referenceBuffer: Buffer.from('cat'),
    referenceMime: 'image/webp',
  });
  expect(inspectPngBuffer(Buffer.from(picture))).toEqual({ width: 1024, height: 1024 });
  // The 3 is the size of the picture that was sent: "cat" has three bytes.
  expect(chat.sent).toMatchObject([{ file: ['image/webp', 3] }]);
  // Split at runs of line breaks, because an editor in a page may render an empty line as more or
  // fewer of them. Quotes and the backslash have to arrive unchanged.
  expect(String(chat.sent[0]?.prompt).split(/\n+/)).toEqual(['Một cái hũ', '"Tết" \\ 2025', 'hết']);
});

test('the page is loaded again after a start without a connection', async () => {
  // Being offline is reported as a status and not thrown. The next call must then load the page
  // again instead of keeping the failed one.
  chat.isOffline = true;
  expect(await provider.status()).toMatchObject({
    ready: false,
    message: expect.stringContaining('ERR_'),
  });
  chat.isOffline = false;
  expect(await provider.status()).toMatchObject({ ready: true });
});

test.each([
  [
    'signed out',
    `document.body.innerHTML = '<a data-testid="login-button">Log in</a>'`,
    'Phiên đăng nhập ChatGPT chưa sẵn sàng',
  ],
  [
    'a challenge',
    `document.body.innerHTML += '<div id="turnstile-wrapper">Are you a person?</div>'`,
    'CHAT_NEEDS_USER',
  ],
  [
    'a field that is not ready',
    `document.querySelector('#prompt-textarea').ariaDisabled = 'true'`,
    'ô nhập chưa sẵn sàng',
  ],
])('nothing is sent to a page with %s', async (_, change, reason) => {
  // The list of sent prompts is shared with the other tests, so only its growth says something.
  const before = chat.sent.length;
  // Opens the window and loads the page, so that there is something to change below.
  await provider.status();
  await window?.run(`${change}; null`);
  await expect(provider.draw(order('Hũ'))).rejects.toThrow(reason);
  expect(chat.sent).toHaveLength(before);
});

test('nobody works in the account of a user who has not agreed, nor goes on after a cancel', async () => {
  await expect(provider.draw({ ...order('Hũ'), confirmedRisk: false })).rejects.toThrow('rủi ro');
  // The time runs out while the picture is still being drawn, and the order has to end with the
  // signal's reason.
  const signal = AbortSignal.timeout(1500);
  await expect(provider.draw({ ...order('Hũ'), signal })).rejects.toThrow('timeout');
});
