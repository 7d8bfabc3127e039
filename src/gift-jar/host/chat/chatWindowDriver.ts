import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { messageOf } from '../../../lib/failure.ts';
import { pause } from '../../../lib/pause.ts';
import { fieldsOf, textOf } from '../../../lib/read.ts';
import { withTimeLimit } from '../../../lib/timeLimit.ts';
import type { Shell, ShellWindow } from '../../../shell/shell.ts';
import { CHAT_SIGN_IN_HOSTS, type ChatPageStatus, type ChatPageWork } from '../../chatPage.ts';

export interface ChatWindowDriverOptions {
  readonly openWindow: Shell['openWindow'];
  /** The built scripts for pages that are not the interface. */
  readonly pageScripts: string;
  readonly startUrl?: string;
}

export interface ChatWindowDriver {
  /** Never fails: what goes wrong is its message. */
  status(): Promise<ChatPageStatus>;
  /** Brings the window before the user, who signs in there or proves to be a person. */
  show(): Promise<void>;
  attach(picture: Uint8Array, type: string): Promise<void>;
  fill(prompt: string): Promise<void>;
  /** Sends the prompt, and gives the PNG file of the picture that the answer brings. */
  draw(signal: AbortSignal): Promise<Uint8Array>;
}

const CALL_MS = 15_000;
const DRAWING_MS = 180_000;
const POLL_MS = 300;
const LATE = 'ChatGPT không phản hồi trong thời gian cho phép.';

/** ChatGPT's page in a window of its own, with the user's own sign-in. It stays hidden until the user is needed. */
export function createChatWindowDriver(options: ChatWindowDriverOptions): ChatWindowDriver {
  const { openWindow, pageScripts, startUrl = 'https://chatgpt.com/' } = options;
  let window: Promise<ShellWindow> | undefined;
  let loaded: Promise<void> | undefined;

  function mayNavigate(url: string): boolean {
    const { origin, protocol, hostname } = URL.parse(url) ?? {};
    const isSignIn = protocol === 'https:' && CHAT_SIGN_IN_HOSTS.includes(hostname ?? '');
    return isSignIn || origin === new URL(startUrl).origin;
  }

  function open(): Promise<ShellWindow> {
    const opened = openWindow({
      title: 'ChatGPT — Quorvela Hũ Quà',
      width: 1024,
      height: 768,
      partition: 'persist:chatgpt-jar',
      hidden: true,
      mayNavigate,
      on: {
        closed() {
          window = undefined;
          loaded = undefined;
        },
        crashed() {
          loaded = undefined;
        },
      },
    });
    opened.catch(() => {
      window = undefined;
    });
    return opened;
  }

  /** The window with its page. What did not load, offline perhaps, is loaded again for the next call. */
  async function ready(): Promise<ShellWindow> {
    window ??= open();
    const opened = await window;
    loaded ??= opened.load(startUrl).catch((failure: unknown) => {
      loaded = undefined;
      throw failure;
    });
    await withTimeLimit(loaded, CALL_MS, LATE);
    return opened;
  }

  async function run<Work extends keyof ChatPageWork>(
    work: Work,
    asked: ChatPageWork[Work],
  ): Promise<unknown> {
    const opened = await ready();
    const code = await readFile(join(pageScripts, 'chat-page.js'), 'utf8');
    const call = JSON.stringify({ work, asked });
    const script = `((quorvelaCall) => {\n${code}\nreturn quorvelaCall.answer;\n})(${call})`;
    return withTimeLimit(opened.run(script), CALL_MS, LATE);
  }

  async function status(): Promise<ChatPageStatus> {
    try {
      let seen = readStatus(await run('status', null));
      for (let probe = 1; seen.pending && probe < 5; probe++) {
        await pause(250);
        seen = readStatus(await run('status', null));
      }
      return seen;
    } catch (failure) {
      const message = messageOf(failure);
      return { loggedIn: false, ready: false, challenge: false, pending: false, message };
    }
  }

  async function show(): Promise<void> {
    window ??= open();
    (await window).show();
    await ready();
  }

  /** Sends the prompt. With a picture that is still on its way up, the page wants a moment. */
  async function send(): Promise<readonly string[]> {
    for (const end = Date.now() + CALL_MS; Date.now() < end; await pause(POLL_MS)) {
      const known = await run('send', null);
      if (Array.isArray(known)) return known.map(textOf);
    }
    throw new Error('Không gửi được prompt; nút gửi chưa sẵn sàng.');
  }

  return {
    status,
    show,
    async attach(picture, type) {
      const base64 = Buffer.from(picture).toString('base64');
      if (await run('attach', { base64, type })) return;
      throw new Error('Không đính kèm được ảnh tham chiếu. Không gửi prompt khi thiếu ảnh.');
    },
    async fill(prompt) {
      if (await run('fill', prompt)) return;
      throw new Error('Không nhập được prompt vào ChatGPT. Hãy kiểm tra cửa sổ đăng nhập.');
    },
    async draw(signal) {
      const known = await send();
      for (const end = Date.now() + DRAWING_MS; Date.now() < end; await pause(POLL_MS)) {
        signal.throwIfAborted();
        const { challenge, picture } = fieldsOf(await run('look', known));
        if (challenge) {
          await show();
          throw new Error('CHAT_NEEDS_USER: Cần tự xác minh ChatGPT.');
        }
        if (picture) return readPicture(textOf(picture));
      }
      throw new Error('ChatGPT hết thời gian chờ ảnh mới. Không lấy lại ảnh cũ.');
    },
  };

  async function readPicture(address: string): Promise<Uint8Array> {
    const [, base64] =
      /^data:image\/png;base64,(.+)$/s.exec(textOf(await run('read', address))) ?? [];
    if (!base64) throw new Error('Không tải được ảnh PNG mới từ ChatGPT.');
    return Buffer.from(base64, 'base64');
  }
}

/** The script is the desk's own, but the page around it is not. */
function readStatus(answer: unknown): ChatPageStatus {
  const { loggedIn, ready, challenge, pending, message } = fieldsOf(answer);
  return {
    loggedIn: loggedIn === true,
    ready: ready === true,
    challenge: challenge === true,
    pending: pending === true,
    message: textOf(message),
  };
}
