/*
 * Draws the help page of the quick switch from shared tables, so it needs no list of its own:
 * NAV_ITEMS gives the count and SHORTCUT_TABLE the rows. Each row is keyed by its keys text, so
 * two rows must not have the same one.
 */
import { SectionMap, TaskMap } from '../../dashboard/ui/FeatureMap.tsx';
import { Keys } from '../../interface/ui/kit/index.ts';
import { NAV_ITEMS } from '../../interface/ui/navigation.ts';
import styles from './DeskMap.module.css';
import { SHORTCUT_TABLE } from './shortcutTable.ts';

/** Where everything is: the sections, the tasks, and the keys. */
export function DeskMap() {
  // With 7 sections the heading reads "Alt+1" to "Alt+7". This is only text and binds no key.
  const count = NAV_ITEMS.length;
  return (
    <div class={styles.map}>
      <h3>
        🧭 Cấu trúc {count} mục — Bấm <Keys>Alt+1</Keys> đến <Keys>{`Alt+${count}`}</Keys> để chuyển
        tức thì:
      </h3>
      <SectionMap note="insideSummary" />
      <h3>🗺️ Bạn muốn chỉnh gì? (Bấm vào để nhảy thẳng tới mục đó):</h3>
      <TaskMap />
      <h3>⌨️ Danh sách toàn bộ Phím tắt tiện dụng:</h3>
      <table>
        <tbody>
          {SHORTCUT_TABLE.map(({ keys, scope, desc }) => (
            <tr key={keys}>
              <td>
                <Keys>{keys}</Keys>
              </td>
              <td>[{scope}]</td>
              <td>{desc}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
