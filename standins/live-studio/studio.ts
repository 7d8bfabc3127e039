/*
 * Plays LIVE Studio with one HTTP server, a scene file in a folder and, when it is opened with a
 * port, a real headless browser. Requests other than GET run a Windows tool by name or change the
 * studio's memory, and each such change passes through `changed`, which sends the new view to the
 * open event streams and queues a matching of hidden pages to browser sources. A set `pid` means
 * that the studio runs, and `closed` clears it together with the memory, the browser and the known
 * pages. The caller and the played Windows tools open and close the studio through the same two
 * functions.
 */
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer, type ServerResponse } from 'node:http';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { json } from 'node:stream/consumers';
import { messageOf } from '../../src/lib/failure.ts';
import { close, listen } from '../../src/lib/host/listen.ts';
import { createQueue } from '../../src/lib/queue.ts';
import { type Fields, fieldsOf, listOf, textOf } from '../../src/lib/read.ts';
import { normalizeStudioUrl } from '../../src/live-studio/studioLink.ts';
import { STUDIO_SERVICE_HOST } from '../../src/live-studio/urlPolicy.ts';
import { type StudioBrowser, startStudioBrowser } from './browser.ts';
import { openMemory, openPages, type StudioMemoryStore } from './memory.ts';
import { type SampleScene, sampleSceneFile } from './scenes.ts';
import { printListeners, printTaskList, readResize, readStart } from './windowsTools.ts';

export interface StudioStandinOptions {
  /** Its place on the disk; a new one that goes with it unless named. */
  readonly folder?: string;
  /** What the scene file holds before LIVE Studio opens for the first time. */
  readonly scenes?: readonly SampleScene[];
  /** The web service, in whose place links to the real one lead. */
  readonly service?: string;
  /**
   * Left out, the system picks a free one.
   */
  readonly port?: number;
}

/** TikTok LIVE Studio on a Windows of its own: programs, folders, windows and scene file. */
export interface StudioStandin {
  /** For a desk's environment, as `QUORVELA_LIVE_STUDIO`. Also a page that shows the scenes. */
  readonly url: string;
  readonly sceneFile: string;
  readonly folder: string;
  /** What was run of Windows, oldest first. */
  readonly commands: readonly string[];
  /** While LIVE Studio runs. */
  readonly memory: StudioMemoryStore | undefined;
  /** How it behaves from its next start on. */
  readonly manners: {
    /** It shows its splash for so long. */
    splashMs: number;
    /** Its scenes wait until the user presses "Mở tiếp". */
    waitsForUser: boolean;
    isBroken: boolean;
    /** It ends when something is to be changed in it. */
    endsOnChange: boolean;
    /** The process list doesn't answer. */
    isListSilent: boolean;
  };
  /** Opens it as its own shortcut does: without a port for the desk, unless one is named. */
  open(port?: number): Promise<void>;
  close(): Promise<void>;
  stop(): Promise<void>;
}

const WINDOWS = join(import.meta.dirname, 'windows');
/**
 * Only these paths lead to a file; any other GET is a 404, so no part of a request's path is used
 * on the disk.
 */
const PAGES: Readonly<Record<string, string>> = {
  '/': 'main.html',
  '/html/main/index.html': 'main.html',
  '/html/splash/index.html': 'splash.html',
  '/servicewindow/index.html': 'service.html',
  '/main.js': 'main.js',
  '/service.js': 'service.js',
  '/modules.js': 'modules.js',
};

export async function startStudioStandin(
  options: StudioStandinOptions = {},
): Promise<StudioStandin> {
  const folder = options.folder ?? mkdtempSync(join(tmpdir(), 'live-studio-'));
  const sceneFile = join(folder, 'Roaming/TikTok LIVE Studio/TTStore/services.json');
  const executable = join(folder, 'Programs/TikTok LIVE Studio/1.2.3/TikTok LIVE Studio.exe');
  for (const file of [sceneFile, executable]) mkdirSync(dirname(file), { recursive: true });
  // Nothing runs this empty file. Its path is what a start command must name.
  writeFileSync(executable, '');
  if (options.scenes && !existsSync(sceneFile)) {
    writeFileSync(sceneFile, sampleSceneFile(options.scenes));
  }

  // `open` takes over `splashMs`, `waitsForUser` and `isBroken`, so those count from the next
  // start. The other two are looked up at each request and work at once.
  const manners = {
    splashMs: 0,
    waitsForUser: false,
    isBroken: false,
    endsOnChange: false,
    isListSilent: false,
  };
  const commands: string[] = [];
  const viewers = new Set<ServerResponse>();
  // `followPages` waits for the browser between reading and changing `pages`. Two runs side by
  // side could open the same source twice, so they go through this queue.
  const inTurn = createQueue();
  let memory: StudioMemoryStore | undefined;
  let browser: StudioBrowser | undefined;
  let pid: number | undefined;
  let controlPort: number | undefined;
  /** The pages of the browser sources, by their ids. */
  const pages = new Map<string, { readonly url: string; readonly page: string }>();

  const view = () => JSON.stringify({ isOpen: memory !== undefined, ...memory?.read() });

  function changed(): void {
    // JSON text has no raw line breaks, so one `data:` line holds the whole view, and the blank
    // line ends the event.
    for (const viewer of viewers) viewer.write(`data: ${view()}\n\n`);
    // The browser may go away in the middle of a run, and nobody waits for this promise, so its
    // failure is dropped here.
    void inTurn(followPages).catch(() => undefined);
  }

  /** Every browser source has a hidden window with its page. */
  async function followPages(): Promise<void> {
    if (!browser || !memory) return;
    const wanted = openPages(memory.read());
    // A source whose URL changed loses its old page here and gets a new one in the second loop.
    // Deleting from a Map while walking through it is allowed.
    for (const [id, { url, page }] of pages) {
      if (wanted.get(id) === url) continue;
      await browser.closePage(page);
      pages.delete(id);
    }
    for (const [id, url] of wanted) {
      if (pages.has(id) || !url) continue;
      // `pages` keeps the URL as the source has it, not the local one that is opened. Otherwise
      // the comparison above would find a difference each time and reopen the page.
      pages.set(id, { url, page: await browser.open(localUrl(url)) });
    }
  }

  const localUrl = (url: string) =>
    options.service
      ? normalizeStudioUrl(url).replace(`https://${STUDIO_SERVICE_HOST}`, options.service)
      : url;

  async function open(port?: number): Promise<void> {
    // A second start changes nothing, even if it names another port.
    if (pid !== undefined) return;
    // Windows numbers its processes in multiples of four; this gives one from 4000 to 7996.
    pid = 4_000 + Math.floor(Math.random() * 1_000) * 4;
    const opened = openMemory(sceneFile, changed);
    const { waitsForUser, isBroken, splashMs } = manners;
    // A stored size counts only with the custom resolution on. A source with 1080 by 1920 and the
    // switch off starts at 800 by 600.
    const sizes = Object.fromEntries(
      [...openPages(opened.read()).keys()].map((id) => {
        const { cx, cy, enableCustomResolution } = fieldsOf(opened.source(id).payload);
        const size = enableCustomResolution ? [cx, cy] : [800, 600];
        return [id, { width: Number(size[0]), height: Number(size[1]) }];
      }),
    );
    // This must come before the change, which calls `changed` at once, and the view sent from
    // there reads `memory`.
    memory = opened;
    opened.change({ isLoaded: !waitsForUser, isBroken, windows: sizes, captures: sizes });
    if (port === undefined) return;

    const started = await startStudioBrowser(port, `${address}/html/splash/index.html`);
    [browser, controlPort] = [started, port];
    // Covers a browser that ends by itself. The comparison keeps the late end of an earlier
    // browser from clearing a studio that was started since.
    started.ended.then(() => browser === started && closed());
    const showWindows = async () => {
      await started.open(`${address}/servicewindow/index.html`);
      await started.open(`${address}/html/main/index.html`);
      changed();
    };
    // Without a splash, `open` returns when both windows are there. With one, it returns as soon
    // as the browser is up and the windows follow later; a studio closed in the meantime makes
    // that fail, which is ignored.
    if (splashMs === 0) return showWindows();
    setTimeout(() => void showWindows().catch(() => undefined), splashMs);
  }

  function closed(): void {
    [memory, browser, pid, controlPort] = [undefined, undefined, undefined, undefined];
    pages.clear();
    changed();
  }

  async function closeStudio(): Promise<void> {
    // Kept aside because `closed` clears the variable. Clearing before the kill also means that
    // the handler on `ended` finds another value and doesn't clear a second time.
    const running = browser;
    closed();
    running?.kill();
    await running?.ended;
  }

  /** Resizes the windows whose titles carry the markers, and tells how many. */
  async function resize(command: string): Promise<string> {
    const { markers, width, height } = readResize(command);
    const titles = (await browser?.pages()) ?? [];
    // Goes from marker to window title, from there to the browser's page and back to the source's
    // id. A marker without a window adds nothing, so two markers with one match give "1".
    const found = markers.flatMap((marker) => {
      const page = titles.find(({ title }) => textOf(title).includes(`[QVL:${marker}]`));
      const [id] = [...pages].find(([, { page: known }]) => known === page?.id) ?? [];
      return id ?? [];
    });
    // Only the window sizes change. The captures keep theirs until `/studio/capture`, so the two
    // can differ.
    const windows = { ...memory?.read().windows };
    for (const id of found) windows[id] = { width, height };
    memory?.change({ windows });
    return `${found.length}\r\n`;
  }

  async function runTool(program: string, args: readonly string[]): Promise<string> {
    const command = args.at(-1) ?? '';
    // Compares the bare file name in lower case, so a full path with either kind of slash works
    // too.
    switch (program.split(/[\\/]/).at(-1)?.toLowerCase()) {
      case 'tasklist.exe':
        if (manners.isListSilent) throw new Error('ERROR: The RPC server is unavailable.');
        return printTaskList(pid, args.includes('CSV'));
      case 'netstat.exe':
        return printListeners(pid, controlPort);
      // The arguments are not looked at; any call ends the studio.
      case 'taskkill.exe':
        await closeStudio();
        return 'SUCCESS\r\n';
      case 'powershell.exe': {
        // A PowerShell command that is no start is taken for a resize.
        const start = readStart(command);
        if (!start) return resize(command);
        if (start.executable !== executable) throw new Error('Start-Process failed');
        await open(start.port);
        return '';
      }
      default:
        throw new Error(`${program} is not recognized`);
    }
  }

  async function answerCall(path: string, body: Fields): Promise<string> {
    // Undefined while the studio is closed. The changes below then do nothing, and the caller
    // still gets the view, with `isOpen` false.
    const studio = memory;
    switch (path) {
      case '/windows/run':
      case '/windows/start': {
        const program = textOf(body.program);
        const args = listOf(body.args).map(textOf);
        // Noted before the tool runs, so failed commands are in the list too, with the program's
        // name but not its folder.
        commands.push([program.split(/[\\/]/).at(-1), ...args].join(' '));
        return runTool(program, args);
      }
      case '/studio/open':
        await open();
        break;
      case '/studio/close':
        await closeStudio();
        break;
      case '/studio/load':
        studio?.change({ isLoaded: true });
        break;
      case '/studio/sources':
        // The studio goes before the change is made, so the sources in the scene file stay as they
        // were.
        if (manners.endsOnChange) {
          await closeStudio();
          break;
        }
        studio?.updateSources(textOf(body.sceneId), fieldsOf(body.sources));
        break;
      case '/studio/add':
        studio?.addSource(textOf(body.sceneId), fieldsOf(body.source));
        break;
      case '/studio/fit':
        studio?.fitSource(textOf(body.id), textOf(body.fit));
        break;
      case '/studio/forget':
        studio?.forgetSize(textOf(body.id));
        break;
      case '/studio/capture': {
        const size = { width: Number(body.width), height: Number(body.height) };
        const captures = { ...studio?.read().captures, [textOf(body.id)]: size };
        studio?.change({ captures });
        break;
      }
      default:
        throw new Error(`Nothing at ${path}`);
    }
    return view();
  }

  const server = createServer(async (request, response) => {
    const { pathname } = new URL(request.url ?? '/', 'http://127.0.0.1');
    if (pathname === '/studio/events') {
      response.writeHead(200, { 'Content-Type': 'text/event-stream' });
      response.write(`data: ${view()}\n\n`);
      viewers.add(response);
      // A stream stays open until its reader leaves. Without this, `changed` would go on writing
      // to closed responses.
      response.once('close', () => viewers.delete(response));
      return;
    }
    const file = PAGES[pathname];
    if (request.method === 'GET') {
      const type = file?.endsWith('.js') ? 'text/javascript' : 'text/html';
      response.writeHead(file ? 200 : 404, { 'Content-Type': `${type}; charset=utf-8` });
      response.end(file && readFileSync(join(WINDOWS, file)));
      return;
    }
    // A thrown error becomes a 500 with its message as the text, which is how a failing Windows
    // tool reaches the caller.
    try {
      response.end(await answerCall(pathname, fieldsOf(await json(request))));
    } catch (failure) {
      response.writeHead(500).end(messageOf(failure));
    }
  });
  const address = `http://127.0.0.1:${await listen(server, options.port ?? 0)}`;

  return {
    url: `${address}/?folder=${encodeURIComponent(folder)}`,
    sceneFile,
    folder,
    commands,
    // A getter, since `memory` is replaced at each opening and closing; a plain property would
    // stay undefined.
    get memory() {
      return memory;
    },
    manners,
    open,
    close: closeStudio,
    async stop() {
      // The browser has to end first, as its pages are served from here. The folder goes last, and
      // only if it was made here.
      await closeStudio();
      await close(server);
      if (!options.folder) rmSync(folder, { recursive: true, force: true });
    },
  };
}
