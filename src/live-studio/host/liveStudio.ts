/*
 * Puts the source manager behind two routes: one reads the state of LIVE Studio, the other runs a
 * named action. Request fields arrive untyped, so each action first turns them into texts, sizes
 * and strict booleans. Changes to sources then go through `edit`, which hands the callback the
 * sources to work on. Scanning, editing and the watcher are also passed on for other rooms.
 */
import type { Account } from '../../account/account.ts';
import { listOf, textOf } from '../../lib/read.ts';
import type { Room } from '../../server/host/room.ts';
import { serve, serveActions } from '../../server/host/serve.ts';
import { buildStudioPresetLinks, protectionCode } from '../../widgets/overlayLinks.ts';
import { READ_STUDIO, STUDIO } from '../calls.ts';
import { readSourceSize } from '../sourceSize.ts';
import { normalizeStudioUrl } from '../studioLink.ts';
import { STUDIO_SERVICE_HOST } from '../urlPolicy.ts';
import type { SourceChoice } from './sourceRows.ts';
import {
  createStudioSourceManager,
  type StudioSourceManager,
  type StudioSourceManagerOptions,
} from './studioSource.ts';

export interface LiveStudioOptions extends StudioSourceManagerOptions {
  /** The account's overlay link, whose key opens all of the account's pages; empty when there is none. */
  readonly readOverlayLink: (account: Account) => Promise<string>;
}

/** Other rooms scan LIVE Studio and add sources to it, too. */
export type LiveStudio = Room & Pick<StudioSourceManager, 'scan' | 'edit' | 'startWatcher'>;

/**
 * Values straight from a request, hence `unknown` until `choiceOf` has read them.
 */
type Chosen = { readonly [Field in 'sceneId' | 'selectedKeys' | 'selectedIds']?: unknown };

/**
 * Keys and ids end up in one list, and empty texts are dropped. With `selectedKeys` of "up/own"
 * and no ids, `selected` is just "up/own"; with neither it is empty.
 */
const choiceOf = ({ sceneId, selectedKeys, selectedIds }: Chosen): SourceChoice => ({
  sceneId: textOf(sceneId).trim(),
  selected: [...listOf(selectedKeys), ...listOf(selectedIds)].map(textOf).filter(Boolean),
});

/** A page of the account's own that was copied without its key gets that back. */
function withKey(link: string, slug: string, overlayLink: string): string {
  // The closing slash matters: without it the slug "lan" would also match the pages of "lan-live".
  // Both sides are compared in lower case and without the scheme.
  const own = `${STUDIO_SERVICE_HOST}/${slug}/`.toLowerCase();
  const address = normalizeStudioUrl(link).replace(/^https?:\/\//i, '');
  const isOwn = slug !== '' && address.toLowerCase().startsWith(own);
  // An empty slug never counts as own, so a request without an account gets no key. A link that
  // already has a fragment stays as it is, and the key is appended to the link as given, not to
  // its normalized form.
  return isOwn && !link.includes('#') ? link + protectionCode(overlayLink) : link;
}

export function createLiveStudio({ readOverlayLink, ...options }: LiveStudioOptions): LiveStudio {
  const { edit, scan, openOrConnect, setWatch, setAllowExternal, ...manager } =
    createStudioSourceManager(options);

  async function presetLinksOf(account: Account) {
    const { baseUrl, tenantSlug } = account.session;
    return buildStudioPresetLinks(baseUrl, tenantSlug, await readOverlayLink(account));
  }

  return {
    scan,
    edit,
    startWatcher: manager.startWatcher,
    stop: manager.stop,
    routes: [
      serve(READ_STUDIO, async ({ live }, { account }) => {
        // The scan and the links don't depend on each other, so they run together; if either
        // fails, the whole read does. Leaving `live` out means the same as asking for it, and only
        // "0" turns it off.
        const [state, presetLinks] = await Promise.all([
          scan({ preferLive: live !== '0' }),
          account ? presetLinksOf(account) : [],
        ]);
        return { ...state, presetLinks };
      }),
      serveActions(
        STUDIO,
        {
          scan: ({ preferLive }) => scan({ preferLive: preferLive !== false }),
          'open-connect': openOrConnect,
          // `fit` is on unless the request says false. Taking it and the size out leaves only the
          // choice of sources in `chosen`.
          resolution: ({ width, height, fit, ...chosen }) =>
            edit((sources) =>
              sources.applyResolution(
                choiceOf(chosen),
                readSourceSize(width, height),
                fit !== false,
              ),
            ),
          fullscreen: ({ width, height, ...chosen }) =>
            edit((sources) =>
              sources.applyFullscreen(choiceOf(chosen), readSourceSize(width, height)),
            ),
          'restore-default': (chosen) =>
            edit((sources) => sources.restoreDefaultResolution(choiceOf(chosen))),
          show: (chosen) => edit((sources) => sources.setVisibility(choiceOf(chosen), true)),
          hide: (chosen) => edit((sources) => sources.setVisibility(choiceOf(chosen), false)),
          // The overlay link is fetched before `edit` begins, so the callback has everything at
          // hand and waits for nothing. A new source is visible and fills the scene unless told
          // otherwise, but has sound only when `audio` is exactly true.
          async add(asked, { account }) {
            const overlayLink = account ? await readOverlayLink(account) : '';
            const slug = account?.session.tenantSlug ?? '';
            return edit((sources) =>
              sources.addSource({
                ...readSourceSize(asked.width, asked.height),
                sceneId: textOf(asked.sceneId).trim(),
                name: textOf(asked.name).trim() || 'Quorvela Overlay',
                url: withKey(textOf(asked.url).trim(), slug, overlayLink),
                visible: asked.visible !== false,
                audio: asked.audio === true,
                fillScene: asked.fillScene !== false,
              }),
            );
          },
          'set-watch': ({ watch }) => setWatch(watch !== false),
          'set-allow-external': ({ allowExternal }) => setAllowExternal(allowExternal === true),
          // Runs through `edit` like the changes that it takes back.
          undo: () => edit((sources) => sources.undo()),
          'launch-tool': async ({ background }) => ({
            message: await manager.launchStandaloneTool(background === true),
          }),
        },
        'Thao tác Studio Source không hợp lệ',
      ),
    ],
  };
}
