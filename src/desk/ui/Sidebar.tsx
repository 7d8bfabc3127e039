/*
 * Draws the navigation at the side: the sections, then the actions that belong to no section. Both
 * kinds are an Entry, which gets its click behaviour from useCommand. The sidebar does not keep
 * its own folded state: AppShell passes it in and takes the toggle back, since a narrow window can
 * fold it too. The marked section follows the view store.
 */
import { type Command, useCommand } from '../../interface/ui/command.ts';
import { desk } from '../../interface/ui/desk.ts';
import { deskCommands } from '../../interface/ui/deskCommands.ts';
import { REGISTER_PAGE } from '../../interface/ui/external.ts';
import { classes, IconButton, Keys } from '../../interface/ui/kit/index.ts';
import { NAV_ITEMS } from '../../interface/ui/navigation.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { shortVersion } from '../version.ts';
import { Brand } from './Gate.tsx';
import styles from './Sidebar.module.css';

interface EntryProps {
  readonly command: Command;
  readonly icon: string;
  readonly name: string;
  readonly title: string;
  /**
   * Sections have one; the actions leave it out and then render no second line.
   */
  readonly desc?: string;
  readonly active?: boolean;
  /**
   * The section's id, written to both data attributes of the button. Without it, as for the
   * actions, neither attribute is set.
   */
  readonly page?: string;
}

/** Breaks only between its parts: "Kéo thả vị trí • Kích thước". */
const unbroken = (desc: string) => desc.replace(/ (?!•)/g, '\u00a0');

/**
 * The description goes through unbroken, which makes each space a non-breaking one unless "•"
 * follows. In "Kéo thả vị trí • Kích thước" only the space before "•" stays plain, so a narrow
 * sidebar breaks there and the second line starts with the bullet.
 */
function Entry({ command, icon, name, title, desc, active = false, page }: EntryProps) {
  // Only the first combination is shown, and a command without keys gets no badge. The badge
  // follows the command, but the titles of the actions below spell their keys out by hand, so a
  // changed shortcut must be changed there as well.
  const keys = command.keys?.[0];
  return (
    <button
      type="button"
      class={classes(styles.entry, active && styles.active)}
      aria-label={name}
      aria-current={active ? 'page' : undefined}
      data-nav-page={page}
      data-ws={page}
      {...useCommand(command, title)}
    >
      <span aria-hidden="true">{icon}</span>
      <span class={styles.name}>{name}</span>
      {keys && <Keys>{keys}</Keys>}
      {desc && <span class={styles.desc}>{unbroken(desc)}</span>}
    </button>
  );
}

function Sections() {
  // Reading the page here, not in Sidebar, means that a change of section redraws this list
  // without needing the brand and the actions to subscribe.
  const active = useStore(() => view.get().activePage);
  return (
    <nav id="wsTabs" class={styles.list}>
      {NAV_ITEMS.map((section) => (
        <Entry
          key={section.id}
          command={section}
          page={section.id}
          icon={section.icon}
          name={section.label}
          desc={section.desc}
          title={`${section.label} (${section.keys[0]}) — ${section.desc}`}
          active={section.id === active}
        />
      ))}
    </nav>
  );
}

interface SidebarProps {
  /**
   * True if the user folded it or the window is narrow. The toggle turns round what is shown: a
   * sidebar folded by the window opens at the first click.
   */
  readonly collapsed: boolean;
  onToggle(): void;
}

/**
 * The folded look is left to the style sheet: the same elements are rendered either way, and only
 * the class, the arrow, its label and aria-expanded change. The note at the bottom counts
 * NAV_ITEMS, so 7 sections read "Alt+1..7".
 */
export function Sidebar({ collapsed, onToggle }: SidebarProps) {
  const version = useStore(() => shortVersion(desk.get().version));
  return (
    <aside
      class={classes(styles.side, collapsed && styles.collapsed)}
      aria-label="Điều hướng chính"
    >
      <div class={styles.brand}>
        <Brand />
        <div class={styles.product}>
          <b>Quorvela</b>
          <small>Desktop v{version}</small>
        </div>
        <IconButton
          id="sidebarToggleBtn"
          label={collapsed ? 'Mở rộng thanh điều hướng' : 'Thu gọn thanh điều hướng'}
          aria-expanded={!collapsed}
          onClick={onToggle}
        >
          {collapsed ? '»' : '«'}
        </IconButton>
      </div>
      <Sections />
      <hr />
      <div class={styles.list}>
        <Entry
          command={deskCommands.find}
          icon="🔍"
          name="Tìm mục nhanh"
          title="Tìm nhanh tính năng nằm ở mục nào & Bảng phím tắt (Ctrl+K / F1)"
        />
        <Entry
          command={deskCommands.setUpTikTokAi}
          icon="🤖"
          name="Cài đặt TikTok AI"
          title="Cài đặt Trợ lý TikTok AI (Phím tắt: Alt+A)"
        />
        <Entry
          command={deskCommands.listFeatures}
          icon="📚"
          name="Mục cài đặt"
          title="Mở danh mục các tính năng cài đặt"
        />
        <Entry
          command={deskCommands.signUp}
          icon="✨"
          name="Đăng ký mới"
          title={`Mở trang đăng ký tài khoản mới trên Web (${REGISTER_PAGE})`}
        />
        <Entry
          command={deskCommands.contactSupport}
          icon="💬"
          name="Liên hệ Hỗ trợ"
          title="Liên hệ Hỗ trợ & Admin Quorvela"
        />
      </div>
      <p class={styles.note}>
        Phím tắt: <b>Alt+1..{NAV_ITEMS.length}</b> · <b>F1</b> trợ giúp
      </p>
    </aside>
  );
}
