/** LIVE Studio's own modules, as the pages' loader keeps them. */
export interface ModuleLoader {
  (id: string | number): unknown;
  /** Every module's code, by its id. */
  readonly m: Readonly<Record<string, unknown>>;
}

type Chunks = { push(chunk: unknown): unknown };

const OWN_CHUNKS = 'webpackChunk_ttfe_tiktok_live_studio';

function chunkLists(): readonly Chunks[] {
  const page: Readonly<Record<string, unknown>> = Object.fromEntries(
    Object.getOwnPropertyNames(globalThis)
      .filter((name) => name.startsWith('webpackChunk'))
      .map((name) => [name, Reflect.get(globalThis, name)]),
  );
  const own = page[OWN_CHUNKS];
  return (Array.isArray(own) ? [own] : Object.values(page)).filter((list) => Array.isArray(list));
}

const isLoader = (value: unknown): value is ModuleLoader =>
  typeof value === 'function' && 'm' in value && typeof value.m === 'object' && value.m !== null;

/** The page hands its loader to every chunk that arrives: an empty one brings it here. */
export function findModuleLoader(): ModuleLoader | undefined {
  for (const chunks of chunkLists()) {
    let loader: unknown;
    chunks.push([
      [`__qvl_sw_${Date.now()}`],
      {},
      (given: unknown) => {
        loader = given;
      },
    ]);
    if (isLoader(loader)) return loader;
  }
  return undefined;
}

/** The modules whose code holds this word, with their code. */
export function modulesWith({ m }: ModuleLoader, word: string) {
  return Object.entries(m)
    .map(([id, code]) => ({ id, code: String(code) }))
    .filter(({ code }) => code.includes(word));
}
