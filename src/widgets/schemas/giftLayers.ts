/*
 * Declares the widgets that react to gifts: a jar, a tree, a rocket, a pet and a boss. Each is a
 * call to widgetLayer with fields, groups that name those fields by key, and otherDefaults where a
 * value has no field here. Several keys, such as capacityDiamonds, minDiamondForShow, species and
 * milestoneEffectKey, occur in more than one layer with their own defaults or choices, so a change
 * to one does not carry over to the others.
 */
import { GIFT_JAR_STYLES_CATALOG } from './jarStyles.ts';
import {
  advanced,
  checkbox,
  color,
  effect,
  number,
  type SelectOption,
  select,
  text,
  widgetLayer,
} from './settingsSchema.ts';

/**
 * Turns the catalogue into [id, label] pairs in the order of Object.entries, then puts 'custom'
 * last for a jar made from uploaded pictures. The catalogue must not use 'custom' as an id, or the
 * list would hold it twice. It should keep the id 'glass', which the jar layer uses as its default
 * choice.
 */
const JAR_STYLES: readonly SelectOption[] = [
  ...Object.entries(GIFT_JAR_STYLES_CATALOG).map(([id, { label }]) => [id, label] as const),
  ['custom', '🖼️ Ảnh tự tải — vẽ thành, lưng và đáy'],
];

/**
 * Two measures of fullness exist side by side. capacityDiamonds is a target in gift value, while
 * the labels of the milestone effects and of onFullBehavior speak of how far the jar is physically
 * filled. Many cheap gifts can therefore fill the jar long before 5000 is reached. persistProgress
 * keeps the total, not the positions of gifts after a reload. Ranges written in a label, such as
 * 5–3000 for maxObjects, are only text; bounds are the arguments after the default. The
 * giftSizeRules rows rise by min, so 50 falls between the rows for 10 (scale 124) and 100 (scale
 * 146).
 */
export const giftJarLayer = widgetLayer({
  title: '🎁 Hũ quà vật lý',
  icon: '🎁',
  groups: {
    'Mẫu hũ': ['jarStyle', 'jarVariant'],
    'Phụ kiện': ['decorLayersEnabled'],
    'Bảng tên': ['titleText', 'titleMode', 'titleColor'],
    Kính: ['glassColor', 'glassGradient', 'glassColor2', 'frontGlassOpacity', 'jarScale'],
    'Quà rơi': ['giftSizeScale', 'irregularity', 'qualityPreset', 'soundEnabled'],
    'Quà lớn': [
      'showDonorOnBigGift',
      'bigGiftThreshold',
      'bigGiftEffectEnabled',
      'bigGiftEffectKey',
    ],
    'Khi đầy hũ': [
      'capacityDiamonds',
      'onFullBehavior',
      'milestoneEffectsEnabled',
      'milestoneEffectKey',
    ],
  },
  settingsFields: [
    text('titleText', 'Chữ trên bảng tên', 'HŨ QUÀ PHÚ QUÝ'),
    select('titleMode', 'Kiểu bảng tên', '3d', [
      ['3d', '✨ Chữ nổi 3D phát sáng'],
      ['ribbon', '🎀 Dải ruy-băng ngang hũ'],
      ['hidden', '🙈 Ẩn bảng tên'],
    ]),
    color('titleColor', 'Màu chữ bảng tên', '#ffd54a'),
    number('capacityDiamonds', 'Mục tiêu đầy hũ (tổng Kim cương / Xu)', 5000, 10, 10000000),
    select('jarStyle', 'Mẫu hũ', 'glass', JAR_STYLES),
    color('glassColor', 'Màu kính', '#7dd3fc'),
    checkbox('glassGradient', 'Chuyển màu kính từ trên xuống', false),
    color('glassColor2', 'Màu cuối khi chuyển màu', '#ec4899'),
    number('frontGlassOpacity', 'Độ đậm lớp kính phía trước (0–100%)', 85),
    number('jarScale', 'Tỉ lệ kích thước hũ (%)', 100),
    number(
      'giftSizeScale',
      'Tỉ lệ kích thước quà rơi xuống (%) — từ 5 đến 1000; nhỏ để chứa hàng nghìn quà',
      100,
    ),
    number('irregularity', 'Độ rơi hỗn độn tự nhiên (0–100)', 72),
    select('qualityPreset', 'Chất lượng hình ảnh', 'balanced', [
      ['light', 'Nhẹ — OBS máy yếu'],
      ['balanced', 'Cân bằng — khuyên dùng'],
      ['best', 'Đẹp nhất — máy mạnh'],
    ]),
    checkbox('soundEnabled', 'Bật âm thanh quà rơi', true),
    checkbox('showDonorOnBigGift', 'Hiện tên người tặng khi có quà lớn', true),
    ...advanced(
      checkbox('persistProgress', 'Lưu tổng Xu lịch sử (không khôi phục vị trí quà sau F5)', true),
    ),
    checkbox('milestoneEffectsEnabled', 'Bật hiệu ứng theo mức quà vật lý 25%/50%/75%/100%', false),
    effect('milestoneEffectKey', 'Hiệu ứng ở mỗi mốc 25/50/75/100%', 'confetti'),
    select('onFullBehavior', 'Khi quà không vào được hũ (đầy vật lý)', 'none', [
      ['none', 'Không làm gì'],
      ['confetti', '🎊 Nổ confetti'],
      ['shake', '📳 Rung hũ'],
      ['reset', '🔄 Dọn hũ và bắt đầu lại'],
      ['overflow', '🫗 Chất trên miệng rồi lăn qua vành hũ'],
    ]),
    number('bigGiftThreshold', "Ngưỡng kim cương coi là 'gift lớn'", 1000),
    checkbox(
      'bigGiftEffectEnabled',
      'Bật hiệu ứng đặc biệt cho gift lớn (rung màn hình + hiệu ứng)',
      false,
    ),
    effect('bigGiftEffectKey', 'Hiệu ứng khi có quà lớn', 'giftExplosion'),
    checkbox('decorLayersEnabled', 'Hiện phụ kiện trang trí (nơ, sticker, chữ) neo theo hũ', true),
    ...advanced(
      number('jarWidth', 'Chiều rộng hũ (px)', 320),
      number(
        'maxObjects',
        'Giới hạn quà (5–3000; chế độ Tràn giữ quà trong hũ, giới hạn quà ngoài)',
        60,
      ),
      number('maxDropsPerEvent', 'Số quà tối đa rơi cho mỗi lượt tặng combo (1–500)', 20),
      number('gravity', 'Trọng lực (0.2 - 3)', 1),
      number('bounce', 'Độ nảy 0-1', 0.55),
      number('baseObjectSize', 'Kích thước quà cơ bản (px, tối thiểu 2)', 26),
      number('minDiamondForShow', 'Chỉ hiện quà từ X kim cương trở lên', 0),
      number('soundVolume', 'Âm lượng (0-100)', 70),
    ),
  ],
  otherDefaults: {
    giftSizeRules: [
      { min: 0, scale: 100 },
      { min: 10, scale: 124 },
      { min: 100, scale: 146 },
      { min: 1000, scale: 168 },
    ],
    customJar: null,
    decorLayers: [],
    skinPresetId: 'sweet-candy',
    /** Its field comes from the service's own form. */
    jarVariant: '',
  },
});

/**
 * Tree shapes are two-digit strings, so the number 1 or the text '1' would not match '01'. Zero
 * has a special meaning in maxFruits, where it lifts the limit; otherwise no more fruit grows once
 * the limit is reached. Growth effects are on by default, unlike the milestone effects of the jar,
 * and the effect itself is chosen under advanced. The fruitSizeRules rows should stay in rising
 * order of min when one is added.
 */
export const moneyTreeLayer = widgetLayer({
  title: '🌳 Cây quà tặng',
  icon: '🌳',
  groups: {
    Cây: ['treeShape', 'treeScale', 'treeOffsetX', 'treeOffsetY', 'milestoneEffectsEnabled'],
    Quả: ['fruitScale', 'fruitGoldRing', 'maxFruits'],
  },
  settingsFields: [
    select('treeShape', 'Dáng cây', '01', [
      ['01', 'Cây 1 — tán vòm cân đối'],
      ['02', 'Cây 2 — thân xoắn có hốc'],
      ['03', 'Cây 3 — thân thẳng cao'],
      ['04', 'Cây 4 — uốn chữ S'],
      ['05', 'Cây 5 — tán tròn'],
      ['06', 'Cây 6 — thân nghiêng, tán rộng'],
      ['07', 'Cây 7 — thân thẳng thon'],
      ['08', 'Cây 8 — tán tỏa đều'],
      ['09', 'Cây 9 — cành vươn xa'],
      ['10', 'Cây 10 — thân xoắn đôi'],
    ]),
    number('treeScale', 'Kích cỡ cây (%)', 100),
    number('treeOffsetX', 'Cây lệch Trái / Phải (px, âm = trái)', 0),
    number('treeOffsetY', 'Cây lệch Lên / Xuống (px, âm = lên)', 0),
    number('fruitScale', 'Kích cỡ quả chung (%)', 100),
    checkbox('fruitGoldRing', 'Viền vàng óng quanh quả (nổi bật trên nền livestream)', true),
    number('maxFruits', 'Giới hạn quả tối đa (0 = không giới hạn; dừng mọc thêm khi đầy)', 0),
    checkbox(
      'milestoneEffectsEnabled',
      'Bật hiệu ứng khi cây lớn thêm (chuyển sang tán rộng)',
      true,
    ),
    ...advanced(
      number('minDiamondForShow', 'Chỉ mọc quả từ X kim cương trở lên', 0),
      effect('milestoneEffectKey', 'Hiệu ứng khi cây lớn thêm', 'confetti'),
    ),
  ],
  otherDefaults: {
    fruitSizeRules: [
      { min: 0, scale: 100 },
      { min: 10, scale: 125 },
      { min: 1000, scale: 165 },
      { min: 5000, scale: 210 },
    ],
    clearFruitsAt: 0,
  },
});

/**
 * The target is bounded from 10 to 10000000, which keeps out a zero target that would make any
 * percentage of progress meaningless. With 'rocket_complete' progress starts over after a launch;
 * the calendar modes do so by day, week or month, and 'manual' leaves it to the user. levels and
 * rewards start empty and have no field here.
 */
export const rocketLayer = widgetLayer({
  title: '🚀 Rocket Challenge',
  icon: '🚀',
  groups: {
    'Tên lửa': ['capacityDiamonds', 'trackColor'],
    'Khi phóng': ['launchEffectEnabled', 'launchEffectKey', 'soundEnabled'],
    'Tiến trình': ['resetMode'],
  },
  settingsFields: [
    number('capacityDiamonds', 'Mốc Kim cương / Xu mục tiêu để phóng tên lửa', 5000, 10, 10000000),
    color('trackColor', 'Màu đường ray', '#38bdf8'),
    checkbox('launchEffectEnabled', 'Bật hiệu ứng khi phóng', true),
    effect('launchEffectKey', 'Hiệu ứng nổ khi phóng tên lửa', 'fireworks'),
    select('resetMode', '⚙️ Chế Độ Reset Tiến Trình Tên Lửa', 'rocket_complete', [
      ['rocket_complete', 'Tự động khi Rocket hoàn thành (mặc định)'],
      ['day', 'Tự động — Theo Ngày'],
      ['week', 'Tự động — Theo Tuần'],
      ['month', 'Tự động — Theo Tháng'],
      ['manual', 'Chỉ Reset thủ công'],
    ]),
    checkbox('soundEnabled', 'Bật âm thanh khi phóng', true),
    ...advanced(
      number('minDiamondForShow', 'Chỉ tính quà từ X kim cương trở lên', 0),
      checkbox('showLabel', 'Hiện nhãn % và số kim cương', true),
    ),
  ],
  otherDefaults: { levels: [], rewards: [] },
});

/**
 * Healing and decay work against each other, so tune them together. With the defaults, a gift coin
 * restores 2 HP, so 50 coins fill an empty bar of 100. Without any interaction, 4 HP are lost
 * every 30000 ms: 100 / 4 = 25 steps of 30 seconds, or 12.5 minutes from full to zero. Setting
 * likeHeal or commentHeal to 0 stops that source from healing.
 */
export const petLayer = widgetLayer({
  title: '🐾 Pet ảo',
  icon: '🐾',
  groups: {
    'Thú cưng': ['species', 'petName', 'accentColor'],
    'Hồi HP': ['maxHp', 'feedPerDiamond', 'likeHeal', 'commentHeal'],
  },
  settingsFields: [
    select('species', 'Loài thú cưng', 'cat', [
      ['cat', '🐱 Mèo'],
      ['dog', '🐶 Chó'],
      ['rabbit', '🐰 Thỏ'],
      ['dragon', '🐉 Rồng'],
    ]),
    text('petName', 'Tên thú cưng (VD: Bé Bông) — để trống thì không hiện tên', ''),
    number('maxHp', 'HP tối đa', 100),
    number('feedPerDiamond', 'Hồi bao nhiêu HP cho mỗi 1 Xu quà tặng', 2, 1, 500),
    number('likeHeal', 'Hồi HP mỗi đợt thả tim', 1, 0, 100),
    number('commentHeal', 'Hồi HP mỗi bình luận', 1, 0, 100),
    color('accentColor', 'Màu tên và thanh HP', '#ff8ec7'),
    ...advanced(
      number('fontSize', 'Cỡ chữ tên (px)', 16, 10, 32),
      number('decayIntervalMs', 'Mỗi bao lâu (ms) HP tự giảm 1 nấc nếu không ai tương tác', 30000),
      number('decayAmount', 'Số HP giảm mỗi nấc', 4),
      checkbox('showLabel', 'Hiện nhãn HP và cấp độ', true),
    ),
  ],
});

/**
 * At the defaults a level 1 boss takes 2000 diamonds to defeat, or 1000 batches of likes at 2
 * damage each. hpLevelMultiplier is a factor, not a percentage: 1.4 turns 2000 HP into 2800 for
 * the next level, 1 would keep it level, and anything below 1 would make later bosses weaker.
 */
export const bossBattleLayer = widgetLayer({
  title: '⚔️ Boss Battle',
  icon: '⚔️',
  groups: {
    Boss: ['species', 'baseMaxHp', 'damagePerDiamond', 'rewardText'],
  },
  settingsFields: [
    select('species', 'Loài boss', 'demon', [
      ['demon', '👹 Quỷ'],
      ['dragon', '🐲 Rồng'],
      ['ghost', '👻 Ma'],
      ['ogre', '👺 Yêu tinh'],
    ]),
    number('baseMaxHp', 'HP tối đa Level 1', 2000),
    number('damagePerDiamond', 'Sát thương mỗi kim cương', 1),
    text('rewardText', 'Thông điệp khi Boss gục', 'Boss gục! Cảm ơn cả nhà đã cùng đánh boss 🎉'),
    ...advanced(
      number('hpLevelMultiplier', 'Hệ số tăng HP mỗi Level (VD 1.4 = +40%)', 1.4),
      number('likeDamage', 'Sát thương mỗi lô Like', 2),
      number('commentDamage', 'Sát thương mỗi bình luận', 1),
      effect('defeatEffectKey', 'Hiệu ứng khi Boss gục', 'giftExplosion'),
      checkbox('soundEnabled', 'Bật âm thanh khi trúng đòn', true),
      checkbox('showLabel', 'Hiện nhãn HP và cấp độ', true),
    ),
  ],
});
