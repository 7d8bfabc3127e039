/*
 * Draws the bar of shortcuts at the bottom of the signed-in desk. FooterBar makes a chip for each
 * section of NAV_ITEMS and then one for each of four quick actions. A chip holds no action itself:
 * useCommand turns its command into the button's props, so a click and a key share one definition.
 * The mark of the active section follows the view store.
 */
import { type Command, useCommand } from '../../interface/ui/command.ts';
import { deskCommands } from '../../interface/ui/deskCommands.ts';
import { classes, Keys } from '../../interface/ui/kit/index.ts';
import { NAV_ITEMS } from '../../interface/ui/navigation.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import styles from './FooterBar.module.css';

interface ChipProps {
  readonly command: Command;
  readonly icon: string;
  readonly name: string;
  readonly title: string;
  /**
   * Only section chips pass this. Quick actions leave it out, so they are not announced as the
   * current page.
   */
  readonly active?: boolean;
}

function Chip({ command, icon, name, title, active = false }: ChipProps) {
  // Only the first key combination is shown, though a command may have more. With keys ['Alt+1',
  // 'F2'] the badge and the title both say Alt+1.
  const keys = command.keys?.[0] ?? '';
  return (
    <button
      type="button"
      class={classes(active && styles.active)}
      aria-label={name}
      aria-current={active ? 'page' : undefined}
      {...useCommand(command, `${title} (${keys})`, keys)}
    >
      <Keys>{keys}</Keys>
      <i aria-hidden="true">{icon}</i>
      <span>{name}</span>
    </button>
  );
}

/** Every section and the quick actions, with the keys that do the same. */
export function FooterBar() {
  // The store holds a section's id, which is compared with each section.id below, so the mark also
  // moves when the page is changed from elsewhere.
  const active = useStore(() => view.get().activePage);
  return (
    <nav id="shortcutFooterBar" class={styles.bar} aria-label="Thanh phím tắt chuyển mục nhanh">
      <p>🗺️ Chuyển mục nhanh:</p>
      {NAV_ITEMS.map((section) => (
        <Chip
          key={section.id}
          command={section}
          icon={section.icon}
          name={section.shortLabel}
          title={`${section.label} — ${section.desc}`}
          active={section.id === active}
        />
      ))}
      <hr />
      <Chip
        command={deskCommands.find}
        icon="🔍"
        name="Tìm mục"
        title="Mở hộp Tìm nhanh tính năng"
      />
      <Chip
        command={deskCommands.setUpTikTokAi}
        icon="🤖"
        name="TikTok AI"
        title="Mở cài đặt Trợ lý TikTok AI"
      />
      <Chip
        command={deskCommands.testGift}
        icon="🎁"
        name="Thử quà"
        title="Bắn thử 5 Hoa hồng kiểm tra hiệu ứng"
      />
      <Chip
        command={deskCommands.showMap}
        icon="⌨️"
        name="Phím tắt"
        title="Xem sơ đồ tính năng & Bảng phím tắt"
      />
    </nav>
  );
}
