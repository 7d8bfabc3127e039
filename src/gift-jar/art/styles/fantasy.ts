/*
 * Draws the jars shaped as props from games and stories: potions, a lamp, a chest, a shield, a
 * reactor and more. A design gives a profile and settings, and its dress function returns SVG
 * strings keyed by where they belong, such as behind, inside, painted or before. Larger designs
 * first build a reusable piece as a constant or small function and then place it several times.
 * Outlines often come from stroking one path twice, wide and dark, then narrow and light, so
 * reversing such a pair would hide the lighter one. Literal coordinates are laid out around x =
 * 360 and depend on the profile beside them.
 */
import { line } from '../curve.ts';
import type { Designs } from '../design.ts';
import { bow } from '../parts/cloth.ts';
import { dragonHead } from '../parts/dragon.ts';
import { stone } from '../parts/jewels.ts';
import { heart, sparkle, star } from '../parts/nature.ts';
import {
  around,
  belt,
  both,
  dot,
  places,
  put,
  shape,
  spin,
  stroke,
  tube,
  turned,
} from '../parts/pen.ts';
import { wall } from '../surface.ts';
import { cork } from './classic.ts';

/**
 * Heights used in dress are tied to the profile above them. The hourglass shows it: its narrowest
 * point is at 560, and the belt from 540 to 580 and the stone at 560 are set there.
 */
export const fantasy: Designs = {
  'fantasy-mana-potion': {
    profile: wall(
      '130 116, 156 118, 180 88, 330 84, 400 150, 500 266, 640 322, 780 306, 900 226, 960 150',
    ),
    // The string ends at 574 316, which is 44 above the cork's position and so at its top. In the
    // emblem, the eight dots start from 0 -132 on a ring of radius 132, so they sit on its line.
    // Changing that radius means changing the dot too.
    dress: ({ surface, light, edge, metal: [dark] }) => ({
      before:
        stroke(line(surface.arc(240)), '#8a6a34', 12) +
        stroke('M446 246C520 250 560 270 574 316', '#8a6a34', 7) +
        cork(578, 360, 12) +
        belt(surface, 320, 350, 'url(#metal)', dark) +
        put(
          [360, 640],
          dot(0, 0, 132, 'none', edge, 20),
          dot(0, 0, 132, 'none', light, 9),
          spin(8, dot(0, -132, 13, '#fff', edge, 5)),
          shape('M44-78A88 88 0 1 0 78 44A72 72 0 0 1 44-78Z', light, edge, 8),
          put([40, -14], sparkle('#fff', 52)),
        ) +
        put([110, 400], sparkle(light, 40)) +
        put([648, 470], sparkle(light, 30)),
    }),
  },
  'fantasy-hp-potion': {
    profile: wall('130 122, 154 124, 176 92, 360 92, 430 120, 930 330, 976 316'),
    metal: 'gold',
    // The cork leans the other way from the one on the mana potion, with its string ending near
    // its top again. The white heart of 120 under the red one of 92 shows as a border. The gems at
    // 956 run along the middle of the lower belt, 936 to 974.
    dress: ({ surface, edge, metal: [dark] }) => ({
      before:
        belt(surface, 330, 372, 'url(#gold)', dark) +
        stroke('M268 230Q200 240 170 290', '#8a6a34', 7) +
        cork(160, 330, -14) +
        put(
          [360, 700],
          heart(120, '#fff', edge, 10),
          heart(92, 'url(#ruby)', edge, 6),
          shape('M-14-46H14V-14H46V14H14V46H-14V14H-46V-14H-14Z', '#fff', edge, 5),
        ) +
        both(tube('M252 350C180 360 170 440 214 470', 16, 'url(#gold)', dark)) +
        belt(surface, 936, 974, 'url(#gold)', dark) +
        around(surface, 956, 9, () => dot(0, 0, 11, 'url(#ruby)', dark, 3)),
    }),
  },
  'fantasy-aladdin-lamp': {
    profile: wall(
      '194 126, 230 130, 270 116, 330 156, 440 262, 560 300, 680 262, 770 160, 800 110',
    ),
    metal: 'gold',
    band: 32,
    // The spout, flame and handle go behind so that the body hides where they join it, and the
    // flame follows the spout to stand over its lip. The collar is half a shape that ends on x =
    // 360, where its mirrored twin meets it. Index 2 is the middle of five stones and is drawn at
    // 1.5.
    dress: ({ surface, metal: [dark, , bright] }) => ({
      behind:
        shape(
          'M560 640C656 640 616 470 692 410L634 380C586 420 596 500 540 500Z',
          'url(#gold)',
          dark,
          7,
        ) +
        shape(
          'M668 382C608 344 618 286 648 250C662 232 662 200 650 170C698 204 706 250 692 282C704 280 704 268 702 258C710 320 700 360 686 384Z',
          'url(#coin)',
          '#c2410c',
          6,
        ) +
        tube('M170 460C40 360 0 520 60 590C100 630 150 610 150 580', 32, 'url(#gold)', dark),
      before:
        belt(surface, 256, 292, 'url(#gold)', dark) +
        both(
          shape(
            'M62 560C90 740 240 800 360 800V700C250 700 140 660 62 560Z',
            'url(#gold)',
            dark,
            6,
          ),
        ) +
        around(
          surface,
          640,
          5,
          (index) => put([0, 34, index === 2 ? 1.5 : 1], stone('url(#jelly)')),
          0.8,
        ) +
        around(
          surface,
          400,
          5,
          () =>
            stroke('M-22 16C-40-20 0-40 12-14C16 4-8 8-6-6', dark, 12) +
            stroke('M-22 16C-40-20 0-40 12-14C16 4-8 8-6-6', bright, 6),
        ) +
        turned('790 118, 824 124, 850 62, 890 62, 940 190, 970 204', 'url(#gold)', dark),
    }),
  },
  'fantasy-witch-cauldron': {
    profile: wall('205 290, 246 296, 276 262, 360 318, 500 344, 650 330, 780 260, 850 170'),
    metal: 'iron',
    band: 48,
    // A bubble's highlight is worked out from its radius: 190 130 42 gets a white dot at about 177
    // 115 with radius 10. The defaults of 0 stand in for a number a row might lack. The third leg
    // is outside both because it stands on the middle line, from 330 to 390.
    dress: ({ surface, light, deep, metal: [dark, , bright] }) => ({
      behind:
        [
          [190, 130, 42],
          [276, 80, 28],
          [450, 110, 48],
          [540, 60, 24],
          [360, 150, 30],
        ]
          .map(
            ([x = 0, y = 0, r = 0]) =>
              dot(x, y, r, light, deep, 6) + dot(x - r * 0.3, y - r * 0.35, r * 0.24, '#fff'),
          )
          .join('') + both(tube('M90 330C10 330 10 470 60 480', 24, 'url(#metal)', dark, bright)),
      before:
        shape(
          'M80 232C90 300 130 380 150 330C166 300 180 340 196 390C214 440 236 390 240 340C250 300 290 320 300 350C310 372 330 350 330 300Q180 280 80 232Z',
          light,
          deep,
          6,
        ) +
        stroke('M120 270Q180 300 260 306', '#fff', 9, 0.8) +
        put(
          [400, 560],
          shape('M-78 20C-110-100 110-100 78 20L44 30V74H-44V30Z', '#f8fafc', dark, 8),
          dot(-32, -10, 21, dark),
          dot(32, -10, 21, dark),
          shape('M0 12L10 32H-10Z', dark),
          stroke('M-18 46V70M0 46V70M18 46V70', dark, 7),
        ) +
        both(
          shape(
            'M170 800C150 900 110 960 100 1020H170C190 950 220 900 260 860Z',
            'url(#metal)',
            dark,
            7,
          ),
        ) +
        shape('M330 860H390L382 1036H338Z', 'url(#metal)', dark, 7) +
        around(surface, 760, 7, () => dot(0, 0, 13, bright, dark, 4)),
    }),
  },
  'fantasy-treasure-chest': {
    profile: wall('194 318, 250 318, 900 304, 960 304'),
    faces: 1,
    metal: 'gold',
    band: 40,
    // The dress function has a body of its own because the straps need a helper that uses the
    // metal tone passed in.
    dress: ({ metal: [dark], edge }) => {
      // A vertical strap centred on x. The brown stroke of 48 on the dark 62 leaves an edge of 7
      // on either side, and the highlight lies 15 to the left. The rivets take only their heights
      // from the list, since their x comes from the strap; the zeros there are fillers.
      const strap = (x: number) =>
        stroke(`M${x} 216V964`, '#1c1410', 62) +
        stroke(`M${x} 216V964`, '#7a5430', 48) +
        stroke(`M${x - 15} 220V960`, '#d9a866', 7, 0.9) +
        places('0 270, 0 420, 0 560, 0 700, 0 840, 0 930', (_, y) =>
          dot(x, y, 11, 'url(#coin)', dark, 3),
        );
      // The open lid is built from back to front: shell, lining, gold corners, coins, then gems.
      // On the front, the vertical straps end at 964, and the level strap, covering 942 to 994, is
      // drawn later to hide those ends. The lock plate comes before its keyhole, which would
      // vanish beneath it.
      return {
        behind:
          shape(
            'M30 190V120C34 40 90 16 160 16H560C630 16 686 40 690 120V190Z',
            '#92400e',
            '#2c1206',
            8,
          ) +
          shape(
            'M76 196V132C80 84 116 62 170 62H550C604 62 640 84 644 132V196Z',
            edge,
            '#2c1206',
            6,
          ) +
          both(
            shape('M120 22L176 16V64L136 72Z', 'url(#gold)', dark, 5),
            shape('M26 140H80V196H26Z', 'url(#gold)', dark, 5),
          ) +
          places(
            '150 168 34, 216 150 38, 290 166 34, 350 142 40, 420 164 36, 494 148 38, 566 168 34',
            (x, y, r) => dot(x, y, r, 'url(#coin)', dark, 5),
          ) +
          put([262, 120, 0.9], stone()) +
          put([456, 116, 0.9], stone('url(#pearl)')),
        before:
          both(strap(134)) +
          both(shape('M40 880L140 990H40Z', 'url(#gold)', dark, 6)) +
          stroke('M44 968H676', '#1c1410', 52) +
          stroke('M44 968H676', '#7a5430', 40) +
          stroke('M44 956H676', '#d9a866', 6) +
          put(
            [360, 300],
            shape('M-80-90H80V30Q80 96 0 112Q-80 96-80 30Z', 'url(#gold)', dark, 8),
            dot(0, -12, 26, '#1c1410'),
            shape('M-11-4H11L21 58H-21Z', '#1c1410'),
          ),
      };
    },
  },
  'fantasy-royal-shield': {
    profile: wall('173 300, 210 322, 330 334, 500 318, 660 262, 810 160, 930 52, 972 0'),
    isBent: true,
    metal: 'gold',
    band: 26,
    // The stacked strokes and the crossed swords reuse the two pieces defined first, so the rim
    // and both blades can be changed in one place.
    dress: ({ deep, edge, metal: [dark, , bright] }) => {
      // Left open at the top, from 48 214 round the point at 360 984 to 672 214. It runs along the
      // shield's border by hand and does not follow the profile.
      const frame = 'M48 214C20 520 110 800 360 984C610 800 700 520 672 214';
      // Drawn pointing straight up around the origin, so that one turn can tilt it. The guard,
      // from 176, covers the blade's end at 180, and the pommel at 306 with radius 24 covers the
      // end of the grip at 290.
      const sword =
        shape('M-15-330L0-366L15-330V180H-15Z', '#eef3f9', '#3a4658', 6) +
        stroke('M0-330V160', '#8795a8', 5) +
        shape('M-74 176H74V206H-74Z', 'url(#gold)', dark, 6) +
        shape('M-14 206H14V290H-14Z', '#7a0f1d', dark, 5) +
        dot(0, 306, 24, 'url(#coin)', dark, 5);
      // Turning the same sword by 40 and -40 around 360 590 makes the cross. On the front, strokes
      // of 50, 38 and 9 build the rim, with 6 of dark left on either side. The stone at 974 comes
      // last and covers the tip of the rim.
      return {
        behind: put([360, 590, 1.28, 40], sword) + put([360, 590, 1.28, -40], sword),
        before:
          stroke(frame, dark, 50) +
          stroke(frame, '#e0a52f', 38) +
          stroke(frame, bright, 9) +
          both(
            places('44 300, 54 480, 118 680, 232 860', (x, y) =>
              dot(x, y, 14, 'url(#bead)', dark, 4),
            ),
          ) +
          put(
            [360, 500],
            shape('M-110 70L-130-60L-66-6L0-104L66-6L130-60L110 70Z', 'url(#coin)', dark, 8),
            shape('M-112 80H112V110H-112Z', 'url(#coin)', dark, 8),
            dot(0, 30, 19, 'url(#ruby)', dark, 4),
            dot(-62, 40, 13, deep, dark, 4),
            dot(62, 40, 13, deep, dark, 4),
          ) +
          put([360, 974, 1.2], stone('url(#jelly)', edge)),
      };
    },
  },
  'fantasy-dragon-egg': {
    profile: wall('162 150, 200 172, 320 240, 470 296, 640 318, 780 292, 890 214, 940 150'),
    metal: 'bronze',
    // The small pieces are defined before the return so that the rows of scales and the pair of
    // claws can share them.
    dress: ({ surface, light, deep, edge, metal: [dark] }) => {
      // Centred on x = 0, because around moves a piece to its place on the surface. It is 84 high,
      // a little less than the 90 between rows, so the rows nearly touch.
      const scale = 'M-46-30Q-44 34 0 54Q44 34 46-30';
      // A row is one scale repeated count times at height y, with a white glint drawn after the
      // darker edge.
      const row = (y: number, count: number) =>
        around(
          surface,
          y,
          count,
          () => stroke(scale, edge, 9, 0.55) + stroke('M-30-6Q-24 24 0 38', '#fff', 5, 0.7),
          0.97,
        );
      // Only the left claw; both supplies the right one. The middle claw is symmetrical and has a
      // path of its own.
      const claw = 'M92 690C40 800 70 940 214 1004L262 962C170 900 130 820 150 716L112 742Z';
      // Six rows from 330 to 780 alternate between 6 and 7 scales, starting with 6, so scales in
      // neighbouring rows do not line up. The dragon's head goes behind, which lets the egg and
      // the jagged piece of shell cover its neck.
      return {
        painted: [330, 420, 510, 600, 690, 780]
          .map((y, index) => row(y, index % 2 ? 7 : 6))
          .join(''),
        behind: put([500, 146, 1.08, -14], dragonHead(deep, edge, light)),
        before:
          shape(
            'M206 168L236 250L280 190L318 272L360 200L402 272L440 190L484 250L514 168Q360 212 206 168Z',
            '#fff7ed',
            edge,
            7,
          ) +
          both(shape(claw, 'url(#metal)', dark, 7)) +
          shape('M318 1000Q300 880 360 800Q420 880 402 1000Z', 'url(#metal)', dark, 7) +
          turned('950 176, 976 190, 1006 250, 1026 256', 'url(#metal)', dark),
      };
    },
  },
  'fantasy-fishbowl': {
    profile: wall(
      '184 236, 204 244, 240 222, 320 292, 460 342, 620 344, 770 300, 880 216, 920 180',
    ),
    // The coral and fish are plain strings made once, then placed twice with different size, tilt
    // or colour.
    dress: ({ edge }) => {
      // The root is at the origin, so the position given to put is where the coral stands. The
      // later parts of the path are side branches.
      const coral =
        'M0 0C-10-60-60-70-64-130M-18-50C20-80 16-130 30-170M6-100C40-100 66-130 64-166M-54-96C-90-100-100-130-98-160';
      // The fish faces left, with its eye at -40 and its tail out to 150. Body, fin, stripe and
      // eye are in paint order, and the white glint has to follow the dark eye.
      const fish =
        shape(
          'M-70 0C-40-52 40-52 66-6C90-50 130-56 150-40C130-16 130 16 150 40C130 56 90 50 66 6C40 52-40 52-70 0Z',
          '#fb923c',
          '#8a2a0a',
          7,
        ) +
        shape('M-10-40C10-74 50-66 56-34Z', '#fdba74', '#8a2a0a', 6) +
        stroke('M-16-30Q2 0-16 30', '#fff', 12) +
        dot(-40, -8, 9, '#2b1a2e') +
        dot(-43, -11, 3, '#fff');
      // The sand is last inside because it hides the roots of the coral and weeds: the corals
      // stand at 880 and 890, below its surface. The second fish needs a group with scale(-1 1) to
      // face right, as put is given a single size. Bubbles are stroked 7 wide and then 4 in white,
      // leaving 1.5 of edge colour on either side.
      return {
        inside:
          put([190, 880, 1.5, -6], stroke(coral, '#9f1239', 36), stroke(coral, '#fb7185', 24)) +
          put([560, 890, 1.25, 10], stroke(coral, '#92400e', 36), stroke(coral, '#fdba74', 24)) +
          stroke(
            'M300 900C260 800 340 760 300 640M430 910C470 820 400 780 440 690',
            '#15803d',
            24,
          ) +
          shape('M60 870Q200 820 360 860T680 850V1000H60Z', '#fde68a', '#b45309', 5),
        before:
          put([500, 430, 1.15, 6], fish) +
          put([232, 560, 0.72, -8], `<g transform="scale(-1 1)">${fish}</g>`) +
          [
            [380, 360, 17],
            [350, 310, 11],
            [396, 280, 8],
            [150, 480, 12],
          ]
            .map(
              ([x = 0, y = 0, r = 0]) =>
                dot(x, y, r, 'none', edge, 7) + dot(x, y, r, 'none', '#fff', 4),
            )
            .join('') +
          stroke('M52 386Q150 416 250 386T460 386T668 386', '#fff', 9, 0.8),
      };
    },
  },
  'fantasy-hourglass': {
    profile: wall(
      '140 246, 190 250, 300 240, 420 180, 510 96, 560 88, 610 100, 700 186, 820 244, 930 250',
    ),
    metal: 'gold',
    band: 40,
    // Pillars at x = 150 stand behind the glass and thicker ones at 66 in front, which gives the
    // frame depth. The balls are drawn after the front pillars so that they sit on them. The base
    // starts at 930 with 290 against the profile's 250, so it stands out by 40.
    dress: ({ surface, metal: [dark] }) => ({
      behind: both(tube('M150 200V960', 34, 'url(#gold)', dark)),
      before:
        both(
          shape('M36 130H106L118 190H36Z', 'url(#gold)', dark, 6),
          tube('M66 150V990', 40, 'url(#gold)', dark),
          places('66 330, 66 560, 66 790', (x, y) => dot(x, y, 31, 'url(#coin)', dark, 5)),
        ) +
        belt(surface, 540, 580, 'url(#gold)', dark) +
        turned('930 290, 960 326, 990 326, 1010 318', 'url(#gold)', dark) +
        put([360, 560, 1.2], stone()) +
        around(surface, 880, 9, () => shape('M0-40L22 0L0 20L-22 0Z', '#fde68a', dark, 4)),
    }),
  },
  'scifi-neon-reactor': {
    profile: wall('151 216, 200 216, 230 190, 290 236, 820 236, 880 190, 920 214, 960 214'),
    metal: 'steel',
    band: 46,
    // The glowing hoops are split into a front and a back half, so that they can pass around the
    // vessel.
    dress: ({ surface, light, deep, metal: [dark] }) => {
      // The front half of a hoop at height y. It has to share its ends with far, or the hoop
      // breaks at the sides.
      const ring = (y: number) => {
        // The same 326 and 58 are written out in far, as are the ends 34 and 686 that follow from
        // 360 - 326 and 360 + 326, so a change here has to be repeated there.
        const [rx, ry] = [326, 58];
        // For y = 380 this gives M34 380A326 58 0 0 0 686 380. The last flag, 0, makes the arc
        // from left to right bulge downwards, towards the viewer.
        const near = `M${360 - rx} ${y}A${rx} ${ry} 0 0 0 ${360 + rx} ${y}`;
        // Widest and faintest first: the strokes narrow from 46 to 5 while the colour goes from
        // deep to white, which reads as a glowing tube.
        return (
          stroke(near, deep, 46, 0.45) +
          stroke(near, deep, 26) +
          stroke(near, light, 14) +
          stroke(near, '#fff', 5)
        );
      };
      // The back half has the same ends but flag 1, so it bulges upwards. It has two strokes
      // instead of four and therefore looks dimmer.
      const far = (y: number) =>
        stroke(`M34 ${y}A326 58 0 0 1 686 ${y}`, deep, 24) +
        stroke(`M34 ${y}A326 58 0 0 1 686 ${y}`, light, 11);
      // The far halves go behind and the near ones before, using the same three heights; the lists
      // must stay equal. The lamps on the belt alternate by index, so the seven begin and end with
      // deep. Three turned copies of one blade make the sign at the bottom, and the small dot is
      // drawn over their centre.
      return {
        behind:
          [380, 560, 740].map(far).join('') +
          both(shape('M40 900H170V1000H40Z', '#474c5e', dark, 6)),
        before:
          [380, 560, 740].map(ring).join('') +
          belt(surface, 840, 920, 'url(#metal)', dark) +
          around(surface, 880, 7, (index) =>
            shape('M-22-14H22V14H-22Z', index % 2 ? light : deep, dark, 5),
          ) +
          turned('920 250, 950 316, 1010 330, 1026 320', 'url(#metal)', dark) +
          both(tube('M80 970C20 940 20 300 150 232', 26, '#474c5e', dark, light)) +
          put(
            [360, 1010],
            dot(0, 0, 38, '#14161f', light, 6),
            spin(3, shape('M-7-12L-17-30Q0-36 17-30L7-12Z', light)),
            dot(0, 0, 6, light),
          ),
      };
    },
  },
  'scifi-space-capsule': {
    profile: wall('151 150, 196 170, 300 224, 440 258, 600 262, 740 244, 840 206'),
    metal: 'steel',
    band: 34,
    // The window frame is a ring of radius 120, with a pale stroke of 30 on a dark 42. Its eight
    // bolts are one dot at 0 -120 turned in steps of 45, so they stay on the ring only while both
    // radii match. The ball at 566 54 covers the tip of the aerial, and the pale flame is drawn
    // inside the orange one.
    dress: ({ surface, metal: [dark] }) => ({
      behind:
        both(
          shape('M140 560C60 620 30 760 40 900L170 830Z', '#ef4444', '#7f1020', 7),
          shape('M70 700C50 760 46 820 48 872L90 850Z', '#fecaca'),
        ) +
        stroke('M470 170L560 60', dark, 13) +
        dot(566, 54, 24, 'url(#ruby)', '#7f0d2a', 5),
      before:
        belt(surface, 300, 340, 'url(#metal)', dark) +
        around(surface, 320, 9, () => dot(0, 0, 8, '#fff', dark, 3)) +
        put(
          [360, 520],
          dot(0, 0, 120, 'none', dark, 42),
          dot(0, 0, 120, 'none', '#e2e8f0', 30),
          ...[0, 45, 90, 135, 180, 225, 270, 315].map((turn) =>
            put([0, 0, 1, turn], dot(0, -120, 8, dark)),
          ),
        ) +
        belt(surface, 700, 760, '#ef4444', '#7f1020') +
        put([360, 745], star(24, '#fff')) +
        turned('836 210, 870 200, 900 140, 930 150', 'url(#metal)', dark) +
        shape(
          'M240 950C250 1010 300 1020 310 1060C330 1020 350 1030 360 1070C370 1030 390 1020 410 1060C420 1020 470 1010 480 950Z',
          '#fb923c',
          '#b91c1c',
          7,
        ) +
        shape('M300 952C310 990 340 990 360 1030C380 990 410 990 420 952Z', '#fef08a'),
    }),
  },
  'fantasy-gift-box': {
    profile: wall('194 326, 284 326, 296 296, 990 296'),
    faces: 1,
    band: 0,
    // Its one helper piece is the ribbon across a lower corner; the rest of the wrapping is placed
    // directly.
    dress: ({ light, deep, edge }) => {
      // A slanted strip for the lower left corner. Its ends lie on the box: x = 64 is 360 - 296,
      // from the profile's last pair, and y = 990 is that pair's height. A new box width or height
      // needs new numbers here.
      const corner = 'M64 720L64 760L294 990H334Z';
      // The tilted lid goes behind, and the rim from 194 to 290 is drawn in front. The ribbon is
      // 88 wide on both, -44 to 44 on the lid and 316 to 404 on the rim, so the two read as one.
      // The bow is last because it covers the ribbon at 292.
      return {
        behind: put(
          [360, 118, 1, -6],
          shape('M-316-46H316V40H-316Z', deep, edge, 7),
          shape('M-316-46H316V-26H-316Z', light),
          shape('M-44-46H44V40H-44Z', '#fff', edge, 6),
          shape(
            'M-8-50C-50-110-120-100-110-66C-100-40-40-40-8-50ZM8-50C50-110 120-100 110-66C100-40 40-40 8-50Z',
            '#fff',
            edge,
            7,
          ),
        ),
        before:
          shape('M34 194H686V290H34Z', 'url(#jelly)', edge, 7) +
          stroke('M52 212H668', '#fff', 8, 0.85) +
          shape('M316 194H404V290H316Z', '#fff', edge, 6) +
          both(shape(corner, '#fff', edge, 6)) +
          places(
            '170 420 34, 540 400 26, 590 600 36, 130 600 24, 250 330 18, 470 330 16',
            (x, y, size) => put([x, y, 1, 12], star(size, '#fff', edge, 5)),
          ) +
          put([360, 292, 1.05], bow('#fff', deep, edge)),
      };
    },
  },
};
