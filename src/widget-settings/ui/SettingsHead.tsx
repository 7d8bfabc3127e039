import { Button, SaveLine } from '../../interface/ui/kit/index.ts';
import { unsaved } from '../../interface/ui/stage.ts';
import { useStore } from '../../interface/ui/store.ts';
import { layerNameOf } from '../layerNames.ts';
import styles from './SettingsHead.module.css';
import { saveWidgetSettings } from './saveWidgetSettings.ts';
import { refusalOf, settingsSave, unsavedFields } from './settings.ts';

interface SettingsHeadProps {
  readonly layerId: string;
  onAfterSave?: (() => void) | undefined;
}

/** Whose settings these are, how they stand, and the way to save them. */
export function SettingsHead({ layerId, onAfterSave }: SettingsHeadProps) {
  const { icon, name } = layerNameOf(layerId);
  const { saving, refusal, count, isDirty } = useStore(() => {
    const fields = unsavedFields(layerId);
    return {
      saving: settingsSave.get().running > 0,
      refusal: refusalOf(layerId)?.reason,
      count: fields.size,
      isDirty: fields.size > 0 || unsaved().ids.includes(layerId),
    };
  });

  async function save() {
    if (await saveWidgetSettings(layerId)) onAfterSave?.();
  }
  const unavailable = saving ? 'Đang lưu...' : !isDirty && 'Chưa có thay đổi nào để lưu';
  return (
    <div class={styles.head}>
      <span class={styles.icon} aria-hidden="true">
        {icon}
      </span>
      <div class={styles.texts}>
        <b>Cài Đặt Riêng: {name}</b>
        <small>Đầy đủ thông số ngay trong App • Đồng bộ trực tiếp với khung xem trước</small>
      </div>
      <div class={styles.state}>
        {refusal && <SaveLine state="failed">{refusal}</SaveLine>}
        {!saving && <SaveLine state={isDirty ? 'unsaved' : undefined} count={count} />}
      </div>
      <Button
        id="btnSaveNativeLayerSettings"
        look={isDirty || saving ? 'primary' : 'plain'}
        unavailable={unavailable}
        onClick={save}
      >
        {saving ? '⏳ Đang lưu...' : '💾 Lưu Cài Đặt'}
      </Button>
    </div>
  );
}
