import type { ComponentChildren } from 'preact';
import { openQuickSwitch } from '../../interface/ui/dialogs.ts';
import { classes, Keys } from '../../interface/ui/kit/index.ts';
import { NAV_ITEMS, switchPage } from '../../interface/ui/navigation.ts';
import { runQuickAction } from '../../interface/ui/quickActions.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import styles from './FooterBar.module.css';

interface ChipProps {
  readonly keys: string;
  readonly title: string;
  readonly active?: boolean;
  readonly children: ComponentChildren;
  onClick(): void;
}

function Chip({ keys, title, active = false, children, onClick }: ChipProps) {
  return (
    <button
      type="button"
      class={classes(active && styles.active)}
      title={title}
      aria-current={active ? 'page' : undefined}
      onClick={onClick}
    >
      <Keys>{keys}</Keys>
      {children}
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
          title={`${label} — ${desc} (${shortcut})`}
          active={id === active}
          onClick={() => switchPage(id, shortcut)}
        >
          {icon} <span>{shortLabel}</span>
        </Chip>
      ))}
      <hr />
      <Chip
        keys="Ctrl+K"
        title="Mở hộp Tìm nhanh tính năng (Ctrl+K)"
        onClick={() => openQuickSwitch()}
      >
        🔍 Tìm mục
      </Chip>
      <Chip
        keys="Alt+A"
        title="Mở cài đặt Trợ lý TikTok AI (Alt+A)"
        onClick={() => runQuickAction('open-tiktok-ai', 'Alt+A')}
      >
        🤖 TikTok AI
      </Chip>
      <Chip
        keys="Alt+T"
        title="Bắn thử 5 Hoa hồng kiểm tra hiệu ứng (Alt+T)"
        onClick={() => runQuickAction('test-gift', 'Alt+T')}
      >
        🎁 Thử quà
      </Chip>
      <Chip
        keys="F1"
        title="Xem sơ đồ tính năng & Bảng phím tắt (F1)"
        onClick={() => openQuickSwitch('shortcuts')}
      >
        ⌨️ Phím tắt
      </Chip>
    </nav>
  );
}
