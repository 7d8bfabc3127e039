import type { Account } from '../../account/account.ts';
import type { Fields } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { ok, type Room } from '../../server/host/room.ts';
import { buildStudioPresetLinks } from '../../widgets/overlayLinks.ts';

/** TikTok LIVE Studio as this machine sees it. */
export interface StudioScan {
  readonly ok: boolean;
  readonly found: boolean;
  readonly mode: 'live-cdp' | 'file' | 'unconfigured';
  readonly studioRunning: boolean;
  readonly currentScene: string;
  readonly scenes: readonly Fields[];
  readonly sources: readonly Fields[];
  readonly supportedCount: number;
  readonly watch: boolean;
  readonly backupCount: number;
  readonly message: string;
}

export interface LiveStudio extends Room {
  /** Without `preferLive`, LIVE Studio itself is not asked. */
  scan(options: { readonly preferLive: boolean }): Promise<StudioScan>;
}

const MISSING = 'Phiên bản này chưa điều khiển được TikTok LIVE Studio.';

/**
 * This desk doesn't reach LIVE Studio: its links are added there by hand. `readOverlayLink` gives the
 * account's overlay link, whose key all of them carry.
 */
export function createLiveStudio(
  readOverlayLink: (account: Account) => Promise<string>,
): LiveStudio {
  const scan = async () => ({
    ok: false,
    found: false,
    mode: 'unconfigured' as const,
    studioRunning: false,
    currentScene: '',
    scenes: [],
    sources: [],
    supportedCount: 0,
    watch: false,
    backupCount: 0,
    message: MISSING,
  });
  const linksOf = async (account: Account) => {
    const { baseUrl, tenantSlug } = account.session;
    return buildStudioPresetLinks(baseUrl, tenantSlug, await readOverlayLink(account));
  };
  return {
    scan,
    routes: [
      {
        methods: ['GET'],
        path: '/local/studio-source',
        ofAccount: true,
        async handle({ account, requireSameAccount }) {
          const presetLinks = account ? await linksOf(account) : [];
          requireSameAccount();
          return ok({ ...(await scan()), presetLinks });
        },
      },
      {
        methods: ['POST'],
        path: '/local/studio-source',
        queue: 'desk',
        ofAccount: true,
        handle() {
          throw new Refusal(503, MISSING);
        },
      },
    ],
  };
}
