import { useEffect, useState } from 'preact/hooks';
import { useKeys } from '../../interface/ui/command.ts';
import { desk } from '../../interface/ui/desk.ts';
import { deskCommands } from '../../interface/ui/deskCommands.ts';
import { classes } from '../../interface/ui/kit/index.ts';
import { NAV_ITEMS } from '../../interface/ui/navigation.ts';
import { localApi } from '../../interface/ui/request.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { SAVE_PREFERENCES } from '../../settings/calls.ts';
import styles from './AppShell.module.css';
import { listenToAdminPages } from './adminMessages.ts';
import { FooterBar } from './FooterBar.tsx';
import { PAGES } from './pages.tsx';
import { Sidebar } from './Sidebar.tsx';
import { Tally } from './Tally.tsx';
import { Topbar } from './Topbar.tsx';

function ActivePage() {
  const page = useStore(() => view.get().activePage);
  const Shown = PAGES[page];
  return <Shown />;
}

const NARROW = '(max-width: 1179px)';

/** Folded as the user left it, and by itself in a narrow window; one click opens it there too. */
function useSidebar() {
  const [folded, setFolded] = useState(() => ({
    byUser: desk.get().preferences.sidebarCollapsed,
    byWindow: matchMedia(NARROW).matches,
  }));
  useEffect(() => {
    const window = matchMedia(NARROW);
    const look = () => setFolded((now) => ({ ...now, byWindow: window.matches }));
    window.addEventListener('change', look);
    return () => window.removeEventListener('change', look);
  }, []);
  const collapsed = folded.byUser || folded.byWindow;

  function toggle() {
    setFolded({ byUser: !collapsed, byWindow: false });
    // For the next start, if the host can keep it.
    localApi(SAVE_PREFERENCES, { sidebarCollapsed: !collapsed }).catch(() => undefined);
  }
  return { collapsed, toggle };
}

/** Their keys count on every page, and over its dialogs. */
const EVERYWHERE = [...NAV_ITEMS, ...Object.values(deskCommands)];

/** The signed-in desk: the frame, the page of the section, and what lies over them. */
export function AppShell() {
  const { collapsed, toggle } = useSidebar();
  useKeys(EVERYWHERE, 'dialogs');
  useEffect(listenToAdminPages, []);

  return (
    <section id="panel" class={classes(styles.shell, collapsed && styles.collapsed)}>
      <Tally />
      <Sidebar collapsed={collapsed} onToggle={toggle} />
      <div class={styles.main}>
        <Topbar />
        <main class={styles.page} tabIndex={-1}>
          <ActivePage />
        </main>
        <FooterBar />
      </div>
    </section>
  );
}
