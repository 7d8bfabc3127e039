import { GroupTools } from './GroupTools.tsx';
import styles from './StageTools.module.css';
import { TestTools } from './TestTools.tsx';
import { ViewTools } from './ViewTools.tsx';

/** What stands beside the stage: how it is looked at, groups, and what can be tried out. */
export function StageTools() {
  return (
    <>
      <div
        class={styles.view}
        role="toolbar"
        aria-label="Cách xem khung"
        aria-orientation="vertical"
      >
        <ViewTools />
        <hr />
        <GroupTools />
      </div>
      <div class={styles.tests} role="toolbar" aria-label="Thử và mở rộng">
        <TestTools />
      </div>
    </>
  );
}
