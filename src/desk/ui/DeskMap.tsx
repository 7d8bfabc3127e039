import { shownKeys, useCommand } from '../../interface/ui/command.ts';
import { fromQuickSwitch } from '../../interface/ui/deskCommands.ts';
import { FEATURE_MAP_GROUPS, type FeatureMapItem } from '../../interface/ui/featureMap.ts';
import { classes, Keys } from '../../interface/ui/kit/index.ts';
import { NAV_ITEMS, type NavItem } from '../../interface/ui/navigation.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import styles from './DeskMap.module.css';
import { SHORTCUT_TABLE } from './shortcutTable.ts';

function SectionCard({ section }: { readonly section: NavItem }) {
  const { id, icon, label, keys, insideSummary } = section;
  const isActive = useStore(() => view.get().activePage === id);
  return (
    <button
      type="button"
      class={classes(styles.section, isActive && styles.active)}
      {...useCommand(section, '', keys[0])}
    >
      <b>
        {icon} {label}
      </b>
      <Keys>{keys[0]}</Keys>
      <small>{insideSummary}</small>
    </button>
  );
}

function Task({ item }: { readonly item: FeatureMapItem }) {
  const keys = shownKeys(item);
  return (
    <button type="button" {...useCommand(fromQuickSwitch(item.command), item.where)}>
      <span aria-hidden="true">{item.icon}</span>
      <span>{item.label}</span>
      {keys && <Keys>{keys}</Keys>}
    </button>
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
            <Task key={item.id} item={item} />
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
      <div class={styles.cards}>
        {NAV_ITEMS.map((section) => (
          <SectionCard key={section.id} section={section} />
        ))}
      </div>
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
