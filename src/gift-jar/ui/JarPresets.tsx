/*
 * Offers the theme presets as buttons that set style and glass colours together through chooseJar.
 * A preset sets its own id, both colours and the gradient, and clears any variant with an empty
 * variantId.
 */
import { Button } from '../../interface/ui/kit/index.ts';
import { GIFT_JAR_THEME_PRESETS } from '../../widgets/schemas/jarStyles.ts';
import { chooseJar, type JarSettings } from './designer.ts';
import styles from './JarPresets.module.css';

/** Jars that are set up with one click, with glass in two colours. */
export function JarPresets(settings: JarSettings) {
  // All three must agree for a button to look pressed, so picking another style or a variant
  // releases it even while skinPresetId still holds the preset's id.
  const { skinPresetId, jarStyle, jarVariant } = settings.currentConfig;
  return (
    <section class={styles.presets}>
      <h3>🎨 Chọn Nhanh 5 Mẫu Hũ 3D Studio</h3>
      <div>
        {GIFT_JAR_THEME_PRESETS.map(({ id, label, jarStyle: styleId, glassColor, glassColor2 }) => (
          <Button
            key={id}
            aria-pressed={skinPresetId === id && jarStyle === styleId && !jarVariant}
            onClick={() =>
              chooseJar({ styleId, variantId: '' }, label, settings, {
                colours: { skinPresetId: id, glassColor, glassColor2, glassGradient: true },
              })
            }
          >
            {label}
          </Button>
        ))}
      </div>
    </section>
  );
}
