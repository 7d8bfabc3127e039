import type { Account } from '../../account/account.ts';
import { Refusal } from '../../lib/refusal.ts';
import type { Room } from '../../server/host/room.ts';
import { serve } from '../../server/host/serve.ts';
import { buildStudioPresetLinks } from '../../widgets/overlayLinks.ts';
import { READ_STUDIO, STUDIO } from '../calls.ts';
import type { StudioState } from '../state.ts';

export interface LiveStudio extends Room {
  /** Without `preferLive`, LIVE Studio itself is not asked. */
  scan(options: { readonly preferLive: boolean }): Promise<StudioState>;
}

const MISSING = 'Phiên bản này chưa điều khiển được TikTok LIVE Studio.';

/**
 * This desk doesn't reach LIVE Studio: its links are added there by hand. `readOverlayLink` gives the
 * account's overlay link, whose key all of them carry.
 */
export function createLiveStudio(
  readOverlayLink: (account: Account) => Promise<string>,
): LiveStudio {
  const scan = async (): Promise<StudioState> => ({
    ok: false,
    found: false,
    mode: 'unconfigured',
    studioRunning: false,
    controlPort: 0,
    currentScene: '',
    sceneCount: 0,
    scenes: [],
    sources: [],
    supportedCount: 0,
    watch: false,
    watcherRunning: false,
    allowExternal: false,
    backupCount: 0,
    toolExeAvailable: false,
    message: MISSING,
  });
  const linksOf = async (account: Account) => {
    const { baseUrl, tenantSlug } = account.session;
    return buildStudioPresetLinks(baseUrl, tenantSlug, await readOverlayLink(account));
  };
  return {
    scan,
    routes: [
      serve(READ_STUDIO, async (_, { account }) => ({
        ...(await scan()),
        presetLinks: account ? await linksOf(account) : [],
      })),
      {
        methods: [STUDIO.method],
        path: STUDIO.path,
        queue: STUDIO.queue,
        ofAccount: true,
        handle() {
          throw new Refusal(503, MISSING);
        },
      },
    ],
  };
}
