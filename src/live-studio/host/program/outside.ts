import { join } from 'node:path';
import { type Machine, ownMachine } from './machine.ts';

/**
 * The machine on which the desk looks for LIVE Studio. A development build never touches the developer's own unless
 * `QUORVELA_LIVE_STUDIO` is "own": it takes the stand-in at the address there, and without one finds nothing.
 */
export function studioMachine(
  packaged: boolean,
  dataFolder: string,
  environment = process.env,
): Machine {
  const chosen = environment.QUORVELA_LIVE_STUDIO ?? '';
  if (packaged || chosen === 'own') return ownMachine();
  return chosen
    ? standinMachine(new URL(chosen))
    : { ...ownMachine(), platform: 'linux', environment: {}, home: dataFolder };
}

/** A Windows whose programs the stand-in plays. Its folders lie in the one that the address names. */
function standinMachine(address: URL): Machine {
  const folder = address.searchParams.get('folder') ?? '';
  async function ask(path: string, program: string, args: readonly string[]): Promise<string> {
    const body = JSON.stringify({ program, args });
    const answer = await fetch(new URL(path, address), { method: 'POST', body });
    const output = await answer.text();
    if (!answer.ok) throw new Error(output);
    return output;
  }
  return {
    platform: 'win32',
    environment: {
      APPDATA: join(folder, 'Roaming'),
      LOCALAPPDATA: join(folder, 'Local'),
      ProgramFiles: join(folder, 'Programs'),
      'ProgramFiles(x86)': join(folder, 'Programs'),
      SystemRoot: join(folder, 'Windows'),
    },
    home: folder,
    user: 'lan',
    name: 'standin',
    run: (program, args) => ask('/windows/run', program, args),
    start: async (program, args) => void (await ask('/windows/start', program, args)),
  };
}
