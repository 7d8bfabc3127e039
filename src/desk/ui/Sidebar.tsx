import { desk } from '../../interface/ui/desk.ts';
import {
  openContactDialog,
  openQuickSwitch,
  openTikTokAiModal,
} from '../../interface/ui/dialogs.ts';
import { openRegisterPage, REGISTER_PAGE } from '../../interface/ui/external.ts';
import { classes, IconButton, Keys } from '../../interface/ui/kit/index.ts';
import { NAV_ITEMS, switchPage } from '../../interface/ui/navigation.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { shortVersion } from '../version.ts';
import { Brand } from './Gate.tsx';
import styles from './Sidebar.module.css';

interface EntryProps {
  readonly icon: string;
  readonly name: string;
  readonly title: string;
  readonly keys?: string;
  readonly desc?: string;
  readonly active?: boolean;
  readonly page?: string;
  onClick(): void;
}

/** Breaks only between its parts: "Kéo thả vị trí • Kích thước". */
const unbroken = (desc: string) => desc.replace(/ (?!•)/g, '\u00a0');

function Entry({ icon, name, title, keys, desc, active = false, page, onClick }: EntryProps) {
  return (
    <button
      type="button"
      class={classes(styles.entry, active && styles.active)}
      title={title}
      aria-label={name}
      aria-current={active ? 'page' : undefined}
      data-nav-page={page}
      data-ws={page}
      onClick={onClick}
    >
      <span aria-hidden="true">{icon}</span>
      <span class={styles.name}>{name}</span>
      {keys && <Keys>{keys}</Keys>}
      {desc && <span class={styles.desc}>{unbroken(desc)}</span>}
    </button>
  );
}

function Sections() {
  const active = useStore(() => view.get().activePage);
  return (
    <nav id="wsTabs" class={styles.list}>
      {NAV_ITEMS.map(({ id, icon, label, desc, shortcut }) => (
        <Entry
          key={id}
          page={id}
          icon={icon}
          name={label}
          desc={desc}
          keys={shortcut}
          title={`${label} (${shortcut}) — ${desc}`}
          active={id === active}
          onClick={() => switchPage(id)}
        />
      ))}
    </nav>
  );
}

interface SidebarProps {
  readonly collapsed: boolean;
  onToggle(): void;
}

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
          icon="🔍"
          name="Tìm mục nhanh"
          keys="Ctrl+K"
          title="Tìm nhanh tính năng nằm ở mục nào & Bảng phím tắt (Ctrl+K / F1)"
          onClick={() => openQuickSwitch()}
        />
        <Entry
          icon="🤖"
          name="Cài đặt TikTok AI"
          keys="Alt+A"
          title="Cài đặt Trợ lý TikTok AI (Phím tắt: Alt+A)"
          onClick={openTikTokAiModal}
        />
        <Entry
          icon="📚"
          name="Mục cài đặt"
          title="Mở danh mục các tính năng cài đặt"
          onClick={() => view.set({ showCatalog: true })}
        />
        <Entry
          icon="✨"
          name="Đăng ký mới"
          title={`Mở trang đăng ký tài khoản mới trên Web (${REGISTER_PAGE})`}
          onClick={openRegisterPage}
        />
        <Entry
          icon="💬"
          name="Liên hệ Hỗ trợ"
          title="Liên hệ Hỗ trợ & Admin Quorvela"
          onClick={openContactDialog}
        />
      </div>
      <p class={styles.note}>
        Phím tắt: <b>Alt+1..{NAV_ITEMS.length}</b> · <b>F1</b> trợ giúp
      </p>
    </aside>
  );
}
