/** A start without a window: from the login entry, or as other launchers spell it. */
const HIDDEN = /^((--|-|\/)(hidden|background|startup)(=.*)?|--minimized)$/;

export interface StartFlags {
  readonly hidden: boolean;
  /** Shows the window even so. */
  readonly show: boolean;
  /** The installer's first start of a new version. */
  readonly updated: boolean;
}

export function readStartFlags(args: readonly string[]): StartFlags {
  const given = args.map((argument) => argument.trim().toLowerCase());
  return {
    hidden: given.some((argument) => HIDDEN.test(argument)),
    show: given.includes('--show'),
    updated: given.includes('--updated'),
  };
}
