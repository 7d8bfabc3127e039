import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { loadDeviceId } from '../../src/account/host/deviceId.ts';
import { createFileSession } from '../../src/account/host/sessionStore.ts';
import { BUILD } from '../../src/desk/buildSettings.ts';
import {
  type Controller,
  type ControllerOptions,
  createController,
} from '../../src/desk/host/controller.ts';
import type { DeskFolders } from '../../src/desk/host/deskHost.ts';
import { type Fields, fieldsOf } from '../../src/lib/read.ts';
import { createQuietUpdater } from './quietUpdater.ts';

/** The real controller in this process, with data of its own and without a desktop program around it. */
export interface WholeDesk {
  readonly controller: Controller;
  readonly url: string;
  /** Gives a browser its cookie. */
  readonly launchUrl: string;
  readonly data: string;
  /** A request as a window of the desk sends it. */
  ask(path: string, init?: RequestInit): Promise<Response>;
  /** A command with its answer. */
  command(path: string, body?: unknown): Promise<Fields>;
  signIn(name?: 'lan' | 'minh'): Promise<void>;
  /** Leaves the data, so that a next desk can go on with it. */
  stop(): Promise<void>;
  remove(): Promise<void>;
}

export interface WholeDeskOptions extends Partial<Omit<ControllerOptions, 'folders'>> {
  /** The service's address. */
  readonly baseUrl: string;
  /** Those of the source tree and a new one for the data, unless named. */
  readonly folders?: Partial<DeskFolders>;
}

export async function startWholeDesk({
  folders = {},
  ...options
}: WholeDeskOptions): Promise<WholeDesk> {
  const data = folders.data ?? mkdtempSync(join(tmpdir(), 'desk-'));
  const root = join(import.meta.dirname, '../..');
  const controller = createController({
    sessionStore: createFileSession(join(data, 'session.bin'), PLAIN_STORAGE),
    deviceId: loadDeviceId(join(data, 'device-id')),
    folders: {
      data,
      interface: join(root, 'dist/ui'),
      pageScripts: join(root, 'dist/page'),
      public: join(root, 'public'),
      resources: join(root, 'resources'),
      ...folders,
    },
    appVersion: BUILD.version,
    isPackaged: false,
    createUpdater: createQuietUpdater,
    ...options,
  });
  const url = `http://127.0.0.1:${await controller.start()}`;
  const headers = { cookie: `qvl_desktop=${controller.launchSecret}`, origin: url };

  const ask = (path: string, init: RequestInit = {}) =>
    fetch(url + path, { ...init, headers: { ...headers, ...init.headers } });

  async function command(path: string, body: unknown = {}) {
    const answer = await ask(path, { method: 'POST', body: JSON.stringify(body) });
    return fieldsOf(await answer.json());
  }

  return {
    controller,
    url,
    launchUrl: `${url}/?launch=${controller.launchSecret}`,
    data,
    ask,
    command,
    async signIn(name = 'lan') {
      const answer = await command('/local/login', { username: name, password: `${name}-2025` });
      if (!answer.success) throw new Error(String(answer.error));
    },
    stop: controller.stop,
    async remove() {
      await controller.stop();
      rmSync(data, { recursive: true, force: true });
    },
  };
}

/** Tests have nobody to hide a session from. */
const PLAIN_STORAGE = {
  encrypt: (text: string) => Buffer.from(text),
  decrypt: (bytes: Uint8Array) => Buffer.from(bytes).toString(),
};
