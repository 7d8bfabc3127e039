import { useEffect } from 'preact/hooks';
import { isFreeInFields, type Keys, keysOf } from '../keys.ts';
import { coveredBy } from './kit/layers.ts';
import { showShortcutToast } from './notices.ts';
import { useStore } from './store.ts';

/** Something that the desk can do, whoever offers it. */
export interface Command {
  /** The first ones are shown; the others do the same. */
  readonly keys?: readonly [Keys, ...Keys[]];
  /** Why it can't run now, as a sentence. Nothing when it can. */
  cannot?(): string | false | undefined;
  /** `say` confirms in a few words what a key has done. After a click it is silent: there one looks. */
  run(say: (text: string) => void): void;
}

/** What a room can do, by name. */
export type Commands = Readonly<Record<string, Command>>;

/** A command under a name of its own: an entry of a map or a search. */
export interface Offer {
  readonly command: Command;
  /** The section's keys, where the command has none. */
  readonly shortcut?: Keys;
}

/** The keys that stand beside an offer. */
export const shownKeys = ({ command, shortcut }: Offer) => command.keys?.[0] ?? shortcut;

/** Runs a command, or says why it can't. The toast names the keys that were used. */
export function runCommand(command: Command, keys = ''): void {
  const toast = (text: string) => showShortcutToast(keys ? `⌨️ ${keys} → ${text}` : text);
  const reason = command.cannot?.();
  if (reason) toast(`⚠️ ${reason}`);
  else command.run(keys ? toast : () => undefined);
}

/** For any button that runs a command: while it can't, it is grey, says why, and can still be reached. */
export function useCommand(command: Command, title?: string, keys?: string) {
  const reason = useStore(() => command.cannot?.() || '');
  const hint = [title, reason].filter(Boolean).join('\n');
  return {
    ...(hint && { title: hint }),
    ...(reason && { 'aria-disabled': true }),
    onClick: () => runCommand(command, keys),
  };
}

/** Whether what has the focus uses the keys itself: a slider the arrows, a switch none, a text almost all. */
function isUsed(keys: string, target: EventTarget | null): boolean {
  if (!(target instanceof HTMLElement) || isFreeInFields(keys)) return false;
  if (target.matches('[type="checkbox"]')) return false;
  if (target.matches('[type="range"]')) return keys.includes('Arrow');
  return target.isContentEditable || target.matches('input, textarea, select');
}

/** Some fields hand over what is typed only when they are left: a save by its keys must not miss that. */
function handOver(field: EventTarget | null): void {
  if (!(field instanceof HTMLElement) || !field.matches('input, textarea')) return;
  field.blur();
  field.focus({ preventScroll: true });
}

/**
 * The commands' keys count while the component shows: on the page as long as nothing lies over it, or also over
 * dialogs. Escape belongs to whatever lies on top.
 */
export function useKeys(commands: readonly Command[], over: 'page' | 'dialogs' = 'page'): void {
  useEffect(() => {
    const press = (event: KeyboardEvent) => {
      const keys = keysOf(event);
      const command = commands.find((one) => one.keys?.some((own) => own === keys));
      const cover = coveredBy();
      if (!command || event.isComposing || event.defaultPrevented) return;
      if (cover === 'blocked' || (cover === 'dialog' && over === 'page')) return;
      if (isUsed(keys, event.target)) return;

      event.preventDefault();
      handOver(event.target);
      // Who holds an arrow key wants to go on; any other one acts once.
      if (!event.repeat || keys.includes('Arrow')) runCommand(command, command.keys?.[0]);
    };
    window.addEventListener('keydown', press);
    return () => window.removeEventListener('keydown', press);
  }, [commands, over]);
}
