/*
 * Has a catalogue jar repainted from a description, splits the result into layers, and saves it
 * under a name as a custom skin. Painting first prepares a reference from the style, then asks for
 * the picture, cuts it with that same reference and shows previews. Saving happens in two stages,
 * as the first click opens the name field and a later one with a valid name uploads the layers. An
 * unfinished wish is stored per style, so it can be resumed with its old request id until a save
 * succeeds.
 */
import { useEffect, useRef, useState } from 'preact/hooks';
import { TextField } from '../../../interface/ui/kit/index.ts';
import { localApi } from '../../../interface/ui/request.ts';
import { variantPrompt } from '../../aiVariant.ts';
import { JAR_STUDIO } from '../../calls.ts';
import type { CustomSkin } from '../../skin.ts';
import { dataUrlOf } from '../pixels.ts';
import { AiDialog, Previews } from './AiDialog.tsx';
import { askPicture, keepOnService, type Wish, wishStore } from './askPicture.ts';
import {
  cutLayers,
  type PaintedLayers,
  prepareReference,
  referencePictures,
  type VariantReference,
} from './paintVariant.ts';
import { useSteps } from './useSteps.ts';

interface VariantDialogProps {
  readonly styleId: string;
  /** The colour that the variant is painted from. */
  readonly variantId: string;
  /** The style's whole name. */
  readonly label: string;
  /** Puts the new jar on the stage. */
  onApply(skin: CustomSkin): void;
  onClose(): void;
}

/**
 * Everything that saving needs from one run, kept together so that later edits in the dialog
 * cannot mix with it.
 */
interface Painted {
  readonly wish: Wish;
  readonly reference: VariantReference;
  readonly layers: PaintedLayers;
  /** Addresses of the layers in this window. */
  readonly previews: Readonly<Record<'whole' | 'back' | 'front', string>>;
}

const OFFER = 'Có yêu cầu trước chưa lưu. Nhận lại cùng kết quả để tránh tạo ảnh tính phí lần nữa.';
const STOPPED = 'Đã dừng chờ. Có thể nhận lại cùng yêu cầu; tạo lượt mới sẽ gọi AI lần nữa.';

/** Keeps the jar on the service for the overlays, and in the account's library. */
async function saveVariant(
  { wish, reference, layers }: Painted,
  { styleId, label }: VariantDialogProps,
  variantName: string,
  signal: AbortSignal,
): Promise<CustomSkin> {
  const { whole, back, front, transparentRatio, interiorAreaRatio } = layers;
  // The file names come from the request id, such as '<id>-back.png', so the three layers of one
  // wish differ only in their ending.
  const keep = (layer: Blob, name: string) =>
    keepOnService(layer, `${wish.requestId}-${name}.png`, signal);
  // The awaits inside the object run one after another, before localApi is called. If a conversion
  // or an upload fails, the skin is not registered. Each layer goes along twice, as a data URL and
  // as an address on the service.
  const reply = await localApi(
    JAR_STUDIO,
    {
      action: 'upload-custom-skin',
      autoSelect: false,
      variantName,
      titleText: `Biến thể ${label}`,
      titleMode: 'editable',
      imageDataUrl: await dataUrlOf(whole),
      frontImageDataUrl: await dataUrlOf(front),
      backImageDataUrl: await dataUrlOf(back),
      servedArtworkUrl: await keep(whole, 'whole'),
      servedBackUrl: await keep(back, 'back'),
      servedFrontUrl: await keep(front, 'front'),
      transparentRatio,
      interiorAreaRatio,
      variantBaseStyle: styleId,
      variantGeometry: reference.variantGeometry,
      variantDescription: wish.description,
      variantRequestId: wish.requestId,
    },
    signal,
  );
  // A refusal arrives as a normal reply, so it has to be turned into an error here, or the caller
  // would go on and forget the wish.
  if (!reply.success) throw new Error(reply.error || 'Không lưu được biến thể.');
  return reply.skin;
}

/** A jar of the catalogue that the AI paints anew from a few words: the same shape, in a look that nobody else has. */
export function VariantDialog(props: VariantDialogProps) {
  const { styleId, variantId, label, onApply, onClose } = props;
  // The style is part of the key, so a wish left over from one jar is not offered for another.
  const [store] = useState(() => wishStore('jarAiVariant', styleId));
  const [wish, setWish] = useState(store.read);
  const [description, setDescription] = useState(wish?.description ?? '');
  const [painted, setPainted] = useState<Painted>();
  const [isSaved, setSaved] = useState(false);
  // Undefined means that the name has not been asked for, and the row is hidden. An empty string
  // shows the row with nothing typed yet.
  const [name, setName] = useState<string>();
  const nameRow = useRef<HTMLDivElement>(null);
  const steps = useSteps(wish && OFFER);
  const { run } = steps;
  useEffect(
    () => () => {
      // The cleanup belongs to the result it was made for, so it frees the three old addresses
      // when a new result comes or the window closes.
      for (const url of Object.values(painted?.previews ?? {})) URL.revokeObjectURL(url);
    },
    [painted],
  );
  const isAsked = name !== undefined;
  useEffect(() => {
    // Depends on isAsked and not on the name, so the focus moves when the row appears and not with
    // each letter typed.
    if (isAsked) nameRow.current?.querySelector('input')?.focus();
  }, [isAsked]);

  function paint(next: Wish, progress: string) {
    run(async (signal, say) => {
      const text = next.description.trim();
      if (!text || text.length > 1200) throw new Error('Hãy nhập yêu cầu biến thể.');
      // Clears what belongs to the last picture, so that a new one starts unsaved and unnamed.
      setPainted(undefined);
      setSaved(false);
      setName(undefined);
      say('Đang chuẩn bị khung bình và ảnh tham chiếu…');
      // The colour comes from the wish and not from the props, so that a resumed request gets the
      // reference it was first made with, even if another colour is selected now.
      const reference = await prepareReference(styleId, next.variantId ?? '', signal);
      const { variantGeometry } = reference;
      const { requestId } = next;
      // The reference is a data URL, and the service gets what follows the first comma:
      // 'data:image/png;base64,AAAA' is sent as 'AAAA'.
      const request = {
        requestId,
        prompt: variantPrompt({ baseStyle: styleId, description: text, variantGeometry }),
        variantBaseStyle: styleId,
        variantDescription: text,
        variantGeometry,
        referenceBase64: reference.reference.replace(/^.*?,/, ''),
        referenceMime: 'image/png',
      };
      // Until this point nothing has been asked of the AI. A stop during the preparation therefore
      // leaves an older stored wish in place instead of replacing it with one that was not sent.
      signal.throwIfAborted();
      setWish(next);
      store.keep(next);
      say(progress);
      const answer = await askPicture(request, signal, {
        refused: 'API ảnh chưa sẵn sàng.',
        tooLarge: 'Ảnh API vượt dung lượng cho phép.',
      });
      say('Đang giữ khung xương và tách lớp ảnh…');
      // cutLayers takes no signal and runs to its end after a stop, which is why the signal is
      // checked right after it, before any object URL is created.
      const layers = await cutLayers(answer, reference);
      signal.throwIfAborted();
      const previews = {
        whole: URL.createObjectURL(layers.whole),
        back: URL.createObjectURL(layers.back),
        front: URL.createObjectURL(layers.front),
      };
      setPainted({ wish: next, reference, layers, previews });
      return 'Đã tạo và tách lớp. Xem ảnh trước khi lưu và dùng; hũ hiện tại vẫn được giữ.';
    }, STOPPED);
  }

  // Called by the button and by Enter in the name field. A missing or invalid name ends it before
  // a step starts.
  function save(result: Painted) {
    // Normalising comes before counting: an 'ế' typed as a letter with two marks has length 3, and
    // 1 after NFC, so accents do not use up the 64 characters.
    const clean = (name ?? '').normalize('NFC').trim();
    if (!clean || clean.length > 64) {
      // On the first click this turns undefined into an empty string, which opens the row. A name
      // that is too long stays as typed.
      setName(name ?? '');
      // Helps when the row is already open, since isAsked does not change then and its effect does
      // not run. On the first click the row does not exist yet, and the effect sets the focus.
      nameRow.current?.querySelector('input')?.focus();
      steps.say(`Đặt tên biến thể để lưu vào mẫu ${label} (1–64 ký tự).`);
      return;
    }
    run(async (signal, say) => {
      say('Đang lưu biến thể vào kho riêng…');
      const skin = await saveVariant(result, props, clean, signal);
      // A stop during the upload keeps the wish in the store and leaves the stage as it was.
      signal.throwIfAborted();
      store.forget();
      setWish(undefined);
      // The picture stays on view after saving. This flag removes the save button and locks the
      // name field, so the same result is not saved twice.
      setSaved(true);
      onApply(skin);
      return 'Đã thêm biến thể vào mẫu hũ và chọn bản nháp. Bấm Lưu cài đặt để áp dụng.';
    }, 'Đã dừng chờ lưu biến thể.');
  }

  // Compares with the wish of the painted picture, so typing the old text again brings the save
  // button back.
  const isCurrent = painted?.wish.description === description.trim();
  const isChanged = painted && !isCurrent && !steps.busy;
  const status = isChanged
    ? 'Yêu cầu đã thay đổi. Bấm Tạo ảnh khác để tạo theo yêu cầu mới.'
    : steps.status;
  // Before it is painted, the jar that it comes from keeps the place.
  const shown = painted?.previews ?? referencePictures(styleId, variantId);
  // Until a result exists the previews show the reference pictures of the style, marked as
  // placeholders. This is also the case during a repaint, because paint clears the old result.
  const coming = !painted;
  return (
    <AiDialog
      title="✨ Tạo Biến Thể bằng AI"
      subtitle={`Khung bình: ${label}`}
      label="Yêu cầu màu sắc, chất liệu và họa tiết"
      placeholder="Ví dụ: gốm sứ màu xanh ngọc, viền vàng, hoa sen nổi…"
      note="Giữ dáng và vách bình đang chọn. API tạo ảnh 1024 × 1024; ảnh lưu giữ đúng tỷ lệ bình, cạnh tối đa 1K, nền trong suốt và tách lớp trước/sau. Cấu hình AI lấy từ Superadmin."
      description={description}
      onDescribe={setDescription}
      steps={{ ...steps, status }}
      onStop={steps.stop}
      paint={{
        text: painted ? 'Tạo ảnh khác' : '✨ Tạo biến thể',
        // The variantId goes into the wish because the reference depends on it; with the new id,
        // this is a separate request.
        run: () =>
          paint(
            { description: description.trim(), variantId, requestId: crypto.randomUUID() },
            'AI đang tạo biến thể… Có thể mất vài phút.',
          ),
      }}
      onResume={
        wish && !painted
          ? () => {
              // Saving needs the field to match the wish, so its text is restored before the
              // result arrives.
              setDescription(wish.description);
              paint(wish, 'Đang nhận lại kết quả của yêu cầu trước…');
            }
          : undefined
      }
      take={
        painted && isCurrent && !isSaved
          ? { text: 'Lưu và chọn', run: () => save(painted) }
          : undefined
      }
      onClose={onClose}
    >
      <Previews
        pictures={[
          { caption: 'Toàn bình', picture: shown.whole, coming },
          { caption: 'Lớp sau', picture: shown.back, coming },
          { caption: 'Lớp trước', picture: shown.front, coming },
        ]}
      />
      {isAsked && (
        <div ref={nameRow}>
          <TextField
            label="Tên biến thể trong mẫu hũ"
            placeholder="Ví dụ: Kẹo xanh ngọc"
            maxLength={64}
            autocomplete="off"
            disabled={steps.busy || isSaved}
            value={name}
            onChange={setName}
            onKeyDown={({ key }) => key === 'Enter' && painted && isCurrent && save(painted)}
          />
        </div>
      )}
    </AiDialog>
  );
}
