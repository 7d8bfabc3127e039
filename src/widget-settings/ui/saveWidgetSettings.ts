/*
 * Runs the save of the drawer: it checks the settings, writes those that have a place of their
 * own, then saves the layout. The outcome goes into settingsSave, where a refusal keeps its layer,
 * reason and faulty setting, while success shows a notice and tells the previews to refresh.
 */
import { showNotice } from '../../interface/ui/notices.ts';
import { postToPreviews } from '../../interface/ui/previewFrames.ts';
import { stage } from '../../interface/ui/stage.ts';
import { type SaveOptions, saveLayout } from '../../interface/ui/stageSync.ts';
import { accountSignal } from '../../interface/ui/store.ts';
import { messageOf } from '../../lib/failure.ts';
import { textOf } from '../../lib/read.ts';
import { Refusal } from '../../lib/refusal.ts';
import { getNativeLayerSchema } from '../../widgets/schemas/layerSchemas.ts';
import { checkSettings } from '../checkSettings.ts';
import { askWhoseValues } from './conflictQuestion.ts';
import { ownPlaceOf } from './ownPlaces.ts';
import { settingsSave } from './settings.ts';

const KEPT_DESK = 'Đã giữ bản trong app cho các mục web vừa đổi cùng lúc.';

/**
 * Saves the layer's settings where the service keeps them, then whatever else is edited on the stage. Answers whether
 * all of it is saved; the reason stands beside the button.
 */
export async function saveWidgetSettings(
  layerId: string,
  once?: SaveOptions['once'],
): Promise<boolean> {
  const account = accountSignal();
  // A count instead of a flag, because saves can overlap: with two under way it goes 1, 2, 1, 0,
  // and the first to end doesn't hide the other. An earlier refusal is cleared at the start.
  settingsSave.set(({ running }) => ({ running: running + 1, refused: undefined }));
  try {
    // Comes before any writing, so settings that fail the check reach neither place.
    checkSettings(layerId, stage.get().layout);
    await ownPlaceOf(layerId)?.save();
    // The account may have changed during the save above; the layout must not be saved after that.
    account.throwIfAborted();
    const result = await saveLayout({ ask: askWhoseValues, ...(once && { once }) });
    if (!result) return false;
    if (!result.success) throw new Error(result.error || 'Lỗi khi lưu cài đặt');

    const done = `Đã lưu cài đặt "${getNativeLayerSchema(layerId)?.title ?? layerId}"!`;
    showNotice(result.conflicts?.length ? `${done} ${KEPT_DESK}` : done, 'success');
    postToPreviews({ type: 'qv-studio-refresh-config', layerId });
    return true;
  } catch (failure) {
    if (account.aborted) return false;
    // Only a Refusal can name the setting at fault. Other failures leave this empty and show just
    // their reason.
    const at = failure instanceof Refusal ? textOf(failure.fields.at) : '';
    settingsSave.set({ refused: { layerId, reason: messageOf(failure), at } });
    return false;
  } finally {
    if (!account.aborted) settingsSave.set(({ running }) => ({ running: running - 1 }));
  }
}
