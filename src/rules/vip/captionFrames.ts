/** The frames around a viewer's avatar. Rows and actions keep them under the same names. */

import { boundedOr, choiceOr, countOr } from '../../lib/otherwise.ts';
import { fieldsOf, textOf } from '../../lib/read.ts';
import { vgvClampPercent } from './values.ts';

/** How the background of an image or a video is taken away. */
export const KEYING_MODES = ['none', 'green', 'black', 'alpha'] as const;
export type KeyingMode = (typeof KEYING_MODES)[number];

/** The first frame lies lowest, the avatar below all of them. */
export interface VipCaptionFrame {
  readonly id: string;
  readonly enabled: boolean;
  readonly url: string;
  readonly mode: KeyingMode;
  /** The centre, in percent. */
  readonly x: number;
  readonly y: number;
  readonly size: number;
}

export const MOST_FRAMES = 8;

type CaptionKey =
  | 'captionFrames'
  | 'captionFrameEnabled'
  | 'captionFrameUrl'
  | 'captionFrameMode'
  | 'captionFrameX'
  | 'captionFrameY'
  | 'captionFrameSize'
  | 'captionAvatarX'
  | 'captionAvatarY'
  | 'captionAnchorX'
  | 'captionAnchorY';

/** A row or an action. */
export type CaptionHolder = { readonly [Key in CaptionKey]?: unknown };

export function vgvCaptionFrameRows(holder: CaptionHolder): readonly VipCaptionFrame[] {
  const { captionFrames } = holder;
  const frames = Array.isArray(captionFrames) ? captionFrames : [onlyFrame(holder)];

  const taken = new Set<string>();
  return frames.slice(0, MOST_FRAMES).map((entry: unknown, index) => {
    const frame = fieldsOf(entry);
    let id = (textOf(frame.id) || `frame-${index}`).slice(0, 80);
    while (taken.has(id)) id += `-${index}`;
    taken.add(id);
    return {
      id,
      enabled: frame.enabled !== false,
      url: textOf(frame.url),
      mode: choiceOr(frame.mode, KEYING_MODES, 'none'),
      x: vgvClampPercent(frame.x, vgvClampPercent(holder.captionFrameX)),
      y: vgvClampPercent(frame.y, vgvClampPercent(holder.captionFrameY, 47)),
      size: frameSizeOf(frame.size ?? holder.captionFrameSize),
    };
  });
}

/** Before there were several, the frame stood in keys of its own. */
function onlyFrame(holder: CaptionHolder) {
  return {
    url: holder.captionFrameUrl,
    mode: holder.captionFrameMode,
    x: holder.captionFrameX ?? holder.captionAvatarX,
    y: holder.captionFrameY ?? holder.captionAvatarY ?? 47,
    size: holder.captionFrameSize,
  };
}

export function frameSizeOf(value: unknown): number {
  return countOr(value, 0) > 0 ? boundedOr(value, 16, 1600, 168) : 168;
}

/** The frames that show something. */
export function vgvSerializeCaptionFrames(holder: CaptionHolder): readonly VipCaptionFrame[] {
  return vgvCaptionFrameRows(holder)
    .map((frame) => ({ ...frame, url: frame.url.trim() }))
    .filter(({ url }) => url !== '');
}

/** What an action keeps of its row's frames; the first one that is on stands in the old keys too. */
export function captionFrameKeys(row: CaptionHolder) {
  if (!Array.isArray(row.captionFrames)) return {};

  const captionFrames = vgvSerializeCaptionFrames(row);
  const lead = captionFrames.find(({ enabled }) => enabled);
  return {
    captionFrames,
    captionFrameEnabled: row.captionFrameEnabled === true,
    captionAnchorX: vgvClampPercent(row.captionAnchorX ?? row.captionFrameX, lead?.x ?? 50),
    captionAnchorY: vgvClampPercent(row.captionAnchorY ?? row.captionFrameY, lead?.y ?? 47),
    captionFrameUrl: lead?.url ?? '',
    captionFrameMode: lead?.mode ?? 'none',
    ...(lead && {
      captionFrameX: lead.x,
      captionFrameY: lead.y,
      captionFrameSize: lead.size,
    }),
  };
}
