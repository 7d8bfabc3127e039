/*
 * Builds a lookup of vessel designs (bowls, gourds, cauldrons, money bags, jars, a teapot, a
 * lantern) as SVG markup strings. An entry pairs an outline, given as heights with half-widths,
 * with a dress function that receives the ink and returns strings for the layers behind, painted
 * and before. Pieces are drawn around their own origin, then moved into place or spread over the
 * surface, and joined by concatenation. Within a layer the order matters, because SVG paints later
 * markup over earlier markup. The decoration's coordinates are written by hand to fit the outline,
 * so changing a profile means checking the numbers in its dress as well.
 */
import { type Art, line } from '../curve.ts';
import type { Designs, Ink } from '../design.ts';
import {
  bow,
  coin,
  cord,
  endlessKnot,
  fortune,
  ingot,
  prosperity,
  tassel,
} from '../parts/cloth.ts';
import { dragonHead } from '../parts/dragon.ts';
import { cloud, leaf, petal, star } from '../parts/nature.ts';
import {
  around,
  belt,
  both,
  copies,
  dot,
  places,
  put,
  shape,
  spin,
  stroke,
  tube,
  turned,
  wave,
} from '../parts/pen.ts';
import { type Profile, wall } from '../surface.ts';

/** Two bellies over each other; the numbers are their widths and that of the waist. */
const gourd = (upper: number, waist: number, lower: number, mouth = 78): Profile => [
  [130, mouth],
  [165, mouth - 2],
  [200, mouth + 14],
  [250, upper * 0.85],
  [318, upper],
  [388, upper * 0.93],
  [446, (upper + waist) / 2 - 14],
  [494, waist],
  [545, waist * 1.29],
  [620, lower * 0.76],
  [710, lower * 0.96],
  [800, lower],
  [890, lower * 0.9],
  [960, lower * 0.72],
  [996, lower * 0.53],
];

/** Hangs from the mouth of a bag and shows how the cloth gathers. */
const folds = ({ surface }: Ink, colour: string, from: number, to: number): Art =>
  [-0.82, -0.5, -0.2, 0.14, 0.46, 0.78]
    .map((round, index) => {
      // Four samples run down the gather while it drifts outward by up to 12%, so -0.82 ends at
      // -0.9184, still short of 1. Gathers at odd indexes run the full length and even ones 60% of
      // it: from 320 to 640 they end at 640 and 512.
      const points = [0, 0.3, 0.65, 1].map((part) =>
        surface.at(round * (1 + part * 0.12), from + (to - from) * part * (index % 2 ? 1 : 0.6)),
      );
      return stroke(line(points), colour, 9, 0.5);
    })
    .join('');

/**
 * Profile rows go from the mouth down, y growing downward. The second number is half the width, so
 * 302 312 is 624 wide at height 302. Colours such as url(#gold) refer to SVG definitions by id,
 * which must exist in the finished drawing.
 */
export const oriental: Designs = {
  'bowl-gold': {
    profile: wall('302 312, 330 316, 430 304, 560 276, 690 218, 780 150, 812 128'),
    metal: 'gold',
    band: 50,
    // The dragon heads sit at 100, 430, over the upper handle end at 70, 430, and hide where the
    // tube stops. Counting the seven places from 0, the even ones take coins and the odd ones
    // clouds, so a coin stands at both ends of the row.
    dress: ({ surface, metal: [dark, middle] }) => ({
      behind: both(tube('M92 640C10 620 20 470 70 430', 36, 'url(#gold)', dark)),
      before:
        turned('800 132, 826 118, 850 150, 900 216, 938 226', 'url(#gold)', dark) +
        around(surface, 470, 7, (index) =>
          index % 2 ? put([0, 0, 0.8], cloud(middle)) : coin(38),
        ) +
        both(put([100, 430, 0.84, -24], dragonHead('url(#gold)', dark))),
    }),
  },
  'bowl-jade': {
    profile: wall('302 330, 326 322, 380 288, 480 274, 620 282, 760 254, 840 186, 866 150'),
    metal: 'gold',
    band: 22,
    // The bead at 92, 496 follows the tube because it covers the tube's start at 92, 500. Clouds
    // and wave are drawn twice, wide and dark first, then narrower: 12 under 7 leaves a 2.5 rim on
    // both sides of the wave.
    dress: ({ surface, metal: [dark, middle] }) => ({
      before:
        both(
          tube('M92 500C30 520 40 650 112 640', 24, 'url(#gold)', dark),
          dot(92, 496, 20, 'url(#bead)', dark, 4),
        ) +
        turned('850 156, 880 150, 930 196, 950 196', 'url(#jelly)', dark) +
        around(surface, 480, 6, () => put([0, 0, 0.95], cloud(dark, 14), cloud(middle, 8))) +
        around(surface, 650, 5, () => put([0, 0, 0.95], cloud(dark, 14), cloud(middle, 8)), 0.8) +
        stroke(wave(surface, 770, 10, 8), dark, 12) +
        stroke(wave(surface, 770, 10, 8), middle, 7),
    }),
  },
  'bowl-lotus': {
    profile: wall('302 264, 340 282, 440 300, 560 290, 690 242, 790 168, 830 132'),
    metal: 'rose',
    band: 18,
    dress: () => {
      // The inner put lifts the petal by height before the outer one scales and turns it, so a
      // row's x and y are the pivot of the fan, not the petal's own position. Swapping the two
      // would spin petals in place.
      const petals = (table: string, height: number, fill: string, edge: string) =>
        places(table, (x, y, size, turn) =>
          put([x, y, size, turn], put([0, -height], petal(70, height, fill, edge))),
        );
      // The front petals go from the outermost pair at 66 degrees inward to the upright one, so
      // the middle petal overlaps its neighbours. The foot starts at 850 and comes last, covering
      // the pivots at 880 and 884.
      return {
        behind: petals(
          '320 860 0.84 -60, 400 860 0.84 60, 316 850 0.96 -40, 404 850 0.96 40',
          176,
          '#ffb3d2',
          '#c02a74',
        ),
        before:
          petals('320 880 1 -66, 400 880 1 66', 128, '#ffd3e6', '#d8458b') +
          petals('330 880 1 -44, 390 880 1 44', 118, '#ffe4ef', '#d8458b') +
          petals('340 880 1 -21, 380 880 1 21', 104, '#ffc2dc', '#c02a74') +
          petals('360 884 1 0', 92, '#ff9cc6', '#a21358') +
          turned('850 150, 880 120, 930 190, 960 200', 'url(#metal)', '#a21358'),
      };
    },
  },
  'bowl-porcelain': {
    profile: wall('302 334, 322 326, 350 312, 480 318, 620 306, 750 250, 840 164, 866 140'),
    metal: 'cobalt',
    band: 20,
    dress: ({ surface }) => {
      const blue = '#1d4ed8';
      // Six petals at 60 degree steps start 8 from the centre, and the final dot of radius 9
      // covers those inner ends. The string is built once and reused at all four places.
      const flower =
        stroke('M0-26V-56M0 26V56M-26 0H-58M26 0H58', blue, 8) +
        [0, 60, 120, 180, 240, 300]
          .map((turn) =>
            put(
              [0, 0, 1, turn],
              shape('M0-8C-14-18-12-36 0-40C12-36 14-18 0-8Z', '#eaf1ff', blue, 5),
            ),
          )
          .join('') +
        dot(0, 0, 9, blue);
      return {
        before:
          belt(surface, 350, 400, '#f4f8ff', '#1e3a8a') +
          stroke(wave(surface, 375, 12, 9), blue, 7) +
          around(surface, 560, 4, () => flower, 0.82) +
          belt(surface, 740, 790, '#f4f8ff', '#1e3a8a') +
          around(surface, 764, 9, () => stroke('M-16 14V-12H12V8H-4', blue, 6)) +
          turned('846 150, 880 146, 936 172', '#eef4ff', '#1e3a8a') +
          stroke('M206 906Q360 952 514 906', blue, 9),
      };
    },
  },
  'gourd-immortal': {
    profile: gourd(172, 104, 274),
    metal: 'gold',
    band: 26,
    // The waist of this gourd lies at height 494 with half-width 104, and the cords at 482 and 506
    // sit 12 above and below it. The bow comes after the tassels so that it covers their tops.
    dress: ({ surface, metal }) => ({
      behind:
        stroke('M400 140C420 60 500 40 520 90', '#7a4417', 14) +
        put([500, 66, 0.9, 24], leaf('#84cc16', '#3f6212')) +
        put([436, 92, 0.56, -50], leaf('#a3e635', '#3f6212')),
      before:
        cord(surface, 482) +
        cord(surface, 506) +
        put([322, 548, 1.15, 9], tassel(metal)) +
        put([404, 556, 1.15, -8], tassel(metal)) +
        put([362, 528, 0.62], bow()),
    }),
  },
  'gourd-gold': {
    profile: gourd(206, 136, 318, 92),
    metal: 'gold',
    band: 34,
    // The belt from 474 to 516 encloses the waist at 494. The sign is drawn first dark at 17, then
    // pale at 10, so the dark one shows as an outline; reversing them would bury the pale one.
    dress: ({ surface, metal: [dark, middle] }) => ({
      before:
        belt(surface, 474, 516, 'url(#gold)', dark) +
        put(
          [360, 752],
          shape('M0-150L150 0L0 150L-150 0Z', '#d4213d', dark, 8),
          shape('M0-126L126 0L0 126L-126 0Z', 'none', middle, 6),
          put([0, 0, 1.12], fortune('#5c0d1c', 17), fortune('#ffe39b', 10)),
        ),
    }),
  },
  'gourd-jade': {
    profile: gourd(138, 82, 226, 66),
    metal: 'gold',
    band: 22,
    // The string starts at 512, exactly where the belt ends, and the knot is painted over its
    // lower part. The foot starts at 986 with 124, just above and wider than the gourd's last row,
    // 996 with 226 × 0.53, about 120, so no gap shows.
    dress: ({ surface, metal, edge }) => ({
      before:
        belt(surface, 470, 512, 'url(#jelly)', edge) +
        stroke('M360 512V560', metal[0], 9) +
        put([360, 668], endlessKnot(metal[2], metal[0])) +
        turned('986 124, 1004 160, 1030 170', 'url(#gold)', metal[0]),
    }),
  },
  'gourd-cinnabar': {
    profile: wall(
      '130 120, 160 116, 196 126, 260 206, 340 220, 420 190, 470 148, 520 168, 600 260, 720 292, 860 276, 960 230, 996 200',
    ),
    metal: 'gold',
    band: 40,
    // The petals at 938 must follow the lower belt, which spans 900 to 984 and would otherwise
    // cover them.
    dress: ({ surface, metal: [dark, middle, bright] }) => ({
      before:
        both(
          tube('M150 300C70 290 70 410 156 420', 26, 'url(#gold)', dark),
          tube('M84 640C10 630 10 770 86 770', 26, 'url(#gold)', dark),
        ) +
        belt(surface, 456, 492, 'url(#gold)', dark) +
        around(surface, 330, 4, () => cloud(dark, 14) + cloud(bright), 0.78) +
        around(surface, 700, 5, () => cloud(dark, 14) + cloud(bright), 0.82) +
        belt(surface, 900, 984, 'url(#gold)', dark) +
        around(surface, 938, 10, () => petal(20, 30, bright, middle)),
    }),
  },
  'gourd-amethyst': {
    profile: wall(
      '130 96, 176 92, 230 150, 330 184, 420 146, 484 96, 560 180, 700 286, 840 276, 960 190',
    ),
    faces: 5,
    cut: 'gem',
    metal: 'silver',
    band: 26,
    dress: ({ surface, metal: [dark] }) => {
      // Two facets, pale left and darker right, share the edge at x 0. The base lies on y 0, so a
      // copy's position is where the crystal stands: at size 1.35 its tip is about 173 away from
      // that point.
      const crystal =
        shape('M-30 0L-24-92L0-128V0Z', '#f6e8ff', '#581c87', 4) +
        shape('M0 0V-128L26-90L30 0Z', '#a855f7', '#581c87', 4);
      return {
        before:
          belt(surface, 470, 502, 'url(#metal)', dark) +
          both(
            copies(
              '84 1014 0.85 -20, 132 1030 1.35 -10, 200 1046 0.95 4, 260 1050 0.7 14',
              crystal,
            ),
          ),
      };
    },
  },
  'gourd-celestial': {
    profile: gourd(164, 92, 250, 84),
    metal: 'silver',
    band: 26,
    dress: ({ surface, metal: [dark, middle] }) => {
      const ring = (side: string) =>
        stroke(side, dark, 26) + stroke(side, middle, 17) + stroke(side, '#fff', 5, 0.9);
      // The ring is split into a far half here and a near half in before. Both need the same ends,
      // -300 and 300, and the same placement with its -13 tilt, or the halves no longer meet. The
      // near half's stars share its put and so tilt with it. The ends reach 300 from the middle,
      // 50 beyond the belly's 250.
      return {
        behind: put([360, 720, 1, -13], ring('M-300 0C-300-84 300-84 300 0')),
        before:
          belt(surface, 478, 510, 'url(#metal)', dark) +
          put(
            [360, 720, 1, -13],
            ring('M-300 0C-300 84 300 84 300 0'),
            put([-216, 46, 1, 10], star(46, '#fff6c9', dark, 6)),
            put([90, 64, 1, -8], star(34, '#fff6c9', dark, 6)),
            put([296, 0], star(44, '#fff6c9', dark, 6)),
          ) +
          put([360, 320], star(44, '#fff6c9', dark, 6)),
      };
    },
  },
  'cauldron-bronze': {
    profile: wall('216 286, 262 284, 290 262, 400 292, 540 300, 680 266, 780 190, 810 150'),
    metal: 'bronze',
    band: 50,
    // The middle leg starts at 780, above the wall's end at 810, so its top is tucked behind the
    // body. Odd frets are flipped, which makes neighbours face each other. The dragon heads use a
    // raw group because their horizontal scale is negative while the vertical one is positive,
    // which the single size passed to put does not express.
    dress: ({ surface, metal: [dark, middle, bright] }) => ({
      behind:
        both(tube('M104 236V110Q104 76 138 76H166Q198 76 198 110V210', 42, 'url(#metal)', dark)) +
        shape('M330 780H390L378 1000H342Z', middle, dark),
      before:
        belt(surface, 350, 470, 'url(#metal)', dark) +
        around(surface, 410, 8, (index) =>
          flippedIf(
            index % 2 === 1,
            stroke('M-28 26V-24H26V14H-6V-2', dark, 15),
            stroke('M-28 26V-24H26V14H-6V-2', bright, 7),
          ),
        ) +
        both(
          shape(
            'M108 640C70 780 120 860 96 1000Q140 1040 186 1000C176 880 236 830 236 740Z',
            'url(#metal)',
            dark,
          ),
          `<g transform="translate(190 720) scale(-.62 .62)">${dragonHead(middle, dark, bright)}</g>`,
        ),
    }),
  },
  'cauldron-fortune': {
    profile: wall('216 320, 280 320, 296 284, 760 252, 800 234'),
    faces: 4,
    cut: 'prism',
    metal: 'gold',
    band: 56,
    // The handle is one path shaped like an upturned U with bars 42 thick. Among the ingots, the
    // one at 360, 950 comes last and rests on the pair at 298 and 422, 62 to either side.
    dress: ({ surface, metal: [dark] }) => ({
      behind: both(
        shape(
          'M126 230V120Q126 98 148 98H250Q272 98 272 120V200H230V140H168V230Z',
          'url(#gold)',
          dark,
        ),
      ),
      before:
        around(surface, 246, 9, () => coin(30)) +
        belt(surface, 760, 806, 'url(#gold)', dark) +
        both(
          shape('M124 800L218 822L206 1000H146Z', 'url(#gold)', dark),
          shape('M126 990H228V1024H126Z', 'url(#gold)', dark),
        ) +
        put([360, 480], coin(80)) +
        put([298, 1000, 0.95], ingot()) +
        put([422, 1000, 0.95], ingot()) +
        put([360, 950], ingot()),
    }),
  },
  'money-bag-gold': {
    profile: wall(
      '184 196, 212 184, 262 132, 296 122, 340 150, 440 238, 600 304, 760 326, 890 306, 970 244, 994 190',
    ),
    metal: 'gold',
    // Takes the ink whole because folds needs it. The cords at 286 and 310 lie on either side of
    // the narrowest row, 296 with 122, and the gathers start just below them at 320. The frill
    // reaches 190, past the mouth at 184, so its lower edge is overlapped.
    dress: (ink) => ({
      painted: folds(ink, ink.edge, 320, 640),
      behind:
        shape(
          'M164 190C150 120 210 150 224 96C268 140 300 70 346 100C390 62 420 128 470 92C486 146 560 110 556 190Z',
          ink.deep,
          ink.edge,
          6,
        ) + stroke('M224 110L250 190M346 112V190M470 106L452 190', ink.edge, 7, 0.5),
      before:
        cord(ink.surface, 286) +
        cord(ink.surface, 310) +
        put([420, 336, 0.82, 10], bow()) +
        put([360, 580], coin(100)),
    }),
  },
  'money-bag-crimson': {
    profile: wall(
      '184 262, 214 236, 270 196, 310 206, 380 276, 500 324, 680 332, 850 330, 940 300, 968 262',
    ),
    metal: 'gold',
    // The longer gathers end at 520 and the medallion's top is at 640 - 150 = 490, so they run in
    // under it. Tassels follow the cords to hide the ends at 66, 380.
    dress: (ink) => ({
      painted: folds(ink, ink.edge, 330, 520),
      before:
        belt(ink.surface, 262, 300, 'url(#gold)', ink.metal[0]) +
        both(
          stroke('M166 284C90 280 60 330 66 380', ink.metal[0], 15),
          stroke('M166 284C90 280 60 330 66 380', ink.metal[2], 8),
          put([66, 384, 1.25], tassel(ink.metal, '#fbbf24', '#fff3c4')),
        ) +
        put(
          [360, 640],
          dot(0, 0, 150, '#8f1022', ink.metal[0], 8),
          dot(0, 0, 128, 'none', ink.metal[1], 7),
          put([0, 0, 1.4], prosperity('#ffe39b', 10)),
        ) +
        belt(ink.surface, 880, 930, 'url(#gold)', ink.metal[0]) +
        around(ink.surface, 906, 11, () => petal(18, 18, '#d4213d', ink.metal[0])),
    }),
  },
  'wine-jar-peach': {
    profile: wall(
      '162 132, 206 138, 240 128, 290 190, 380 290, 480 316, 620 290, 800 218, 960 172, 1000 174',
    ),
    metal: 'lacquer',
    // The cord at 226 comes after the cloth so that it ties over it, close to the neck's narrowest
    // row at 240. The peach's two leaves share one stem point; turns of -24 and 204 are mirror
    // images, one axis rising to the right and the other to the left.
    dress: ({ surface }) => ({
      before:
        shape(
          'M224 214Q360 262 496 214C520 260 580 300 620 360L556 344L520 404L466 362L412 424L360 376L308 424L254 362L200 404L164 344L100 360C140 300 200 260 224 214Z',
          '#d4213d',
          '#7f1020',
          6,
        ) +
        stroke(
          'M250 250L200 340M310 266L290 372M410 266L430 372M470 250L520 340',
          '#7f1020',
          6,
          0.6,
        ) +
        stroke('M236 236L170 320M330 276L320 350', '#ff9a8f', 8, 0.8) +
        cord(surface, 226, '#f5d58a', '#7a4417', '#fff') +
        put(
          [360, 620],
          shape(
            'M0 100C-130 40-120-70-40-88C-16-92-4-78 0-66C8-84 26-96 52-84C120-60 122 44 0 100Z',
            '#ffd0c2',
            '#b4334a',
            7,
          ),
          stroke('M0-62C-18-20-10 40 0 92', '#e0647a', 7),
          shape(
            'M-20 60C-90 20-92-40-50-66C-70-20-50 30-20 60Z',
            '#fff',
            'none',
            0,
            'opacity=".7"',
          ),
          put([0, -78, 0.7, -24], leaf('#4ade80', '#14532d')),
          put([0, -78, 0.7, 204], leaf('#86efac', '#14532d')),
        ),
    }),
  },
  'vase-guanyin': {
    profile: wall(
      '130 124, 150 108, 200 74, 300 72, 370 116, 460 204, 560 228, 680 200, 820 138, 910 118, 960 146, 994 178',
    ),
    metal: 'gold',
    band: 18,
    dress: ({ surface, metal: [dark, middle] }) => {
      const willow = 'M372 180C400 60 520 10 590 80C650 150 640 300 628 400';
      const twig = 'M372 180C340 70 240 40 180 100C140 150 138 220 140 290';
      // Position and turn of the leaves, the first seven along the willow curve and the last five
      // along the twig. They are matched by eye-level numbers, not computed, so bending a stem
      // means moving its rows too. The const assertion keeps rows as three-number tuples, which
      // makes the destructured values plain numbers.
      const leaves = [
        [470, 44, 70],
        [540, 52, 92],
        [596, 92, 110],
        [628, 160, 84],
        [640, 230, 112],
        [638, 300, 78],
        [632, 370, 96],
        [262, 66, 120],
        [200, 88, 96],
        [158, 146, 112],
        [142, 214, 82],
        [140, 276, 100],
      ] as const;
      // Both stems start at 372, 180, below the mouth at 130, so they appear to rise out of the
      // neck. The two wave calls need identical arguments for the narrow line to stay centred on
      // the dark one.
      return {
        behind:
          stroke(willow, '#3f6212', 10) +
          stroke(twig, '#3f6212', 9) +
          leaves
            .map(([x, y, turn]) => put([x, y, 0.72, turn], leaf('#86efac', '#14532d')))
            .join(''),
        before:
          belt(surface, 300, 326, 'url(#gold)', dark) +
          around(surface, 440, 6, () => petal(34, 56, '#fff', dark)) +
          stroke(wave(surface, 700, 12, 7), dark, 13) +
          stroke(wave(surface, 700, 12, 7), middle, 7) +
          belt(surface, 896, 926, 'url(#gold)', dark),
      };
    },
  },
  'teapot-imperial': {
    profile: wall(
      '194 126 -16, 226 126 -16, 262 164 -16, 350 236 -16, 480 268 -16, 620 262 -16, 740 212 -16, 810 150 -16',
    ),
    metal: 'gold',
    band: 30,
    // The third number in the wall rows moves the body 16 to the left to make room for the spout.
    // The foot is shifted by the same -16 and the medallion sits at 344, so changing the offset
    // means changing all of them. Spout and handle differ and are therefore placed singly.
    dress: ({ surface, deep, light, edge, metal: [dark, , bright] }) => ({
      behind:
        put(
          [346, 116, 1, -7],
          shape('M-138 34C-130-26-60-52 0-52C60-52 130-26 138 34Q0 64-138 34Z', deep, edge, 7),
          stroke('M-104 18C-92-14-56-30-20-34', light, 12, 0.9),
          shape('M-150 26Q0 66 150 26V46Q0 86-150 46Z', 'url(#gold)', dark, 5),
          dot(0, -68, 26, 'url(#coin)', dark, 5),
        ) +
        shape(
          'M540 700C684 690 634 470 668 400C676 384 686 376 698 372L680 322C632 330 606 360 594 410C582 470 596 520 552 540Z',
          deep,
          edge,
          7,
        ) +
        stroke('M612 640C650 580 622 460 650 390', light, 14, 0.9) +
        shape('M666 318L690 386L704 380L682 312Z', 'url(#gold)', dark, 5) +
        tube('M150 700C4 720 4 420 104 360', 40, 'url(#gold)', dark),
      before:
        put([108, 366, 0.76, -28], dragonHead('url(#gold)', dark, bright)) +
        put(
          [344, 540],
          spin(6, put([0, -62], petal(34, 34, bright, dark))),
          dot(0, 0, 40, 'url(#coin)', dark, 6),
        ) +
        around(surface, 330, 6, () => put([0, 0, 0.62], cloud(dark, 16), cloud(bright, 9))) +
        put([-16, 0], turned('796 158, 826 150, 876 206, 906 210', 'url(#gold)', dark)),
    }),
  },
  'lantern-festival': {
    profile: wall(
      '173 156, 236 156, 262 190, 330 268, 450 324, 570 328, 690 276, 770 196, 806 150',
    ),
    metal: 'gold',
    band: 62,
    dress: ({ surface, edge, metal }) => ({
      behind:
        tube('M226 190C230 40 490 40 494 190', 20, 'url(#gold)', metal[0]) +
        dot(360, 78, 24, 'none', metal[0], 18) +
        dot(360, 78, 24, 'none', metal[2], 9),
      painted: [-0.82, -0.56, -0.28, 0, 0.28, 0.56, 0.82]
        .map(
          (round) =>
            stroke(line(surface.wall(round)), edge, 8, 0.62) +
            stroke(line(surface.wall(round + 0.03)), '#fff', 4, 0.5),
        )
        .join(''),
      before:
        turned('790 156, 846 156', 'url(#gold)', metal[0]) +
        around(surface, 204, 6, () => petal(22, 20, '#d4213d', metal[0])) +
        [-108, -54, 0, 54, 108]
          .map((x, index) =>
            put(
              [360 + x, 872 - Math.abs(x) * 0.14, index === 2 ? 1.45 : 1.05],
              tassel(metal, '#fbbf24', '#fff3c4'),
            ),
          )
          .join(''),
    }),
  },
};

/**
 * Mirrors about the local x 0, so the art must be drawn around its own origin: a fret from -28 to
 * 26 becomes one from -26 to 28, while art in page coordinates would leave the picture. Being a
 * hoisted function declaration, it can be used by the table above.
 */
function flippedIf(is: boolean, ...art: readonly Art[]): Art {
  return is ? `<g transform="scale(-1 1)">${art.join('')}</g>` : art.join('');
}
