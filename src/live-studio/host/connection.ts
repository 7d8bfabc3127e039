import { Refusal } from '../../lib/refusal.ts';
import { type LiveScan, STUDIO_THERE, type StudioLive } from './program/studioLive.ts';
import type { StudioProcess } from './program/studioProcess.ts';
import type { StudioSettings } from './studioSettings.ts';

/** How LIVE Studio was found. */
export type FoundStudio =
  | { readonly live: LiveScan }
  | {
      readonly live: undefined;
      /** Undefined when Windows doesn't say. */
      readonly isRunning: boolean | undefined;
      /** Why it can't be used though it answers; empty when nobody answers. */
      readonly reason: string;
    };

export interface StudioConnection {
  /** Asks where LIVE Studio was last reached, then wherever it listens. */
  find(): Promise<FoundStudio>;
  /** Asks at one port for the open scene: the scan, or why there is none. */
  ask(port: number): Promise<LiveScan | string>;
}

export function createStudioConnection(
  settings: StudioSettings,
  program: StudioProcess,
  live: StudioLive,
): StudioConnection {
  const scan = (port: number, everyScene: boolean) =>
    live.scan(port, everyScene).catch((failure: unknown) => {
      const isThere = failure instanceof Refusal && failure.code === STUDIO_THERE;
      return isThere ? failure.message : '';
    });

  return {
    ask: (port) => scan(port, false),
    async find() {
      const known = settings.read().ControlPort;
      let reason = '';
      const answer = await scan(known, true);
      if (typeof answer !== 'string') return { live: answer };
      reason = answer;

      const isRunning = reason ? true : await program.isRunning();
      if (isRunning === false) return { live: undefined, isRunning, reason };
      for (const port of await program.listeningPorts()) {
        if (port === known) continue;
        const other = await scan(port, true);
        if (typeof other === 'string') {
          reason ||= other;
          continue;
        }
        settings.change((current) => ({ ...current, ControlPort: port }));
        return { live: other };
      }
      return { live: undefined, isRunning, reason };
    },
  };
}
