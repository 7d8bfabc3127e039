import { type JarCatalog, type JarLook, resolve } from './jarVariants.ts';

/** Where the pictures come from. */
export interface JarPictures {
  /** Has the desk fetch the coloured ones. Pages elsewhere load them as they are. */
  readonly pin?: ((paths: readonly string[]) => Promise<void>) | undefined;
  load(path: string): Promise<void>;
}

interface WantedJar {
  readonly styleId: string;
  readonly variantId: string;
  readonly catalog: JarCatalog;
  readonly saved?: readonly unknown[];
}

export const NOT_ALL_PICTURES = 'Không tải đủ ảnh Hũ. Kiểm tra mạng rồi bấm lại mẫu để thử lại.';
export const SLOW_PICTURE = 'Tải ảnh Hũ quá lâu; bấm lại mẫu để thử lại.';
export const BAD_PICTURE = 'Không mở được ảnh Hũ; bấm lại mẫu để thử lại.';

const isColoured = (path: string) => /^\/shared\/jars\/variants\/v[23]\//.test(path);

/** Has all pictures of a jar at hand before it takes the old one's place. */
export async function prepareJar(
  { styleId, variantId, catalog, saved }: WantedJar,
  { pin, load }: JarPictures,
  say: (progress: string) => void = () => undefined,
): Promise<JarLook> {
  const spec = Object.hasOwn(catalog, styleId) ? catalog[styleId] : undefined;
  const look = resolve(spec, styleId, variantId, saved);
  if (!look) throw new Error('Mẫu Hũ không tồn tại');

  const { image, backImage, frontImage, thumbImage } = look;
  const layers = [backImage || image, frontImage || image, thumbImage];
  const paths = [...new Set(layers.flatMap((path) => path || []))];
  say('Đang tải ảnh Hũ…');
  const coloured = paths.filter(isColoured);
  if (pin && coloured.length > 0) await pin(coloured);

  let loaded = 0;
  await Promise.all(
    paths.map(async (path) => {
      await load(path);
      loaded += 1;
      say(`Đã tải ${loaded}/${paths.length} ảnh`);
    }),
  );
  return look;
}
