import { Button, ReadFailure } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { own } from '../../lib/read.ts';
import { partsOf } from './layerParts.ts';
import { ownPlaceOf } from './ownPlaces.ts';
import { fieldsBeside, type PanelGroup, settingsIn } from './panelGroups.ts';
import { SettingField } from './SettingField.tsx';
import { refusalOf, unsavedFields } from './settings.ts';
import styles from './WidgetSettingsPanel.module.css';

interface GroupProps {
  readonly layerId: string;
  readonly group: PanelGroup;
}

/** Settings that the service keeps elsewhere could not be read: what shows may be old, and is not saved before they are. */
export function OwnPlaceNotice({ layerId }: { readonly layerId: string }) {
  const place = ownPlaceOf(layerId);
  const failure = useStore(() => place?.failure());
  if (!place || !failure) return null;
  return (
    <ReadFailure what="cài đặt đang dùng của mục này" onRetry={place.load}>
      {failure}
    </ReadFailure>
  );
}

/** Tells from afar that something in the group waits for a save, or was refused. */
export function GroupMark({ layerId, group }: GroupProps) {
  const state = useStore(() => {
    const keys = settingsIn(group);
    const edited = unsavedFields(layerId);
    const at = refusalOf(layerId)?.at.split('.')[0];
    if (keys.some((key) => key === at)) return 'refused';
    return keys.some((key) => edited.has(key)) || group.box?.isUnsaved?.() ? 'unsaved' : '';
  });
  if (!state) return null;
  const title = state === 'unsaved' ? 'Chưa lưu' : 'Chưa lưu được';
  return <i class={styles.mark} data-state={state} title={title} />;
}

interface ContentProps extends GroupProps {
  readonly compact: boolean;
  readonly query: string;
  readonly showAdvanced: boolean;
  onAdvanced(shown: boolean): void;
}

/** The fields of a group with its list. Rare settings wait until someone asks for them. */
export function GroupContent(props: ContentProps) {
  const { layerId, group, compact, query, showAdvanced, onAdvanced } = props;
  const { box } = group;
  const fields = fieldsBeside(group);
  const advanced = query ? 0 : fields.filter((field) => field.advanced).length;
  const shown = query || showAdvanced ? fields : fields.filter((field) => !field.advanced);
  return (
    <>
      {advanced > 0 && (
        <Button look="quiet" aria-expanded={showAdvanced} onClick={() => onAdvanced(!showAdvanced)}>
          {showAdvanced
            ? '🔼 Thu gọn thông số nâng cao'
            : `🔽 Mở thêm ${advanced} thông số chi tiết nâng cao`}
        </Button>
      )}
      {shown.map((field) => (
        <SettingField
          key={field.key}
          {...{ layerId, field, query }}
          Tool={own(partsOf(layerId).tools ?? {}, field.key)}
        />
      ))}
      {box && <box.Content compact={compact} />}
    </>
  );
}
