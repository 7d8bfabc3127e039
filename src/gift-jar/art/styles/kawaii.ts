/*
 * Builds the SVG markup for a set of cute character designs as plain strings, looked up by key. An
 * entry pairs a wall profile and a metal name with a dress callback, which takes colours, and in
 * some cases the surface, and returns art layers. Inside a layer the pieces are joined with plus
 * signs, and SVG paints in document order, so a later piece covers an earlier one. The art is laid
 * out around x 360; features needed on two sides are drawn for the left half and handed to both.
 * Small props are drawn around their own origin and placed with put.
 */
import type { Designs } from '../design.ts';
import {
  bell,
  cheeks,
  eyes,
  mouth,
  muzzle,
  paw,
  smilingEyes,
  whiskers,
  wing,
} from '../parts/animal.ts';
import { bow, coin } from '../parts/cloth.ts';
import { stone } from '../parts/jewels.ts';
import { heart, leaf, sparkle, star } from '../parts/nature.ts';
import {
  around,
  belt,
  both,
  dot,
  frill,
  oval,
  places,
  put,
  shape,
  spin,
  stroke,
  tube,
} from '../parts/pen.ts';
import { wall } from '../surface.ts';

/**
 * Fixed dark tone for noses, pupils and small props. It does not follow the palette, so these
 * details keep their contrast whatever edge colour a design receives.
 */
const DARK = '#2b1a2e';
/**
 * A paint reference, not a colour: the finished SVG must hold a definition with the id fur, or
 * these shapes have no valid fill. The coat colour therefore changes there and not here.
 */
const FUR = 'url(#fur)';
/**
 * Near-black coat of the panda. The pieces filled with it take a white outline, because a dark
 * edge would disappear against the fill.
 */
const INKY = '#23202e';

/**
 * In a profile the first number of a pair is a height that rises through the list, on the same
 * scale as the y values in the art, and the second fits the half-width there. For the first entry,
 * 620 318 puts the walls near x 42 and x 678. Use these numbers to check whether a piece lies
 * inside the body or sticks out.
 */
export const kawaii: Designs = {
  'kawaii-cat-pink': {
    profile: wall(
      '173 226, 205 228, 260 250, 350 292, 480 314, 620 318, 760 306, 870 274, 940 232, 972 190',
    ),
    metal: 'gold',
    // The tail sits in behind so that only its bulge shows. Its curve starts and ends within the
    // walls, but its midpoint is near (673, 860), while the wall at height 870 is near x 634. The
    // fur ear comes before the smaller deep one, which would otherwise be hidden. The bow stays
    // outside both because it belongs to one ear only, and the bell takes its tone from the chosen
    // metal.
    dress: ({ light, deep, edge, metal: [dark] }) => ({
      behind: tube('M560 930C690 936 704 800 640 744', 50, light, edge),
      before:
        both(
          shape(
            'M444 200C458 128 510 38 564 28C600 26 616 112 606 204C586 178 520 214 444 200Z',
            FUR,
            edge,
          ),
          shape(
            'M500 192C510 136 538 82 564 70C584 74 588 130 582 176C564 184 532 196 500 192Z',
            deep,
          ),
        ) +
        put([190, 150, 0.72, -18], bow('#fff0f6', '#f43f8e', '#8f1250')) +
        eyes(112, 640) +
        cheeks(172, 706) +
        muzzle(694, edge) +
        whiskers(212, 672) +
        both(paw(238, 976, FUR, edge)) +
        put([360, 268], bell(dark)),
    }),
  },
  'kawaii-cat-neko': {
    profile: wall(
      '173 216, 210 232, 300 284, 400 300, 500 276, 570 264, 660 304, 800 330, 910 300, 974 226',
    ),
    metal: 'gold',
    // The raised arm and the lower arm are different shapes, so they are written separately
    // instead of going through both. Order matters twice: the bell follows the belt to hang over
    // it, and the lower arm follows the tilted gold plaque. The plaque reaches left to about x 274
    // and the arm runs right to about x 310, so the arm appears to hold it.
    dress: ({ surface, edge, metal: [dark] }) => ({
      before:
        both(
          shape(
            'M104 250C78 170 76 90 110 62C160 70 226 130 246 190C190 190 130 214 104 250Z',
            FUR,
            edge,
            6,
          ),
          shape(
            'M122 204C108 156 108 118 124 102C156 116 190 144 206 174C172 178 144 188 122 204Z',
            '#f87171',
          ),
        ) +
        smilingEyes(110, 400) +
        cheeks(176, 452) +
        muzzle(444, '#ef4444', 0.9) +
        whiskers(202, 420) +
        belt(surface, 545, 594, '#e11d48', '#7f1020') +
        put([360, 620, 1.1], bell(dark)) +
        shape(
          'M594 620C690 590 700 420 684 300C676 236 590 236 588 300C590 390 580 470 540 530Z',
          FUR,
          edge,
          6,
        ) +
        stroke('M618 270V306M650 270V306', edge, 7) +
        put(
          [350, 800, 1, -10],
          shape('M-76-120Q0-150 76-120V120Q0 150-76 120Z', 'url(#gold)', dark, 7),
          shape('M-54-96Q0-118 54-96V96Q0 118-54 96Z', 'none', dark, 5),
          put([0, -36], coin(36)),
          stroke('M-26 34H26M-26 62H26M0 20V84', dark, 10),
        ) +
        shape(
          'M190 680C130 730 170 840 280 810C320 796 300 740 262 746C240 750 230 700 190 680Z',
          FUR,
          edge,
          6,
        ) +
        both(paw(214, 990, FUR, edge, 1.05)),
    }),
  },
  'kawaii-bunny': {
    profile: wall(
      '194 160, 226 172, 300 222, 420 262, 560 292, 720 320, 860 310, 950 250, 980 200',
    ),
    metal: 'rose',
    // One ear stands and the other folds, so neither uses both; the folded tip is painted last to
    // cover the ear beneath it. The two teeth are subpaths of one shape, x 346 to 359 and 361 to
    // 374, leaving a gap of 2 centred on 360. The arms stroke one curve twice, 54 wide in edge and
    // then 42 in light, which leaves an outline of 6 on each side. They follow the carrot so that
    // their ends rest on it.
    dress: ({ light, deep, edge }) => ({
      behind: dot(636, 880, 62, FUR, edge, 6),
      before:
        shape('M200 280C96 250 60 120 96 36C160 10 248 120 262 226Z', FUR, edge, 6) +
        shape('M196 246C126 220 96 130 116 76C164 70 214 150 226 220Z', deep) +
        shape(
          'M520 280C600 270 640 190 600 110C640 60 560 14 500 60C452 110 444 170 458 226Z',
          FUR,
          edge,
          6,
        ) +
        shape('M512 246C560 232 580 180 556 130C530 110 482 160 486 216Z', deep) +
        shape('M596 118C640 130 690 180 680 250C640 250 596 214 574 158Z', FUR, edge, 6) +
        eyes(104, 540) +
        cheeks(166, 606) +
        muzzle(588, '#fb7185', 0.9) +
        shape('M346 620H359V652H346ZM361 620H374V652H361Z', '#fff', edge, 4) +
        put(
          [360, 800],
          shape(
            'M0 110C-40 60-46-20-34-50C-20-66 20-66 34-50C46-20 40 60 0 110Z',
            '#fb923c',
            '#8a2a0a',
            6,
          ),
          stroke('M-30-20H-6M6 16H28M-20 50H0', '#8a2a0a', 6),
          put([0, -56, 0.6, -112], leaf('#4ade80', '#14532d')),
          put([0, -56, 0.6, -68], leaf('#86efac', '#14532d')),
        ) +
        both(
          stroke('M232 770Q290 826 322 812', edge, 54),
          stroke('M232 770Q290 826 322 812', light, 42),
        ) +
        both(paw(240, 986, FUR, edge)),
    }),
  },
  'kawaii-bear-honey': {
    profile: wall(
      '173 256, 220 262, 280 236, 330 276, 460 318, 620 324, 780 318, 900 290, 972 232',
    ),
    metal: 'wood',
    // The ears are two dots with one centre, radius 90 under radius 52, and the inner one passes
    // none and 0 to drop its outline. The honey's closing curve sags from y 196 to 233 in the
    // middle, while its drips end at 420, clear of the eyes at 560. In the bee the wings come
    // before the body, which hides their roots. The pot's rim overlaps its body by 6 units, from
    // -40 to -34, to cover the join.
    dress: ({ light, deep, edge }) => ({
      behind: both(dot(106, 168, 90, FUR, edge, 7), dot(106, 168, 52, deep, 'none', 0)),
      before:
        shape(
          'M96 196C96 250 110 330 150 330C186 330 168 262 200 262C232 262 214 420 256 420C296 420 276 276 312 276C340 276 330 336 360 336C390 336 384 270 420 270C456 270 440 390 476 390C510 390 500 262 534 262C566 262 548 310 584 300C620 290 624 240 624 196Q360 270 96 196Z',
          '#fbbf24',
          '#92400e',
          7,
        ) +
        stroke(
          'M120 232Q132 290 146 306M226 300Q232 380 250 396M448 290Q452 350 470 368',
          '#fff7c2',
          11,
          0.9,
        ) +
        eyes(112, 560, 0.95) +
        oval(360, 640, 86, 64, '#fff7e6', edge, 6) +
        muzzle(620, '#5b2c10', 0.95) +
        cheeks(176, 636) +
        both(paw(226, 984, FUR, edge, 1.05)) +
        put(
          [560, 480, 1, -12],
          oval(-14, -40, 26, 38, '#fff', edge, 4),
          oval(22, -40, 24, 36, '#fff', edge, 4),
          oval(0, 0, 54, 36, '#fde047', DARK, 6),
          stroke('M-18-28V28M8-32V32', DARK, 13),
          dot(36, -6, 6, DARK),
          stroke('M44-26Q54-50 66-46', DARK, 5),
        ) +
        put(
          [360, 820],
          shape('M-76-40H76L60 60H-60Z', light, edge, 7),
          shape('M-86-62H86V-34H-86Z', deep, edge, 7),
          heart(28, '#fff', edge, 4),
        ),
    }),
  },
  'kawaii-panda': {
    profile: wall(
      '173 236, 206 246, 290 302, 400 330, 520 330, 640 310, 760 318, 880 296, 966 230',
    ),
    metal: 'steel',
    // This callback takes no ink, so the colours written here stay the same under any palette. The
    // tilted patches must precede the eyes or they would cover them. The marks on the bamboo run
    // across it: the stem's direction is (250, -300) and a mark's is (26, 22), whose dot product
    // is -100, close to a right angle. Change the marks if the stem's slope changes. The paw pads
    // come after the paw for the same covering reason.
    dress: () => ({
      behind: both(
        dot(122, 168, 86, INKY, '#fff', 5),
        stroke('M70 140Q84 106 116 100', '#8a86a0', 12),
      ),
      before:
        both(
          put([244, 470, 1, 24], oval(0, 0, 62, 82, INKY, '#fff', 4)),
          shape(
            'M70 620C30 700 60 830 170 850C240 850 250 790 200 766C150 740 130 690 130 630Z',
            INKY,
            '#fff',
            5,
          ),
        ) +
        eyes(106, 472, 0.85) +
        cheeks(186, 566) +
        muzzle(552, DARK, 1.05) +
        tube('M250 940L500 640', 32, '#4ade80', '#14532d') +
        stroke('M316 846l26 22M388 760l26 22', '#14532d', 7) +
        put([456, 690, 0.9, -4], leaf('#86efac', '#14532d')) +
        put([420, 730, 0.8, -140], leaf('#86efac', '#14532d')) +
        put([500, 636, 0.8, -70], leaf('#4ade80', '#14532d')) +
        both(
          oval(196, 976, 96, 62, INKY, '#fff', 5),
          oval(196, 984, 40, 30, '#f9a8d4'),
          places('152 946, 196 936, 240 946', (x, y) => dot(x, y, 13, '#f9a8d4')),
        ),
    }),
  },
  'kawaii-puppy': {
    profile: wall(
      '173 230, 210 244, 300 262, 430 256, 560 262, 700 284, 840 292, 930 262, 976 210',
    ),
    metal: 'gold',
    // The eye patch is deliberately outside both, so it marks one side only, from x 400 to 540,
    // and it precedes the eyes to stay beneath them. Its last argument is a raw SVG attribute, so
    // the inner quotes are part of the markup. The pale oval, the tongue and the muzzle follow in
    // that order, so that the muzzle covers the tongue's upper edge at y 560.
    dress: ({ surface, deep, edge, metal: [dark] }) => ({
      behind: tube('M590 900C680 880 700 800 676 740', 54, deep, edge),
      before:
        both(
          shape(
            'M176 196C70 190 24 300 30 440C36 540 130 560 152 470C166 400 156 330 206 270Z',
            'url(#jelly)',
            edge,
            7,
          ),
          stroke('M66 330Q56 400 66 460', '#fff', 12, 0.8),
        ) +
        shape(
          'M400 410C420 350 540 350 540 440C540 520 430 530 404 480Z',
          deep,
          'none',
          0,
          'opacity=".85"',
        ) +
        eyes(108, 440) +
        oval(360, 540, 106, 72, '#fffaf0', edge, 6) +
        shape('M330 560C326 640 394 640 390 560Z', '#fb7185', '#8f1230', 6) +
        muzzle(508, DARK, 1.1) +
        belt(surface, 664, 712, '#e11d48', '#7f1020') +
        put(
          [360, 752],
          shape(
            'M-44-18C-72-52-96-8-72 0C-96 8-72 52-44 18H44C72 52 96 8 72 0C96-8 72-52 44-18Z',
            '#fffbe0',
            dark,
            7,
          ),
        ) +
        both(paw(236, 982, FUR, edge, 1.05)),
    }),
  },
  'kawaii-fox': {
    profile: wall(
      '173 190, 210 212, 320 286, 420 304, 520 252, 600 206, 720 214, 860 236, 950 214, 984 176',
    ),
    metal: 'copper',
    // The white tail tip repeats the coat's outer curve from (690, 720) to (610, 560), so the two
    // outlines coincide; edit that segment in both paths or a sliver of coat will show. The jagged
    // side of the tip is free to change. The white face mask stops at x 352, just short of the
    // middle, and has to come before the eyes and muzzle that lie on it. The jelly fill needs a
    // definition with that id in the SVG.
    dress: ({ light, edge }) => ({
      behind:
        shape(
          'M520 960C640 990 716 880 690 720C680 640 640 580 610 560C620 660 560 700 548 780Z',
          'url(#jelly)',
          edge,
          7,
        ) +
        shape(
          'M690 720C680 640 640 580 610 560C614 620 594 660 574 700L604 690L612 726L648 700L660 740Z',
          '#fff',
          edge,
          6,
        ),
      before:
        both(
          shape(
            'M70 330C50 200 60 90 96 30C170 70 240 130 262 200C190 220 120 260 70 330Z',
            'url(#jelly)',
            edge,
            7,
          ),
          shape(
            'M94 252C84 180 92 120 108 90C154 120 190 156 208 190C160 204 126 222 94 252Z',
            '#3b1509',
          ),
        ) +
        both(
          shape(
            'M60 440C130 430 200 450 240 500C280 540 320 560 352 560L344 600C260 600 130 560 60 440Z',
            '#fff',
            'none',
            0,
            'opacity=".96"',
          ),
        ) +
        smilingEyes(116, 420, 1.1) +
        muzzle(546, DARK, 0.9) +
        shape(
          'M360 622C300 636 276 690 296 756L320 734L334 772L360 742L386 772L400 734L424 756C444 690 420 636 360 622Z',
          '#fff',
          light,
          5,
        ) +
        both(paw(256, 992, '#3b1509', edge, 0.9)),
    }),
  },
  'kawaii-duck': {
    profile: wall(
      '173 164, 210 190, 300 230, 390 228, 470 184, 530 190, 620 276, 740 322, 860 306, 950 230, 974 190',
    ),
    metal: 'gold',
    // The bill is two shapes, the darker lower one painted over the upper, with the nostrils after
    // them. The feet reach about y 1060, well below the profile's last height of 974, so the
    // drawing needs that extra room at the bottom.
    dress: ({ deep, edge }) => {
      // Both feathers share one path so that they can be stroked twice as a unit, 24 wide in edge
      // and then 13 in deep, leaving 5.5 of outline on each side. Since the whole outline is laid
      // down before any of the filling, no dark line cuts across the place where the feathers
      // meet.
      const tuft = 'M462 182C470 90 540 70 560 112M440 178C430 70 490 30 520 56';
      return {
        behind: stroke(tuft, edge, 24) + stroke(tuft, deep, 13),
        before:
          both(
            shape(
              'M130 620C30 650 6 780 50 850C70 840 84 830 92 820C100 850 116 864 136 866C140 850 146 836 150 826C190 850 220 800 210 740C200 680 170 630 130 620Z',
              FUR,
              edge,
              7,
            ),
            stroke('M92 820Q92 780 110 750M150 826Q156 790 160 760', edge, 6),
          ) +
          eyes(98, 336, 0.9) +
          cheeks(152, 400) +
          shape(
            'M280 410C300 370 330 376 360 384C390 376 420 370 440 410C470 430 450 452 360 456C270 452 250 430 280 410Z',
            '#fb923c',
            '#8a2a0a',
            7,
          ) +
          shape('M290 448C310 500 410 500 430 448Q360 466 290 448Z', '#ea580c', '#8a2a0a', 6) +
          both(dot(340, 402, 5, '#8a2a0a')) +
          put([360, 560, 0.8], bow('#dbeafe', '#3b82f6', '#1e3a8a')) +
          both(
            shape(
              'M250 970C190 980 140 1010 130 1040C160 1056 180 1034 200 1044C220 1060 244 1056 256 1040C280 1054 310 1048 316 1026C320 990 290 966 250 970Z',
              '#fb923c',
              '#8a2a0a',
              7,
            ),
          ),
      };
    },
  },
  'kawaii-frog': {
    profile: wall(
      '173 150, 206 164, 270 250, 380 322, 520 338, 680 336, 820 300, 900 236, 930 200',
    ),
    metal: 'gold',
    // The eye bulges lie behind the body, which hides their lower inner parts, while the whites
    // and pupils lie before it. The pupil is centred at 178 against 170 for the white, so the gaze
    // turns slightly inward. Smile and corner creases are one path and share the width of 13. In
    // the clover the heart is moved to (0, -42) before spin acts on it, so the turned copies fan
    // out around the stem's top and do not pile up on one spot.
    dress: ({ light, edge }) => ({
      behind: both(dot(170, 214, 106, FUR, edge, 7)),
      before:
        both(
          dot(170, 208, 70, '#fff', edge, 6),
          dot(178, 214, 46, DARK),
          dot(162, 196, 18, '#fff'),
          dot(194, 236, 8, '#fff'),
        ) +
        mouth('M190 470Q360 620 530 470M176 456Q188 462 196 478M544 456Q532 462 524 478', 13) +
        cheeks(226, 430) +
        both(dot(338, 400, 8, DARK, '#fff', 3)) +
        both(
          shape(
            'M40 760C0 860 60 960 180 960C240 950 240 880 200 860C150 840 120 790 110 740Z',
            FUR,
            edge,
            7,
          ),
          shape(
            'M120 930C70 940 40 980 30 1010C60 1016 76 1004 92 1002C96 1030 120 1044 140 1040C146 1026 152 1016 160 1006C180 1030 214 1034 232 1018C236 980 200 930 120 930Z',
            light,
            edge,
            7,
          ),
        ) +
        put(
          [360, 760],
          stroke('M0 10Q20 80 60 100', '#14532d', 10),
          spin(4, put([0, -42], heart(42, '#bbf7d0', '#14532d', 6)), 45),
        ),
    }),
  },
  'kawaii-piggy': {
    profile: wall(
      '173 174, 204 190, 270 252, 380 302, 520 314, 660 310, 790 276, 880 220, 906 192',
    ),
    metal: 'rose',
    // The hoof repeats the curve from (304, 1020) to (176, 1020) that closes the foot, so the two
    // must be edited together. The short vertical subpath inside the hoof draws its cleft with the
    // same stroke. The snout oval comes before the nostrils, which are filled with the edge
    // colour.
    dress: ({ deep, edge, metal: [dark] }) => {
      // The curl crosses itself. Stroking the full path at 22 in edge and then again at 11 in pink
      // leaves 5.5 of outline on each side and keeps the crossing free of a dark bar. The path
      // starts at x 650, inside the body, so the root is hidden.
      const tail = 'M650 700C700 706 696 640 672 650C652 664 680 688 696 670';
      return {
        behind: stroke(tail, edge, 22) + stroke(tail, '#ffd0dc', 11),
        before:
          both(
            shape('M116 316C54 250 50 140 76 96C150 90 230 150 250 222Z', FUR, edge, 7),
            shape('M128 268C94 220 90 160 100 134C148 138 190 176 206 222Z', deep),
            shape(
              'M164 900C150 960 160 1000 176 1020Q240 1046 304 1020C320 990 322 950 310 920C270 890 200 880 164 900Z',
              FUR,
              edge,
              7,
            ),
            shape(
              'M172 988Q240 1014 308 988L304 1020Q240 1046 176 1020ZM240 1004V1034',
              deep,
              edge,
              6,
            ),
          ) +
          eyes(150, 430, 0.9) +
          oval(360, 520, 104, 78, '#ffd0dc', edge, 8) +
          both(oval(326, 520, 17, 28, edge)) +
          mouth('M316 630Q360 666 404 630', 10) +
          cheeks(220, 540) +
          put([360, 780], coin(64, dark)),
      };
    },
  },
  'kawaii-octopus': {
    profile: wall(
      '173 160, 204 184, 280 262, 390 314, 520 318, 640 280, 740 232, 800 236, 830 216',
    ),
    metal: 'night',
    // The cap at the end of this design is built bottom up: its band starts at 14 and the crown
    // ends at 20, so the band hides the crown's lower edge. In the spots on the head the third
    // number is the radius.
    dress: ({ light, deep, edge }) => {
      // Arms for one side, listed in paint order: where two overlap, the later one is on top. They
      // start at heights between 760 and 830, and each one becomes a tube 72 wide.
      const arms = [
        'M300 800C290 900 250 960 180 960C110 960 100 890 150 880',
        'M200 760C160 860 90 900 50 830C30 780 70 750 100 780',
        'M330 830C330 960 340 1010 290 1030C240 1040 230 990 262 980',
      ];
      // These points are placed by hand along the arm curves. The first arm's opening segment, for
      // example, has its midpoint at (262.5, 917.5), and the first sucker sits at (262, 920).
      // Reshaping an arm means moving its suckers too.
      const suckers = places('262 920, 208 950, 150 940, 124 872, 78 848', (x, y) =>
        dot(x, y, 11, '#fff', edge, 3),
      );
      // The suckers are the last argument to both, after the arms spread from the list, so that
      // they land on top of them. There is no behind layer here: the arms cross the front of the
      // body, and the face is added after them.
      return {
        before:
          both(...arms.map((d) => tube(d, 72, deep, edge, light)), suckers) +
          eyes(116, 500, 1.15) +
          cheeks(196, 584) +
          mouth('M320 590Q360 640 400 590', 10) +
          places('470 280 24, 520 330 15, 430 250 12', (x, y, r) => dot(x, y, r, light, edge, 4)) +
          put(
            [236, 248, 1.1, -30],
            shape('M-74 20C-70-40 70-40 74 20Z', '#fff', '#1e3a8a', 6),
            shape('M-86 14H86V42H-86Z', '#3b82f6', '#1e3a8a', 6),
            put([0, -10, 0.6], star(22, '#3b82f6')),
          ),
      };
    },
  },
  'kawaii-unicorn': {
    profile: wall(
      '194 196, 224 212, 310 264, 430 276, 560 252, 680 256, 800 282, 900 264, 978 200',
    ),
    metal: 'gold',
    // The horn's base at y 206 reaches below the top of the body at 194, so the body hides the
    // join. The mane is painted from the outermost lock inward, each lock overlapping the one
    // before. The locks end at x 620, 580 and 540, which is 40 apart with a width of 62, so they
    // overlap by about 22 and leave no gap. Only one ear is drawn, since the mane fills the other
    // side.
    dress: ({ edge, metal: [dark] }) => ({
      behind:
        shape('M306 206L360 16L414 206Z', 'url(#gold)', dark, 7) +
        stroke('M322 170L386 128M334 118L376 88M344 76L366 58', '#fb7185', 11) +
        stroke('M330 176L360 60', '#fff', 9, 0.8),
      before:
        tube(
          'M470 170C640 130 690 260 640 340C600 410 690 440 680 540C670 640 590 640 620 740',
          62,
          '#f472b6',
          edge,
        ) +
        tube(
          'M450 190C590 180 630 280 590 350C560 420 640 460 630 550C620 630 560 640 580 720',
          62,
          '#fbbf24',
          edge,
        ) +
        tube(
          'M440 214C550 220 570 300 546 360C526 430 590 480 580 560C570 620 530 640 540 690',
          62,
          '#38bdf8',
          edge,
        ) +
        shape('M146 270C96 200 104 110 140 70C200 100 236 160 236 212Z', FUR, edge, 7) +
        shape('M156 222C136 180 138 140 150 118C184 142 204 176 206 206Z', '#f9a8d4') +
        eyes(112, 480) +
        both(mouth('M206 446l-30-16M200 470l-34-4', 8)) +
        cheeks(170, 552) +
        both(dot(338, 580, 8, DARK, '#fff', 3)) +
        mouth('M322 612Q360 642 398 612', 9) +
        put([330, 800], star(62, '#fff6c9', dark, 7)) +
        both(paw(240, 984, FUR, edge)) +
        put([120, 620, 1.2], sparkle('#fff', 34)),
    }),
  },
  'kawaii-angel': {
    profile: wall(
      '184 136, 216 152, 300 206, 400 214, 490 172, 560 168, 700 222, 860 264, 960 272, 984 262',
    ),
    metal: 'gold',
    // The halo is three unfilled ovals, 30, 20 and 7 wide. The second leaves 5 of dark on each
    // side, and the third is raised by 4 so that the shine sits towards the top. The wing is
    // wrapped in a hand-written group because it is stretched unevenly, 1 across and 1.5 down,
    // while the put calls here carry a single scale. SVG applies that list from the right:
    // stretch, then rotate, then move.
    dress: ({ surface, edge, metal: [dark, middle] }) => ({
      behind:
        oval(360, 96, 168, 40, 'none', dark, 30) +
        oval(360, 96, 168, 40, 'none', middle, 20) +
        oval(360, 92, 168, 40, 'none', '#fff6c9', 7) +
        both(`<g transform="translate(252 640) rotate(10) scale(1 1.5)">${wing('#fff', edge)}</g>`),
      before:
        smilingEyes(88, 360, 0.9) +
        cheeks(140, 412) +
        mouth('M334 420Q360 444 386 420', 9) +
        both(
          dot(196, 326, 36, '#fde68a', '#92600e', 6),
          dot(190, 386, 30, '#fde68a', '#92600e', 6),
        ) +
        shape(
          'M210 204Q360 244 510 204L520 262C498 296 462 288 450 258C430 294 388 292 374 264C350 298 308 292 298 262C282 292 236 294 200 262Z',
          '#fde68a',
          '#92600e',
          6,
        ) +
        stroke('M232 226Q350 256 470 232', '#fff', 7, 0.8) +
        shape('M230 540Q360 610 490 540L470 600Q360 650 250 600Z', '#fff', edge, 6) +
        put([360, 600], star(40, '#fff6c9', dark, 6)) +
        put(
          [360, 740],
          heart(58, '#fb7185', '#8f1230', 7),
          stroke('M-30-20Q-30-36-16-38', '#fff', 8),
        ) +
        frill(surface, 920, 44, 9, '#fff', edge),
    }),
  },
  'kawaii-princess': {
    profile: wall(
      '184 150, 230 176, 320 204, 410 186, 470 130, 520 122, 600 190, 720 266, 860 322, 960 334',
    ),
    metal: 'gold',
    // The crown is split between the layers: the spikes stand behind the head and the band crosses
    // in front. The band starts at y 186 and the spikes end at 190, and it is 4 wider on each
    // side, so their lower edge stays covered. The third number for the stones is their scale,
    // larger in the middle. The pearls share height 900 with the lower frill and follow it so that
    // they lie on its top edge.
    dress: ({ surface, light, deep, edge, metal: [dark] }) => ({
      behind:
        both(
          shape(
            'M190 250C60 240 40 420 90 520C110 580 60 600 50 640C130 660 200 610 210 520Z',
            '#a8632b',
            '#4a2208',
            7,
          ),
          stroke('M120 330Q100 420 124 500', '#e8b77f', 12),
        ) +
        shape(
          'M212 190L190 60L270 126L310 20L360 110L410 20L450 126L530 60L508 190Z',
          'url(#gold)',
          dark,
          7,
        ),
      before:
        shape('M208 186Q360 226 512 186V236Q360 276 208 236Z', 'url(#gold)', dark, 6) +
        places('260 216 0.72, 360 230 1, 460 216 0.72', (x, y, size) =>
          put([x, y, size], stone()),
        ) +
        eyes(84, 340, 0.82) +
        both(mouth('M236 312l-26-14M232 332l-28-4', 7)) +
        cheeks(132, 398) +
        mouth('M336 404Q360 428 384 404', 9) +
        belt(surface, 488, 530, deep, edge) +
        put([360, 520, 0.72], bow('#fff', '#f472d0', edge)) +
        frill(surface, 610, 40, 9, '#fff', edge) +
        frill(surface, 900, 46, 12, light, edge) +
        around(surface, 900, 12, () => dot(0, 4, 11, 'url(#pearl)', edge, 3)),
    }),
  },
};
