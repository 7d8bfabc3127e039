/*
 * Builds the parts of the desk, wires them to each other and runs their start and stop. Requests
 * enter through the local server, which gets the account, application, room and proxy routes in
 * one list; live events enter through the connector and are passed on to the rooms by the fan-out.
 * The session store is the shared source of who is signed in, and the account switch brings the
 * rooms along when that changes. Several callbacks name constants declared further down, so they
 * must not run while the parts are still being made.
 */
import { randomBytes } from 'node:crypto';
import { join } from 'node:path';
import type { Account } from '../../account/account.ts';
import { createAccounts } from '../../account/host/accounts.ts';
import { createServiceClient } from '../../account/host/serviceClient.ts';
import type { SessionStore } from '../../account/session.ts';
import { createClassic } from '../../classic/host/classic.ts';
import { createDiagnostics } from '../../diagnostics/host/diagnostics.ts';
import { redactSecrets } from '../../diagnostics/redact.ts';
import { createEffects } from '../../effects/host/effects.ts';
import { createGames } from '../../games/host/games.ts';
import { createGiftJar } from '../../gift-jar/host/giftJar.ts';
import { createLayoutRoom } from '../../layout/host/layoutRoom.ts';
import { messageOf } from '../../lib/failure.ts';
import { waitAtMost } from '../../lib/timeLimit.ts';
import { isStreaming } from '../../live/captureState.ts';
import type { LiveConnectorSnapshot } from '../../live/connector.ts';
import { createInAppLiveConnector } from '../../live/host/capture/inAppConnector.ts';
import { createTakenGifts } from '../../live/host/capture/takenGifts.ts';
import { createLive } from '../../live/host/live.ts';
import { liveOutside } from '../../live/host/tiktok/outside.ts';
import { createRoomIdCache } from '../../live/host/tiktok/roomIdCache.ts';
import { createLiveStudio } from '../../live-studio/host/liveStudio.ts';
import { studioMachine } from '../../live-studio/host/program/outside.ts';
import { createMedia } from '../../media/host/media.ts';
import { createInterfacePage } from '../../server/host/interfacePage.ts';
import { createLocalServer } from '../../server/host/localServer.ts';
import { createProxy } from '../../server/host/proxy.ts';
import type { Room } from '../../server/host/room.ts';
import { buildRouteCatalogManifestTag } from '../../server/host/routeManifest.ts';
import { createWebEmbed } from '../../server/host/webEmbed.ts';
import { createSettings } from '../../settings/host/settings.ts';
import type { PublicPreferences } from '../../settings/preferences.ts';
import { createSpeech } from '../../speech/host/speech.ts';
import type { Updater, UpdaterLinks, UpdaterSnapshot } from '../../updates/updater.ts';
import { createAccountNotice } from './accountNotice.ts';
import { createAccountRoutes } from './accountRoutes.ts';
import { createAccountSwitch } from './accountSwitch.ts';
import { createAppRoutes } from './appRoutes.ts';
import { createChannelStatus } from './channelStatus.ts';
import type { DeskFolders, DeskHost } from './deskHost.ts';
import { createDiagnosticLog } from './diagnosticLog.ts';
import { createLiveFanOut } from './liveFanOut.ts';
import { createOverlayLink } from './overlayLink.ts';
import { createStateSnapshot } from './stateSnapshot.ts';

export interface ControllerOptions {
  readonly sessionStore: SessionStore;
  readonly deviceId: string;
  /** The web service that sign-in talks to. */
  readonly baseUrl: string;
  readonly folders: DeskFolders;
  readonly appVersion: string;
  readonly isPackaged: boolean;
  /** Without one, or where it lacks an operation, the desk runs outside its desktop program. */
  readonly host?: Partial<DeskHost>;
  /** Makes the one updater of the process. */
  readonly createUpdater: (links: UpdaterLinks) => Updater;
  /** Whether the desk may wait for the streamer's room by itself after start-up and sign-in. */
  readonly autoResumeLive?: boolean;
  /** Opens the local server to the windows that carry it. */
  readonly launchSecret?: string;
}

export interface Controller {
  readonly launchSecret: string;
  getPreferences(): PublicPreferences;
  /** Fails when the start-with-Windows entry did not take the asked value; then nothing is saved. */
  savePreferences(patch: Partial<PublicPreferences>): PublicPreferences;
  getLiveSnapshot(): LiveConnectorSnapshot;
  getUpdaterSnapshot(): UpdaterSnapshot;
  /** Listens on 127.0.0.1, on any free port unless named, and gives the port. */
  start(port?: number): Promise<number>;
  /** One orderly stop, however often it is asked for. Never fails. */
  stop(): Promise<void>;
}

/** For how long a quit waits until the service has heard of the live: the last events, and one call that hangs. */
const HAND_OVER_MS = 15_000;

/** A page that the user opens takes the link that is there, and waits for the service only without one. */
const ANY_LINK = { linkMs: Number.MAX_VALUE, noLinkMs: 0 };

/** Makes every part of the desk and brings them together. */
export function createController(options: ControllerOptions): Controller {
  const { sessionStore, deviceId, baseUrl, folders, appVersion, host = {} } = options;
  // Unless one is handed in, each controller makes its own secret: 24 random bytes, written as 48
  // hex characters.
  const launchSecret = options.launchSecret ?? randomBytes(24).toString('hex');
  const accounts = createAccounts(sessionStore);

  const log = createDiagnosticLog();
  const notice = createAccountNotice(sessionStore);
  const service = createServiceClient();
  const overlayLink = createOverlayLink(service.readOverlayUrl);
  const connector = createInAppLiveConnector({
    service,
    sessionStore,
    outside: liveOutside(options.isPackaged),
    roomIdCache: createRoomIdCache({ file: join(folders.data, 'room-id-cache.json') }),
    takenGifts: createTakenGifts(join(folders.data, 'taken-gifts.jsonl')),
    onStateChange(snapshot) {
      // The host hears first, but a throw from it is caught in tellHost, so the rooms still get
      // the snapshot. `live` is declared further down: a connector that called this during its own
      // creation would fail.
      tellHost(() => host.liveStateChanged?.(snapshot));
      live.stateChanged(snapshot);
    },
    onLocalEvent: (event, meta) => void live.event(event, meta),
  });

  function reportFailure(failure: unknown): void {
    // Masked once, before the message goes to the diagnostic log and the console, so neither shows
    // the launch secret.
    const masked = redactSecrets(messageOf(failure), [launchSecret]);
    log.add('failure', masked);
    console.error(`[Quorvela Desktop] ${masked}`);
  }

  /** The process around the desk hears of changes; what it does with them is its own affair. */
  function tellHost(tell: () => void): void {
    try {
      tell();
    } catch (failure) {
      reportFailure(failure);
    }
  }

  const settings = createSettings({
    folder: folders.data,
    getAutoLaunch: () => host.getAutoLaunch?.() ?? false,
    setAutoLaunch: (enabled) => host.setAutoLaunch?.(enabled),
    onSaved(preferences) {
      // Without the option the connector is not told of the preference here, whatever the user
      // saves.
      if (options.autoResumeLive) connector.setAutoResume(preferences.autoResumeLive);
      tellHost(() => host.themeChanged?.(preferences.theme));
      tellHost(() => host.preferencesChanged?.(preferences));
    },
    reportFailure,
  });

  const games = createGames();
  const speech = createSpeech();
  const liveStudio = createLiveStudio({
    machine: studioMachine(options.isPackaged, folders.data),
    scriptFile: join(folders.pageScripts, 'studio-runtime.js'),
    toolFile: join(folders.public, 'downloads/Quorvela-Studio-1080.exe'),
    readOverlayLink: (account) =>
      overlayLink.read(account, { linkMs: Number.POSITIVE_INFINITY, noLinkMs: 5_000 }),
    isOnAir: () => isStreaming(connector.snapshot()),
  });
  const media = createMedia();
  const channel = createChannelStatus({ service, connector, notice });
  /** The status is refused only when the sign-in itself has ended: reading it then signs out. */
  const doubt = (account: Account) => void channel.read(account);
  const state = createStateSnapshot({
    accounts,
    connector,
    channel,
    overlayLink,
    notice,
    trouble: settings.trouble,
    // A function and not a ready object, because `updater` is declared further down and reading it
    // here at once would throw. It also lets each call pick up the values of that moment.
    always: (tenantSlug) => ({
      version: appVersion,
      preferences: settings.preferences(),
      onboarding: settings.onboarding(),
      updater: updater.snapshot(),
      localWorlds: { ...games.status(tenantSlug) },
      localTts: { ...speech.status() },
    }),
  });

  // The first entry has no routes; it is a room only so that the notice hears of account changes.
  // The account switch, the fan-out, the route list and the stop all work from this one list, so a
  // part left out of it gets none of them.
  const rooms: readonly Room[] = [
    { routes: [], accountChanged: notice.accountChanged },
    createLive({
      connector,
      service,
      openWindow: (url) => host.openWindow?.(url),
      overlayLink: (account) => overlayLink.read(account, ANY_LINK),
      refreshOverlayLink: overlayLink.refresh,
      doubt,
      clearNotice: notice.clear,
    }),
    createEffects(),
    settings,
    createLayoutRoom({
      service,
      log: log.add,
      ratio: () => settings.preferences().stageRatio,
      keepRatio: (stageRatio) => settings.savePreferences({ stageRatio }),
    }),
    createDiagnostics({
      version: appVersion,
      readState: state,
      scanStudio: async () => ({ ...(await liveStudio.scan({ preferLive: false })) }),
      logEntries: log.entries,
      recentLiveEvents: () => connector.snapshot().recentEvents,
      // Gathers what a report must not show, from the account of the moment. Of the overlay link
      // only the part after "#" counts: "/overlay/#overlay_token=k" gives "overlay_token=k". With
      // nobody signed in or no link known, the entry is empty.
      secrets() {
        const account = accounts.current();
        const overlayKey = (account && overlayLink.known(account)?.split('#')[1]) ?? '';
        return [launchSecret, account?.session.token ?? '', overlayKey];
      },
    }),
    liveStudio,
    createGiftJar({
      accounts,
      folders,
      baseUrl,
      isPackaged: options.isPackaged,
      openWindow: host.openToolWindow,
      protectedStorage: host.protectedStorage,
      log: log.add,
    }),
    games,
    speech,
    media,
    createClassic(),
  ];
  const accountSwitch = createAccountSwitch({ accounts, rooms, reportFailure });
  const live = createLiveFanOut({ rooms, accounts, accountSwitch, reportFailure });

  // Declared before the updater is made, since onStateChange writes to it and could otherwise hit
  // an undeclared variable.
  let updateComesFirst = false;
  const updater = options.createUpdater({
    // A connection that is still being set up counts as a live too.
    isLiveActive() {
      const { running, status } = connector.snapshot();
      return running || status === 'connected' || status === 'connecting';
    },
    onStateChange(snapshot) {
      tellHost(() => host.updaterChanged?.(snapshot));
      // The old value is kept so that only the step from true to false resumes the live; a
      // repeated false does nothing. The microtask lets the updater finish its own call before the
      // connector is set going.
      const wasFirst = updateComesFirst;
      updateComesFirst = snapshot.installOnStartup;
      if (wasFirst && !updateComesFirst) queueMicrotask(resumeLive);
    },
  });
  // Reads the state once by hand, so that an update due at start-up holds back the first
  // resumeLive even if the updater has reported no change yet.
  updateComesFirst = updater.snapshot().installOnStartup;

  /** Waits for the streamer's room as it did before the desk was closed. */
  function resumeLive(): void {
    // Called after start-up, after each sign-in and when an update gives way. While an update
    // comes first the call is dropped, not queued; the updater's change makes up for it.
    if (!options.autoResumeLive || updateComesFirst) return;
    const { autoResumeLive } = settings.preferences();
    // The connector is told in both cases, so a preference that is switched off reaches it as
    // well; only true begins the wait.
    connector.setAutoResume(autoResumeLive);
    if (autoResumeLive) connector.waitForLiveThenStart().catch(reportFailure);
  }

  // Account and application routes are not wrapped by the switch, so signing out and quitting work
  // while a room lags behind. The rooms' own routes go through routesOf and are refused with 503
  // until the room has followed.
  const routes = [
    createInterfacePage({
      folder: folders.interface,
      elements: [buildRouteCatalogManifestTag()],
    }),
    ...createAccountRoutes({
      sessionStore,
      service,
      baseUrl,
      deviceId,
      connector,
      notice,
      log,
      state,
      followAccount: accountSwitch.follow,
      onSignedIn: resumeLive,
    }),
    ...createAppRoutes({ baseUrl, host, updater, log }),
    ...rooms.flatMap(accountSwitch.routesOf),
    ...createProxy({ baseUrl, media, doubt }),
  ];
  // The web embed is built from the finished route list and adds its own routes behind it.
  const server = createLocalServer({
    launchSecret,
    version: appVersion,
    accounts,
    followAccount: accountSwitch.follow,
    reportFailure,
    routes: [...routes, ...createWebEmbed({ routes, baseUrl, folders })],
  });

  // Order matters: no new update checks, then the end of the live, then the server, then the
  // rooms, and the session store last, because the connector and the accounts depend on it.
  async function stopEverything(): Promise<void> {
    updater.stopSchedule();
    connector.stop('server_shutdown');
    // The rooms answer the last commands.
    const answered = server.stop().catch(reportFailure);
    // allSettled keeps one failing room from cutting the others short. The empty task takes its
    // turn behind the connector's pending work, so its end means that work is done; the limit of
    // 15 seconds covers this wait alone, not the rooms.
    await Promise.allSettled([
      answered,
      waitAtMost(
        connector.inTurn(async () => undefined),
        HAND_OVER_MS,
      ),
      ...rooms.map(async (room) => {
        // Cannot reject, since a failed server stop is already reported above; so the room is
        // stopped in that case too.
        await answered;
        await room.stop?.();
      }),
    ]);
    sessionStore.stop();
  }
  // Holds the promise of the first stop. Later calls get the same one, and nothing is stopped
  // twice.
  let stopped: Promise<void> | undefined;

  return {
    launchSecret,
    getPreferences: settings.preferences,
    savePreferences: settings.savePreferences,
    getLiveSnapshot: connector.snapshot,
    getUpdaterSnapshot: updater.snapshot,
    async start(port = 0) {
      // Port 0 lets the system choose a free one. If listening fails, start rejects here, before
      // the watcher runs or a room is told of an account.
      const listening = await server.start(port);
      liveStudio.startWatcher();
      // The rooms must serve the stored account before the live resumes, or its first events could
      // meet rooms that have not been told who is signed in.
      await accountSwitch.follow();
      resumeLive();
      return listening;
    },
    stop() {
      stopped ??= stopEverything();
      return stopped;
    },
  };
}
