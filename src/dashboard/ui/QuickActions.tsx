/*
 * Shows one card with two groups of shortcut buttons, first those for a running stream, then the
 * admin tools. Both come from constant tables built when the module loads, and the card turns each
 * row into an Entry without keeping any state.
 */
import { adminPage, deskCommands } from '../../interface/ui/deskCommands.ts';
import { Card, Section } from '../../interface/ui/kit/index.ts';
import { sections } from '../../interface/ui/navigation.ts';
import { Entry } from './Entry.tsx';
import styles from './QuickActions.module.css';

/**
 * The name is both the label and the list key, so it must be unique in its table. The remaining
 * fields are spread onto Entry and have to be props of it. Each command here needs a keys list,
 * since its first entry is shown.
 */
const ON_AIR = [
  { icon: '🎁', name: 'Bắn quà thử', command: deskCommands.testGift, id: 'dashQuickGiftBtn' },
  { icon: '📐', name: 'Chỉnh bố cục Overlay', command: sections.layout },
  { icon: '📺', name: 'Mở cửa sổ Overlay', command: deskCommands.openOverlay },
  { icon: '📋', name: 'Sao chép link Overlay', command: deskCommands.copyOverlay },
];

/**
 * No keys are passed for these rows, so Entry shows none, not even for the payment section.
 */
const ADMIN = [
  {
    icon: '📜',
    name: 'Lịch sử ủng hộ',
    command: adminPage({ title: '📜 Lịch sử ủng hộ', routeKey: 'tab:history' }),
  },
  {
    icon: '🎤',
    name: 'Giọng đọc & Âm thanh',
    command: adminPage({ title: '🎤 Giọng đọc & Âm thanh', routeKey: 'nav:speech' }),
  },
  {
    icon: '📖',
    name: 'Đọc bình luận',
    command: adminPage({ title: '📖 Đọc bình luận TikTok', pagePath: '/admin/docbinhluan/' }),
  },
  { icon: '💳', name: 'Ngân hàng & SePay', command: sections.payment },
];

/** What is at hand while on air. */
export function QuickActions() {
  return (
    <Card class={styles.actions}>
      <h2>⚡ Thao Tác Nhanh Khi Đang LIVE</h2>
      <p>1 cú nhấp / Phím tắt</p>
      {ON_AIR.map(({ name, command, ...entry }) => (
        <Entry key={name} {...entry} command={command} keys={command.keys[0]}>
          {name}
        </Entry>
      ))}
      <Section>
        <h2>🛠️ Truy Cập Nhanh Công Cụ Quản Trị</h2>
        <p>Nhúng trong App</p>
        {ADMIN.map(({ name, ...entry }) => (
          <Entry key={name} {...entry}>
            {name}
          </Entry>
        ))}
      </Section>
    </Card>
  );
}
