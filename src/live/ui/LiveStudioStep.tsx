/*
 * Guides the user through placing the overlay by hand: copy the link, add a browser source, set
 * its size. The first card holds these tasks and leads on by setting liveStep to 3 in the view
 * store, which makes the page show the next step. The second card only lists what is announced and
 * has no actions.
 */
import type { ComponentChildren } from 'preact';
import {
  Button,
  Card,
  Columns,
  Hint,
  Row,
  Section,
  StepMark,
} from '../../interface/ui/kit/index.ts';
import { OverlayLinkButton, overlaySize } from '../../interface/ui/OverlayLinkButton.tsx';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import styles from './LiveStudioStep.module.css';

interface TaskProps {
  readonly number: number;
  readonly title: string;
  readonly hint: string;
  readonly children?: ComponentChildren;
}

/**
 * Gives a list item, so it belongs inside the ordered list. The mark shows the number passed in,
 * not the place in the list: whoever moves or inserts a task has to renumber the others.
 */
function Task({ number, title, hint, children }: TaskProps) {
  return (
    <li>
      <StepMark step={number} />
      <div>
        <b>{title}</b>
        <Hint>{hint}</Hint>
        {children}
      </div>
    </li>
  );
}

/**
 * Each text is also the key of its list item, so two equal texts would clash.
 */
const COMING = [
  '🚀 Mở và kết nối TikTok LIVE Studio',
  '➕ Tự thêm link Overlay vào cảnh đang mở',
  '✨ Giữ nguồn đúng kích thước, dọc hoặc ngang',
  '👁 Hiện, ẩn và hoàn tác từng nguồn',
];

/** Step 2: the overlay in TikTok LIVE Studio. Until the desk can put it there by itself, the user does. */
export function LiveStudioStep() {
  // Read through the store, so the title of the third task is redrawn when overlaySize gives
  // another value.
  const size = useStore(overlaySize);
  return (
    <Columns>
      <Card title="🎬 Đưa Overlay Vào TikTok LIVE Studio (Dọc / Ngang)">
        <ol class={styles.guide}>
          <Task
            number={1}
            title="Sao chép đường dẫn Hiển thị Tổng thể"
            hint="Đường dẫn có mã bảo vệ của kênh bạn: chỉ dán vào phần mềm phát LIVE."
          >
            <OverlayLinkButton look="primary" />
          </Task>
          <Task
            number={2}
            title="Thêm Nguồn trình duyệt (Browser Source)"
            hint="Trong cảnh đang dùng của TikTok LIVE Studio, rồi dán đường dẫn vào."
          />
          <Task
            number={3}
            title={`Đặt kích thước nguồn ${size}`}
            hint="Vị trí và tỷ lệ trên cảnh thì kéo tùy ý, hình vẫn nét."
          />
        </ol>
        <Section>
          <Row class={styles.next}>
            <Button onClick={() => view.set({ liveStep: 3 })}>
              Tiếp tục Bước 3: Thử sự kiện →
            </Button>
          </Row>
        </Section>
      </Card>
      <Card title="🛠️ Tự động từ ứng dụng này" note="Sắp có">
        <ul class={styles.coming}>
          {COMING.map((text) => (
            <li key={text}>{text}</li>
          ))}
        </ul>
        <Hint>Mục này sẽ có trong một bản cập nhật tới.</Hint>
      </Card>
    </Columns>
  );
}
