/*
 * Lays out the widget library, the quick controls and the donation effects according to the
 * measured width of the page. A resize observer turns that width into one of three layouts, which
 * also decides whether the library is compact. The library's filter is held here, so it survives
 * when a change of layout mounts the library in another place.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'preact/hooks';
import { Page, PageHeader, Stack } from '../../interface/ui/kit/index.ts';
import { isWalkingSections, sections } from '../../interface/ui/navigation.ts';
import { view } from '../../interface/ui/view.ts';
import { DonateEffectList } from './DonateEffectList.tsx';
import { QuickControls } from './QuickControls.tsx';
import { EVERYTHING, WidgetLibrary } from './WidgetLibrary.tsx';
import styles from './WidgetsPage.module.css';

/** The style sheets know the same widths. In a narrow page, whatever explains goes into tooltips. */
function roomIn(width: number): 'wide' | 'narrow' | 'one column' {
  // Each limit belongs to the wider layout: 1000 is wide, 999 and 820 are narrow, 819 is one
  // column.
  if (width >= 1000) return 'wide';
  return width >= 820 ? 'narrow' : 'one column';
}

/** Every widget with its switch, and what acts on air at once. */
export function WidgetsPage() {
  const page = useRef<HTMLDivElement>(null);
  // The window's width serves as a first guess until the observer has measured the page itself.
  const [room, setRoom] = useState(() => roomIn(innerWidth));
  const [wanted, setWanted] = useState(EVERYTHING);
  useLayoutEffect(() => {
    const watcher = new ResizeObserver(([entry]) => {
      if (entry) setRoom(roomIn(entry.contentRect.width));
    });
    if (page.current) watcher.observe(page.current);
    return () => watcher.disconnect();
  }, []);
  useEffect(() => {
    const search = page.current?.querySelector<HTMLElement>('search input');
    // Typing can start at once, but the focus must not be pulled out of an open dialog or away
    // from someone who is walking through the sections.
    if (view.get().dialogs.length === 0 && !isWalkingSections()) search?.focus();
  }, []);

  const library = <WidgetLibrary wanted={wanted} onFind={setWanted} compact={room !== 'wide'} />;
  return (
    <div ref={page} id="page-widgets" class={styles.page}>
      <Page class={styles.content}>
        <PageHeader title={sections.widgets.label} />
        {room === 'one column' ? (
          <Stack>
            <QuickControls />
            {library}
            <DonateEffectList />
          </Stack>
        ) : (
          <div class={styles.columns}>
            {library}
            <div class={styles.side}>
              <QuickControls />
              <DonateEffectList />
            </div>
          </div>
        )}
      </Page>
    </div>
  );
}
