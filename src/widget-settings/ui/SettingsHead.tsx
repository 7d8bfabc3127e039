/*
 * Heads the settings of a layer with its name, the last refusal, the number of unsaved fields and
 * the save button. `saveCommand` builds the command and `SettingsHead` only binds it, so the
 * caller has to create it and pass it in. Button and command share the same two tests, `isSaving`
 * and `isDirty`, and therefore agree on whether there is something to save.
 */
import { type Command, useCommand } from '../../interface/ui/command.ts';
import { Button, SaveLine } from '../../interface/ui/kit/index.ts';
import { unsaved } from '../../interface/ui/stage.ts';
import { useStore } from '../../interface/ui/store.ts';
import { layerNameOf } from '../layerNames.ts';
import { partsOf } from './layerParts.ts';
import styles from './SettingsHead.module.css';
import { saveWidgetSettings } from './saveWidgetSettings.ts';
import { refusalOf, settingsSave, unsavedFields } from './settings.ts';

const isSaving = () => settingsSave.get().running > 0;
/**
 * The layer can also be unsaved on the stage itself, with no field edited. The head then says
 * unsaved with a count of 0.
 */
const isDirty = (layerId: string) =>
  unsavedFields(layerId).size > 0 || unsaved().ids.includes(layerId);

/** Lists with a save of their own are not in it. */
function whyNothing(layerId: string): string {
  // Names only the first such list, even when several wait for their own save.
  const list = partsOf(layerId).boxes?.find((box) => box.isUnsaved?.());
  return list ? `"${list.title}" có nút lưu riêng` : 'Chưa có thay đổi nào để lưu';
}

export function saveCommand(layerId: string, onAfterSave?: () => void): Command {
  return {
    keys: ['Ctrl+S'],
    // Gives a reason as text, or false when saving is possible. A running save is tested first, so
    // its message wins over the one for no changes.
    cannot: () => (isSaving() ? 'Đang lưu...' : !isDirty(layerId) && whyNothing(layerId)),
    async run() {
      // The follow-up runs only if the save reports success; after a failed one the caller is not
      // told.
      if (await saveWidgetSettings(layerId)) onAfterSave?.();
    },
  };
}

interface SettingsHeadProps {
  readonly layerId: string;
  readonly save: Command;
}

/** Whose settings these are, how they stand, and the way to save them. */
export function SettingsHead({ layerId, save }: SettingsHeadProps) {
  const { icon, name } = layerNameOf(layerId);
  const { saving, dirty, count, refusal } = useStore(() => ({
    saving: isSaving(),
    dirty: isDirty(layerId),
    count: unsavedFields(layerId).size,
    refusal: refusalOf(layerId)?.reason,
  }));
  return (
    <div class={styles.head}>
      <span class={styles.icon} aria-hidden="true">
        {icon}
      </span>
      <div class={styles.texts}>
        <b>Cài Đặt Riêng: {name}</b>
        <small>Đầy đủ thông số ngay trong App • Đồng bộ trực tiếp với khung xem trước</small>
      </div>
      <div class={styles.refusal}>
        <SaveLine state={refusal ? 'failed' : undefined}>{refusal}</SaveLine>
      </div>
      <SaveLine state={dirty && !saving ? 'unsaved' : undefined} count={count} />
      <Button
        id="btnSaveNativeLayerSettings"
        look={dirty || saving ? 'primary' : 'plain'}
        {...useCommand(save)}
      >
        {saving ? '⏳ Đang lưu...' : '💾 Lưu Cài Đặt'}
      </Button>
    </div>
  );
}
