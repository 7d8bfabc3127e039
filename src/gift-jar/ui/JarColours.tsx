/*
 * Offers the colours of the jar in use as buttons and opens the dialog that paints new ones. The
 * config names the jar, the library store brings the saved skins, and both are joined into one
 * list with the catalogue's variants. A click goes to chooseJar, whose pending choice comes back
 * through the designer store and is shown as pressed. A skin from the dialog is written straight
 * into the library and the settings.
 */
import { useEffect, useState } from 'preact/hooks';
import { Button } from '../../interface/ui/kit/index.ts';
import { showShortcutToast } from '../../interface/ui/notices.ts';
import { useStore } from '../../interface/ui/store.ts';
import { textOf } from '../../lib/read.ts';
import { GIFT_JAR_STYLES_CATALOG } from '../../widgets/schemas/jarStyles.ts';
import { family, find, isFullColor, list, savedFor } from '../jarVariants.ts';
import { labelOf, styleOf } from '../shownJar.ts';
import { VariantDialog } from './ai/VariantDialog.tsx';
import { chooseJar, designer, forgetChoice, type JarSettings, say } from './designer.ts';
import styles from './JarColours.module.css';
import { addToLibrary, library, loadLibrary } from './library.ts';

/** The colours that the jar in use is offered in, and what the AI has painted of it. */
export function JarColours(settings: JarSettings) {
  const { currentConfig: config } = settings;
  const coming = useStore(() => designer.get().coming);
  const { jars, failure } = useStore(library.get);
  const [isPainting, setPainting] = useState(false);
  // Runs once when the component appears. After a failure, the button further down calls the same
  // loader again.
  useEffect(() => {
    loadLibrary();
  }, []);
  const style = family(config, GIFT_JAR_STYLES_CATALOG);
  // Has to stay below the hooks, which must run in the same order at each render, also when there
  // is no family to show.
  if (!style) return null;

  const saved = savedFor(style, jars, config.artworkSkin);
  // A saved skin is in use when jarStyle holds its id. Otherwise jarVariant decides, and one that
  // find doesn't know leaves the empty id.
  const isSaved = saved.some(({ id }) => id === styleOf(config));
  const chosen = isSaved ? styleOf(config) : (find(textOf(config.jarVariant))?.id ?? '');
  // A choice still on its way is shown before the config has it, but only if it belongs to this
  // style.
  const selected = coming?.styleId === style ? coming.variantId : chosen;
  const { label: wholeName = style } = GIFT_JAR_STYLES_CATALOG[style] ?? {};
  // The heading takes the bare name, without pictograph and brackets; the dialog gets the whole
  // label.
  const { name } = labelOf({ label: wholeName });
  const note = isFullColor(style)
    ? 'Năm ảnh hoàn chỉnh cùng dáng, khác màu kính, viền, chân đế và cảnh bên trong. Chọn Nguyên bản để tự chỉnh màu thủy tinh.'
    : 'Giữ cùng khung viền và dáng hũ. Chọn biến thể rồi lưu; chọn Nguyên bản để tự chỉnh màu thủy tinh.';
  return (
    <section class={styles.colours}>
      <div class={styles.head}>
        <h3 title={note}>🎨 Biến thể của {name}</h3>
        <Button onClick={() => setPainting(true)}>✨ Tạo Biến Thể bằng AI</Button>
      </div>
      {failure ? (
        <p role="status" data-failed>
          {failure}{' '}
          <Button look="quiet" onClick={loadLibrary}>
            Tải lại biến thể đã lưu
          </Button>
        </p>
      ) : (
        <p>{note}</p>
      )}
      <div class={styles.list}>
        {list(style, GIFT_JAR_STYLES_CATALOG, saved).map(
          ({ id, label, thumbImage, image, isSavedAi }) => (
            <button
              key={id}
              type="button"
              aria-label={`Biến thể ${label}`}
              aria-pressed={id === selected}
              onClick={() =>
                chooseJar({ styleId: style, variantId: id }, label, settings, { saved })
              }
            >
              <img
                key={image}
                src={thumbImage || image}
                alt=""
                loading="lazy"
                draggable={false}
                onError={({ currentTarget }) => {
                  // Hides a broken thumbnail but keeps its space. The style is set on the element
                  // itself, so the key on the image matters: a new address makes a new element
                  // that is visible again.
                  currentTarget.style.visibility = 'hidden';
                }}
              />
              {isSavedAi && '✨ '}
              {label}
            </button>
          ),
        )}
      </div>
      {isPainting && (
        <VariantDialog
          styleId={style}
          variantId={selected}
          label={wholeName}
          onClose={() => setPainting(false)}
          onApply={(skin) => {
            forgetChoice();
            addToLibrary(skin);
            // These belong in one patch: shownJar takes a painted skin when its id equals
            // jarStyle, so setting one without the other would show a different jar. The variant
            // is emptied because the skin's id now names the choice.
            settings.onPatchConfig({
              jarStyle: skin.id,
              jarVariant: '',
              activeSkinId: skin.id,
              artworkSkin: skin,
            });
            say(`Đã chọn ${skin.name}`);
            showShortcutToast('Đã thêm biến thể vào mẫu hũ. Bấm Lưu cài đặt để áp dụng.');
          }}
        />
      )}
    </section>
  );
}
