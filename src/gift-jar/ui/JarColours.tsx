import { useStore } from '../../interface/ui/store.ts';
import { textOf } from '../../lib/read.ts';
import { GIFT_JAR_STYLES_CATALOG } from '../../widgets/schemas/jarStyles.ts';
import { family, find, isFullColor, list, savedFor } from '../jarVariants.ts';
import { labelOf, styleOf } from '../shownJar.ts';
import { chooseJar, designer, type JarSettings } from './designer.ts';
import styles from './JarColours.module.css';

/** The colours that the jar in use is offered in, and what the AI has painted of it. */
export function JarColours(settings: JarSettings) {
  const { currentConfig: config } = settings;
  const coming = useStore(() => designer.get().coming);
  const style = family(config, GIFT_JAR_STYLES_CATALOG);
  if (!style) return null;

  const saved = savedFor(style, [], config.artworkSkin);
  const isSaved = saved.some(({ id }) => id === styleOf(config));
  const chosen = isSaved ? styleOf(config) : (find(textOf(config.jarVariant))?.id ?? '');
  const selected = coming?.styleId === style ? coming.variantId : chosen;
  const { name } = labelOf(GIFT_JAR_STYLES_CATALOG[style] ?? {});
  const note = isFullColor(style)
    ? 'Năm ảnh hoàn chỉnh cùng dáng, khác màu kính, viền, chân đế và cảnh bên trong. Chọn Nguyên bản để tự chỉnh màu thủy tinh.'
    : 'Giữ cùng khung viền và dáng hũ. Chọn biến thể rồi lưu; chọn Nguyên bản để tự chỉnh màu thủy tinh.';
  return (
    <section class={styles.colours}>
      <h3 title={note}>🎨 Biến thể của {name}</h3>
      <p>{note}</p>
      <div>
        {list(style, GIFT_JAR_STYLES_CATALOG, saved).map(({ id, label, thumbImage, image }) => (
          <button
            key={id}
            type="button"
            aria-label={`Biến thể ${label}`}
            aria-pressed={id === selected}
            onClick={() => chooseJar({ styleId: style, variantId: id }, label, settings, { saved })}
          >
            <img
              key={image}
              src={thumbImage || image}
              alt=""
              loading="lazy"
              draggable={false}
              onError={({ currentTarget }) => {
                currentTarget.style.visibility = 'hidden';
              }}
            />
            {label}
          </button>
        ))}
      </div>
    </section>
  );
}
