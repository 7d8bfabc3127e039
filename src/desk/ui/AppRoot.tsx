/*
 * Draws the whole window and runs the work that lasts as long as it does. Screen picks one of four
 * views from three flags in the desk store; questions, notices and tooltips are siblings beside
 * it, so they stay mounted while the screens change. AppRoot also starts the background followers
 * once at mount and stops them at unmount.
 */
import { useEffect } from 'preact/hooks';
import { desk } from '../../interface/ui/desk.ts';
import { Tooltips } from '../../interface/ui/kit/index.ts';
import { keepFocus } from '../../interface/ui/kit/keepFocus.ts';
import { pollState } from '../../interface/ui/refresh.ts';
import { watchRemoteLayout } from '../../interface/ui/stageSync.ts';
import { useStore } from '../../interface/ui/store.ts';
import { keepTheme } from '../../interface/ui/theme.ts';
import { UpdateProgressCard } from '../../updates/ui/UpdateProgressCard.tsx';
import { ConflictQuestion } from '../../widget-settings/ui/ConflictQuestion.tsx';
import { appWindowTitle } from '../version.ts';
import { AppShell } from './AppShell.tsx';
import { Dialogs } from './Dialogs.tsx';
import { LockedScreen } from './LockedScreen.tsx';
import { LoginScreen } from './LoginScreen.tsx';
import { NoticeLayer } from './NoticeLayer.tsx';
import { QuestionLayer } from './QuestionLayer.tsx';
import { WaitingScreen } from './WaitingScreen.tsx';

function Screen() {
  const { locked, loggedIn, loading } = useStore(() => {
    const { locked, loggedIn, loading } = desk.get();
    return { locked, loggedIn, loading };
  });
  // The order of the checks counts: locked wins over loading, and loading over loggedIn. With
  // loading true and loggedIn false the waiting screen shows, not the login form. Dialogs are
  // mounted only past both checks.
  if (locked) return <LockedScreen />;
  if (loading) return <WaitingScreen />;
  return (
    <>
      {loggedIn ? <AppShell /> : <LoginScreen />}
      <Dialogs />
    </>
  );
}

/** Everything that the window shows, and what keeps it in step with the host. */
export function AppRoot() {
  const title = useStore(() => appWindowTitle(desk.get().version));
  useEffect(() => {
    document.title = title;
  }, [title]);

  useEffect(() => {
    // Each starter returns its own stop function, and the cleanup calls them all. One added here
    // must do the same.
    const ends = [keepTheme(), keepFocus(), pollState(), watchRemoteLayout()];
    return () => {
      for (const end of ends) end();
    };
  }, []);

  return (
    <>
      <Screen />
      <ConflictQuestion />
      <QuestionLayer />
      <NoticeLayer>
        <UpdateProgressCard />
      </NoticeLayer>
      <Tooltips />
    </>
  );
}
