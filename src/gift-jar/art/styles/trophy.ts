/*
 * Describes cups, glasses and mugs, each as a wall profile and a `dress` function that draws its
 * decoration as SVG text. `wall` parses the profiles once, when the module loads; `dress` runs
 * later, with a surface and the palette's colours, and returns pieces sorted by layer, such as
 * `behind`, `painted` and `before`. Within a layer the order of the pieces matters, because later
 * SVG covers earlier SVG. Some pieces are placed through `surface` and follow the wall, while many
 * others have fixed coordinates around x 360 and must be moved by hand when a profile changes.
 */
import { type Art, line } from '../curve.ts';
import type { Designs } from '../design.ts';
import { dragonHead } from '../parts/dragon.ts';
import { stone } from '../parts/jewels.ts';
import { daisy, heart, leaf, rose, star } from '../parts/nature.ts';
import {
  around,
  belt,
  both,
  copies,
  dot,
  faded,
  frill,
  oval,
  places,
  put,
  shape,
  spin,
  stroke,
  tube,
  turned,
  wave,
} from '../parts/pen.ts';
import { wall } from '../surface.ts';

/**
 * The berry is drawn around 0 0, so that the smoothie can place, scale and turn the same text six
 * times. The five leaves come last, because they overlap the top of the body and must lie over it.
 */
const STRAWBERRY =
  shape('M0 70C-62 40-72-30-30-44C-10-50 10-50 30-44C72-30 62 40 0 70Z', '#f43f5e', '#8f1230', 6) +
  places('-30 -14, 0 -22, 30 -14, -18 12, 16 14, 0 40', (x, y) => oval(x, y, 4, 7, '#ffe39b')) +
  [-64, -32, 0, 32, 64]
    .map((turn) =>
      put(
        [0, -50, 1, turn],
        shape('M-13-6C-18 16-8 30 0 38C8 30 18 16 13-6Z', '#4ade80', '#14532d', 4),
      ),
    )
    .join('');

/**
 * The discs shrink from 84 to 71, which leaves a ring of rind 13 wide. A wedge peaks at y -65,
 * halfway between its corners at -58 and the control point at -72, so it stays inside the pale
 * disc. It spans about 41.5 degrees, less than the 45 of an eighth of a turn, so pith can show
 * between neighbours.
 */
const citrus = (rind: string, flesh: string): Art =>
  dot(0, 0, 84, rind, '#3f6212', 5) +
  dot(0, 0, 71, '#fffbe6') +
  spin(8, shape('M0-8L-22-58Q0-72 22-58Z', flesh));

/** A straw that leans out of the mouth. */
const straw = (x: number, lean: number, colour: string, edge: string): Art =>
  tube(`M${x} 560L${x + lean} 44`, 40, colour, edge) +
  [110, 190, 270, 350, 430]
    .map((y) => stroke(`M${x + (lean * (560 - y)) / 516 - 13} ${y + 10}l26-16`, edge, 8, 0.5))
    .join('');

/**
 * A profile runs from the mouth down, as pairs of height and half width: `173 262` is a mouth at y
 * 173 that is 524 wide. The stems in `turned` begin a little above the last height of the wall, so
 * that no gap opens where glass and stem meet; the champion's starts at 652 and its wall ends at
 * 670. Shift either number and the other has to follow.
 */
export const trophies: Designs = {
  'trophy-champion': {
    profile: wall('173 262, 210 264, 330 260, 450 242, 560 192, 640 120, 670 86'),
    metal: 'gold',
    band: 38,
    // The handle starts at x 112 and ends at x 208, each some 14 inside the bowl's left edge at
    // that height, so its open ends are tucked behind the wall. The plinth's gold foot begins at y
    // 1000, 10 above the end of the brown block, and is drawn after it to hide the seam.
    dress: ({ metal: [dark] }) => ({
      behind: both(
        tube('M112 250C-14 224 12 560 208 590', 40, 'url(#gold)', dark),
        dot(70, 252, 20, 'url(#coin)', dark, 4),
      ),
      before:
        turned('652 96, 676 116, 700 54, 770 40, 810 60, 840 130', 'url(#gold)', dark) +
        shape('M212 846H508L532 1010H188Z', '#3b1d10', '#1c0c05', 6) +
        shape('M180 1000H540V1040H180Z', 'url(#gold)', dark) +
        shape('M268 880H452V968H268Z', 'url(#gold)', dark) +
        put([360, 924], star(34, '#fffbe0', dark, 4)) +
        put([360, 400], star(112, 'url(#coin)', dark, 8), star(62, '#fff6c9', 'none', 0)),
    }),
  },
  'trophy-platinum': {
    profile: wall('173 214, 206 206, 330 196, 520 180, 660 138, 740 84'),
    metal: 'steel',
    band: 30,
    // The wreath is built around 0 0, so that one half can be reused as the other by mirroring it
    // with `scale(-1 1)`. The numeral stays outside that mirrored group, or it would read
    // backwards.
    dress: ({ metal: [dark] }) => {
      const laurel = [0, 1, 2, 3, 4, 5].map((index) => {
        // The angle is counted from the bottom of the wreath, clockwise, and runs from 20 to 160
        // degrees in steps of 28. Index 0 lands at about -40 111 and index 5 at about -40 -111,
        // since y grows downwards. Neither end reaches the middle, so the mirrored half leaves a
        // gap at the top and at the bottom.
        const angle = (index * 28 + 20) * (Math.PI / 180);
        // Two leaves grow from the same point, 60 degrees apart, the second one smaller. Their
        // turn rises by the same 28 degrees as the position, which keeps their slant to the wreath
        // equal all along.
        return (
          put(
            [-Math.sin(angle) * 118, Math.cos(angle) * 118, 0.5, 200 + index * 28],
            leaf('#f6faff', dark),
          ) +
          put(
            [-Math.sin(angle) * 118, Math.cos(angle) * 118, 0.44, 260 + index * 28],
            leaf('#dbe4ee', dark),
          )
        );
      });
      // The numeral is one path stroked twice, 26 wide in dark and then 14 in white, which leaves
      // a dark edge of 6 on either side. The veins must come after the pale block that they cross,
      // and the metal foot after both, as it covers the block's lower edge.
      return {
        behind: both(
          shape(
            'M156 250L20 150L44 330L76 330L66 430L104 424L110 520L190 560L180 480L150 440L156 380L124 350Z',
            'url(#metal)',
            dark,
            6,
          ),
        ),
        before:
          put(
            [360, 430, 0.92],
            laurel.join(''),
            `<g transform="scale(-1 1)">${laurel.join('')}</g>`,
            stroke('M-22-34L8-56V56M-24 56H38', dark, 26),
            stroke('M-22-34L8-56V56M-24 56H38', '#fff', 14),
          ) +
          turned('724 92, 750 100, 780 44, 850 44, 880 110', 'url(#metal)', dark) +
          shape('M226 884H494V1034H226Z', '#eef2f7', '#475569', 6) +
          stroke(
            'M240 960C300 920 320 1000 380 950S460 920 486 900M300 1028C330 980 400 1010 486 980',
            '#94a3b8',
            7,
          ) +
          shape('M206 1014H514V1044H206Z', 'url(#metal)', dark),
      };
    },
  },
  'chalice-royal': {
    profile: wall('184 248, 220 240, 340 252, 460 256, 560 220, 640 140, 668 96'),
    metal: 'gold',
    band: 64,
    // The gold cup has a fixed outline: its top corners at x 104 and 616 are 256 from the middle,
    // the radius that the profile has at y 460. Its stones and the wave along its upper edge
    // follow, so that they lie on the gold. Index 2 is the middle one of five stones and is half
    // as large again. The pearls below rise slightly to the sides, by 6.6 at 110 from the middle,
    // like the near edge of a round foot.
    dress: ({ surface, metal: [dark, , bright] }) => ({
      before:
        around(surface, 216, 7, () => stone()) +
        shape(
          'M104 470C150 520 220 560 360 566C500 560 570 520 616 470C600 620 470 700 360 700C250 700 120 620 104 470Z',
          'url(#gold)',
          dark,
          6,
        ) +
        around(surface, 560, 5, (index) => put([0, 8, index === 2 ? 1.5 : 1], stone()), 0.8) +
        stroke(wave(surface, 486, 12, 7), bright, 6) +
        turned(
          '684 70, 720 40, 764 40, 800 92, 836 40, 880 44, 940 170, 1000 220',
          'url(#gold)',
          dark,
        ) +
        put([360, 800, 1.3], stone()) +
        [-110, -38, 38, 110]
          .map((x) => put([360 + x, 984 - Math.abs(x) * 0.06, 0.7], stone('url(#pearl)')))
          .join(''),
    }),
  },
  'goblet-dragon': {
    profile: wall('184 204, 214 206, 320 232, 430 238, 540 204, 620 132, 650 90'),
    metal: 'gold',
    band: 28,
    dress: ({ light, deep, edge, metal: [dark, , bright] }) => {
      // One path serves all four strokes of the body, so that they stay centred on each other. It
      // starts down at the foot and ends at 96 236, right where the head is put.
      const body =
        'M300 920C140 900 190 810 360 812C560 812 500 700 360 712C210 724 130 650 112 520C96 400 120 330 96 236';
      // The places are written out by hand along the outer side of `body` and don't follow when
      // that path changes. The last number turns the spike, from 98 at the lower bend to 184
      // beside the head. At `74 422` a turn of 180 points the tip to x 44, while the body's left
      // edge is near 73, so about 29 of it shows.
      const spikes =
        '250 744 1 98, 184 710 1 120, 130 648 1 144, 94 566 1 166, 78 494 1 176, 74 422 1 180, 76 352 1 182, 74 288 1 184';
      // The spikes go first, because the body has to cover their bases. The strokes then narrow
      // from 66 to 54, 46 and 26; in another order a wide one would hide those before it. The head
      // comes after them to cover the open end of the path. The medallion's rays start at 66,
      // clear of the pearl's edge at 57.
      return {
        before:
          turned('636 96, 668 110, 700 48, 890 48, 940 150, 1000 212', 'url(#gold)', dark) +
          copies(spikes, shape('M-18-22L30 0L-18 22Z', bright, dark, 5)) +
          stroke(body, edge, 66) +
          stroke(body, 'url(#jelly)', 54) +
          stroke(body, deep, 46, 0.8) +
          `<path d="${body}" fill="none" stroke="${light}" stroke-width="26" stroke-dasharray="7 15"/>` +
          put([104, 236, 0.92, -18], dragonHead(deep, edge, light)) +
          put(
            [360, 420],
            dot(0, 0, 54, 'url(#pearl)', dark, 6),
            spin(8, shape('M-9-66L0-94L9-66Z', bright, dark, 3)),
          ),
      };
    },
  },
  'wine-glass-rose': {
    profile: wall('162 196, 260 238, 370 262, 470 252, 570 200, 640 112, 668 40'),
    // The vine is one path stroked at 15 and then at 7, so a dark edge of 4 remains on either
    // side; both copies must stay equal. It ends at 500 590, under the large rose at 524 560,
    // which is drawn later and hides the tip.
    dress: ({ deep, edge }) => ({
      behind: turned('664 30, 700 17, 900 17, 960 40, 996 190, 1010 196', 'url(#lip)', edge),
      before:
        oval(360, 1010, 192, 30, 'url(#lip)', edge, 4) +
        turned('660 34, 700 17, 900 17, 960 34, 1000 110', 'url(#lip)', edge) +
        stroke(
          'M388 1000C300 930 440 890 360 830C290 780 440 760 386 690C360 640 470 650 500 590',
          '#14532d',
          15,
        ) +
        stroke(
          'M388 1000C300 930 440 890 360 830C290 780 440 760 386 690C360 640 470 650 500 590',
          '#4ade80',
          7,
        ) +
        put([350, 820, 0.72, 196], leaf('#86efac', '#14532d')) +
        put([402, 760, 0.72, -20], leaf('#86efac', '#14532d')) +
        put([400, 900, 0.66, 10], leaf('#86efac', '#14532d')) +
        put([524, 560, 1.9, 10], rose()) +
        put([330, 930, 0.9], rose()) +
        put([440, 640, 0.8, 60], rose('#ffd6de', deep, '#9f1239')),
    }),
  },
  'cocktail-tropical': {
    profile: wall('194 320, 214 316, 340 258, 470 186, 600 104, 690 40'),
    shine: [260, 560],
    // The stick passes the mouth's height, y 194, at about x 540, well inside the right edge at
    // 680, so it seems to stand in the drink. The canopy is drawn over its upper end. The second
    // daisy sits within the first one's `put`: its 54 30 counts from there, and both move and turn
    // together.
    dress: ({ edge }) => ({
      behind:
        stroke('M470 380L590 60', '#7a4417', 12) +
        put(
          [586, 100, 1.05, 20],
          shape(
            'M-128 26Q-110-62 0-84Q110-62 128 26Q96 4 64 26Q32 4 0 26Q-32 4-64 26Q-96 4-128 26Z',
            '#fb7185',
            '#7f1d3a',
            6,
          ),
          shape('M-64 26Q-56-50 0-84Q56-50 64 26Q32 4 0 26Q-32 4-64 26Z', '#fde047', '#7f1d3a', 5),
          stroke('M0-84V26', '#7f1d3a', 5),
        ) +
        put([116, 160], citrus('#65a30d', '#bef264')),
      before:
        oval(360, 1004, 188, 30, 'url(#lip)', edge, 4) +
        turned('676 38, 720 18, 900 18, 960 40, 996 120', 'url(#lip)', edge) +
        put([360, 740], dot(0, 0, 22, 'url(#bead)', edge, 4)) +
        put(
          [534, 262, 1, 16],
          daisy('#fff', '#facc15', '#e0558f'),
          put([54, 30, 0.7, 30], daisy('#ffd6ec', '#f97316', '#e0558f')),
        ),
    }),
  },
  'boba-milk-tea': {
    profile: wall('151 264, 190 266, 230 246, 600 220, 940 190, 990 176'),
    band: 0,
    // The straw runs from x 420 at y 560 to x 516 at y 44. Its stripes follow the lean by the
    // share of that height of 516: at y 110 the shift is 96 * 450 / 516, about 84. The bear's ears
    // precede its head, which covers their lower parts. The glints in both eyes are shifted the
    // same way, by 4 and -5, and not mirrored, as if from one light.
    dress: ({ surface, edge, light }) => ({
      behind: straw(420, 96, '#fb7185', '#7f1d3a'),
      inside: places(
        '210 930, 270 960, 336 936, 404 962, 466 932, 510 960, 238 880, 310 886, 384 890, 446 876, 500 890',
        (x, y) => dot(x, y, 31, '#3b1d10', '#1c0c05', 3) + dot(x - 9, y - 10, 8, '#d9a679'),
      ),
      before:
        belt(surface, 186, 226, light, edge) +
        put(
          [360, 600],
          places(
            '-86 -92, 86 -92',
            (x, y) => dot(x, y, 40, '#d9a066', '#6b3f17', 7) + dot(x, y + 2, 20, '#fbd7b0'),
          ),
          oval(0, 0, 128, 110, '#e8b77f', '#6b3f17', 7),
          oval(0, 32, 56, 42, '#fff1dc'),
          dot(-56, -10, 14, '#3b1d10'),
          dot(56, -10, 14, '#3b1d10'),
          dot(-52, -15, 5, '#fff'),
          dot(60, -15, 5, '#fff'),
          oval(0, 14, 17, 12, '#3b1d10'),
          stroke('M0 24V36M-18 42Q-8 52 0 40Q8 52 18 42', '#3b1d10', 6),
          oval(-84, 26, 18, 11, '#fb7185'),
          oval(84, 26, 18, 11, '#fb7185'),
        ),
    }),
  },
  'sundae-parfait': {
    profile: wall('184 286, 214 276, 330 232, 470 196, 640 168, 770 120, 820 74'),
    // Each flute is a white line with a darker one 0.05 further round. That is a share of the
    // radius, so the pair stands 14 apart at the mouth, where the radius is 286, and under 4 at
    // the bottom, where it is 74. The sauce has fixed ends at x 70 and 650, just beyond the
    // mouth's edges, and needs care when the mouth changes.
    dress: ({ surface, edge }) => ({
      behind:
        put(
          [556, 130, 1, 24],
          shape('M-38-110H38V160H-38Z', '#e0a35c', '#6b3f17', 6),
          stroke(
            'M-34-70L34-20M-34-20L34 30M-34 30L34 80M34-70L-34-20M34-20L-34 30M34 30L-34 80',
            '#9a5a22',
            5,
          ),
        ) +
        dot(196, 140, 96, '#fff1dc', '#a8662e', 6) +
        dot(320, 112, 92, '#ffc2dd', '#a21358', 6) +
        stroke('M150 96Q180 64 220 70M276 70Q304 42 344 50', '#fff', 13) +
        stroke('M262 46C252 18 288 12 306 20', '#7f1020', 7) +
        dot(258, 62, 32, 'url(#ruby)', '#7f0d2a', 5),
      painted: [-0.75, -0.45, -0.15, 0.15, 0.45, 0.75]
        .map(
          (round) =>
            stroke(line(surface.wall(round)), '#fff', 9, 0.6) +
            stroke(line(surface.wall(round + 0.05)), edge, 5, 0.35),
        )
        .join(''),
      before:
        shape(
          `M70 190C70 232 96 300 118 250C130 220 150 250 160 290C176 350 206 330 212 280C222 230 260 250 268 290C280 330 312 320 320 270Q340 236 380 246C400 260 396 330 424 330C452 330 440 262 470 246C500 236 504 300 526 290C556 280 560 220 600 240C630 250 650 220 650 190Q360 270 70 190Z`,
          '#7a3a1d',
          '#3b1509',
          6,
        ) +
        stroke('M100 220Q220 262 330 262', '#d99a6c', 9, 0.9) +
        put([360, 520], heart(64, '#fff', edge, 6)) +
        turned('804 80, 836 86, 868 36, 910 36, 960 130, 1000 176', 'url(#lip)', edge),
    }),
  },
  'beer-stein': {
    profile: wall('162 218, 240 218, 420 234, 640 250, 860 262, 960 262, 996 244'),
    metal: 'wood',
    // The rivets sit at 326 and 890, the middles of the hoops at 300 to 352 and 860 to 920, so
    // each pair moves together. The foam comes after the upper hoop and hangs over it. The ear has
    // four heights with two sides each, eight grains from one shape mirrored by `side`, and a
    // single grain on top that needs no partner.
    dress: ({ surface, metal: [dark, , bright] }) => ({
      behind: tube('M560 330C696 300 696 800 580 800', 64, 'url(#metal)', dark, bright),
      painted: [-0.8, -0.5, -0.17, 0.17, 0.5, 0.8]
        .map((round) => stroke(line(surface.wall(round)), dark, 6, 0.4))
        .join(''),
      before:
        belt(surface, 300, 352, 'url(#metal)', dark) +
        belt(surface, 860, 920, 'url(#metal)', dark) +
        around(surface, 326, 8, () => dot(0, 0, 9, bright, dark, 3)) +
        around(surface, 890, 8, () => dot(0, 0, 9, bright, dark, 3)) +
        shape(
          'M128 176C110 130 170 110 190 140C210 96 280 104 290 146C320 170 400 170 430 146C450 100 520 100 534 142C570 116 606 136 592 180C604 230 560 256 534 234C530 310 500 330 478 300C462 280 470 246 440 246C404 250 410 290 380 290C346 290 350 246 320 246C290 250 300 350 262 360C226 366 232 280 210 250C180 262 130 240 128 176Z',
          '#fffdf5',
          '#a8793a',
          6,
        ) +
        places('180 196 14, 262 210 18, 262 300 10, 520 196 17, 420 210 12, 498 280 9', (x, y, r) =>
          dot(x, y, r, '#f2e2bd'),
        ) +
        put(
          [360, 610],
          stroke('M0 110V-20', '#7a4f12', 9),
          ...[-40, 0, 40, 80].flatMap((y) =>
            [-1, 1].map(
              (side) =>
                `<g transform="translate(0 ${y}) scale(${side} 1)">${shape('M4 10C14-22 40-34 58-34C56-8 34 12 4 10Z', '#ffd95e', '#7a4f12', 5)}</g>`,
            ),
          ),
          shape('M0-20C-22-40-16-70 0-86C16-70 22-40 0-20Z', '#ffd95e', '#7a4f12', 5),
        ),
    }),
  },
  'teacup-victorian': {
    profile: wall('281 300, 306 292, 400 286, 540 272, 670 216, 760 134, 790 106'),
    metal: 'gold',
    band: 26,
    // The foot is drawn twice. The saucer's top lies at y 810 and would hide the lower part of the
    // first one, so a second, ending at 846, is drawn over the saucer.
    dress: ({ surface, metal: [dark], light, deep, edge }) => ({
      behind:
        tube('M610 400C720 350 740 560 560 620', 32, 'url(#gold)', dark) +
        dot(654, 392, 18, 'url(#coin)', dark, 4),
      before:
        frill(surface, 308, 34, 15, '#fff', deep) +
        put([300, 540, 1.5], rose('#ffd6de', '#fb7185', '#9f1239')) +
        put([400, 570, 1.1, 40], rose('#fff1f2', '#fda4af', '#9f1239')) +
        put([440, 610, 0.8, -24], leaf('#86efac', '#14532d')) +
        put([238, 560, 0.85, 170], leaf('#86efac', '#14532d')) +
        put([250, 600, 0.7, 140], leaf('#4ade80', '#14532d')) +
        turned('776 112, 800 108, 830 150', 'url(#gold)', dark) +
        oval(360, 880, 336, 70, light, edge, 6) +
        oval(360, 872, 318, 58, '#fff', 'none', 0) +
        oval(360, 878, 240, 40, light, deep, 5) +
        turned('776 112, 800 108, 846 146', 'url(#gold)', dark) +
        oval(360, 880, 334, 68, 'none', 'url(#gold)', 13) +
        both(put([108, 880, 0.62], rose()), put([168, 918, 0.5], leaf('#86efac', '#14532d'))),
    }),
  },
  'potion-shaker': {
    profile: wall('140 156, 176 160, 250 184, 340 236, 370 226, 620 204, 960 162, 996 150'),
    metal: 'steel',
    band: 30,
    // The marks run along the near wall from 0.1 round to 0.56, or to 0.36 for odd ones: with a
    // radius of 200, from x 380 to 472 or 432. The olives turn by -43 because the pick climbs 140
    // over 150, and their origin, 204 590, lies on it. They are 54 apart and 60 wide, so each
    // overlaps the one before.
    dress: ({ surface, metal: [dark], deep, edge }) => ({
      behind:
        tube('M520 360C610 300 640 240 606 196', 12, '#eef3f9', dark) +
        put(
          [600, 190, 1, 22],
          shape('M-72 40C-76-40-40-86 0-86C40-86 76-40 72 40Z', 'url(#metal)', dark, 6),
          shape('M-24-86Q-26-112 0-112Q26-112 24-86Z', 'url(#metal)', dark, 5),
          shape('M-80 32H80V58H-80Z', 'url(#metal)', dark, 5),
        ),
      before:
        belt(surface, 330, 392, 'url(#metal)', dark) +
        [480, 560, 640, 720, 800]
          .map(
            (y, index) =>
              stroke(line(surface.arc(y, 1, 0.1, index % 2 ? 0.36 : 0.56)), edge, 13) +
              stroke(line(surface.arc(y, 1, 0.1, index % 2 ? 0.36 : 0.56)), '#fff', 6),
          )
          .join('') +
        stroke('M150 640L300 500', dark, 11) +
        stroke('M150 640L300 500', '#fff', 5) +
        put(
          [204, 590, 1, -43],
          ...[-46, 8, 62].map(
            (x) => oval(x, 0, 30, 25, '#a3e635', '#365314', 5) + dot(x + 16, 0, 8, '#ef4444'),
          ),
        ) +
        belt(surface, 940, 990, 'url(#metal)', dark) +
        put([360, 362, 0.9], star(26, '#fff', deep, 4)),
    }),
  },
  'smoothie-berry': {
    profile: wall(
      '162 240, 196 236, 300 236, 420 214, 540 150, 600 146, 720 210, 830 208, 900 130, 920 100',
    ),
    // A negative lean takes the straw to the left, from x 300 to 220 at its top. The arc at 580
    // lights the waist, where the profile narrows to about 146. The largest berry sits at the
    // right end of the rim, and the faded pair lies low in the lower bulb.
    dress: ({ surface, edge }) => ({
      behind: straw(300, -80, '#fff', '#db2777'),
      before:
        stroke(line(surface.arc(580)), '#fff', 12, 0.7) +
        turned('906 106, 934 96, 970 160, 1008 188', 'url(#lip)', edge) +
        put([580, 188, 1.55, 14], STRAWBERRY) +
        put([220, 340, 0.72, -20], STRAWBERRY) +
        put([360, 400, 0.82, 12], STRAWBERRY) +
        put([494, 350, 0.66, -8], STRAWBERRY) +
        faded(0.9, put([300, 820, 0.55, 20], STRAWBERRY), put([420, 800, 0.55, -20], STRAWBERRY)),
    }),
  },
};
