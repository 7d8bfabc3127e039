/** How a style of the gift jar looks, and what the jar needs to draw it. */
export interface JarStyleSpec {
  /** An emoji and the name; a note in brackets tells of its frame or decoration. */
  readonly label: string;
  /**
   * The key of the JARS list that holds the jar's row, passed in by styleOf. It is one of the
   * eight real categories, since "all" is no member of JarCategory.
   */
  readonly category: JarCategory;
  /**
   * Path of the picture of the whole jar. A drawing gets it from its id, so "bowl-gold" gives
   * /shared/jars/bowl-gold.svg. The two photographs name .webp files instead, and "candy" uses one
   * and the same file for this, the back and the front.
   */
  readonly image: string;
  /** Behind the gifts. */
  readonly backImage: string;
  /** Over the gifts. */
  readonly frontImage: string;
  /** The image's height over its width. */
  readonly aspect: number;
  /** "luminosity" keeps the image's light and shade under the glass colour, "mask" only its outline. */
  readonly tint: 'luminosity' | 'mask';
  /**
   * First glass colour of the style, taken unchanged from its row. The type is a plain string, so
   * a mistyped hex value still compiles.
   */
  readonly defaultColor: string;
  /**
   * Second glass colour, also from the row. Every style has one, even "glass", whose
   * defaultGradient is false, so a value here does not by itself mean that the style starts with a
   * gradient.
   */
  readonly defaultColor2: string;
  /**
   * True for every style but "glass". styleOf sets it and only the "glass" entry in PHOTOGRAPHS
   * turns it off; "candy" does not mention it and so keeps true.
   */
  readonly defaultGradient: boolean;
  /** Whether a highlight lies over the jar, and how strong it is. */
  readonly gloss: boolean;
  /**
   * A fraction: 0.88 for the drawings and 0.32 for the two photographs. It is filled in even where
   * gloss is false, as for "candy", so read gloss first and do not take a number here as a sign
   * that there is a highlight.
   */
  readonly glossOpacity: number;
  /** The jar's mouth, in percent of the image's height from the top. */
  readonly rimY: number;
}

/**
 * The closed set of categories. JARS is a Record over it, so a new member does not compile until
 * it has a list of rows there. GIFT_JAR_CATEGORIES is not held to the same rule: its check refuses
 * unknown keys but does not notice a missing one. As the catalogue is built by walking that list,
 * a category left out of it would compile and yet none of its jars would reach the catalogue.
 */
type JarCategory =
  'classic' | 'oriental' | 'crystal' | 'trophy' | 'kawaii' | 'symbol' | 'nature' | 'fantasy';

/**
 * Does two jobs: it labels the categories, and its order is the order in which the catalogue takes
 * up their jars. "all" stands for no list of its own and adds no styles. The numbers in the labels
 * are typed by hand, so adding or removing a row in JARS means changing two of them: its
 * category's and the total, now 10 + 18 + 12 + 12 + 14 + 12 + 10 + 12 = 100. The literal types
 * kept by "as const" let the catalogue index JARS with a key once "all" is ruled out.
 */
export const GIFT_JAR_CATEGORIES = [
  { key: 'all', label: '✨ Tất cả (100)' },
  { key: 'classic', label: '🫙 Hũ cổ điển (10)' },
  { key: 'oriental', label: '🧧 Phong thuỷ & Cổ trang (18)' },
  { key: 'crystal', label: '💎 Pha lê & Đá quý (12)' },
  { key: 'trophy', label: '🏆 Cúp & Đồ uống (12)' },
  { key: 'kawaii', label: '🐾 Thú cưng Kawaii (14)' },
  { key: 'symbol', label: '💖 Biểu tượng & Lễ hội (12)' },
  { key: 'nature', label: '🍉 Trái cây & Thiên nhiên (10)' },
  { key: 'fantasy', label: '🔮 Ma thuật & Sci-Fi (12)' },
] as const satisfies readonly { key: JarCategory | 'all'; label: string }[];

/**
 * One jar in short form; styleOf fills in the rest. The names in the tuple are only for the
 * reader, and the first four entries are all strings, so two of them swapped would still compile.
 * The id is more than a key: the file names of a drawing are built from it. rimY is a percentage
 * such as 14.5, not a fraction.
 */
type JarRow = readonly [
  id: string,
  label: string,
  defaultColor: string,
  defaultColor2: string,
  rimY: number,
];

/**
 * An id must be unique across all categories, not just in its own list: the catalogue is one flat
 * record, where a later row with the same id would replace the earlier one without an error. A new
 * drawing needs three files, as "bowl-gold" needs bowl-gold.svg, bowl-gold-back.svg and
 * bowl-gold-front.svg. GIFT_JAR_THEME_PRESETS names some of these ids as plain strings, so
 * renaming one means changing it there by hand. The last number runs from 11.5 to 28: a bowl at
 * 28, drawn 200 wide and so 300 high, has its mouth 84 below the top.
 */
const JARS: Readonly<Record<JarCategory, readonly JarRow[]>> = {
  classic: [
    ['glass', '🫙 Kính trong (nét viền)', '#7dd3fc', '#38bdf8', 14.5],
    ['candy', '🍬 Hũ kẹo (kính đặc)', '#f9a8d4', '#c084fc', 11.5],
    ['mason-classic', '🫙 Lọ Mason cổ điển (khung nắp bạc)', '#bae6fd', '#38bdf8', 14],
    ['cookie-wide', '🍪 Hũ Bánh Quy Miệng Rộng (nắp gỗ)', '#fde68a', '#f59e0b', 15],
    ['apothecary-vintage', '⚗️ Lọ Thuốc Xưa (nút bần & nhãn giấy)', '#d9f99d', '#65a30d', 14],
    ['globe-sphere', '🔮 Bình Cầu Thuỷ Tinh (đế đồng)', '#bfdbfe', '#6366f1', 16],
    ['modern-cube', '🧊 Hộp Kính Vuông (viền thép)', '#e0f2fe', '#64748b', 13],
    ['hex-prism', '🔷 Lọ Lục Giác (viền vàng)', '#a5f3fc', '#0891b2', 14],
    ['octa-jar', '💠 Lọ Bát Giác (nắp pha lê)', '#c7d2fe', '#4f46e5', 14],
    ['ribbed-cylinder', '🥛 Hũ Trụ Gân Sọc', '#f1f5f9', '#94a3b8', 13],
  ],
  oriental: [
    ['bowl-gold', '🥣 Bát Tụ Bảo Kim Hoàng (khung vàng rồng)', '#fef08a', '#d97706', 28],
    ['bowl-jade', '🥣 Bát Ngọc Bích (viền mây vàng)', '#bbf7d0', '#059669', 28],
    ['bowl-lotus', '🥣 Bát Sen Hồng (cánh sen nở)', '#fbcfe8', '#db2777', 28],
    ['bowl-porcelain', '🥣 Bát Sứ Men Lam (hoa văn xanh)', '#dbeafe', '#1d4ed8', 28],
    ['gourd-immortal', '🏺 Hồ Lô Tiên Đan (2 bầu eo thắt dây đỏ)', '#fde68a', '#ea580c', 12],
    ['gourd-gold', '🏺 Hồ Lô Vàng (khắc chữ Phúc)', '#fef3c7', '#ca8a04', 12],
    ['gourd-jade', '🏺 Hồ Lô Ngọc Bích (dây kết đồng tâm)', '#a7f3d0', '#047857', 12],
    ['gourd-cinnabar', '🏺 Hồ Lô Chu Sa (sơn son thếp vàng)', '#fecaca', '#b91c1c', 12],
    ['gourd-amethyst', '🏺 Hồ Lô Thạch Anh Tím', '#e9d5ff', '#7e22ce', 12],
    ['gourd-celestial', '🏺 Hồ Lô Thiên Cung (vòng sao bạc)', '#c7d2fe', '#4338ca', 12],
    ['cauldron-bronze', '🔥 Đỉnh Đồng Cổ (ba chân chạm rồng)', '#fdba74', '#92400e', 20],
    ['cauldron-fortune', '🪙 Đỉnh Tụ Tài (viền tiền xu)', '#fde047', '#b45309', 20],
    ['money-bag-gold', '💰 Túi Tiền Vàng (dây rút đỏ)', '#fef9c3', '#eab308', 17],
    ['money-bag-crimson', '🧧 Túi Gấm Đỏ (thêu chữ Lộc)', '#fca5a5', '#dc2626', 17],
    ['wine-jar-peach', '🍶 Vò Rượu Đào Tiên (nút vải đỏ)', '#fed7aa', '#f43f5e', 15],
    ['vase-guanyin', '🏺 Bình Quan Âm (cành dương liễu)', '#ccfbf1', '#0d9488', 12],
    ['teapot-imperial', '🫖 Ấm Trà Hoàng Cung (quai rồng)', '#ffedd5', '#9a3412', 18],
    ['lantern-festival', '🏮 Đèn Lồng Hội Xuân (tua vàng)', '#fecaca', '#e11d48', 16],
  ],
  crystal: [
    ['crystal-diamond', '💎 Hũ Kim Cương', '#f0f9ff', '#7dd3fc', 14],
    ['crystal-amethyst', '🟣 Hũ Thạch Anh Tím', '#e9d5ff', '#9333ea', 14],
    ['crystal-ruby', '🔴 Hũ Hồng Ngọc', '#fecdd3', '#e11d48', 14],
    ['crystal-sapphire', '🔵 Hũ Lam Ngọc', '#bfdbfe', '#2563eb', 14],
    ['crystal-emerald', '🟢 Hũ Lục Bảo', '#bbf7d0', '#10b981', 14],
    ['crystal-frost', '❄️ Hũ Pha Lê Băng', '#ecfeff', '#67e8f9', 14],
    ['crystal-prism', '🌈 Hũ Lăng Kính Cầu Vồng', '#fae8ff', '#22d3ee', 14],
    ['crystal-moonstone', '🌙 Hũ Đá Mặt Trăng', '#f1f5f9', '#a5b4fc', 14],
    ['crystal-sunstone', '☀️ Hũ Đá Mặt Trời', '#ffedd5', '#f97316', 14],
    ['crystal-rose-quartz', '🌸 Hũ Thạch Anh Hồng', '#fce7f3', '#f472b6', 14],
    ['crystal-obsidian', '🖤 Hũ Hắc Diện Thạch', '#94a3b8', '#1e293b', 14],
    ['crystal-celestite', '🩵 Hũ Thiên Thanh (cụm tinh thể)', '#cffafe', '#0ea5e9', 13],
  ],
  trophy: [
    ['trophy-champion', '🏆 Cúp Vô Địch (hai quai vàng)', '#fef08a', '#f59e0b', 16],
    ['trophy-platinum', '🏆 Cúp Bạch Kim (đế cẩm thạch)', '#f8fafc', '#94a3b8', 16],
    ['chalice-royal', '👑 Chén Hoàng Gia (nạm hồng ngọc)', '#ffd54a', '#f59e0b', 17],
    ['goblet-dragon', '🐉 Ly Rồng Thiêng (thân rồng quấn)', '#bbf7d0', '#15803d', 17],
    ['wine-glass-rose', '🍷 Ly Vang Hoa Hồng', '#fecdd3', '#be123c', 15],
    [
      'cocktail-tropical',
      '🍹 Ly Cocktail Nhiệt Đới (lát chanh & ô giấy)',
      '#fed7aa',
      '#06b6d4',
      18,
    ],
    ['boba-milk-tea', '🧋 Ly Trà Sữa Trân Châu', '#fde8d0', '#a16207', 14],
    ['sundae-parfait', '🍨 Ly Kem Nhiều Tầng', '#fce7f3', '#ec4899', 17],
    ['beer-stein', '🍺 Cốc Bia Lễ Hội (quai gỗ)', '#fef3c7', '#d97706', 15],
    ['teacup-victorian', '☕ Tách Trà Quý Tộc Anh (quai vàng & đĩa)', '#fce7f3', '#db2777', 26],
    ['potion-shaker', '🍸 Bình Lắc Pha Chế', '#e2e8f0', '#8b5cf6', 13],
    ['smoothie-berry', '🍓 Ly Sinh Tố Dâu', '#fecdd3', '#f43f5e', 15],
  ],
  kawaii: [
    ['kawaii-cat-pink', '🐱 Mèo Hồng (tai mèo & nơ)', '#fbcfe8', '#f472b6', 16],
    ['kawaii-cat-neko', '🐱 Mèo Thần Tài', '#fff7ed', '#ef4444', 16],
    ['kawaii-bunny', '🐰 Thỏ Bông', '#fdf2f8', '#f9a8d4', 18],
    ['kawaii-bear-honey', '🐻 Gấu Mật Ong', '#fef3c7', '#d97706', 16],
    ['kawaii-panda', '🐼 Gấu Trúc', '#f8fafc', '#475569', 16],
    ['kawaii-puppy', '🐶 Cún Con', '#ffedd5', '#b45309', 16],
    ['kawaii-fox', '🦊 Cáo Nhỏ', '#fed7aa', '#ea580c', 16],
    ['kawaii-duck', '🐥 Vịt Vàng', '#fef9c3', '#facc15', 16],
    ['kawaii-frog', '🐸 Ếch Xanh', '#dcfce7', '#22c55e', 16],
    ['kawaii-piggy', '🐷 Heo Đất', '#fce7f3', '#fb7185', 16],
    ['kawaii-octopus', '🐙 Bạch Tuộc', '#f5d0fe', '#c026d3', 16],
    ['kawaii-unicorn', '🦄 Kỳ Lân (sừng cầu vồng)', '#fae8ff', '#a78bfa', 18],
    ['kawaii-angel', '👼 Thiên Thần (đôi cánh trắng)', '#f0f9ff', '#fcd34d', 17],
    ['kawaii-princess', '👸 Công Chúa (vương miện & váy xoè)', '#fce7f3', '#e879f9', 17],
  ],
  symbol: [
    ['symbol-heart-ruby', '❤️ Trái Tim Hồng Ngọc', '#fecaca', '#dc2626', 17],
    ['symbol-heart-wings', '💘 Trái Tim Thiên Sứ (đôi cánh trắng)', '#ffe4e6', '#f43f5e', 17],
    ['symbol-star-gold', '⭐ Ngôi Sao Vàng', '#fef9c3', '#eab308', 18],
    ['symbol-moon-crescent', '🌙 Trăng Khuyết (treo sao nhỏ)', '#fef3c7', '#818cf8', 17],
    ['symbol-cloud-dream', '☁️ Đám Mây Mộng Mơ', '#f0f9ff', '#93c5fd', 18],
    ['symbol-crown-queen', '👑 Vương Miện Nữ Hoàng (ngọc trai)', '#fdf4ff', '#d946ef', 19],
    ['symbol-crown-king', '👑 Vương Miện Nhà Vua (nhung đỏ)', '#fef08a', '#b91c1c', 19],
    ['symbol-water-drop', '💧 Giọt Nước', '#e0f2fe', '#0284c7', 15],
    ['symbol-lightning', '⚡ Tia Chớp', '#fef9c3', '#7c3aed', 15],
    ['symbol-tulip', '🌷 Hoa Tulip', '#fce7f3', '#e11d48', 17],
    ['symbol-sakura', '🌸 Hoa Anh Đào', '#fff1f2', '#fb7185', 17],
    ['symbol-seashell', '🐚 Vỏ Sò (ngọc trai)', '#ffedd5', '#2dd4bf', 18],
  ],
  nature: [
    ['fruit-strawberry', '🍓 Dâu Tây', '#fecdd3', '#e11d48', 15],
    ['fruit-peach', '🍑 Đào Tiên', '#ffedd5', '#fb7185', 15],
    ['fruit-pineapple', '🍍 Dứa Vàng', '#fef9c3', '#ca8a04', 14],
    ['fruit-watermelon', '🍉 Dưa Hấu', '#fecaca', '#16a34a', 16],
    ['fruit-orange', '🍊 Cam Mọng', '#ffedd5', '#f97316', 15],
    ['fruit-apple-crystal', '🍎 Táo Pha Lê', '#fee2e2', '#dc2626', 15],
    ['nature-mushroom', '🍄 Nấm Rừng (mũ đốm trắng)', '#fef2f2', '#dc2626', 18],
    ['nature-pumpkin', '🎃 Bí Ngô (dây leo)', '#fb923c', '#facc15', 17],
    ['nature-lotus-pond', '🪷 Đầm Sen', '#fce7f3', '#10b981', 19],
    ['nature-flower-basket', '💐 Giỏ Hoa', '#fef3c7', '#ec4899', 19],
  ],
  fantasy: [
    ['fantasy-mana-potion', '🧪 Bình Thuốc Năng Lượng (nút bần)', '#bfdbfe', '#4f46e5', 12],
    ['fantasy-hp-potion', '🧪 Bình Thuốc Máu (nút bần)', '#fecaca', '#dc2626', 12],
    ['fantasy-aladdin-lamp', '🪔 Đèn Thần', '#fef08a', '#7c3aed', 18],
    ['fantasy-witch-cauldron', '🧙 Vạc Phù Thuỷ (ba chân sắt)', '#bbf7d0', '#6b21a8', 19],
    ['fantasy-treasure-chest', '🗝️ Rương Kho Báu (đai sắt & ổ khoá)', '#fde68a', '#92400e', 18],
    ['fantasy-royal-shield', '🛡️ Khiên Hoàng Gia', '#dbeafe', '#1e40af', 16],
    ['fantasy-dragon-egg', '🥚 Trứng Rồng', '#fed7aa', '#b91c1c', 15],
    ['fantasy-fishbowl', '🐠 Bể Cá Vàng (san hô)', '#cffafe', '#0284c7', 17],
    ['fantasy-hourglass', '⏳ Đồng Hồ Cát', '#fef3c7', '#b45309', 13],
    ['scifi-neon-reactor', '⚛️ Lò Phản Ứng Neon (vòng năng lượng)', '#a5f3fc', '#a21caf', 14],
    ['scifi-space-capsule', '🚀 Khoang Vũ Trụ', '#e0f2fe', '#475569', 14],
    ['fantasy-gift-box', '🎁 Hộp Quà (nơ ruy-băng)', '#fecdd3', '#e11d48', 18],
  ],
};

/** The two oldest jars are photographs; the others are drawings of one make. */
const PHOTOGRAPHS: Readonly<Record<string, Partial<JarStyleSpec>>> = {
  glass: {
    image: '/shared/jars/glass.webp',
    backImage: '/shared/jars/glass-back.webp',
    frontImage: '/shared/jars/glass-front.webp',
    aspect: 512 / 341,
    tint: 'mask',
    defaultGradient: false,
    glossOpacity: 0.32,
  },
  candy: {
    image: '/shared/jars/candy.webp',
    backImage: '/shared/jars/candy.webp',
    frontImage: '/shared/jars/candy.webp',
    gloss: false,
    glossOpacity: 0.32,
  },
};

/**
 * Makes the full description from a row. It starts from what holds for a drawing and spreads the
 * PHOTOGRAPHS entry last, so that this entry wins; moved further up, it would be overwritten by
 * the drawing's values. For an id without an entry the spread of undefined adds nothing. "glass"
 * ends with .webp paths, an aspect of 512 / 341 (about 1.501), the tint "mask" and a gloss of
 * 0.32, while "candy" changes its paths and gloss but keeps the aspect 1.5 and the tint
 * "luminosity".
 */
function styleOf(category: JarCategory, row: JarRow): JarStyleSpec {
  // Taken by position, so the order must match JarRow. No PHOTOGRAPHS entry names the label, the
  // colours or rimY, so these reach the result as the row has them: "candy" keeps '#f9a8d4',
  // '#c084fc' and 11.5 although it is a photograph.
  const [id, label, defaultColor, defaultColor2, rimY] = row;
  return {
    label,
    category,
    image: `/shared/jars/${id}.svg`,
    backImage: `/shared/jars/${id}-back.svg`,
    frontImage: `/shared/jars/${id}-front.svg`,
    aspect: 1.5,
    tint: 'luminosity',
    defaultColor,
    defaultColor2,
    defaultGradient: true,
    gloss: true,
    glossOpacity: 0.88,
    rimY,
    ...PHOTOGRAPHS[id],
  };
}

/** Every style that the gift jar can wear, by its id. */
export const GIFT_JAR_STYLES_CATALOG: Readonly<Record<string, JarStyleSpec>> = Object.fromEntries(
  GIFT_JAR_CATEGORIES.flatMap(({ key }) =>
    key === 'all' ? [] : JARS[key].map((row) => [row[0], styleOf(key, row)] as const),
  ),
);

/** Ready looks: a style with two glass colours. */
export const GIFT_JAR_THEME_PRESETS = [
  {
    id: 'sweet-candy',
    label: '🍬 Kẹo Ngọt',
    jarStyle: 'candy',
    glassColor: '#ff8ec7',
    glassColor2: '#7dd3fc',
  },
  {
    id: 'royal-gold',
    label: '👑 Hoàng Gia',
    jarStyle: 'chalice-royal',
    glassColor: '#ffd54a',
    glassColor2: '#f59e0b',
  },
  {
    id: 'mystic-galaxy',
    label: '🔮 Huyền Bí',
    jarStyle: 'crystal-celestite',
    glassColor: '#a855f7',
    glassColor2: '#38bdf8',
  },
  {
    id: 'pumpkin-fest',
    label: '🎃 Lễ Hội Bí Ngô',
    jarStyle: 'nature-pumpkin',
    glassColor: '#fb923c',
    glassColor2: '#facc15',
  },
  {
    id: 'minimal-glass',
    label: '🫙 Tối Giản',
    jarStyle: 'glass',
    glassColor: '#7dd3fc',
    glassColor2: '#ffffff',
  },
] as const;
