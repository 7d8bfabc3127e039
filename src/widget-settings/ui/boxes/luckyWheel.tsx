/*
 * Edits the wheel's rewards, which are kept by the service and not in the layer's settings. They
 * are loaded into a list in memory, changed there row by row, and sent when the user saves. Until
 * then a test spin, which the service carries out, doesn't see the edits. Requests for saving and
 * spinning pass through forAccount, and their failures end up as notices.
 */
import { tenantPathPrefix } from '../../../interface/ui/desk.ts';
import {
  Button,
  ColorField,
  Failure,
  NumberField,
  TextField,
} from '../../../interface/ui/kit/index.ts';
import { showNotice } from '../../../interface/ui/notices.ts';
import { requestJson } from '../../../interface/ui/request.ts';
import { forAccount, useStore } from '../../../interface/ui/store.ts';
import { messageOf } from '../../../lib/failure.ts';
import { firstText } from '../../../lib/otherwise.ts';
import { fieldsOf, finiteNumberOf, isFields, textOf } from '../../../lib/read.ts';
import { balancedWeights, hasWeights } from '../../luckyWeights.ts';
import { ListBox, ListRow } from '../ListBox.tsx';
import type { LayerParts } from '../parts.ts';
import { createRestList } from '../restList.ts';
import { SaveBar } from '../SaveBar.tsx';

/**
 * Builds the path at each call, so that it carries the tenant prefix in force at that moment. The
 * list below takes its path as a function for the same reason.
 */
const api = (path: string) => `${tenantPathPrefix()}/api/lucky/${path}`;

const rewards = createRestList({
  path: () => api('rewards'),
  // The given sort is spread last and so replaces the one the row was loaded with.
  toWrite: (row, sort) => ({ ...row, sort }),
});

/**
 * Also supplies the icon, colour and weight shown for a saved reward that lacks them.
 */
const NEW_REWARD = {
  icon: '🎁',
  name: 'Ô thưởng mới',
  color: '#ff66aa',
  weight: 10,
  enabled: true,
  limit_type: 'none',
};

/**
 * Changes the list in memory; the new weights still have to be saved.
 */
function balanceLuckyWeights(): void {
  rewards.set(balancedWeights(rewards.rows()));
  showNotice('Đã tự động cân bằng tổng tỷ lệ đúng 100%!');
}

async function saveLuckyRewards(): Promise<void> {
  // The weights are checked here and not while typing, since an emptied weight field is held as 0
  // in the meantime. When the check fails nothing is sent and the edits stay.
  if (!hasWeights(rewards.rows())) {
    showNotice('Trọng số mỗi ô phải từ 1 trở lên', 'warning');
    return;
  }
  try {
    // The result is mapped to true so that an empty answer can only come from forAccount, and then
    // no success is announced. A rejected save goes to the catch instead.
    const saved = await forAccount(rewards.save().then(() => true));
    if (saved) showNotice('Đã lưu danh sách phần thưởng Vòng Quay May Mắn!', 'success');
  } catch (failure) {
    showNotice(messageOf(failure), 'error');
  }
}

/** What can be won, and how often. */
function LuckyRewards() {
  const { rows, loaded, failure, unsaved, saving } = useStore(() => ({
    rows: rewards.rows(),
    loaded: rewards.isLoaded(),
    failure: rewards.failure(),
    unsaved: rewards.isUnsaved(),
    saving: rewards.isSaving(),
  }));
  // Before the first load there is either a failure with a retry or a waiting text. Once loaded, a
  // failure no longer takes the place of the list, so edits remain on screen.
  if (!loaded) {
    return failure ? (
      <Failure title="Không tải được phần thưởng" onRetry={rewards.load}>
        {failure}
      </Failure>
    ) : (
      <p role="status">⏳ Đang nạp phần thưởng...</p>
    );
  }
  // Rows are keyed and edited by id, not by index as in the list settings, so removing one leaves
  // the fields of the others with their own rewards. The fallbacks for icon and weight cover
  // missing values only: an icon the user has emptied stays empty.
  return (
    <>
      <ListBox
        id="nativeLuckyWheelSpecialBox"
        title="🎡 Danh sách ô thưởng Vòng Quay"
        count={rows.length}
        tools={
          <>
            <Button look="quiet" disabled={rows.length === 0} onClick={balanceLuckyWeights}>
              ⚖️ Cân bằng 100%
            </Button>
            <Button onClick={() => rewards.add(NEW_REWARD)}>➕ Thêm ô</Button>
          </>
        }
      >
        {rows.map(({ id, icon, name, color, weight }) => (
          <ListRow
            key={id}
            removeLabel={`Xoá ô thưởng: ${textOf(name)}`}
            onRemove={() => rewards.remove(id)}
          >
            <TextField
              aria-label="Biểu tượng"
              size={2}
              value={textOf(icon ?? NEW_REWARD.icon)}
              onChange={(entered) => rewards.edit(id, { icon: entered })}
            />
            <TextField
              aria-label="Tên ô thưởng"
              value={textOf(name)}
              onChange={(entered) => rewards.edit(id, { name: entered })}
            />
            <ColorField
              title="Màu ô thưởng"
              value={firstText(color, NEW_REWARD.color)}
              onChange={(entered) => rewards.edit(id, { color: entered })}
            />
            <NumberField
              title="Trọng số tương đối (không bắt buộc tổng bằng 100)"
              min={1}
              value={finiteNumberOf(weight ?? NEW_REWARD.weight) ?? ''}
              onChange={(entered) => rewards.edit(id, { weight: entered || 0 })}
            />
          </ListRow>
        ))}
      </ListBox>
      <SaveBar
        label="💾 Lưu Phần Thưởng Vòng Quay"
        {...{ unsaved, saving }}
        onSave={saveLuckyRewards}
        onGiveUp={rewards.giveUp}
      />
    </>
  );
}

/** Turns the wheel on the service, with the rewards that are saved there. */
async function testSpin(): Promise<void> {
  try {
    const answer = await forAccount(requestJson(api('test-spin'), 'POST', {}));
    if (!answer) return;
    // Taken apart before the check below, so fieldsOf has to cope with an answer that brings no
    // reward. In that case the notice says that no reward qualifies.
    const { icon, name } = fieldsOf(answer.reward);
    showNotice(
      isFields(answer.reward)
        ? `Quay thử: ${textOf(icon)} ${textOf(name)}`
        : 'Chưa có ô thưởng đủ điều kiện',
    );
  } catch (failure) {
    showNotice(messageOf(failure), 'error');
  }
}

const TestSpin = () => (
  <Button id="btnNativeLuckyTestSpin" onClick={testSpin}>
    🎰 Quay Thử
  </Button>
);

/**
 * Has no keys, as its rows are not layer settings. The drawer calls load when it shows the layer
 * and again when the admin page no longer covers it.
 */
export const luckyWheel: LayerParts = {
  boxes: [
    {
      title: 'Ô thưởng',
      Content: LuckyRewards,
      count: () => rewards.rows().length,
      isUnsaved: rewards.isUnsaved,
    },
  ],
  TryOut: TestSpin,
  load: rewards.load,
};
