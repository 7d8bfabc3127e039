import { readFile } from 'node:fs/promises';
import type { SessionRecord } from '../../account/session.ts';
import { OVERLAY_WIDGET_ALIASES } from '../../widgets/catalogue.ts';
import type { AddBridge } from './bridge.ts';
import { findFile, findPageFile, sendFile } from './files.ts';
import { sendPage } from './page.ts';
import type { Exchange, Route } from './room.ts';

/** What browser sources load without the launch cookie: overlay pages and the files that they share. */
export const OPEN_FILES =
  /^\/([a-z0-9-]+\/)?overlay(-[a-z0-9-]+)?(\/|$)|^\/(shared|assets)\/|^\/top-xu\/top-xu\.(js|css)$/i;

/** Pictures, fonts and sounds: a page may keep them for a while. */
const KEPT = /\.(png|jpe?g|webp|gif|svg|ico|woff2?|ttf|otf|mp3|wav|ogg|glb)$/i;

export interface PublicFilesOptions {
  /** Files that are served as they are; pages among them get the bridge. */
  readonly folder: string;
  /** Scripts that the desk shares with the service's pages, served below "/shared/" and "/shared/widgets/". */
  readonly pageScripts: string;
  readonly addBridge: AddBridge;
}

/** What the app itself carries of the service's pages and files. */
export function createPublicFiles({ folder, pageScripts, addBridge }: PublicFilesOptions): Route {
  return {
    methods: ['GET', 'HEAD'],
    path: /^\//,
    open: OPEN_FILES,
    async handle({ path: asked, account, response }: Exchange) {
      const session = account?.session ?? null;
      const { path, overlayOnly } = publicPath(asked, session);
      const [, script] = /^\/shared\/(?:widgets\/)?([\w-]+\.js)$/.exec(path) ?? [];
      const shared = script && (await findFile(pageScripts, script));
      const file = shared || (await findPageFile(folder, path));
      if (!file) return 'next';

      if (!/\.html$/i.test(file.path)) {
        return sendFile(response, file, KEPT.test(file.path) ? 'public, max-age=300' : undefined);
      }
      const html = await readFile(file.path, 'utf8');
      return sendPage(response, await addBridge(html, session, overlayOnly));
    },
  };
}

interface PublicPath {
  readonly path: string;
  /** The widget whose own overlay page this is. */
  readonly overlayOnly?: string;
}

/** The path within the public files: without the account's channel, and with one page for every overlay. */
function publicPath(path: string, session: SessionRecord | null): PublicPath {
  const [first = '', second = ''] = path.split('/').filter(Boolean);
  const isOwnChannel = first !== '' && first.toLowerCase() === session?.tenantSlug.toLowerCase();
  const [, alias = ''] = /^overlay-(.+)$/.exec(isOwnChannel ? second : first) ?? [];
  const overlayOnly = OVERLAY_WIDGET_ALIASES.get(alias);
  if (overlayOnly) return { path: '/overlay/', overlayOnly };
  return { path: isOwnChannel ? path.slice(path.indexOf(first) + first.length) : path };
}
