/*
 * Draws the decorated jars of the classic set as SVG strings. A design pairs a profile, given to
 * wall as groups of a height and a half width, with a dress function that returns extra artwork
 * under keys such as behind, before and painted. Points asked of the surface follow the profile,
 * while literal coordinates, laid out around x = 360, have to be moved by hand when a profile
 * changes. Within a string, later markup covers earlier markup, so the order of the joined pieces
 * is part of the drawing. The stopper drawn by cork is shared with the fantasy designs.
 */
import { line } from '../curve.ts';
import type { Designs } from '../design.ts';
import { METALS } from '../paint.ts';
import { leaf, star } from '../parts/nature.ts';
import {
  around,
  belt,
  both,
  dot,
  oval,
  places,
  put,
  shape,
  stroke,
  tube,
  turned,
} from '../parts/pen.ts';
import { wall } from '../surface.ts';

/**
 * Taken by position, so the order of tones in METALS.wood decides the look: the first outlines the
 * cookie-wide lid, the second fills its side and knob, the third its top.
 */
const [WOOD, GRAIN, FRESH] = METALS.wood;

/** A stopper that waits beside the open neck, on its string. */
export const cork = (x: number, y: number, turn: number) =>
  put(
    [x, y, 1, turn],
    shape('M-38-44H38L30 44Q0 54-30 44Z', '#d9a066', '#6b3f17', 5),
    oval(0, -44, 38, 13, '#f3cf9c', '#6b3f17', 5),
    ...[-20, 4, 22].map((place) => dot(place, place * 0.6, 4, '#a06a34')),
  );

/**
 * A design may leave out metal, as mason-classic does, and still read metal tones in dress, so the
 * caller has to pass them regardless. Fills such as url(#bead) need a matching id in the same SVG.
 */
export const classic: Designs = {
  glass: {
    profile: wall(
      '157 206, 186 212, 214 200, 250 208, 318 268, 420 286, 640 286, 890 282, 962 254, 996 214',
    ),
    // Two grooves. The light line sits 5 lower than the dark one, which is half of 7 plus half of
    // 3, so the two strokes touch without overlapping: for 222 the dark one ends at 225.5, where
    // the light one starts.
    dress: ({ surface, edge, light }) => ({
      before: [222, 240]
        .map(
          (y) =>
            stroke(line(surface.arc(y)), edge, 7, 0.7) +
            stroke(line(surface.arc(y + 5)), light, 3, 0.8),
        )
        .join(''),
    }),
  },
  candy: {
    profile: wall(
      '124 214, 160 226, 196 196, 226 206, 300 286, 420 328, 560 330, 700 312, 830 262, 900 214, 936 196, 966 226, 998 252',
    ),
    metal: 'rose',
    // The slanted stripes are as tall as the upper belt, 36 for 190 to 226, and are placed at its
    // middle, 208. Change a belt's heights and its stripes together.
    dress: ({ surface, light, deep, edge }) => ({
      before:
        belt(surface, 190, 226, light, edge) +
        around(surface, 208, 13, () => shape('M-9-20L13-20L1 16L-21 16Z', deep)) +
        belt(surface, 932, 966, light, edge) +
        around(surface, 948, 13, () => shape('M-9-18L13-18L1 14L-21 14Z', deep)) +
        both(
          put(
            [640, 208, 1.15, 24],
            shape('M0 0L52-34Q40 0 52 34Z', deep, edge, 5),
            dot(0, 0, 25, light, edge, 5),
            stroke('M-13-12Q8 0-10 15', deep, 7),
          ),
        ),
    }),
  },
  'mason-classic': {
    profile: wall(
      '151 200, 214 198, 250 212, 306 270, 380 288, 470 274, 740 274, 850 288, 930 282, 986 246',
    ),
    band: 44,
    // The beads come after the wire so that they cover its two ends. In the star row, x = 0 is
    // falsy, which lifts the middle star by 14 and keeps it at full size, while those at -58 and
    // 58 shrink to 0.6.
    dress: ({ surface, edge, light, metal: [dark, , bright] }) => ({
      behind: both(tube('M160 300C96 250 110 150 176 176', 16, bright, dark)),
      before:
        both(
          tube('M168 226V336', 16, bright, dark),
          dot(168, 226, 15, 'url(#bead)', dark, 4),
          dot(168, 340, 13, 'url(#bead)', dark, 4),
        ) +
        stroke(line(surface.arc(262)), light, 6, 0.8) +
        put(
          [360, 540],
          oval(0, 0, 150, 96, 'none', edge, 13),
          oval(0, 0, 150, 96, 'none', '#fff', 7),
          stroke('M-92 34Q0 66 92 34', '#fff', 6),
          ...[-58, 0, 58].map((x) => put([x, x ? 0 : -14, x ? 0.6 : 1], star(40, '#fff', edge, 5))),
        ),
    }),
  },
  'cookie-wide': {
    profile: wall('162 262, 240 262, 290 306, 380 326, 640 328, 860 316, 934 290, 970 252'),
    metal: 'wood',
    band: 72,
    // The lid uses the wood constants instead of the tones passed in. The string has to end at the
    // hole of the hanging cookie: the hole is 92 above 322 440 and tilted by -7, so near 311 349,
    // and the string stops at 306 356.
    dress: () => ({
      behind: put(
        [360, 72, 1, -5],
        shape('M-270-6V26Q0 92 270 26V-6Z', GRAIN, WOOD, 7),
        oval(0, -6, 270, 40, FRESH, WOOD, 7),
        stroke('M-190-10Q0 18 190-10M-120-22Q0-6 120-22', GRAIN, 6),
        shape('M-34-12Q-40-50 0-50Q40-50 34-12Q0 2-34-12Z', GRAIN, WOOD, 6),
      ),
      before:
        stroke('M250 226C262 300 282 330 306 356', '#f7ead0', 8) +
        put(
          [322, 440, 1, -7],
          dot(0, 0, 92, '#e0a35c', '#7a4417', 7),
          places('-40 -34 15, 26 -46 12, 46 12 16, -10 8 14, -48 32 12, 8 52 13', (x, y, r) =>
            dot(x, y, r, '#5b2c10'),
          ),
          stroke('M-66-38Q-44-70-8-76', '#ffe2b4', 9, 0.9),
          dot(0, -92, 9, '#5b2c10'),
        ),
    }),
  },
  'apothecary-vintage': {
    profile: wall(
      '151 142, 178 144, 200 106, 290 106, 340 128, 410 222, 480 262, 570 268, 880 266, 960 248, 994 212',
    ),
    // The string's second part ends at 548 330, close to the top of the cork hung at 552 378, and
    // the cork is drawn afterwards to hide that end. The leaves likewise cover the stem.
    dress: () => ({
      before:
        stroke('M258 236Q360 270 462 236M448 238C520 260 540 300 548 330', '#8a6a34', 7) +
        cork(552, 378, 14) +
        put(
          [360, 716],
          shape('M-146-98Q0-64 146-98V92Q0 128-146 92Z', '#fff6dc', '#8a6a34', 6),
          shape('M-126-76Q0-44 126-76V72Q0 104-126 72Z', 'none', '#b99355', 4),
          stroke('M0 66V-30', '#4d6b1a', 8),
          put([0, -26, 0.55, -90], leaf('#7c9a3d', '#4d6b1a')),
          put([0, 10, 0.6, -36], leaf('#7c9a3d', '#4d6b1a')),
          put([0, 24, 0.6, 216], leaf('#9cba5a', '#4d6b1a')),
        ),
    }),
  },
  'globe-sphere': {
    profile: wall(
      '173 132, 204 138, 236 196, 310 276, 420 328, 530 338, 640 318, 750 258, 826 178, 856 128',
    ),
    metal: 'copper',
    band: 34,
    // The arm stops at y = 742 and the ball at 728 has a radius of 22, reaching down to 750, so it
    // caps the open end.
    dress: ({ metal: [dark] }) => ({
      before:
        both(
          tube('M226 966C150 930 110 850 118 742', 30, 'url(#metal)', dark),
          dot(118, 728, 22, 'url(#bead)', dark, 4),
        ) +
        turned('842 128, 866 150, 888 86, 930 74, 958 120, 980 214, 1012 230', 'url(#metal)', dark),
    }),
  },
  'modern-cube': {
    profile: wall('140 306, 190 306, 900 306'),
    faces: 2,
    cut: 'prism',
    metal: 'steel',
    band: 34,
    // Metal rods run down the front at the two sides and the middle, drawn after the belt so that
    // they cross over it.
    dress: ({ surface, metal: [dark] }) => ({
      before:
        belt(surface, 880, 906, 'url(#metal)', dark) +
        [-1, 0, 1]
          .map((round) => {
            // Both ends are asked of the surface, so a rod follows the profile. The pale stroke is
            // 9 wide on a dark 20 and shifted left by 2, leaving 3.5 of dark on the left and 7.5
            // on the right, like light from the left.
            const [[x1, y1], [x2, y2]] = [surface.at(round, 150), surface.at(round, 900)];
            return (
              stroke(`M${x1} ${y1}L${x2} ${y2}`, dark, 20) +
              stroke(`M${x1 - 2} ${y1}L${x2 - 2} ${y2}`, '#eef3f9', 9) +
              dot(x1, y1 + 8, 15, 'url(#bead)', dark, 4) +
              dot(x2, y2 - 6, 15, 'url(#bead)', dark, 4)
            );
          })
          .join(''),
    }),
  },
  'hex-prism': {
    profile: wall('151 176, 216 176, 330 300, 820 300, 960 196'),
    faces: 3,
    cut: 'prism',
    metal: 'gold',
    band: 36,
    // The rings sit at 330 and 820, the heights where the profile bends. Thinner, brighter strokes
    // are raised by 2 and 4, which leaves most of the dark stroke showing underneath as shade.
    dress: ({ surface, metal: [dark, middle, bright] }) => ({
      before:
        [330, 820]
          .map(
            (y) =>
              stroke(line(surface.arc(y)), dark, 17) +
              stroke(line(surface.arc(y - 2)), middle, 11) +
              stroke(line(surface.arc(y - 4)), bright, 4),
          )
          .join('') +
        [-1, -0.5, 0.5, 1]
          .map((round) => {
            // These four heights are corners of the profile too. If a corner moves and its height
            // here does not, the metal edge no longer meets the glass there.
            const edge = line([216, 330, 820, 960].map((y) => surface.at(round, y)));
            return stroke(edge, dark, 13) + stroke(edge, middle, 8) + stroke(edge, bright, 3);
          })
          .join(''),
    }),
  },
  'octa-jar': {
    profile: wall('151 150, 200 150, 262 214, 430 318, 700 318, 870 236, 960 206'),
    faces: 4,
    cut: 'prism',
    band: 26,
    // The pale facets reuse corners of the dark outlines beneath them, such as -168 6 and -120 40,
    // so an outline corner can't move alone.
    dress: ({ light, deep, edge }) => ({
      behind: put(
        [372, 86, 1, 9],
        shape('M-168 6L-120 40H120L168 6L120-12H-120Z', deep, edge, 6),
        shape('M-168 6L-120 40H-40L-60-12H-120Z', light),
        shape('M0-74L52-44L36-6H-36L-52-44Z', deep, edge, 6),
        shape('M0-74L-52-44L-14-40Z', '#fff'),
        shape('M0-74L52-44L-14-40ZM-52-44L-14-40L-22-6H-36Z', light),
        stroke('M-100 4H-20', '#fff', 7),
      ),
    }),
  },
  'ribbed-cylinder': {
    profile: wall('140 244, 186 244, 206 226, 236 226, 262 266, 900 266, 946 266, 990 236'),
    metal: 'steel',
    band: 0,
    // The ribs stand closer together towards the sides, 0.2 apart against 0.24 in the middle,
    // which makes the wall look round. They stop at 920, just above the lower belt at 930.
    dress: ({ surface, edge, metal: [dark] }) => ({
      painted: [-0.9, -0.7, -0.48, -0.24, 0, 0.24, 0.48, 0.7, 0.9]
        .map((round) => {
          // The shift is added to the position around the jar, not to x, so the shifted line still
          // follows the wall.
          const rib = (shift: number) =>
            line([290, 600, 920].map((y) => surface.at(round + shift, y)));
          // The white line comes second and covers part of the dark one. The outermost reaches 0.9
          // + 0.045 = 0.945, still short of the side at 1.
          return stroke(rib(0), edge, 7, 0.45) + stroke(rib(0.045), '#fff', 11, 0.75);
        })
        .join(''),
      before:
        belt(surface, 204, 240, 'url(#metal)', dark) + belt(surface, 930, 962, 'url(#metal)', dark),
    }),
  },
};
