import { existsSync } from 'node:fs';
import { readdir } from 'node:fs/promises';
import { createServer } from 'node:http';
import { dirname, join } from 'node:path';
import { messageOf } from '../../../lib/failure.ts';
import { close, listen } from '../../../lib/host/listen.ts';
import { Refusal } from '../../../lib/refusal.ts';
import type { Machine } from './machine.ts';

const IMAGE = 'TikTok LIVE Studio.exe';
const OF_IMAGE = ['/FI', `IMAGENAME eq ${IMAGE}`];

/** TikTok LIVE Studio as a program of Windows. */
export interface StudioProcess {
  /** Undefined when Windows doesn't say. */
  isRunning(): Promise<boolean | undefined>;
  /** Where on this machine alone its processes listen. */
  listeningPorts(): Promise<readonly number[]>;
  /** The newest installed version; empty for none. */
  findExecutable(): Promise<string>;
  /** Starts it with a port for the desk. */
  start(executable: string, port: number): Promise<void>;
  /** Ends it with everything that belongs to it. */
  end(): Promise<void>;
}

export function createStudioProcess(machine: Machine): StudioProcess {
  const { platform, environment } = machine;
  const isWindows = platform === 'win32';
  const tool = (name: string) => resolveWinSystemBinary(name, machine);
  let asking: Promise<boolean | undefined> | undefined;

  async function askIsRunning(): Promise<boolean | undefined> {
    if (!isWindows) return false;
    try {
      const list = await machine.run(tool('tasklist.exe'), [...OF_IMAGE, '/NH'], {
        timeoutMs: 3_000,
      });
      return list.toLowerCase().includes(IMAGE.toLowerCase());
    } catch {
      return undefined;
    }
  }

  async function startThroughShell(executable: string, args: readonly string[]): Promise<void> {
    const root = systemFolder(machine);
    const shell = join(root, 'WindowsPowerShell', 'v1.0');
    const inherited = environment.Path ?? environment.PATH ?? '';
    const { PATH: _, ...others } = childEnvironment(environment);
    await machine.run(
      tool('powershell.exe'),
      [
        '-NoProfile',
        '-NonInteractive',
        '-ExecutionPolicy',
        'Bypass',
        '-Command',
        buildStartCommand(executable, args),
      ],
      { timeoutMs: 15_000, environment: { ...others, Path: `${shell};${root};${inherited}` } },
    );
  }

  return {
    isRunning() {
      asking ??= askIsRunning().finally(() => {
        asking = undefined;
      });
      return asking;
    },
    async listeningPorts() {
      if (!isWindows) return [];
      try {
        const processes = await machine.run(tool('tasklist.exe'), [
          ...OF_IMAGE,
          '/FO',
          'CSV',
          '/NH',
        ]);
        const ids = new Set(
          [...processes.matchAll(/^"[^"]*","(\d+)"/gm)].flatMap(([, id]) => id ?? []),
        );
        if (ids.size === 0) return [];
        return portsOf(ids, await machine.run(tool('netstat.exe'), ['-ano', '-p', 'tcp']));
      } catch {
        return [];
      }
    },
    findExecutable: () => findStudioExecutable(machine),
    async start(executable, port) {
      const args = ['--remote-debugging-address=127.0.0.1', `--remote-debugging-port=${port}`];
      if (isWindows) {
        try {
          return await startThroughShell(executable, args);
        } catch {
          // Some machines forbid PowerShell.
        }
      }
      try {
        await machine.start(executable, args, childEnvironment(environment));
      } catch (cause) {
        const reason = cause instanceof Error && 'code' in cause ? cause.code : messageOf(cause);
        throw new Refusal(503, `Không khởi chạy được TikTok LIVE Studio (${reason}).`, { cause });
      }
    },
    async end() {
      const all = ['/IM', IMAGE, '/T', '/F'];
      await machine.run(tool('taskkill.exe'), all, { timeoutMs: 4_000 }).catch(() => undefined);
    },
  };
}

/** LIVE Studio asks for the rights that it needs by itself: an inherited compatibility layer takes them away. */
export function childEnvironment(environment: Readonly<NodeJS.ProcessEnv>): NodeJS.ProcessEnv {
  const { __COMPAT_LAYER: _, ELECTRON_RUN_AS_NODE: __, ...others } = environment;
  return others;
}

/**
 * Through the shell of Windows, which also asks the user for the rights. A hidden window style would hide LIVE Studio's
 * own window.
 */
function buildStartCommand(executable: string, args: readonly string[]): string {
  return [
    "$ErrorActionPreference = 'Stop'",
    'Remove-Item Env:__COMPAT_LAYER, Env:ELECTRON_RUN_AS_NODE -ErrorAction SilentlyContinue',
    `$started = Start-Process -FilePath ${quote(executable)} -WorkingDirectory ${quote(dirname(executable))} -ArgumentList ${args.map(quote).join(',')} -PassThru`,
    "if (-not $started) { throw 'Start-Process failed' }",
  ].join('; ');
}

/** PowerShell takes curly quotes for straight ones. */
const quote = (text: string) => `'${text.replace(/['\u2018-\u201b]/g, '$&$&')}'`;

function portsOf(processIds: ReadonlySet<string>, netstat: string): readonly number[] {
  const listeners = netstat.matchAll(
    /^\s*TCP\s+127\.0\.0\.1:(\d+)\s+\S+\s+LISTENING\s+(\d+)\s*$/gim,
  );
  const ports = [...listeners].flatMap(([, port, id]) =>
    processIds.has(id ?? '') ? Number(port) : [],
  );
  return [...new Set(ports)].filter(isControlPort);
}

export const isControlPort = (port: number) =>
  Number.isInteger(port) && port >= 1024 && port <= 65_535;

/** A port of this machine that nobody uses at this moment. */
export async function allocateFreeLoopbackPort(): Promise<number> {
  const server = createServer();
  const port = await listen(server, 0);
  await close(server);
  return port;
}

const systemFolder = ({ environment }: Machine) =>
  join(environment.SystemRoot || environment.windir || 'C:\\Windows', 'System32');

/** A tool of Windows by its place, so that a broken search path doesn't matter. */
export function resolveWinSystemBinary(name: string, machine: Machine): string {
  const folder = systemFolder(machine);
  const isShell = name.toLowerCase() === 'powershell.exe';
  const file = isShell
    ? join(folder, 'WindowsPowerShell', 'v1.0', 'powershell.exe')
    : join(folder, name);
  return existsSync(file) ? file : name;
}

/** Beside the program itself, installations have a folder for each version. */
async function findStudioExecutable({ environment, home }: Machine): Promise<string> {
  const places = new Set([
    environment.ProgramFiles || 'C:\\Program Files',
    environment['ProgramFiles(x86)'] || 'C:\\Program Files (x86)',
    join(environment.LOCALAPPDATA || join(home, 'AppData', 'Local'), 'Programs'),
  ]);
  const found: { readonly file: string; readonly version: readonly number[] }[] = [];
  for (const place of places) {
    const root = join(place, 'TikTok LIVE Studio');
    found.push({ file: join(root, IMAGE), version: [] });
    for (const name of await readdir(root).catch(() => [])) {
      if (!/^\d+(?:\.\d+)+$/.test(name)) continue;
      found.push({ file: join(root, name, IMAGE), version: name.split('.').map(Number) });
    }
  }
  const newest = found
    .filter(({ file }) => existsSync(file))
    .sort((a, b) => compareVersions(b.version, a.version));
  return newest[0]?.file ?? '';
}

function compareVersions(a: readonly number[], b: readonly number[]): number {
  for (const part of [0, 1, 2, 3]) {
    const difference = (a[part] ?? 0) - (b[part] ?? 0);
    if (difference !== 0) return difference;
  }
  return 0;
}
