/*
 * Builds the designs whose jar is itself a figure, such as a heart, star, moon, crown, flower or
 * bolt, as outlines plus SVG markup for their decoration. Outlines come from a table of
 * half-widths or, for figures that lean, from left and right ends converted to half-width and
 * offset from the centre. The dress functions then return layers of strings, in which later pieces
 * cover earlier ones. Many pieces are placed by fixed coordinates that follow the outline, so the
 * two have to be changed together.
 */
import type { Art } from '../curve.ts';
import { CENTRE, rows } from '../curve.ts';
import type { Designs } from '../design.ts';
import { cheeks, eyes, mouth, smilingEyes, wing } from '../parts/animal.ts';
import { stone } from '../parts/jewels.ts';
import { heart, puff, sparkle, star } from '../parts/nature.ts';
import {
  around,
  belt,
  both,
  dot,
  oval,
  places,
  put,
  shape,
  spin,
  stroke,
  tube,
  turned,
} from '../parts/pen.ts';
import { type Profile, wall } from '../surface.ts';

/** Every point a corner. */
const sharp = (profile: Profile): Profile => profile.flatMap((point) => [point, point]);

/** A wall from its left and its right end at each height, for what leans to one side. */
const leaning = (table: string): Profile =>
  rows(table).map(([y = 0, left = 0, right = 0]) => [
    y,
    (right - left) / 2,
    (left + right) / 2 - CENTRE,
  ]);

/**
 * The heights do not simply increase: the wall drops to 262 beside the neck, climbs back to 206
 * for the top of the lobe, then runs down to half-width 0 at the tip. The repeated 262 104 row
 * makes that notch a corner; a single row would count as an ordinary point.
 */
const ROUND_HEART: Profile = wall(
  '184 96, 222 92, 262 104, 262 104, 222 158, 206 220, 246 300, 350 340, 480 320, 640 232, 820 106, 960 20, 984 0',
);

/** What hangs below on a string. */
const hanging = (x: number, from: number, to: number, art: Art) =>
  stroke(`M${x} ${from}V${to}`, '#b8892f', 6) + put([x, to], art);

/**
 * Entries marked isBent have a wall that climbs back up, leans, or has two widths at one height.
 * None of their dresses uses the ink's surface; they place art by page coordinates instead. For
 * the leaning ones, a row such as 520 66 366 becomes half-width 150 with its middle at 216, stored
 * relative to CENTRE.
 */
export const symbols: Designs = {
  'symbol-heart-ruby': {
    profile: ROUND_HEART,
    isBent: true,
    metal: 'gold',
    band: 30,
    // The facet lines reuse the corners of the pale polygon, for example 190 430 and 530 430, and
    // left and right partners add up to 720. Move a corner in both paths and in its partner. The
    // pendant's disc spans 974 to 1034 and so covers the tip at 984.
    dress: ({ light, deep, edge, metal: [dark] }) => ({
      painted:
        shape(
          'M360 330L250 240L130 290L190 430L360 470L530 430L590 290L470 240Z',
          '#fff',
          'none',
          0,
          'opacity=".13"',
        ) +
        stroke(
          'M130 290L190 430L60 480M190 430L250 240M190 430L360 470L360 330M590 290L530 430L660 480M530 430L470 240M530 430L360 470M190 430L230 660L360 470L490 660L530 430M230 660L360 980L490 660M100 560L230 660M620 560L490 660',
          light,
          5,
          0.7,
        ),
      before:
        both(put([196, 204, 0.9], stone('url(#jelly)', dark))) +
        put([360, 1004], dot(0, 0, 30, 'url(#coin)', dark, 5), heart(15, deep, edge, 3)),
    }),
  },
  'symbol-heart-wings': {
    profile: wall(
      '184 86, 220 82, 256 96, 256 96, 222 134, 206 182, 232 234, 310 258, 420 246, 560 182, 700 94, 800 26, 824 0',
    ),
    isBent: true,
    metal: 'rose',
    // The halo is one oval in three widths, the white one raised by 4 to look like light from
    // above. Wings need unequal scales, .78 by 1.4, hence the raw group. The third number in the
    // last table is the heart's own size, not a scale, and the side of 360 decides its tilt: 120
    // gives -14, 600 gives 14.
    dress: ({ edge, metal: [dark, middle] }) => ({
      behind:
        oval(360, 92, 128, 34, 'none', dark, 28) +
        oval(360, 92, 128, 34, 'none', middle, 18) +
        oval(360, 88, 128, 34, 'none', '#fff', 6),
      before:
        both(
          `<g transform="translate(206 560) rotate(12) scale(.78 1.4)">${wing('#fff', edge, '#ffe1e8')}</g>`,
        ) +
        put(
          [360, 480],
          stroke('M-74 0H-30L-10-50L14 50L34 0H74', edge, 20),
          stroke('M-74 0H-30L-10-50L14 50L34 0H74', '#fff', 10),
        ) +
        put([250, 930, 0.9], puff(edge)) +
        put([490, 940, 0.9], puff(edge)) +
        put([366, 900, 1.25], puff(edge)) +
        places('120 860 28, 600 850 32', (x, y, size) =>
          put([x, y, 1, x < 360 ? -14 : 14], heart(size, '#fb7185', edge, 5)),
        ),
    }),
  },
  'symbol-star-gold': {
    profile: wall(
      '194 88, 240 86, 330 104, 430 140, 450 158, 462 230, 476 316, 506 338, 540 316, 610 246, 670 206, 780 228, 900 258, 950 246, 956 200, 900 110, 862 50, 848 0',
    ),
    isBent: true,
    shine: [0.05, 0.19],
    metal: 'gold',
    band: 34,
    // The wall reaches its lowest point at 956, then climbs to 848 at half-width 0, which forms
    // the gap between the two lower arms. The mouth runs from 330 to 390 so that it is centred on
    // 360.
    dress: ({ metal: [dark] }) => ({
      before:
        eyes(88, 590, 0.8) +
        cheeks(150, 644) +
        mouth('M330 640Q360 672 390 640', 10) +
        put([610, 250, 1, 12], star(60, 'url(#coin)', dark, 7)) +
        put([110, 330, 1, -14], star(40, 'url(#coin)', dark, 6)) +
        put([640, 800, 1, 8], star(36, 'url(#coin)', dark, 6)),
    }),
  },
  'symbol-moon-crescent': {
    profile: leaning(
      '184 318 520, 222 268 498, 300 186 440, 400 112 392, 520 66 366, 640 66 376, 750 110 424, 840 176 510, 900 236 610, 930 280 660',
    ),
    isBent: true,
    metal: 'gold',
    band: 24,
    // The branch ends at 640, 240, exactly where the first string begins, and passes near the
    // start of the second at 520, 214. A hanging piece paints its art after the string, at the
    // string's lower end, so the star covers that end. The first mouth call draws two separate
    // curves in one path, the closed eye and the smile.
    dress: ({ metal: [dark] }) => ({
      behind: stroke('M470 220Q600 190 640 240', '#b8892f', 7),
      before:
        hanging(640, 240, 420, star(70, 'url(#coin)', dark, 7)) +
        hanging(520, 214, 560, star(50, 'url(#coin)', dark, 6)) +
        hanging(600, 480, 690, star(34, 'url(#coin)', dark, 5)) +
        mouth('M150 560Q184 590 218 560M290 640Q326 650 344 622', 11) +
        oval(216, 640, 28, 17, '#fb7185') +
        shape('M244 946Q450 1010 664 946L636 1002Q450 1060 272 1002Z', 'url(#gold)', dark, 6),
    }),
  },
  'symbol-cloud-dream': {
    profile: wall(
      '194 130, 232 128, 264 146, 264 146, 252 210, 310 262, 390 250, 390 250, 392 310, 480 342, 580 326, 636 290, 636 290, 676 334, 760 330, 822 280, 840 200',
    ),
    isBent: true,
    shine: [0.34, 0.5],
    // The star hangs on the middle line at 360 and stays outside both, since a mirrored copy would
    // land on top of it. The drop and the heart are given for the left side alone.
    dress: ({ edge, deep, metal: [dark] }) => ({
      before:
        smilingEyes(96, 560, 0.95) +
        cheeks(158, 616) +
        mouth('M334 610Q360 636 386 610', 10) +
        hanging(360, 862, 980, star(52, '#fff6c9', dark, 6)) +
        both(
          hanging(250, 858, 944, shape('M0-34C30 6 26 40 0 40C-26 40-30 6 0-34Z', deep, edge, 6)),
          hanging(146, 830, 986, heart(30, '#fda4c0', edge, 5)),
        ),
    }),
  },
  'symbol-crown-queen': {
    profile: wall('205 318, 240 308, 380 268, 560 240, 740 246, 850 262, 890 262'),
    metal: 'gold',
    band: 18,
    // The crown's points are drawn from 40 to 360 as a left half that closes on the middle line,
    // and the top pearl is placed singly. The strap pearls follow the arm by formula: 0.2 gives
    // 76, 346 and 0.8 gives 118, 634. The belt comes after the arms because it hides their ends at
    // 800.
    dress: ({ surface, metal: [dark] }) => ({
      behind:
        both(
          shape('M40 216L54 90L170 190L206 40L300 170L360 16V220Z', 'url(#gold)', dark, 6),
          dot(54, 82, 24, 'url(#pearl)', dark, 4),
          dot(206, 36, 26, 'url(#pearl)', dark, 4),
        ) + dot(360, 42, 30, 'url(#pearl)', dark, 5),
      before:
        both(
          shape(
            'M42 216C90 420 110 560 116 800H150C160 560 210 420 360 330C230 360 120 330 42 216Z',
            'url(#gold)',
            dark,
            5,
          ),
        ) +
        [0.2, 0.4, 0.6, 0.8]
          .map((part) => both(dot(62 + part * 70, 250 + part * 480, 14, 'url(#pearl)', dark, 3)))
          .join('') +
        put([360, 340, 1.6], stone('url(#jelly)')) +
        belt(surface, 800, 910, 'url(#gold)', dark) +
        around(surface, 856, 7, (index) =>
          index % 2
            ? dot(0, 0, 22, 'url(#pearl)', dark, 4)
            : put([0, 0, 1.25], stone('url(#jelly)')),
        ) +
        around(surface, 920, 13, () => dot(0, 0, 17, 'url(#pearl)', dark, 3)),
    }),
  },
  'symbol-crown-king': {
    profile: wall('205 212, 240 224, 330 302, 440 334, 560 330, 680 290, 760 278, 880 278'),
    metal: 'gold',
    band: 24,
    dress: ({ surface, metal: [dark] }) => {
      // Symmetric about x 0, so it looks the same when mirrored and just its tilt changes. It is
      // built inside the dress because its edge takes the metal's dark tone.
      const fleur = shape(
        'M0-96C34-50 30-20 12 0C40-30 70-20 62 14C56 34 36 34 30 22C34 44 20 56 14 90H-14C-20 56-34 44-30 22C-36 34-56 34-62 14C-70-20-40-30-12 0C-30-20-34-50 0-96Z',
        'url(#gold)',
        dark,
        6,
      );
      // The gold belt follows the row of ornaments and covers the foot of the larger middle one,
      // index 2 of five. The pale belt begins at 850, exactly where the gold one ends. Its marks
      // alternate 18 below and above 905, so they form two staggered rows at 923 and 887.
      return {
        behind: both(put([186, 176, 1.15, -20], fleur)) + put([360, 130, 1.2], fleur),
        before:
          both(
            tube('M150 230C20 330 20 560 104 720', 44, 'url(#gold)', dark),
            places('66 400, 52 500, 66 600', (x, y) => dot(x, y, 17, 'url(#pearl)', dark, 3)),
          ) +
          around(surface, 690, 5, (index) => put([0, -20, index === 2 ? 1.2 : 0.95], fleur), 0.88) +
          belt(surface, 760, 850, 'url(#gold)', dark) +
          around(surface, 806, 7, (index) =>
            put(
              [0, 0, 1.15],
              index % 2 ? stone('url(#ruby)') : shape('M0-32L30 0L0 32L-30 0Z', '#60a5fa', dark, 5),
            ),
          ) +
          belt(surface, 850, 960, '#fffdf8', '#7c6f5a') +
          around(surface, 905, 9, (index) =>
            put(
              [0, index % 2 ? 18 : -18],
              shape('M0-20C12-4 10 20 0 26C-10 20-12-4 0-20Z', '#2b2233'),
            ),
          ),
      };
    },
  },
  'symbol-water-drop': {
    profile: wall('162 66, 196 62, 280 84, 400 154, 540 246, 680 306, 800 306, 910 246, 970 160'),
    dress: ({ light, deep, edge }) => {
      const drop =
        shape(
          'M0-60C40-6 44 20 38 40C26 70-26 70-38 40C-44 20-40-6 0-60Z',
          'url(#jelly)',
          edge,
          5,
        ) + stroke('M-18 34Q-22 14-8-10', '#fff', 8);
      // The ripples share the centre 360, 1000. The wide one goes behind the body and the smaller
      // one in front, so the drop appears to stand in the water.
      return {
        behind:
          oval(360, 1000, 336, 56, 'none', edge, 14) + oval(360, 1000, 336, 56, 'none', light, 7),
        before:
          oval(360, 1000, 262, 38, 'none', deep, 7) +
          put([596, 330, 1.1, 8], drop) +
          put([118, 420, 0.8, -8], drop) +
          put([640, 520, 0.6], drop) +
          both(put([60, 960, 0.62, -34], drop)),
      };
    },
  },
  'symbol-lightning': {
    profile: sharp(
      leaning(
        '162 270 590, 200 254 574, 470 130 470, 470 130 640, 620 60 560, 620 240 560, 900 226 404, 940 220 380',
      ),
    ),
    isBent: true,
    shine: [0.08, 0.3],
    metal: 'gold',
    band: 28,
    // In this wall, height 470 appears twice, with right ends 470 and 640, which gives the bolt
    // its sideways step. Sharp doubles the rows after leaning has converted them, so corners stay
    // hard instead of being rounded.
    dress: ({ edge, metal: [dark] }) => ({
      before:
        put([306, 980, 1.5], puff(edge)) +
        put([600, 900, 0.7], puff(edge)) +
        put([120, 260, 0.7], puff(edge)) +
        places('640 320 10, 84 420 -16, 640 700 30', (x, y, turn) =>
          put([x, y, 0.9, turn], shape('M14-60L-30 10H-2L-14 60L32-14H4Z', 'url(#coin)', dark, 6)),
        ),
    }),
  },
  'symbol-tulip': {
    profile: wall('184 246, 230 256, 340 282, 460 284, 580 246, 670 170, 716 96'),
    // The stem is drawn twice: the rear part starts at 700, above the wall's end at 716, and the
    // front part at 724, just below it, so no gap opens between flower and stem. The front petals
    // come after stem and leaves and meet near 352, 724, hiding the joint.
    dress: ({ light, deep, edge }) => ({
      behind:
        both(shape('M80 330C60 200 70 110 96 56C190 90 250 150 280 220Z', 'url(#jelly)', edge, 7)) +
        shape('M210 220C240 130 300 60 360 24C420 60 480 130 510 220Z', light, edge, 7) +
        stroke('M360 700C350 820 370 900 360 1030', '#14532d', 46),
      before:
        stroke('M360 724C352 820 368 900 360 1030', '#14532d', 46) +
        stroke('M360 724C352 820 368 900 360 1030', '#22c55e', 34) +
        stroke('M350 740C342 820 358 900 350 1020', '#bbf7d0', 8) +
        shape(
          'M350 1040C220 1030 120 930 90 760C230 800 340 900 350 1040Z',
          '#22c55e',
          '#14532d',
          7,
        ) +
        shape(
          'M370 1040C500 1030 600 950 640 810C500 840 380 920 370 1040Z',
          '#4ade80',
          '#14532d',
          7,
        ) +
        stroke('M130 800Q260 880 330 1010M600 846Q470 910 392 1010', '#14532d', 6, 0.6) +
        both(
          shape(
            'M74 300C70 520 180 690 352 724C300 600 200 480 74 300Z',
            deep,
            edge,
            6,
            'opacity=".92"',
          ),
        ) +
        stroke('M110 400Q180 600 300 680', '#fff', 10, 0.7),
    }),
  },
  'symbol-sakura': {
    profile: wall(
      '184 88, 226 84, 282 96, 282 96, 224 160, 226 250, 300 322, 410 316, 478 276, 478 276, 520 334, 630 344, 730 296, 774 212, 774 212, 840 206, 930 140, 956 50, 940 0',
    ),
    isBent: true,
    metal: 'rose',
    // Five spokes stand 72 degrees apart, and the 36 is half of that, so the veins run into the
    // petals instead of up into the notch at the neck. The centre dot comes last and covers the
    // inner ends of the stamens, which start 20 out under its radius of 34.
    dress: ({ deep, edge }) => ({
      painted: put(
        [360, 560],
        spin(5, stroke('M0-30V-230M-20-60L-44-170M20-60L44-170', edge, 7, 0.45), 36),
      ),
      before:
        put(
          [360, 560],
          spin(10, stroke('M0-20V-86', deep, 7) + dot(0, -92, 12, '#fde68a', edge, 4)),
          dot(0, 0, 34, '#fde68a', edge, 6),
        ) +
        places(
          '70 210 0.9 30, 650 250 1.1 -40, 90 860 1.2 70, 620 880 0.9 140',
          (x, y, size, turn) =>
            put(
              [x, y, size, turn],
              shape('M0 36C-36 14-34-30-10-40L0-28L10-40C34-30 36 14 0 36Z', '#ffd9ea', edge, 5),
            ),
        ),
    }),
  },
  'symbol-seashell': {
    profile: wall('194 262, 230 280, 330 326, 450 338, 580 310, 710 232, 820 140, 870 104'),
    metal: 'rose',
    dress: ({ light, deep, edge }) => {
      // Sideways offsets from 360, shared by the scallops and the rib lines so that they line up.
      // The scallop formula assumes seven entries with index 3 in the middle: its centre lies at
      // 200 - 3 × 26 = 122, the outer ones at 200.
      const ribs = [-290, -190, -94, 0, 94, 190, 290];
      // The ribs fan in towards the hinge: offset 290 starts at 696.4 and ends at 447. Their white
      // line runs 10 to the right at the top and 6 at the bottom, narrowing with them. In the
      // pearl table the third number is a radius, and the largest pearl comes last to lie in
      // front.
      return {
        behind: ribs
          .map((x, index) =>
            oval(
              360 + x * 0.84,
              200 - (3 - Math.abs(index - 3)) * 26,
              62,
              74,
              index % 2 ? light : deep,
              edge,
              7,
            ),
          )
          .join(''),
        painted: ribs
          .map(
            (x) =>
              stroke(
                `M${360 + x * 1.16} 200Q${360 + x * 1.2} 480 ${360 + x * 0.3} 880`,
                edge,
                9,
                0.55,
              ) +
              stroke(
                `M${370 + x * 1.16} 200Q${370 + x * 1.2} 480 ${366 + x * 0.3} 880`,
                '#fff',
                6,
                0.7,
              ),
          )
          .join(''),
        before:
          both(shape('M360 850H230C190 860 170 930 200 970H360Z', 'url(#fur)', edge, 7)) +
          turned('960 150, 984 190, 1010 200', 'url(#metal)', edge) +
          places('250 900 30, 470 900 30, 360 900 52', (x, y, r) =>
            dot(x, y, r, 'url(#pearl)', edge, 5),
          ) +
          put(
            [590, 300, 1.3],
            star(50, '#fdba74', edge, 6),
            ...[0, 72, 144, 216, 288].map((turn) => put([0, 0, 1, turn], dot(0, -22, 4, '#fff'))),
          ) +
          put([120, 420], sparkle('#fff', 44)),
      };
    },
  },
};
