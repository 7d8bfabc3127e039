/*
 * Builds SVG markup for fruit and plant designs from wall profiles and dress callbacks. A callback
 * takes the ink, which carries colours, metal tones and the surface, and returns strings for the
 * layers behind, painted and before. Details that must follow the body ask the surface for a
 * radius or for points at a given height, and line turns such points into path data. Other pieces
 * use fixed coordinates centred on x 360, so they have to be adjusted by hand when a profile
 * changes. Within a layer, later markup covers earlier markup.
 */
import { type Art, line } from '../curve.ts';
import type { Designs, Ink } from '../design.ts';
import { cheeks, eyes } from '../parts/animal.ts';
import { bow } from '../parts/cloth.ts';
import { blossom, daisy, leaf, lotus, rose, sparkle } from '../parts/nature.ts';
import {
  around,
  belt,
  both,
  dot,
  faded,
  oval,
  places,
  put,
  shape,
  spin,
  stroke,
  tube,
  turned,
} from '../parts/pen.ts';
import { wall } from '../surface.ts';

/**
 * The names are matched by position, so the order of the values matters. The first fills leaves,
 * the second outlines them, and the third serves for light veins and pale leaves.
 */
const [GREEN, DARK_GREEN, FRESH] = ['#22c55e', '#14532d', '#86efac'];

/** Seeds in rows around the fruit, as many as fit. */
const seeds = ({ surface }: Ink, rows: readonly number[], art: Art): Art =>
  rows
    .map((y, index) =>
      around(
        surface,
        y,
        Math.max(2, Math.round(surface.radius(y) / 52) + (index % 2)),
        () => art,
        0.9,
      ),
    )
    .join('');

/**
 * The entries that leave out metal read no metal tone in their dress callback; add the field
 * before using one. Hand-drawn shapes lean on the profile: 330 338 in the watermelon means walls
 * at x 22 and 698, which are the outer ends of its rind.
 */
export const nature: Designs = {
  'fruit-strawberry': {
    profile: wall('162 190, 200 206, 280 296, 380 332, 520 318, 680 252, 840 152, 940 74, 972 30'),
    // Seed counts follow the width of the body: a radius of 318 in the second row gives round(6.1)
    // plus 1 for the odd row, so 7, and the odd extra seed staggers neighbouring rows. The floor
    // of 2 protects narrow rows. For the sepals one number sets everything: 74 gives x 530, a lift
    // of about 16 and a turn of about -52 degrees, so the outer ones sit higher and flare
    // outwards.
    dress: (ink) => ({
      before:
        seeds(
          ink,
          [430, 520, 610, 700, 790],
          shape('M0-17C13-3 11 15 0 17C-11 15-13-3 0-17Z', '#fff3b0', '#92400e', 4),
        ) +
        [-74, -44, -15, 15, 44, 74]
          .map((turn, index) =>
            put(
              [360 + turn * 2.3, 206 - Math.abs(turn) * 0.22, 1, -turn * 0.7],
              shape(
                'M-44-14C-50 60-20 110 0 142C20 110 50 60 44-14Z',
                index % 2 ? GREEN : '#4ade80',
                DARK_GREEN,
                6,
              ),
              stroke('M0 0V110', DARK_GREEN, 5, 0.6),
            ),
          )
          .join('') +
        put([560, 150, 1.05, 14], daisy('#fff', '#facc15', '#b08aa0')),
    }),
  },
  'fruit-peach': {
    profile: wall('162 150, 196 166, 270 250, 400 328, 560 342, 720 302, 850 214, 940 120, 970 84'),
    // The crease is a wide half-transparent edge stroke with a thin white one running 16 or more
    // units to its right, which reads as a lit lip. Move both curves together. The stem begins
    // below the body's top, so its root is hidden.
    dress: ({ edge }) => ({
      behind:
        stroke('M490 180C510 110 560 70 610 60', '#6b3f17', 20) +
        put([530, 110, 1.35, 10], leaf(GREEN, DARK_GREEN)),
      painted:
        stroke('M420 190C600 340 560 700 372 960', edge, 20, 0.5) +
        stroke('M436 200C626 350 580 700 390 960', '#fff', 9, 0.6),
      before:
        both(
          shape('M356 990C250 1010 130 980 76 880C190 850 310 890 356 990Z', GREEN, DARK_GREEN, 7),
          stroke('M120 900Q240 920 330 980', DARK_GREEN, 6, 0.6),
        ) +
        put([120, 250, 1.1, -16], blossom()) +
        put([186, 190, 0.7, 20], blossom()),
    }),
  },
  'fruit-pineapple': {
    profile: wall('151 178, 190 186, 280 248, 420 284, 580 290, 740 276, 880 222, 960 160'),
    dress: ({ surface, light, edge }) => {
      // Heights at which the slanting lines are sampled, within the profile's range of 151 to 960.
      // The small marks in the before layer sit at 350, 450 and so on, halfway between these rows.
      const rows = [300, 400, 500, 600, 700, 800, 900];
      // Gives twelve lines of seven points, six for each direction. An angle grows by 0.26 per
      // row, and its sine is the position across the body, so the lines crowd together towards the
      // edges as on a round object. The clamp at about a quarter turn is needed: start 0.9 reaches
      // 1.68 in the fourth row and is held at 1.57, keeping the line on the edge, whereas the bare
      // sine would fall again and bend it back.
      const slants = [-1, 1].flatMap((side) =>
        [-1.6, -1.1, -0.6, -0.1, 0.4, 0.9].map((start) =>
          rows.map((y, index) =>
            surface.at(Math.sin(Math.max(-1.57, Math.min(1.57, side * (start + index * 0.26)))), y),
          ),
        ),
      );
      // Crown leaves go from the outermost pair to the innermost, so the middle ones end up in
      // front. The test on index % 4 colours by pair, not by leaf: 56 and 13 get the lighter
      // green, 78 and 34 the darker. Each slanting line is a broad edge stroke beneath a thin
      // light one.
      return {
        behind: [-78, 78, -56, 56, -34, 34, -13, 13]
          .map((turn, index) =>
            put(
              [360 + turn * 2, 190, 1, turn * 0.86],
              shape(
                'M-40 20C-46-70-20-130 0-176C20-130 46-70 40 20Z',
                index % 4 > 1 ? GREEN : '#15803d',
                DARK_GREEN,
                6,
              ),
              stroke('M0 0V-130', FRESH, 6, 0.7),
            ),
          )
          .join(''),
        painted: slants
          .map(
            (points) => stroke(line(points), edge, 11, 0.55) + stroke(line(points), light, 4, 0.9),
          )
          .join(''),
        before: [360, 460, 560, 660, 760, 860]
          .map((y, index) =>
            around(surface, y - 10, index % 2 ? 5 : 4, () =>
              shape('M0-14L11 8H-11Z', '#fff7d1', edge, 4),
            ),
          )
          .join(''),
      };
    },
  },
  'fruit-watermelon': {
    profile: wall('173 318, 206 330, 330 338, 480 318, 620 266, 740 186, 800 116'),
    // The ink is kept whole because seeds needs it. The pale rind reuses the green rind's inner
    // curve, so the two must change together to stay flush. A stripe's third number is divided by
    // 70 to get its scale, so 72 gives about 1.03. Seeds come after the rind, and a radius of 338
    // gives 6.5, which Math.round lifts to 7.
    dress: (ink) => ({
      before:
        shape(
          'M22 196C40 560 200 800 360 830C520 800 680 560 698 196L640 210C620 500 500 700 360 738C220 700 100 500 80 210Z',
          GREEN,
          DARK_GREEN,
          7,
        ) +
        shape(
          'M80 210C100 500 220 700 360 738C500 700 620 500 640 210L612 214C596 480 480 664 360 700C240 664 124 480 108 214Z',
          '#f0fdf4',
        ) +
        both(
          places('36 300 72 20, 66 470 70 38, 136 620 66 52, 240 742 60 66', (x, y, size, turn) =>
            put([x, y, size / 70, turn], shape('M0-26Q36-8 50 0Q36 8 0 26Q14 0 0-26Z', DARK_GREEN)),
          ),
        ) +
        seeds(
          ink,
          [330, 430, 530],
          shape('M0-20C14-4 12 16 0 20C-12 16-14-4 0-20Z', '#2b1a1e', '#fff', 3),
        ) +
        turned('812 70, 850 40, 900 44, 950 160, 990 190', 'url(#gold)', ink.metal[0]) +
        put(
          [594, 140, 0.7, 12],
          shape('M-110-30H110C100 60 50 100 0 106C-50 100-100 60-110-30Z', GREEN, DARK_GREEN, 8),
          shape('M-88-30H88C80 40 40 74 0 80C-40 74-80 40-88-30Z', '#fb7185', '#fff', 8),
          dot(-36, 8, 7, '#2b1a1e'),
          dot(4, 30, 7, '#2b1a1e'),
          dot(42, 8, 7, '#2b1a1e'),
        ),
    }),
    metal: 'gold',
  },
  'fruit-orange': {
    profile: wall(
      '162 160, 196 184, 280 272, 400 328, 540 342, 680 326, 800 266, 890 180, 914 146',
    ),
    // A pore is an edge dot with a smaller light one shifted up and left, which suggests a dent.
    // The slice is drawn at full size and scaled by 0.74, so its rim of 190 becomes about 141. A
    // wedge opens about 33 degrees, less than the 36 available to each of ten, which leaves thin
    // gaps as membranes.
    dress: ({ surface, light, deep, edge }) => ({
      behind:
        put([496, 150, 1.5, -30], leaf(GREEN, DARK_GREEN)) +
        put([520, 170, 1.2, 16], leaf('#4ade80', DARK_GREEN)),
      painted: places(
        '220 300, 300 270, 480 290, 560 360, 600 480, 120 480, 150 620, 590 640, 520 780, 230 800',
        (x, y) => dot(x, y, 8, edge) + dot(x - 2, y - 3, 4, light),
      ),
      before:
        faded(
          0.7,
          put(
            [360, 470, 0.74],
            dot(0, 0, 190, deep, edge, 8),
            dot(0, 0, 168, '#fff7e0'),
            spin(10, shape('M0-18L-38-128Q0-172 38-128Z', light, deep, 7)),
          ),
        ) +
        put([300, 160, 0.9], daisy('#fff', '#fbbf24', '#c58d4a')) +
        turned('900 150, 930 190, 976 250, 1000 256', 'url(#metal)', edge) +
        stroke(line(surface.arc(896)), '#fff', 6, 0.6),
    }),
    metal: 'gold',
  },
  'fruit-apple-crystal': {
    profile: wall(
      '162 110, 206 120, 236 160, 226 230, 290 318, 420 342, 580 318, 740 258, 880 186, 960 130',
    ),
    isBent: true,
    metal: 'gold',
    band: 26,
    // The facets are one path whose corners are repeated wherever lines meet; (360, 420) appears
    // three times. To move a corner, change each occurrence, and its partner too, since mirrored x
    // values add up to 720, such as 250 and 470.
    dress: ({ light, metal: [dark] }) => ({
      behind:
        tube('M440 180C450 100 490 50 550 40', 30, 'url(#gold)', dark) +
        put([486, 116, 1.5, -4], leaf('url(#gold)', dark)),
      painted: stroke(
        'M90 360L250 300L360 420L470 300L630 360M250 300L170 560L360 420L550 560L470 300M170 560L60 470M550 560L660 470M170 560L260 800L360 420L460 800L550 560M260 800L360 980L460 800',
        light,
        7,
        0.75,
      ),
      before:
        put([590, 400], sparkle('#fff', 70)) +
        turned('948 136, 980 170, 1010 176', 'url(#gold)', dark),
    }),
  },
  'nature-mushroom': {
    profile: wall(
      '194 224, 230 262, 330 330, 440 344, 500 330, 540 230, 600 184, 740 178, 880 202, 970 220',
    ),
    // The gill marks follow the curved rim: the formula starts the one nearest the left at y 529
    // for x 90, while x 360 would give 550. The sideways part leans them towards the middle, by
    // 10.8 at x 90. They come after the pale rim, which would otherwise cover them.
    dress: ({ edge, deep }) => ({
      before:
        places(
          '150 380 46, 270 300 38, 400 400 54, 540 310 42, 630 430 34, 250 460 28, 520 470 24',
          (x, y, r) => oval(x, y, r, r * 0.86, '#fff', edge, 6),
        ) +
        shape(
          'M30 486C80 560 240 580 360 580C480 580 640 560 690 486C640 520 500 534 360 534C220 534 80 520 30 486Z',
          '#fff7ed',
          edge,
          6,
        ) +
        [90, 150, 210, 270, 330, 390, 450, 510, 570, 630]
          .map((x) =>
            stroke(
              `M${x} ${524 + 26 * (1 - ((x - 360) / 300) ** 2)}l${(360 - x) * 0.04} 22`,
              deep,
              5,
            ),
          )
          .join('') +
        eyes(80, 720, 0.8) +
        cheeks(124, 776) +
        stroke('M336 780Q360 804 384 780', '#2b1a2e', 9) +
        both(
          places('120 1010 -20, 160 1020 4, 80 1020 -44', (x, y, turn) =>
            put(
              [x, y, 1, turn],
              shape('M-16 20C-14-30-6-70 0-96C10-60 16-20 16 20Z', GREEN, DARK_GREEN, 5),
            ),
          ),
        ) +
        put(
          [590, 980],
          shape('M-16 0H16V50H-16Z', '#fff7ed', edge, 5),
          shape('M-56 6C-56-54 56-54 56 6Z', deep, edge, 6),
          dot(-18, -16, 9, '#fff'),
          dot(18, -20, 8, '#fff'),
        ),
    }),
  },
  'nature-pumpkin': {
    profile: wall('184 190, 216 206, 290 296, 420 342, 580 344, 740 322, 860 250, 910 196'),
    dress: ({ surface, edge }) => ({
      behind: tube('M480 210C470 130 510 80 580 70', 52, '#65a30d', '#365314'),
      painted: [-0.84, -0.52, -0.18, 0.18, 0.52, 0.84]
        .map(
          (round) =>
            stroke(line(surface.wall(round)), edge, 15, 0.55) +
            stroke(line(surface.wall(round + 0.04)), '#fff', 7, 0.55),
        )
        .join(''),
      before:
        stroke(
          'M500 206C620 190 680 270 650 330C620 380 570 330 610 300C660 280 700 380 660 450',
          '#365314',
          15,
        ) +
        stroke(
          'M500 206C620 190 680 270 650 330C620 380 570 330 610 300C660 280 700 380 660 450',
          '#84cc16',
          7,
        ) +
        put(
          [546, 226, 0.95, 24],
          shape(
            'M0 0C10-60 60-80 80-60C120-80 150-40 130-10C150 20 110 60 80 40C50 60 10 40 0 0Z',
            '#84cc16',
            '#365314',
            6,
          ),
          stroke('M8 0H100M50 0L74-36M50 0L74 26', '#365314', 5),
        ) +
        both(shape('M180 500L244 414L290 510Q236 530 180 500Z', '#3b1509', '#fde047', 8)) +
        shape('M336 560L360 520L384 560Z', '#3b1509', '#fde047', 7) +
        shape(
          'M170 610Q250 650 270 640L290 670L320 650L346 680H374L400 650L430 670L450 640Q470 650 550 610Q500 750 360 756Q220 750 170 610Z',
          '#3b1509',
          '#fde047',
          8,
        ),
    }),
  },
  'nature-lotus-pond': {
    profile: wall('205 336, 232 330, 300 306, 420 318, 560 322, 690 280, 780 200, 810 160'),
    metal: 'gold',
    band: 22,
    dress: ({ surface, light, edge, metal: [dark] }) => {
      // Drawn around its own origin, the point of the notch where the veins meet, so that one
      // string can be placed twice at different sizes.
      const pad =
        shape('M0 0L64-18C40-44-60-44-74-8C-84 30 40 44 70 12Z', GREEN, DARK_GREEN, 6) +
        stroke('M0 0L-50-12M0 0L-44 16M0 0L10 24M0 0L16-30', DARK_GREEN, 4, 0.6);
      // The stems behind start at y 260 and 250, below the body's top at 205, so they seem to rise
      // from inside. In front, the belt is the waterline and has to precede the pads and flowers
      // that float on it. The gold foot starts at 796, above the profile's end at 810, to cover
      // the join.
      return {
        behind:
          stroke(
            'M190 260C180 180 160 140 150 110M560 250C570 190 560 150 580 130',
            '#15803d',
            13,
          ) +
          put([150, 126, 0.95, -8], lotus()) +
          put([584, 150, 0.72, 10], lotus('#fff', '#f472b6')),
        before:
          belt(surface, 520, 548, light, edge) +
          put([230, 540, 1.2], pad) +
          put([500, 556, 1.05], pad) +
          put([320, 560, 1.3], lotus()) +
          put([470, 540, 0.7], lotus('#fff', '#f472b6')) +
          put(
            [400, 680, 1.1, -12],
            shape(
              'M-60 0C-30-36 30-36 60 0L96-28V28L60 0C30 36-30 36-60 0Z',
              '#fb923c',
              '#8a2a0a',
              6,
            ),
            dot(-32, -6, 6, '#2b1a2e'),
            stroke('M-8-18Q4 0-8 18', '#8a2a0a', 5),
          ) +
          turned('796 166, 830 160, 870 230, 900 236', 'url(#gold)', dark) +
          both(shape('M150 884H220L210 1000H160Z', 'url(#gold)', dark, 6)),
      };
    },
  },
  'nature-flower-basket': {
    profile: wall('205 290, 240 286, 400 270, 600 244, 800 214, 900 204'),
    metal: 'wood',
    band: 30,
    dress: ({ surface, metal: [dark, middle, bright] }) => {
      // Rows are 50 apart and a tile is 44 high, so a narrow gap remains. Adding the row to the
      // index shifts the two tones by one tile per row, which makes the woven checker.
      const weave = [640, 690, 740, 790, 840, 890]
        .map((y, row) =>
          around(surface, y, 11, (index) =>
            shape('M-25-22H25V22H-25Z', (index + row) % 2 ? bright : middle, dark, 4),
          ),
        )
        .join('');
      // Columns are x, y, scale and art. The heights drop from 250 at the sides to 312 in the
      // middle, following the rounded front of the rim. The tuple type keeps numbers and art apart
      // when the rows are unpacked.
      const flowers: readonly (readonly [number, number, number, Art])[] = [
        [84, 250, 1.2, daisy()],
        [170, 286, 1.3, rose()],
        [262, 300, 0.95, daisy('#fde68a', '#fb923c', '#b45309')],
        [360, 312, 1.35, blossom()],
        [458, 300, 1, rose('#e9d5ff', '#a855f7', '#581c87')],
        [550, 286, 1.2, daisy()],
        [636, 250, 1.2, rose('#fde68a', '#f59e0b', '#92400e')],
      ];
      // The handle's peak is at y 41.5, the curve's midpoint. With half of the 42 wide outline
      // added it reaches 20.5, so it stays below y 0.
      const arch = 'M76 250C70-28 650-28 644 250';
      // The bright layer is raw markup because it needs a dash pattern, 14 on and 20 off; its
      // width equals the middle stroke's, so the dark outline of 5 stays visible. Flowers reuse x
      // as their turn in degrees, which varies them without another column: 360 is a full turn and
      // so upright, 458 amounts to 98. They follow the leaves and the weave in order to cover the
      // rim.
      return {
        behind:
          stroke(arch, dark, 42) +
          stroke(arch, middle, 32) +
          `<path d="${arch}" fill="none" stroke="${bright}" stroke-width="32" stroke-dasharray="14 20"/>`,
        before:
          weave +
          turned('896 210, 930 214, 960 214', 'url(#metal)', dark) +
          both(
            places('120 300 60, 210 330 100, 300 340 80', (x, y, turn) =>
              put([x, y, 0.8, turn], leaf(FRESH, DARK_GREEN)),
            ),
          ) +
          flowers.map(([x, y, size, art]) => put([x, y, size, x], art)).join('') +
          put([360, 640, 1.1], bow('#ffd6ec', '#ec4899', '#831843')),
      };
    },
  },
};
