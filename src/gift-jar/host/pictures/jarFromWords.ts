import type { JarShape } from '../../engine/jarShapes.ts';

type Colour = readonly [red: number, green: number, blue: number];

export interface JarLook {
  readonly shapeKind: JarShape;
  readonly primary: Colour;
  readonly secondary: Colour;
  readonly rim: Colour;
}

/** The first row with one of its words counts. */
const SHAPES: readonly (readonly [JarShape, readonly string[]])[] = [
  ['incense_burner', ['bát hương', 'lư hương', 'đồng cổ', 'chạm rồng']],
  ['lotus_bowl', ['bát sen', 'hoa sen', 'sen vàng', 'sen ngọc']],
  ['cauldron', ['vạc', 'halloween', 'phù thủy', 'bí ngô', 'ma thuật']],
  ['teacup', ['tách trà', 'trà sứ', 'chén ngọc', 'cổ trang']],
];

type Colours = readonly [primary: Colour, secondary: Colour, rim: Colour];

const COLOURS: readonly (readonly [Colours, readonly string[]])[] = [
  [
    [
      [245, 188, 66],
      [186, 112, 24],
      [255, 242, 178],
    ],
    ['vàng', 'hoàng kim', 'đồng', 'rồng', 'luxury', 'sang'],
  ],
  [
    [
      [156, 88, 255],
      [255, 134, 52],
      [226, 190, 255],
    ],
    ['tím', 'phù thủy', 'ma thuật', 'vạc', 'bí ẩn', 'halloween'],
  ],
  [
    [
      [78, 212, 255],
      [90, 116, 255],
      [215, 248, 255],
    ],
    ['xanh băng', 'pha lê', 'băng', 'tuyết', 'ngọc bích', 'xanh'],
  ],
  [
    [
      [232, 238, 252],
      [168, 184, 226],
      [255, 255, 255],
    ],
    ['trắng', 'ngọc trai', 'sứ', 'minimal', 'tối giản'],
  ],
  [
    [
      [255, 108, 180],
      [255, 182, 118],
      [255, 234, 166],
    ],
    ['đỏ', 'hồng', 'dâu', 'kẹo', 'cute', 'mèo'],
  ],
];
const USUAL: Colours = [
  [255, 118, 190],
  [138, 212, 255],
  [255, 224, 130],
];

/** The jar that the words ask for. A character picture brings its own second colour. */
export function inferStyleFromPrompt(words: string, accent?: Colour): JarLook {
  const text = words.normalize('NFC').toLowerCase();
  const find = <Value>(rows: readonly (readonly [Value, readonly string[]])[]) =>
    rows.find(([, keys]) => keys.some((key) => text.includes(key)))?.[0];
  const [primary, secondary, rim] = find(COLOURS) ?? USUAL;
  return {
    shapeKind: find(SHAPES) ?? 'crystal_jar',
    primary,
    secondary: accent ?? secondary,
    rim,
  };
}
