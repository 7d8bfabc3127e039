import { frameSizeOf, type VipCaptionFrame } from './captionFrames.ts';
import { newId } from './createRow.ts';
import type { VipRuleRow } from './row.ts';
import { vgvClampPercent } from './values.ts';

/** A frame without a picture yet, where the row's frames begin. */
export function newFrame(row: VipRuleRow): VipCaptionFrame {
  return {
    id: newId('frame'),
    enabled: true,
    url: '',
    mode: 'none',
    x: vgvClampPercent(row.captionFrameX),
    y: vgvClampPercent(row.captionFrameY, 47),
    size: frameSizeOf(row.captionFrameSize),
  };
}

/**
 * What changes in a row with other frames. The first that shows something also stands in the keys of the single frame,
 * which older overlays read; the place of the whole group stays once it is set.
 */
export function withFrames(
  row: VipRuleRow,
  captionFrames: readonly VipCaptionFrame[],
): Partial<VipRuleRow> {
  const shows = ({ enabled, url }: VipCaptionFrame) => enabled && url.trim() !== '';
  const lead = captionFrames.find(shows) ?? captionFrames[0];
  return {
    captionFrames,
    captionLayoutVersion: 2,
    captionAnchorX: row.captionAnchorX ?? row.captionFrameX ?? row.captionAvatarX ?? 50,
    captionAnchorY: row.captionAnchorY ?? row.captionFrameY ?? row.captionAvatarY ?? 47,
    captionFrameUrl: lead?.url ?? '',
    captionFrameMode: lead?.mode ?? 'none',
    ...(lead && {
      captionFrameX: lead.x,
      captionFrameY: lead.y,
      captionFrameSize: lead.size,
    }),
  };
}
