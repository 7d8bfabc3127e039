import { useEffect, useLayoutEffect, useRef, useState } from 'preact/hooks';
import { Page, PageHeader } from '../../interface/ui/kit/index.ts';
import { sections } from '../../interface/ui/navigation.ts';
import { view } from '../../interface/ui/view.ts';
import { DonateEffectList } from './DonateEffectList.tsx';
import { QuickControls } from './QuickControls.tsx';
import { WidgetLibrary } from './WidgetLibrary.tsx';
import styles from './WidgetsPage.module.css';

/** Below it, whatever explains goes into tooltips; the style sheets know the same width. */
const ROOMY_PX = 1000;

/** Every widget with its switch, and what acts on air at once. */
export function WidgetsPage() {
  const page = useRef<HTMLDivElement>(null);
  const [compact, setCompact] = useState(false);
  useLayoutEffect(() => {
    const watcher = new ResizeObserver(([entry]) => {
      if (entry) setCompact(entry.contentRect.width < ROOMY_PX);
    });
    if (page.current) watcher.observe(page.current);
    return () => watcher.disconnect();
  }, []);
  useEffect(() => {
    if (view.get().dialogs.length === 0)
      page.current?.querySelector<HTMLElement>('search input')?.focus();
  }, []);

  return (
    <div ref={page} id="page-widgets" class={styles.page}>
      <Page class={styles.content}>
        <PageHeader title={sections.widgets.label} />
        <div class={styles.columns}>
          <WidgetLibrary compact={compact} />
          <div class={styles.side}>
            <QuickControls />
            <DonateEffectList />
          </div>
        </div>
      </Page>
    </div>
  );
}
