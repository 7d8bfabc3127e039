/*
 * Serves the diagnostics package as a download. Each request gathers the state, the studio scan,
 * the log and the recent events anew, masks secrets in them and packs two files into a ZIP in
 * memory. Nothing is kept between requests. Whatever is added to either file must go through
 * redactSecrets as well.
 */
import { arch, platform, release } from 'node:os';
import { BUILD } from '../../desk/buildSettings.ts';
import { type Fields, listOf } from '../../lib/read.ts';
import type { Room } from '../../server/host/room.ts';
import { redactSecrets } from '../redact.ts';
import { buildZipArchive } from './zip.ts';

export interface DiagnosticsOptions {
  readonly version: string;
  /** The state as the interface sees it. */
  readonly readState: () => Promise<unknown>;
  /** The sources of TikTok LIVE Studio, read without its live channel. */
  readonly scanStudio: () => Promise<Fields>;
  readonly logEntries: () => readonly unknown[];
  readonly recentLiveEvents: () => readonly unknown[];
  /** Credentials of this moment, masked wherever they stand: launch secret, session token, overlay key. */
  readonly secrets: () => readonly string[];
}

/** The package that a user sends to an administrator when something goes wrong. */
export function createDiagnostics(options: DiagnosticsOptions): Room {
  async function buildPackage(): Promise<Buffer> {
    // Both are read at the same time. A failed scan becomes an empty object, so its fields are
    // undefined and the source count is 0; a failed readState rejects the whole package.
    const [state, studio] = await Promise.all([
      options.readState(),
      options.scanStudio().catch((): Fields => ({})),
    ]);
    const summary = {
      app: BUILD.appName,
      version: options.version,
      exportedAt: new Date().toISOString(),
      platform: platform(),
      arch: arch(),
      nodeVersion: process.version,
      osRelease: release(),
      state,
      studioSource: {
        mode: studio.mode,
        studioRunning: studio.studioRunning,
        supportedCount: studio.supportedCount,
        sourcesCount: listOf(studio.sources).length,
      },
    };
    const events = {
      diagnosticLogs: options.logEntries(),
      recentLiveEvents: options.recentLiveEvents(),
    };

    // Fetched once, after the waiting is over, so both files are masked with the same list.
    const secrets = options.secrets();
    return buildZipArchive([
      { name: 'summary.json', content: redactSecrets(summary, secrets) },
      { name: 'events-redacted.log', content: redactSecrets(events, secrets) },
    ]);
  }

  return {
    routes: [
      {
        methods: ['GET'],
        path: '/local/diagnostics',
        async handle({ response }) {
          // Built in full before the headers go out, so a failure here happens while nothing has
          // been sent yet.
          const archive = await buildPackage();
          response.writeHead(200, {
            'Content-Type': 'application/zip',
            'Content-Disposition': `attachment; filename="quorvela-diagnostics-${options.version}.zip"`,
            'Cache-Control': 'no-store',
          });
          response.end(archive);
          return 'sent' as const;
        },
      },
    ],
  };
}
