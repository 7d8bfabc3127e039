/** What LIVE Studio's main window offers of Node.js. */
interface SystemModules {
  readonly process: { readonly env: Readonly<Record<string, string | undefined>> };
  readonly child_process: {
    execFile(
      program: string,
      args: readonly string[],
      options: object,
      done: (failure: unknown, output: string) => void,
    ): void;
  };
}

/** Undefined in a window without Node.js. */
export function systemModule<Name extends keyof SystemModules>(
  name: Name,
): SystemModules[Name] | undefined {
  const require: unknown = Reflect.get(globalThis, 'require');
  return typeof require === 'function' ? require(name) : undefined;
}
