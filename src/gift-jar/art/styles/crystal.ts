/*
 * Draws the crystal jars, from a plain cut vessel to ones with shards, metal fittings, flowers or
 * glowing cracks. As in the classic set, a design joins a profile with settings and, where it
 * needs more than the cut glass, a dress function that builds SVG strings from the surface and
 * colours it is given. Repeated pieces are made once as markup and then placed many times by
 * helpers such as copies, around and both. Paint order follows string order, so fittings that hide
 * a joint come after what they cover.
 */
import { line } from '../curve.ts';
import type { Designs } from '../design.ts';
import { burst, crystal, stone, studs } from '../parts/jewels.ts';
import { leaf, rose, snowflake, sparkle } from '../parts/nature.ts';
import {
  around,
  belt,
  both,
  copies,
  dot,
  faded,
  mirrored,
  places,
  put,
  shape,
  stroke,
  tube,
  turned,
} from '../parts/pen.ts';
import { wall } from '../surface.ts';

/**
 * The dress function is optional: crystal-diamond has none and relies on its profile, faces and
 * band alone.
 */
export const crystals: Designs = {
  'crystal-diamond': {
    profile: wall('151 190, 212 186, 294 256, 422 334, 745 230, 1006 70'),
    faces: 6,
    band: 22,
  },
  'crystal-amethyst': {
    profile: wall('151 150, 206 150, 330 224, 900 224, 960 190'),
    faces: 3,
    cut: 'prism',
    metal: 'night',
    band: 20,
    // The shards are split between behind and before so that the cluster wraps around the foot of
    // the jar instead of lying flat on it.
    dress: ({ light, deep, edge }) => {
      // One string serves the six places listed below, where the four numbers give position, size
      // and turn, so a change of colour here reaches the whole cluster.
      const shard = crystal(light, deep, edge);
      return {
        behind: both(copies('176 960 4 -5, 120 990 2.7 -9', shard)),
        before: both(
          copies('112 1022 1.4 -20, 150 1036 2.2 -10, 224 1046 1.5 -3, 288 1052 1 6', shard),
        ),
      };
    },
  },
  'crystal-ruby': {
    profile: wall('151 206, 196 206, 300 306, 440 338, 580 326, 720 250, 830 130'),
    faces: 7,
    metal: 'gold',
    band: 30,
    // The ball at 40 548 caps the arm, which ends at 42 560. The foot starts at 816, above the
    // profile's last height of 830, so the two overlap, and the stone goes on top of the foot.
    dress: ({ metal: [dark] }) => ({
      before:
        both(
          tube('M246 850C150 800 70 700 42 560', 30, 'url(#gold)', dark),
          dot(40, 548, 26, 'url(#coin)', dark, 5),
        ) +
        turned('816 136, 850 150, 880 70, 920 64, 960 190, 990 210', 'url(#gold)', dark) +
        put([360, 892, 1.1], stone('url(#jelly)')),
    }),
  },
  'crystal-sapphire': {
    profile: wall(
      '151 136, 196 160, 300 236, 430 278, 570 288, 710 274, 840 226, 930 150, 968 110',
    ),
    faces: 4,
    metal: 'silver',
    band: 20,
    // A stud is three shapes laid over each other, largest first: a metal disc of radius 29, a
    // pearl of 20 that leaves a rim of 9, and a small white lozenge. Another order would bury the
    // smaller ones.
    dress: ({ surface, metal: [dark] }) => ({
      before:
        studs(
          surface,
          214,
          920,
          13,
          dot(0, 0, 29, 'url(#metal)', dark, 4) +
            dot(0, 0, 20, 'url(#pearl)', dark, 2) +
            shape('M-13 0L0-14L13 0L0 14Z', '#fff', '#a8bbd4', 2.5),
        ) + around(surface, 962, 3, () => dot(0, 4, 27, 'url(#pearl)', dark, 4)),
    }),
  },
  'crystal-emerald': {
    profile: wall('151 216, 190 216, 290 318, 840 318, 960 216'),
    faces: 2,
    cut: 'prism',
    metal: 'gold',
    band: 24,
    // Here places reads pairs that are not positions: how far a frame is set in, and its opacity.
    // The inner frames are fainter, which makes the cut look deep.
    dress: ({ light, deep, metal: [dark] }) => ({
      painted: places('0 0.85, 44 0.7, 92 0.55', (inset, opacity) => {
        // With an inset of 44 the frame's left side is at 104, its top at 294 and its bottom at
        // 916.
        const [left, top, low] = [60 + inset, 250 + inset, 960 - inset];
        // Only the left half is listed, top to bottom, with the corners cut off by 96. For an
        // inset of 44 it runs 200 294, 104 390, 104 820, 200 916. An inset above 204 would push
        // the first point past the middle at 360.
        const d = mirrored([left + 96, top], [left, top + 96], [left, low - 96], [left + 96, low]);
        return faded(opacity, stroke(d, deep, 15), stroke(d, light, 7));
      }),
      before:
        both(places('58 306, 58 842', (x, y) => dot(x, y, 32, 'url(#coin)', dark, 5))) +
        both(dot(152, 972, 26, 'url(#coin)', dark, 5)),
    }),
  },
  'crystal-frost': {
    profile: wall(
      '151 214, 200 226, 260 210, 330 276, 440 262, 560 296, 690 274, 800 300, 930 270, 980 210',
    ),
    faces: 4,
    cut: 'prism',
    // The icicles hang from height 190. The large snowflake is drawn twice, first in the edge
    // colour with 10 and then in white with 6, so the darker one shows around it.
    dress: ({ surface, deep, edge }) => ({
      before:
        around(surface, 190, 11, (index) => {
          // The table has one length for each of the 11 icicles, uneven on purpose of the look.
          // Index 3 gives 190, and its highlight then ends at 95. A higher count in around would
          // give the extra ones 80.
          const long = [70, 150, 90, 190, 110, 66, 130, 84, 170, 100, 60][index] ?? 80;
          return (
            shape(`M-24-20L0 ${long}L24-20Z`, '#f2fdff', deep, 4) +
            stroke(`M-8-4L-2 ${long * 0.5}`, '#fff', 6)
          );
        }) +
        put([360, 590, 3.1], snowflake(edge, 10), snowflake('#fff', 6)) +
        both(
          copies(
            '130 1026 1.8 -16, 196 1040 1.3 -4, 84 1036 0.95 -24',
            crystal('#f2fdff', deep, edge),
          ),
        ),
    }),
  },
  'crystal-prism': {
    profile: wall('151 116, 196 116, 930 336, 968 330'),
    faces: 2,
    cut: 'prism',
    metal: 'silver',
    band: 26,
    // Neighbouring colour bands share an edge: the first ends at 336 on the left and 594 on the
    // right, exactly where the second starts, so the half clear colours never overlap. The fan
    // spans 330 to 366 at x = 360, where the white beam arrives at 346 and the sparkle covers the
    // meeting point.
    dress: ({ surface, metal: [dark] }) => ({
      painted:
        ['#fb7185', '#fb923c', '#fde047', '#4ade80', '#38bdf8', '#a78bfa']
          .map(
            (colour, index) =>
              `<path d="M360 ${330 + index * 6}L720 ${520 + index * 74}V${594 + index * 74}L360 ${336 + index * 6}Z" fill="${colour}" opacity=".72"/>`,
          )
          .join('') + stroke('M40 640L360 346', '#fff', 13, 0.9),
      before: belt(surface, 930, 972, 'url(#metal)', dark) + put([360, 346, 2.6], sparkle()),
    }),
  },
  'crystal-moonstone': {
    profile: wall(
      '151 120, 184 126, 220 180, 300 250, 420 292, 540 292, 660 250, 760 168, 790 130',
    ),
    metal: 'silver',
    band: 24,
    // The crescent is one closed path: it goes down the outer curve to 690 640 and returns along
    // the inner one to its start. Both curves must keep those two shared tips.
    dress: ({ metal: [dark] }) => ({
      before:
        shape(
          'M208 252C20 390 30 760 300 866C500 940 670 800 690 640C600 800 440 850 300 770C150 690 110 470 208 252Z',
          'url(#metal)',
          dark,
          5,
        ) +
        stroke('M122 420C90 600 170 780 320 832', '#fff', 9, 0.9) +
        turned('866 60, 900 44, 940 60, 972 180, 1002 200', 'url(#metal)', dark) +
        copies('606 250 1.2 0, 650 340 0.7 0, 560 180 0.6 0', sparkle('#fff', 34)),
    }),
  },
  'crystal-sunstone': {
    profile: wall('151 142, 190 148, 250 186, 350 216, 480 226, 610 216, 710 184, 780 140'),
    faces: 6,
    metal: 'gold',
    band: 28,
    // The circle of radius 232 is added to the burst's path, and evenodd turns it into a hole
    // whatever direction it runs in. It takes two half arcs, because an SVG arc that ends where it
    // starts draws nothing.
    dress: ({ metal: [dark] }) => ({
      behind: put(
        [360, 470],
        shape(
          `${burst(16, 246, 346, 292)}M-232 0A232 232 0 0 0 232 0A232 232 0 0 0-232 0Z`,
          'url(#gold)',
          dark,
          6,
          'fill-rule="evenodd"',
        ),
      ),
      before:
        turned('766 146, 800 150, 840 62, 900 62, 950 180, 990 206', 'url(#gold)', dark) +
        put([360, 868], stone('url(#jelly)')),
    }),
  },
  'crystal-rose-quartz': {
    profile: wall(
      '151 214, 200 206, 300 264, 400 296, 560 190, 640 176, 760 268, 880 290, 980 220',
    ),
    faces: 6,
    metal: 'rose',
    band: 22,
    // The garland lies at height 600, near the waist of the profile, so the three uses of 600
    // belong together. The stem comes first, then leaves, then roses on top. The turn grows with
    // the index to avoid identical copies, and index 2, the middle rose, is enlarged to 1.35.
    dress: ({ surface }) => ({
      before:
        stroke(line(surface.arc(600)), '#3f6212', 12) +
        around(surface, 600, 4, (index) =>
          put([0, 0, 0.7, index * 97], leaf('#86efac', '#14532d')),
        ) +
        around(surface, 600, 5, (index) =>
          put([0, 0, index === 2 ? 1.35 : 0.95, index * 40], rose()),
        ),
    }),
  },
  'crystal-obsidian': {
    profile: wall('151 170, 210 190, 330 310 14, 470 268 -22, 620 322 10, 790 236 -12, 990 110 6'),
    faces: 5,
    metal: 'iron',
    band: 30,
    // No colours are taken from the arguments, so the glow stays orange whatever palette is
    // passed.
    dress: () => {
      // The last two parts are side branches. They start at 176 470 and 560 600, which are points
      // of the main cracks, so those points have to move in both places.
      const cracks =
        'M96 420L176 470L150 560L232 640L206 730L280 800L268 900M640 540L560 600L590 690L506 760L520 850L440 920M176 470L250 450M560 600L500 570';
      // The same path is stroked three times, wide and half clear first, narrow and pale last,
      // which gives a hot core inside a glow.
      return {
        before: faded(
          0.95,
          stroke(cracks, '#f97316', 17, 0.5),
          stroke(cracks, '#fb923c', 9),
          stroke(cracks, '#fff3c4', 4),
        ),
      };
    },
  },
  'crystal-celestite': {
    profile: wall(
      '140 196, 176 204, 206 186, 270 244, 380 316, 540 336, 700 316, 850 240, 930 180',
    ),
    // The five shards outside both are not repeated on the other side: two fill the middle of the
    // base, and three grow from the right shoulder only.
    dress: ({ light, deep, edge }) => {
      // Shared by the mirrored and the single shards, so they match in colour.
      const shard = crystal(light, deep, edge);
      return {
        before:
          both(
            copies('120 1004 1.4 -24, 152 1016 2.2 -10, 214 1032 1.9 -5, 268 1044 1.5 -3', shard),
          ) +
          copies(
            '330 1050 1.2 -3, 392 1050 1.35 5, 606 330 0.9 46, 576 296 1.4 30, 534 262 0.95 12',
            shard,
          ),
      };
    },
  },
};
