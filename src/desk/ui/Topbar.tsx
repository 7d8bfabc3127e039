/*
 * Draws the bar at the top of the desk: the signed-in account, the connection pill, quick search,
 * an update notice, the tools and the sign-out button. The parts take no data from each other;
 * each reads the store it needs through useStore and so follows that state by itself. Most actions
 * go through useCommand, whose result is spread onto a button, so what a click does stays with the
 * shared command tables. Signing out is the exception: it calls signOut directly and follows the
 * busy flag in view.
 */
import { useCommand } from '../../interface/ui/command.ts';
import { desk } from '../../interface/ui/desk.ts';
import { deskCommands } from '../../interface/ui/deskCommands.ts';
import { REGISTER_PAGE } from '../../interface/ui/external.ts';
import { Button, classes, IconButton, Keys, Menu, MenuItem } from '../../interface/ui/kit/index.ts';
import { sections } from '../../interface/ui/navigation.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { readOnAir } from '../../live/onAir.ts';
import { signOut } from './signIn.ts';
import { ThemeButton } from './ThemeButton.tsx';
import styles from './Topbar.module.css';

function Identity() {
  const { username, tenantSlug } = useStore(() => {
    const { username, tenantSlug } = desk.get();
    return { username, tenantSlug };
  });
  return (
    <span id="who" class={styles.who} title={`${username} · /${tenantSlug}`}>
      <b>{username}</b> · /{tenantSlug}
    </span>
  );
}

function ConnectionPill() {
  const { state, text } = useStore(() => readOnAir(desk.get()));
  const detail = useStore(() => {
    // Without a connection the empty object makes both fields undefined, and the detail becomes an
    // empty string.
    const { tiktok_username: user, last_error: error } = desk.get().connection ?? {};
    return [user && `@${user}`, state !== 'on' && error].filter(Boolean).join(' · ');
  });
  return (
    <button
      type="button"
      class={styles.pill}
      data-state={state}
      {...useCommand(
        sections.live,
        `${detail && `${detail}\n`}Trạng thái kết nối TikTok LIVE — Bấm để mở Mục 2: Phát LIVE (Alt+2)`,
      )}
    >
      <i aria-hidden="true" />
      <b id="live">{text}</b>
      {detail && <span id="detail">{detail}</span>}
    </button>
  );
}

function UpdateReady() {
  // Gives the version text only once the download is finished; before that the result is false or
  // empty and the component draws nothing.
  const version = useStore(() => {
    const { updater } = desk.get();
    return updater?.status === 'downloaded' && updater.availableVersion;
  });
  // Called before the version is checked, because hooks must run in the same order on each render,
  // also when nothing is drawn.
  const open = useCommand(sections.settings);
  const text = `Bản ${version} sẵn sàng`;
  return version ? (
    <Button aria-label={text} title={text} class={styles.update} {...open}>
      ⬆️ <span>{text}</span>
    </Button>
  ) : null;
}

/** Needed now and then: in a short bar they share one button. */
function SpareTools() {
  // One list feeds both forms below, so a tool added here appears in the bar and in the menu. The
  // useCommand calls stand directly in the list to keep their number and order fixed; don't put
  // them behind a condition.
  const tools = [
    {
      icon: '✨',
      label: 'Đăng ký mới',
      ...useCommand(
        deskCommands.signUp,
        `Mở trang đăng ký tài khoản mới trên Web (${REGISTER_PAGE})`,
      ),
    },
    {
      icon: '💬',
      label: 'Liên hệ',
      ...useCommand(
        deskCommands.contactSupport,
        'Liên hệ Hỗ trợ & Admin Quorvela (Zalo, TikTok...)',
      ),
    },
    {
      icon: '🧭',
      label: 'Hướng dẫn',
      ...useCommand(deskCommands.openGuide, 'Mở trình hướng dẫn thiết lập nhanh 5 bước'),
    },
  ];
  // Both forms are rendered. The bar takes the icon out as the button's content, while the menu
  // passes it on as a property; labels serve as keys and must differ.
  return (
    <>
      <div class={classes(styles.tools, styles.spare)}>
        {tools.map(({ icon, ...tool }) => (
          <IconButton key={tool.label} {...tool}>
            {icon}
          </IconButton>
        ))}
      </div>
      <div class={styles.folded}>
        <Menu label="Công cụ khác">
          {tools.map((tool) => (
            <MenuItem key={tool.label} {...tool} />
          ))}
        </Menu>
      </div>
    </>
  );
}

function Tools() {
  return (
    <div class={styles.tools}>
      <IconButton
        label="Sơ đồ & Phím tắt"
        {...useCommand(
          deskCommands.showMap,
          'Xem sơ đồ tính năng & Bảng phím tắt toàn cục (Phím tắt: F1)',
        )}
      >
        🗺️
      </IconButton>
      <IconButton
        id="copy"
        label="Sao chép link Overlay"
        {...useCommand(
          deskCommands.copyOverlay,
          'Sao chép link Overlay có mã bảo vệ #overlay_token (Phím tắt: Alt+C)',
        )}
      >
        📋
      </IconButton>
      <IconButton
        label="Mở Overlay"
        {...useCommand(
          deskCommands.openOverlay,
          'Mở cửa sổ màn hình hiển thị Overlay (Phím tắt: Alt+O)',
        )}
      >
        📺
      </IconButton>
      <SpareTools />
      <ThemeButton />
    </div>
  );
}

/** Who is signed in, whether events arrive, and the shortest ways. */
export function Topbar() {
  // signOut doesn't look at this flag itself, so the disabled button is what holds back another
  // click while busy is set.
  const busy = useStore(() => view.get().busy);
  return (
    <header class={styles.bar}>
      <Identity />
      <ConnectionPill />
      <button
        type="button"
        class={styles.search}
        {...useCommand(deskCommands.find, 'Tìm nhanh tính năng nằm ở mục nào (Phím tắt: Ctrl+K)')}
      >
        <span>🔍 Tìm mục nhanh...</span>
        <Keys>Ctrl+K</Keys>
      </button>
      <UpdateReady />
      <Tools />
      <Button id="logout" look="quiet" disabled={busy} onClick={signOut}>
        Đăng xuất
      </Button>
    </header>
  );
}
