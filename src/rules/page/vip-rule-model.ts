/** For pages that edit VIP rules: the desk's rule model as a global. */
import {
  type CaptionHolder,
  captionFrameKeys,
  vgvCaptionFrameRows,
  vgvSerializeCaptionFrames,
} from '../vip/captionFrames.ts';
import { vgvCreateRow } from '../vip/createRow.ts';
import type { CatalogGift } from '../vip/freshRule.ts';
import { migrateLegacyAppVipRules } from '../vip/legacyRules.ts';
import { vgvRowFromRule } from '../vip/readRule.ts';
import type { VipRuleRow } from '../vip/row.ts';
import { vgvMoveRow, vgvValidateRow } from '../vip/rowList.ts';
import { mergeRulesForSource, syncStudioRuleAssignments } from '../vip/sourceRules.ts';
import {
  vgvClampPercent,
  vgvHexColor,
  vgvLevelBound,
  vgvStudioScale,
  vgvVolume,
} from '../vip/values.ts';
import { vgvRuleFromRow, type WriteOptions } from '../vip/writeRule.ts';

/**
 * Declares the type alone; the page has to set the value itself.
 */
declare global {
  interface Window {
    /** The gifts that the page knows. */
    readonly TIKTOK_GIFT_CATALOG?: readonly CatalogGift[];
  }
}

// Loading this module sets the global, so scripts that use it must run afterwards. The model is
// frozen, so pages can't replace or add functions in it.
Object.assign(globalThis, {
  QuorvelaVipRuleModel: Object.freeze({
    vgvVolume,
    vgvStudioScale,
    vgvLevelBound,
    vgvClampPercent,
    vgvHexColor,
    vgvCaptionFrameRows,
    vgvSerializeCaptionFrames,
    // Writes into the given action and returns that same object. A row whose captionFrames is no
    // array adds no keys.
    vgvApplyCaptionFrames: (action: object, row: CaptionHolder) =>
      Object.assign(action, captionFrameKeys(row)),
    migrateLegacyAppVipRules,
    vgvCreateRow,
    vgvRowFromRule,
    vgvValidateRow,
    // The catalogue is read at each call, so one that the page sets later still counts. The
    // options stand last, so a giftCatalog among them wins.
    vgvRuleFromRow: (row: VipRuleRow, options?: WriteOptions) =>
      vgvRuleFromRow(row, { giftCatalog: window.TIKTOK_GIFT_CATALOG ?? [], ...options }),
    vgvMoveRow,
    mergeRulesForSource,
    syncStudioRuleAssignments,
  }),
});
