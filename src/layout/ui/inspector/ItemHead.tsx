/*
 * Shows the name of the selected item and a menu of commands that act on it. Everything shown is
 * derived from the current focus and the number of selected ids, so it follows the selection
 * without state of its own. A sub-item also gets a button that selects its parent instead.
 */
import { type Command, useCommand } from '../../../interface/ui/command.ts';
import { Button, Menu, MenuItem } from '../../../interface/ui/kit/index.ts';
import { select, stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import { layerNameOf } from '../../../widget-settings/layerNames.ts';
import { focusCommands, focusNow } from './focus.ts';
import styles from './Inspector.module.css';

/**
 * Everything but `command` goes to the menu item as it is.
 */
interface EntryProps {
  readonly id: string;
  readonly icon: string;
  readonly label: string;
  readonly command: Command;
}

/**
 * A component of its own, because `useCommand` is a hook: each entry calls it once for its own
 * command. The command's props are spread last and win over those of the same name.
 */
const Entry = ({ command, ...entry }: EntryProps) => (
  <MenuItem {...entry} {...useCommand(command)} />
);

/** What is selected, and what one seldom does with it. */
export function ItemHead() {
  const { count, subItem, widget, title } = useStore(() => {
    const { activeLayerId, item, subItem, widget } = focusNow();
    // A layer without a place on the stage has no item, so its icon and name come from
    // `layerNameOf`.
    const { icon, name } = item ?? layerNameOf(activeLayerId);
    const count = stage.get().selectedIds.length;
    return { count, subItem, widget, title: `${icon} ${name}` };
  });
  // The count is asked first: with several selected, the line tells how many, even if the latest
  // is a sub-item. The title and the way to the parent still go by that latest one.
  return (
    <header class={styles.head}>
      {count > 1 ? (
        <p class={styles.many}>✨ {count} mục đang chọn</p>
      ) : subItem ? (
        <p>
          🧩 Phần tử con của <b>{widget?.name}</b>
        </p>
      ) : (
        <p>🎯 Thuộc Tính Mục Chọn</p>
      )}
      <h2 id="selectedBadge">{title}</h2>
      {subItem && <Button onClick={() => select(subItem.parentId)}>⬅ Khung cha</Button>}
      <Menu label="Việc khác với mục đang chọn">
        <Entry
          id="btnOpenSelectedSetting"
          icon="⚙️"
          label="Cài đặt mục"
          command={focusCommands.openAdminPage}
        />
        <Entry
          id="btnOpenNativeLayerModal"
          icon="🎛️"
          label="Mở Rộng Cài Đặt Mục Này (Giao Diện App)"
          command={focusCommands.openSettings}
        />
        <hr />
        <Entry
          id="btnCopyIsolatedLink"
          icon="📋"
          label="Link riêng mục này"
          command={focusCommands.copyLink}
        />
        <Entry
          id="btnAddSelectedToStudio"
          icon="🎬"
          label="Đưa vào LIVE Studio"
          command={focusCommands.addToStudio}
        />
        <hr />
        <Entry id="btnResetLayout" icon="♻️" label="Mặc định" command={focusCommands.reset} />
      </Menu>
    </header>
  );
}
