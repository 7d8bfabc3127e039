import { closeQuickSwitch, openQuickSwitch } from '../../interface/ui/dialogs.ts';
import { NAV_ITEMS, switchPage } from '../../interface/ui/navigation.ts';
import { type QuickActionId, runQuickAction } from '../../interface/ui/quickActions.ts';
import { type QuickSwitchView, view } from '../../interface/ui/view.ts';

const ACTIONS: Readonly<Record<string, QuickActionId>> = {
  c: 'copy-overlay',
  o: 'open-overlay',
  a: 'open-tiktok-ai',
  t: 'test-gift',
};

/** Keys that a framed page hands on arrive at the window, which is no element. */
const isTyping = ({ target }: KeyboardEvent) =>
  target instanceof HTMLElement &&
  (target.isContentEditable || target.matches('input, textarea, select'));

function toggleQuickSwitch(tab: QuickSwitchView['tab']): void {
  if (view.get().quickSwitch?.tab === tab) closeQuickSwitch();
  else openQuickSwitch(tab);
}

/** What the keys do here; nothing when they belong to the page. */
function actionOf(event: KeyboardEvent): (() => void) | undefined {
  const key = event.key.toLowerCase();
  const command = event.ctrlKey || event.metaKey;
  const alt = event.altKey;

  if (command && !alt && !event.shiftKey && key === 'k') return () => toggleQuickSwitch('search');
  if (key === 'f1' || (alt && (key === '/' || key === '?'))) {
    return () => toggleQuickSwitch('shortcuts');
  }
  // The key, not its sign: on a Vietnamese keyboard the first one writes "ă".
  const [, digit] = /^Digit([1-8])$/.exec(event.code) ?? [];
  if (digit && alt !== command && (alt || !isTyping(event))) {
    const section = NAV_ITEMS.find((item) => String(item.num) === digit);
    return () => section && switchPage(section.id, section.shortcut);
  }
  const action = alt && !command && !event.shiftKey && ACTIONS[key];
  return action ? () => runQuickAction(action, `Alt+${key.toUpperCase()}`) : undefined;
}

/** The keys that work wherever the focus is. Escape belongs to whatever lies on top. */
export function installGlobalShortcuts(): () => void {
  const press = (event: KeyboardEvent) => {
    if (event.repeat || event.isComposing) return;
    const action = actionOf(event);
    if (!action) return;
    event.preventDefault();
    action();
  };
  window.addEventListener('keydown', press);
  return () => window.removeEventListener('keydown', press);
}
