import { openQuickSwitch } from '../../interface/ui/dialogs.ts';
import { classes, Keys } from '../../interface/ui/kit/index.ts';
import { NAV_ITEMS, switchPage } from '../../interface/ui/navigation.ts';
import { runQuickAction } from '../../interface/ui/quickActions.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import styles from './FooterBar.module.css';

interface ChipProps {
  readonly keys: string;
  readonly icon: string;
  readonly name: string;
  readonly title: string;
  readonly active?: boolean;
  onClick(): void;
}

function Chip({ keys, icon, name, title, active = false, onClick }: ChipProps) {
  return (
    <button
      type="button"
      class={classes(active && styles.active)}
      title={title}
      aria-label={name}
      aria-current={active ? 'page' : undefined}
      onClick={onClick}
    >
      <Keys>{keys}</Keys>
      <i aria-hidden="true">{icon}</i>
      <span>{name}</span>
    </button>
  );
}

/** Every section and the quick actions, with the keys that do the same. */
export function FooterBar() {
  const active = useStore(() => view.get().activePage);
  return (
    <nav id="shortcutFooterBar" class={styles.bar} aria-label="Thanh phím tắt chuyển mục nhanh">
      <p>🗺️ Chuyển mục nhanh:</p>
      {NAV_ITEMS.map(({ id, icon, label, shortLabel, desc, shortcut }) => (
        <Chip
          key={id}
          keys={shortcut}
          icon={icon}
          name={shortLabel}
          title={`${label} — ${desc} (${shortcut})`}
          active={id === active}
          onClick={() => switchPage(id, shortcut)}
        />
      ))}
      <hr />
      <Chip
        keys="Ctrl+K"
        icon="🔍"
        name="Tìm mục"
        title="Mở hộp Tìm nhanh tính năng (Ctrl+K)"
        onClick={() => openQuickSwitch()}
      />
      <Chip
        keys="Alt+A"
        icon="🤖"
        name="TikTok AI"
        title="Mở cài đặt Trợ lý TikTok AI (Alt+A)"
        onClick={() => runQuickAction('open-tiktok-ai', 'Alt+A')}
      />
      <Chip
        keys="Alt+T"
        icon="🎁"
        name="Thử quà"
        title="Bắn thử 5 Hoa hồng kiểm tra hiệu ứng (Alt+T)"
        onClick={() => runQuickAction('test-gift', 'Alt+T')}
      />
      <Chip
        keys="F1"
        icon="⌨️"
        name="Phím tắt"
        title="Xem sơ đồ tính năng & Bảng phím tắt (F1)"
        onClick={() => openQuickSwitch('shortcuts')}
      />
    </nav>
  );
}
