/*
 * Edits a setting that holds the address of a file. The upload field reports a new address through
 * the caller's `onChange`, while the processing mode and the file's kind live under keys of their
 * own in the same widget config. A choice from the library writes address and kind in a single
 * patch, so the two stay together. The library is offered only where the field names a key for the
 * kind.
 */
import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import { SettingRow } from '../../interface/ui/kit/index.ts';
import { stage } from '../../interface/ui/stage.ts';
import { useStore } from '../../interface/ui/store.ts';
import { completeConfigOf } from '../../layout/configs.ts';
import { choiceOr } from '../../lib/otherwise.ts';
import { IMAGES } from '../../media/fileTypes.ts';
import { MediaUploadField, type MediaUploadFieldProps } from '../../media/ui/MediaUploadField.tsx';
import { KEYING_MODES } from '../../rules/vip/captionFrames.ts';
import type { SettingField, UploadTerms } from '../../widgets/schemas/settingsSchema.ts';
import { MediaLibrary } from './MediaLibrary.tsx';
import styles from './SettingField.module.css';
import { applyConfigPatch, setWidgetField } from './settings.ts';

/**
 * For fields without upload terms. It is also compared by identity below: only a field with terms
 * of its own shows the processing mode.
 */
const PICTURE: UploadTerms = {
  kind: 'widget-image',
  accept: IMAGES,
  buttonLabel: '📤 Tải ảnh',
  placeholder: 'Nhập URL ảnh (https://...) hoặc bấm Tải ảnh',
};

type MediaRowProps = MediaUploadFieldProps & { readonly unsaved?: boolean };

/** A file in a row of settings: its name like all the others, and the field below it. */
export function MediaRow({ label, unsaved = false, ...rest }: MediaRowProps) {
  const id = useId();
  return (
    <SettingRow {...{ id, label, unsaved }}>
      <div class={styles.media}>
        <MediaUploadField id={id} {...rest} />
      </div>
    </SettingRow>
  );
}

interface MediaSettingProps {
  readonly layerId: string;
  readonly field: Extract<SettingField, { readonly type: 'image' }>;
  readonly label: ComponentChildren;
  readonly unsaved: boolean;
  readonly value: string;
  onChange(url: string): void;
}

/** A picture or another file of the widget: uploaded, linked, or taken from the account's own. */
export function MediaSetting({ layerId, field, ...rest }: MediaSettingProps) {
  const { key, upload = PICTURE } = field;
  // These two name other config keys and are no props of the upload field, so they are taken out
  // before the rest is spread into the row.
  const { modeKey, typeKey, ...terms } = upload;
  // Read from the complete config of the layout on the stage; without a `modeKey` there is nothing
  // to read and the mode props are left out altogether.
  const mode = useStore(() =>
    modeKey ? completeConfigOf(stage.get().layout, layerId)[modeKey] : undefined,
  );
  return (
    <>
      <MediaRow
        {...terms}
        {...rest}
        showProcessingMode={upload !== PICTURE}
        {...(modeKey && {
          processingMode: choiceOr(mode, KEYING_MODES, 'none'),
          // Goes to `modeKey`, not through `onChange`, which belongs to the address.
          onProcessingModeChange: (chosen) => setWidgetField(layerId, modeKey, chosen),
        })}
        disallowAlphaForImage={typeKey !== undefined}
      />
      {typeKey && (
        <MediaLibrary
          onChoose={({ url, kind }) => applyConfigPatch(layerId, { [key]: url, [typeKey]: kind })}
        />
      )}
    </>
  );
}
