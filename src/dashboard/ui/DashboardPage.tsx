/*
 * Lays out the dashboard: key figures, readiness, quick actions and a map of the features. The
 * page itself only starts the readings and hands none of their results down. The studio is read
 * again when the account changes, while today's figures follow a timer that runs as long as the
 * page is mounted.
 */
import { useEffect } from 'preact/hooks';
import { desk } from '../../interface/ui/desk.ts';
import { deskCommands } from '../../interface/ui/deskCommands.ts';
import { Card, Hint, Keys, Page, PageHeader, Section } from '../../interface/ui/kit/index.ts';
import { NAV_ITEMS, sections } from '../../interface/ui/navigation.ts';
import { loadTodayStats } from '../../interface/ui/stats.ts';
import { useStore } from '../../interface/ui/store.ts';
import styles from './DashboardPage.module.css';
import { Entry } from './Entry.tsx';
import { SectionMap, TaskMap } from './FeatureMap.tsx';
import { KeyFigures } from './KeyFigures.tsx';
import { QuickActions } from './QuickActions.tsx';
import { ReadinessCard } from './ReadinessCard.tsx';
import { readStudio } from './studio.ts';

function FeatureMapCard() {
  // Taken from the navigation, so the text and the last shortcut follow its length: nine items
  // would give "1 → 9" and Alt+9.
  const count = NAV_ITEMS.length;
  return (
    <Card
      id="dashboardFeatureMap"
      class={styles.map}
      title="🗺️ Bản Đồ Tính Năng — Mục Bạn Cần Nằm Ở Đâu?"
      badge={<Hint>Bấm là mở ngay • Hoặc nhấn Ctrl+K để tìm</Hint>}
    >
      <Hint class={styles.intro}>
        Ứng dụng có{' '}
        <b>
          {count} mục từ 1 → {count}
        </b>{' '}
        (bấm <Keys>Alt+1</Keys> đến <Keys>{`Alt+${count}`}</Keys>). Chọn ngay tính năng bạn muốn
        chỉnh bên dưới:
      </Hint>
      <SectionMap id="dashboardSectionMap" note="desc">
        <Entry id="dashOpenQuickSearchBtn" icon="🔍" command={deskCommands.find} keys="Ctrl+K">
          Tìm nhanh tính năng
        </Entry>
        <Entry id="dashOpenShortcutMapBtn" icon="⌨️" command={deskCommands.showMap} keys="F1">
          Bảng phím tắt
        </Entry>
      </SectionMap>
      <Section>
        <TaskMap />
      </Section>
    </Card>
  );
}

const STATS_MS = 30_000;

/** What is set up, what to do next, and where everything is. */
export function DashboardPage() {
  const account = useStore(() => desk.get().tenantScope);
  // Runs once on mounting and again whenever the account differs from that of the last render.
  useEffect(() => {
    readStudio();
  }, [account]);
  useEffect(() => {
    loadTodayStats();
    // While the window is hidden the timer goes on but loads nothing. Once it is visible again,
    // the next tick loads, at most about 30 seconds later.
    const timer = setInterval(() => document.hidden || loadTodayStats(), STATS_MS);
    // Without this, each visit to the page would leave another timer running.
    return () => clearInterval(timer);
  }, []);

  return (
    <Page id="pageDashboard" class={styles.page}>
      <PageHeader title={sections.dashboard.label} />
      <KeyFigures />
      <div class={styles.columns}>
        <ReadinessCard key={account} />
        <QuickActions />
        <FeatureMapCard />
      </div>
    </Page>
  );
}
