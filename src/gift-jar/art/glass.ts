/*
 * Turns a vessel into three SVG texts. The surface computed from its profile and faces is handed
 * to both rearOf and nearOf, so the layers share one silhouette and one rim height and fit when
 * laid over each other. Gifts belong between back and front, and paint order within a layer is the
 * order of its text.
 */
import { type Art, fixed, HEIGHT, line, WIDTH } from './curve.ts';
import { lights } from './light.ts';
import { paints } from './paint.ts';
import { feathered, haze } from './soft.ts';
import { type Surface, surfaceOf } from './surface.ts';
import type { Vessel } from './vessel.ts';

export interface Layers {
  /** Behind the gifts. */
  readonly back: Art;
  /** Over them. */
  readonly front: Art;
  /**
   * Both layers in one picture, with nothing between them.
   */
  readonly full: Art;
}

/** Draws a glass vessel: its profile gives the silhouette, the walls, the light and the two layers. */
export function drawVessel(vessel: Vessel): Layers {
  const surface = surfaceOf(vessel.profile, vessel.faces);
  // Every file gets these definitions, because ids such as glass and inside are looked up within
  // the same document.
  const defs = `<defs><path id="glass" d="${surface.outline}"/><clipPath id="inside"><use href="#glass"/></clipPath>${paints(vessel.palette)}</defs>`;
  const back = rearOf(vessel, surface);
  const front = nearOf(vessel, surface);
  // Line breaks and the indent after them are removed, not replaced by a space. A drawing part
  // must therefore not rely on a line break to separate two numbers or attributes.
  const file = (content: Art) =>
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${WIDTH} ${HEIGHT}">${defs}${content}</svg>`.replace(
      /\n\s*/g,
      '',
    );
  return { back: file(back), front: file(front), full: file(back + front) };
}

/** How much of the vessel's top the rim takes. */
const lipOf = ({ band }: Vessel) => band || 30;

function rearOf(vessel: Vessel, surface: Surface): Art {
  const { top, floor, outline, collar, neck, radius, middle, isFlat } = surface;
  const { band, palette, scene = '', behind = '' } = vessel;
  const depth = floor - top;
  // The rear rim passes -1 to collar and neck, where the front layer leaves that argument out.
  const far = collar(top, top + lipOf(vessel), -1);

  // The scene is clipped twice: the even-odd rule cuts the collar out of the outline, and the
  // surrounding group drops what lies outside the glass. Without a scene its clip path isn't
  // written either. The pool ellipse is for flat floors.
  return `${behind}
    <use href="#glass" fill="url(#rear)"/>
    <use href="#glass" fill="url(#air)"/>
    <g clip-path="url(#inside)">
      ${scene && `<clipPath id="wall"><path clip-rule="evenodd" d="${outline}${collar(top, top + lipOf(vessel))}"/></clipPath><g clip-path="url(#wall)">${scene}</g>`}
      ${haze(palette.deep, 120, 72, 0.45, 16)}
      ${isFlat ? `<ellipse cx="${fixed(middle(floor))}" cy="${fixed(floor - depth * 0.035)}" rx="${fixed(radius(floor))}" ry="${fixed(radius(floor) * 0.24)}" fill="url(#pool)"/>` : ''}
    </g>
    <path d="${far}" fill="url(#${band ? 'metal' : 'lip'})"/>
    <path d="${far}" fill="${band ? palette.metal[0] : palette.edge}" opacity=".4"/>
    <path d="${line(neck(top, -1))}" fill="none" stroke="${band ? '#fff' : palette.light}" stroke-width="4" opacity=".8"/>`;
}

function nearOf(vessel: Vessel, surface: Surface): Art {
  const { palette, painted = '', before = '' } = vessel;
  const { top, collar } = surface;
  // The same lip height as in the rear layer, so both parts of the rim end level: the band's, or
  // 30 where there is none.
  const under = top + lipOf(vessel);

  // Painted ornaments lie under the glass light, while before comes last and may reach past the
  // silhouette. The outline's stroke stays out of the clipped group, which would cut off its outer
  // half. The shadow under the rim starts 2 above the rim's lower edge, and the rim drawn next
  // covers that overlap.
  return `<g clip-path="url(#inside)">
      ${painted}
      <use href="#glass" fill="url(#second)"/>
      ${haze(palette.deep, 58, 30, 0.6)}
      ${haze(palette.edge, 17, 5, 0.75, 5)}
      ${lights(vessel, surface, under)}
    </g>
    <use href="#glass" fill="none" stroke="${palette.edge}" stroke-width="4" opacity=".9"/>
    ${feathered(0.34, 4, (step, one) => `<path d="${collar(under - 2, under + 13 + 9 * step)}" fill="${palette.edge}" opacity="${one}"/>`)}
    ${rim(vessel, surface, under)}
    ${before}`;
}

function rim({ band, palette }: Vessel, { top, collar, neck }: Surface, under: number): Art {
  const dark = band ? palette.metal[0] : palette.edge;
  // The part runs from 0 at the top to 1 at the lower edge: on a band of 50, 0.62 and 0.7 put the
  // dark and white grooves 31 and 35 below the top.
  const groove = (part: number, colour: string, opacity: number) =>
    `<path d="${line(neck(top + (under - top) * part))}" fill="none" stroke="${colour}" stroke-width="2.5" opacity="${opacity}"/>`;
  return `<path d="${collar(top, under)}" fill="url(#${band ? 'metal' : 'lip'})"/>
    ${band ? groove(0.62, dark, 0.55) + groove(0.7, '#fff', 0.7) : ''}
    <path d="${line(neck(under))}" fill="none" stroke="${dark}" stroke-width="3.5" opacity=".8"/>
    <path d="${line(neck(top))}" fill="none" stroke="#fff" stroke-width="5" opacity=".95"/>`;
}
