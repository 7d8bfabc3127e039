/*
 * Asks for a sticker picture, cuts out its background, shows it on a light and a dark ground and,
 * once accepted, saves it and passes its address on. Each paint starts from a wish, a description
 * with a request id, which is stored before the request goes out so that a stopped or failed
 * attempt can be taken up again under the same id. Both paint and add run inside useSteps, which
 * supplies the signal and the status. The stored wish is forgotten only after the sticker has been
 * handed over.
 */
import { useEffect, useState } from 'preact/hooks';
import { AiDialog, Previews } from './AiDialog.tsx';
import { askPicture, keepOnService, type Wish, wishStore } from './askPicture.ts';
import { cutSticker, type Sticker } from './cutSticker.ts';
import { useSteps } from './useSteps.ts';

interface StickerDialogProps {
  /** Hangs the sticker on the jar, by its address on the service. */
  onApply(url: string): void;
  onClose(): void;
}

/**
 * The wish travels with the picture, so that saving uses the id it was painted under and a changed
 * description can be noticed.
 */
interface Painted extends Sticker {
  readonly wish: Wish;
  readonly preview: string;
}

const OFFER = 'Có yêu cầu trước chưa thêm vào hũ. Nhận lại cùng kết quả để tránh tạo lượt AI mới.';
const STOPPED = 'Đã dừng chờ. Có thể nhận lại cùng yêu cầu; tạo sticker khác là lượt AI mới.';

/** A sticker from a few words, cut out and ready to hang on the jar. */
export function StickerDialog({ onApply, onClose }: StickerDialogProps) {
  // Both initialisers run on the first render only, so the store is made once and read once. Later
  // changes go to the state and the store side by side.
  const [store] = useState(() => wishStore('aiSticker'));
  const [wish, setWish] = useState(store.read);
  const [description, setDescription] = useState(wish?.description ?? '');
  const [painted, setPainted] = useState<Painted>();
  // The address of a sticker that has been saved. If a step after the upload fails, the next try
  // uses it again instead of uploading a second file.
  const [kept, setKept] = useState('');
  const steps = useSteps(wish && OFFER);
  const { run } = steps;
  // Frees the preview when another result replaces it and when the dialog unmounts. With nothing
  // painted it gets an empty string, which has no effect.
  useEffect(() => () => URL.revokeObjectURL(painted?.preview ?? ''), [painted]);

  function paint(next: Wish, progress: string) {
    run(async (signal, say) => {
      const text = next.description.trim();
      // Comes before any state is changed, so an empty description leaves the earlier picture and
      // wish as they were.
      if (!text || text.length > 1200) throw new Error('Nhập mô tả sticker, tối đa 1.200 ký tự.');
      setPainted(undefined);
      setKept('');
      setWish(next);
      // Must come before the request: if the wait is stopped or fails, the id is still there to
      // ask for the same result.
      store.keep(next);
      say(progress);
      const { requestId } = next;
      const request = {
        requestId,
        imagePurpose: 'gift-jar-sticker',
        stickerDescription: text,
      };
      const answer = await askPicture(request, signal, {
        refused: 'API tạo sticker chưa sẵn sàng.',
        tooLarge: 'Sticker AI vượt dung lượng 12 MB.',
      });
      say('Đang kiểm tra và xóa nền sticker…');
      const sticker = await cutSticker(answer, signal);
      // After a stop during the cutting, no picture may appear and no object URL may be made for
      // it.
      signal.throwIfAborted();
      setPainted({ ...sticker, wish: next, preview: URL.createObjectURL(sticker.blob) });
      return 'Sticker PNG nền trong suốt đã sẵn sàng. Xem trên hai nền rồi thêm vào hũ.';
    }, STOPPED);
  }

  function add({ blob, wish: { requestId } }: Painted) {
    run(async (signal, say) => {
      say('Đang lưu sticker nền trong suốt…');
      const url = kept || (await keepOnService(blob, `ai-${requestId}.png`, signal));
      signal.throwIfAborted();
      // Set before onApply, so that the address survives if that call throws.
      setKept(url);
      onApply(url);
      // From here on the wish is used up, and the next opening does not offer it again.
      store.forget();
      setWish(undefined);
      setPainted(undefined);
      return 'Đã thêm sticker vào hũ. Kéo để đặt vị trí và bấm Lưu cài đặt để áp dụng.';
    }, 'Đã dừng chờ lưu sticker.');
  }

  // Spaces at the ends do not count: 'cat ' still matches a wish for 'cat'. While it is false, the
  // button to add the sticker is gone, because the picture no longer belongs to the text.
  const isCurrent = painted?.wish.description === description.trim();
  const status =
    painted && !isCurrent && !steps.busy
      ? 'Mô tả đã thay đổi. Tạo sticker khác để dùng mô tả mới.'
      : steps.status;
  return (
    <AiDialog
      title="✨ Tạo sticker bằng AI"
      label="Mô tả sticker"
      placeholder="Ví dụ: mèo thần tài màu hồng ôm trái tim, viền vàng…"
      note="Mô tả sticker muốn gắn lên Hũ quà. Ảnh mặc định 1K, PNG nền trong suốt. Cấu hình AI lấy từ Superadmin."
      description={description}
      onDescribe={setDescription}
      steps={{ ...steps, status }}
      onStop={steps.stop}
      paint={{
        text: painted ? 'Tạo sticker khác' : '✨ Tạo sticker',
        // A fresh id makes each click a new request, while resuming passes the stored wish with
        // its old id.
        run: () =>
          paint(
            { description: description.trim(), requestId: `sticker-${crypto.randomUUID()}` },
            'AI đang tạo sticker… Có thể mất vài phút.',
          ),
      }}
      onResume={
        wish && !painted
          ? () => {
              // Puts the wish's text back in the field; with any other text the result would
              // arrive as outdated and could not be added.
              setDescription(wish.description);
              paint(wish, 'Đang nhận lại sticker của yêu cầu trước…');
            }
          : undefined
      }
      take={painted && isCurrent ? { text: 'Thêm vào hũ', run: () => add(painted) } : undefined}
      onClose={onClose}
    >
      {painted && (
        <Previews
          pictures={[
            {
              caption: 'Nền sáng',
              alt: 'Sticker trên nền sáng',
              picture: painted.preview,
              ground: 'light',
            },
            {
              caption: 'Nền tối',
              alt: 'Sticker trên nền tối',
              picture: painted.preview,
              ground: 'dark',
            },
          ]}
        />
      )}
    </AiDialog>
  );
}
