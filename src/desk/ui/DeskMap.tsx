import { closeQuickSwitch } from '../../interface/ui/dialogs.ts';
import { FEATURE_MAP_GROUPS } from '../../interface/ui/featureMap.ts';
import { classes, Keys } from '../../interface/ui/kit/index.ts';
import { NAV_ITEMS, switchPage } from '../../interface/ui/navigation.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import styles from './DeskMap.module.css';
import { SHORTCUT_TABLE } from './shortcutTable.ts';

function Sections() {
  const active = useStore(() => view.get().activePage);
  return (
    <div class={styles.cards}>
      {NAV_ITEMS.map(({ id, icon, label, shortcut, insideSummary }) => (
        <button
          key={id}
          type="button"
          class={classes(styles.section, id === active && styles.active)}
          onClick={() => switchPage(id, shortcut)}
        >
          <b>
            {icon} {label}
          </b>
          <Keys>{shortcut}</Keys>
          <small>{insideSummary}</small>
        </button>
      ))}
    </div>
  );
}

function Tasks() {
  return (
    <div class={styles.cards}>
      {FEATURE_MAP_GROUPS.map(({ id, icon, title, sectionBadge, items }) => (
        <section key={id} class={styles.group}>
          <h4>
            {icon} {title}
          </h4>
          <small>{sectionBadge}</small>
          {items.map((item) => (
            <button
              key={item.id}
              type="button"
              title={item.where}
              onClick={() => {
                closeQuickSwitch();
                item.action();
              }}
            >
              <span aria-hidden="true">{item.icon}</span>
              <span>{item.label}</span>
              <Keys>{item.shortcut}</Keys>
            </button>
          ))}
        </section>
      ))}
    </div>
  );
}

/** Where everything is: the sections, the tasks, and the keys. */
export function DeskMap() {
  const count = NAV_ITEMS.length;
  return (
    <div class={styles.map}>
      <h3>
        🧭 Cấu trúc {count} mục — Bấm <Keys>Alt+1</Keys> đến <Keys>{`Alt+${count}`}</Keys> để chuyển
        tức thì:
      </h3>
      <Sections />
      <h3>🗺️ Bạn muốn chỉnh gì? (Bấm vào để nhảy thẳng tới mục đó):</h3>
      <Tasks />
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
