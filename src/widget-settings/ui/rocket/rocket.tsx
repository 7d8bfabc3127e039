/*
 * Puts together what the drawer offers for the rocket layer: a box for the levels, a box for the
 * VIP library, a button that resets the rocket, and the loader of the library. The levels are a
 * setting of the layer, while the VIP box stands on the store in vipEffects.ts. The reset goes
 * straight to the service once the user has agreed, and its outcome is told in a toast.
 */
import { useState } from 'preact/hooks';
import { tenantPathPrefix } from '../../../interface/ui/desk.ts';
import { Button } from '../../../interface/ui/kit/index.ts';
import { showShortcutToast } from '../../../interface/ui/notices.ts';
import { userAgrees } from '../../../interface/ui/questions.ts';
import { requestJson } from '../../../interface/ui/request.ts';
import { forAccount } from '../../../interface/ui/store.ts';
import { messageOf } from '../../../lib/failure.ts';
import { listSetting } from '../listSetting.ts';
import type { LayerParts } from '../parts.ts';
import { LEVELS, RocketLevels } from './RocketLevels.tsx';
import { VipLibrary } from './VipLibrary.tsx';
import { isLibraryUnsaved, loadVipLibrary, vipEffects } from './vipEffects.ts';

/**
 * Turns a failure into a toast instead of throwing, so that ResetButton gets past its await and
 * can enable itself again.
 */
async function resetRocketNow(): Promise<void> {
  try {
    const path = `${tenantPathPrefix()}/api/vip/rocket-reset`;
    // forAccount can give nothing, and then no success is announced.
    const done = await forAccount(requestJson(path, 'POST'));
    if (done) showShortcutToast('✅ Đã reset — Overlay bắt đầu lại từ Tên Lửa đầu tiên!');
  } catch (failure) {
    showShortcutToast(messageOf(failure));
  }
}

function ResetButton() {
  const [running, setRunning] = useState(false);

  async function ask() {
    const text =
      'Reset Tên Lửa về cấp ĐẦU TIÊN? Tiến trình Diamond đang tích luỹ ở cấp hiện tại sẽ đặt lại từ đầu.';
    // The question comes before running is set, so a refusal leaves the button as it was.
    if (!(await userAgrees({ text, yes: 'Reset Tên Lửa', danger: true }))) return;
    setRunning(true);
    await resetRocketNow();
    setRunning(false);
  }
  return (
    <Button look="danger" disabled={running} onClick={ask}>
      {running ? '⏳ Đang reset...' : '🔄 Reset Tên Lửa ngay'}
    </Button>
  );
}

export const rocket: LayerParts = {
  boxes: [
    {
      title: 'Cấp độ',
      Content: RocketLevels,
      keys: [LEVELS],
      count: () => listSetting('rocket', LEVELS).length,
    },
    {
      title: 'VIP & Top',
      Content: VipLibrary,
      // Counts what the store holds at the moment of the call, which is 0 until the library has
      // been read.
      count: () => vipEffects().length,
      isUnsaved: isLibraryUnsaved,
    },
  ],
  TryOut: ResetButton,
  load: loadVipLibrary,
};
