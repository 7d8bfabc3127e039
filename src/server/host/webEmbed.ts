import { createBridge } from './bridge.ts';
import { findFile, sendFile } from './files.ts';
import { sendPage } from './page.ts';
import { createPublicFiles } from './publicFiles.ts';
import type { Route } from './room.ts';
import { createServiceFiles } from './serviceFiles.ts';
import { SIGNED_OUT_PAGE } from './signedOutPage.ts';

export interface WebEmbedOptions {
  /** What the local server answers before it looks for a page or a file. */
  readonly routes: readonly Route[];
  /** The service while nobody is signed in. */
  readonly baseUrl: string;
  readonly folders: {
    /** The built interface. */
    readonly interface: string;
    /** The built scripts for pages that are not the interface. */
    readonly pageScripts: string;
    /** Files that are served as they are. */
    readonly public: string;
  };
}

/**
 * Every page and file that is neither a local route nor a call of the service's API. Stands last, since the
 * service is asked for whatever the app does not carry.
 */
export function createWebEmbed({ routes, baseUrl, folders }: WebEmbedOptions): readonly Route[] {
  const { pageScripts } = folders;
  const addBridge = createBridge({ routes, baseUrl, pageScripts });

  return [
    {
      methods: ['GET'],
      path: /^\/assets\//,
      open: true,
      async handle({ path, response }) {
        const file = await findFile(folders.interface, path);
        return file ? sendFile(response, file) : 'next';
      },
    },
    {
      methods: ['GET', 'HEAD'],
      path: /^\/login\/?$/,
      handle: ({ response }) => sendPage(response, SIGNED_OUT_PAGE),
    },
    createPublicFiles({ folder: folders.public, pageScripts, addBridge }),
    createServiceFiles({ baseUrl, addBridge }),
  ];
}
