import { execFile, spawn } from 'node:child_process';
import { homedir, hostname, userInfo } from 'node:os';
import { dirname } from 'node:path';
import { promisify } from 'node:util';

export interface RunOptions {
  readonly timeoutMs?: number;
  readonly environment?: NodeJS.ProcessEnv;
}

/** The computer around the desk, as far as LIVE Studio is concerned. */
export interface Machine {
  readonly platform: NodeJS.Platform;
  /** Names the folders in which programs and their data lie. */
  readonly environment: Readonly<NodeJS.ProcessEnv>;
  readonly home: string;
  readonly user: string;
  readonly name: string;
  /** Runs a program without a shell and without a window, and gives what it prints. Fails when it does, or takes too long. */
  run(program: string, args: readonly string[], options?: RunOptions): Promise<string>;
  /** Starts a program that goes on by itself. */
  start(program: string, args: readonly string[], environment: NodeJS.ProcessEnv): Promise<void>;
}

const execute = promisify(execFile);

export function ownMachine(): Machine {
  return {
    platform: process.platform,
    environment: process.env,
    home: homedir(),
    user: userName() || process.env.USERNAME || 'quorvela-user',
    name: hostname() || process.env.COMPUTERNAME || 'quorvela-machine',
    async run(program, args, { timeoutMs = 2_500, environment } = {}) {
      const { stdout } = await execute(program, [...args], {
        timeout: timeoutMs,
        maxBuffer: 4 * 1024 * 1024,
        windowsHide: true,
        encoding: 'utf8',
        ...(environment && { env: environment }),
      });
      return stdout;
    },
    start(program, args, environment) {
      const child = spawn(program, args, {
        detached: true,
        stdio: 'ignore',
        cwd: dirname(program),
        env: environment,
      });
      child.unref();
      return new Promise((started, failed) => {
        child.once('spawn', started);
        child.once('error', failed);
      });
    },
  };
}

/** Windows doesn't always tell it. */
function userName(): string {
  try {
    return userInfo().username;
  } catch {
    return '';
  }
}
