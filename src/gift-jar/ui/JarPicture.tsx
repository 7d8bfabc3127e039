/*
 * Renders a jar in depth: a back layer of glass, gift emojis resting inside, a front layer of
 * glass, then whatever the caller hangs on it. JarPicture turns the config into a look and a glass
 * colour, and Layer paints that colour through the shape of the picture. Gifts loads the resting
 * places for the style through heapIn, whose results are shared by all pictures through one
 * module-wide map.
 */
import type { ComponentChildren } from 'preact';
import { useEffect, useState } from 'preact/hooks';
import { Sent } from '../../interface/ui/kit/index.ts';
import { clampOr } from '../../lib/numbers.ts';
import { type Fields, textOf } from '../../lib/read.ts';
import { GIFT_JAR_STYLES_CATALOG } from '../../widgets/schemas/jarStyles.ts';
import { readVariantGeometry } from '../aiVariant.ts';
import { GIFT_WIDTH, giftHeap, type RestingGift } from '../giftHeap.ts';
import { assetVersionFor, family, type JarLook } from '../jarVariants.ts';
import { shownJar, styleOf } from '../shownJar.ts';
import styles from './JarPicture.module.css';

/**
 * Picked by floor(index * 2.6) % 7, which gives 0, 2, 5, 0, 3 for the first five gifts, so
 * neighbours differ without any randomness and a new render keeps the same picture.
 */
const GIFTS = ['💖', '⭐', '🌹', '💎', '🍭', '🍩', '🎁'];

/**
 * Holds promises rather than results, so that two jars of one style that mount together share a
 * single request.
 */
const heaps = new Map<string, Promise<readonly RestingGift[]>>();

/** Where gifts lie in a jar of this style. Without its shape, it stays empty. */
function heapIn(style: string): Promise<readonly RestingGift[]> {
  const known = heaps.get(style);
  if (known) return known;
  const path = `/shared/jars/variants/${assetVersionFor(style)}/${style}/geometry.json`;
  const heap = fetch(path)
    .then(async (answer) => giftHeap(readVariantGeometry(await answer.json()).walls))
    .catch(() => {
      // Catches a failed request, bad JSON and unreadable geometry alike. The entry is dropped so
      // that a later call tries again, while those already waiting get an empty heap.
      heaps.delete(style);
      return [];
    });
  heaps.set(style, heap);
  return heap;
}

function Gifts({ style }: { readonly style: string }) {
  const [gifts, setGifts] = useState<readonly RestingGift[]>([]);
  useEffect(() => {
    // When the style changes before its heap arrives, the cleanup clears this flag, and a late
    // answer for the old style cannot replace the newer one.
    let isShown = true;
    heapIn(style).then((heap) => isShown && setGifts(heap));
    return () => {
      isShown = false;
    };
  }, [style]);
  return (
    <Sent aria-hidden="true" class={styles.gifts} style={{ fontSize: `${GIFT_WIDTH}cqw` }}>
      {gifts.map(({ x, y }, index) => (
        <span
          key={index}
          style={{ left: `${x}%`, top: `${y}%`, rotate: `${(index * 47) % 50}deg` }}
        >
          {GIFTS[Math.floor(index * 2.6) % GIFTS.length]}
        </span>
      ))}
    </Sent>
  );
}

interface LayerProps {
  readonly picture: string;
  /** The glass colour; without one the picture keeps its own. */
  readonly glass: string | undefined;
  readonly tint: JarLook['tint'];
  readonly opacity?: number;
}

/**
 * Without a picture it renders nothing. Without a glass colour the picture is shown as it is, and
 * otherwise it serves as the mask of a coloured box.
 */
function Layer({ picture, glass, tint, opacity = 1 }: LayerProps) {
  if (!picture) return null;
  if (!glass) return <img class={styles.layer} src={picture} alt="" style={{ opacity }} />;
  // JSON.stringify puts the address in quotes and escapes quotes within it, so that brackets or
  // spaces do not end the CSS url() early.
  const maskImage = `url(${JSON.stringify(picture)})`;
  return (
    <div class={styles.layer} style={{ opacity, maskImage, background: glass }}>
      {tint === 'luminosity' && <img src={picture} alt="" />}
    </div>
  );
}

/**
 * The settings come first, then the look's own colours, then the fixed blues; empty text falls
 * through as well. With glassGradient false both stops are the same colour, which gives plain
 * glass, while a missing value keeps the gradient.
 */
function glassOf(config: Fields, look: JarLook): string {
  const color = textOf(config.glassColor) || look.defaultColor || '#7dd3fc';
  const color2 = textOf(config.glassColor2) || look.defaultColor2 || '#38bdf8';
  return `linear-gradient(${color}, ${config.glassGradient === false ? color : color2})`;
}

interface PictureProps {
  readonly config: Fields;
  /** What hangs on it. */
  readonly children?: ComponentChildren;
}

/** The jar as its settings make it, with gifts in it. */
export function JarPicture({ config, children }: PictureProps) {
  const look = shownJar(config);
  // A look without separate back or front pictures uses the whole image for both layers.
  const { image = '', backImage, frontImage, tint, keepBackColors, keepFrontColors } = look;
  const glass = glassOf(config, look);
  // A missing setting counts as 85 and so gives 0.85. The look's frontFactor is multiplied in
  // afterwards, and the back layer stays at full opacity.
  const strength = clampOr(config.frontGlassOpacity ?? 85, 0, 100, 85) / 100;
  // The aspect is height over width: 1.5 gives a box half as tall again as it is wide.
  return (
    <div class={styles.jar} style={{ aspectRatio: `1 / ${look.aspect ?? 1.5}` }}>
      <Layer picture={backImage || image} glass={keepBackColors ? undefined : glass} tint={tint} />
      <Gifts style={family(config, GIFT_JAR_STYLES_CATALOG) ?? styleOf(config)} />
      <Layer
        picture={frontImage || image}
        glass={keepFrontColors ? undefined : glass}
        tint={tint}
        opacity={strength * (look.frontFactor ?? 1)}
      />
      {children}
    </div>
  );
}
