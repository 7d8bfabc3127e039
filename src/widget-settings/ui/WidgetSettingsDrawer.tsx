import { useEffect, useMemo, useRef } from 'preact/hooks';
import { Button, Hint } from '../../interface/ui/kit/index.ts';
import { overlayLinkOf } from '../../interface/ui/overlayLink.ts';
import { useStore } from '../../interface/ui/store.ts';
import { view } from '../../interface/ui/view.ts';
import { byId } from '../../widgets/catalogue.ts';
import { layerIdOf } from '../../widgets/donateEffects.ts';
import { getNativeLayerSchema } from '../../widgets/schemas/layerSchemas.ts';
import { partsOf } from './layerParts.ts';
import { ownPlaceOf } from './ownPlaces.ts';
import { SettingsHead, saveCommand } from './SettingsHead.tsx';
import styles from './WidgetSettingsDrawer.module.css';
import { WidgetSettingsModal } from './WidgetSettingsModal.tsx';
import { WidgetSettingsPanel } from './WidgetSettingsPanel.tsx';

export interface WidgetSettingsDrawerProps {
  /** A layer, or a donate effect by the id of its item. */
  readonly layerId: string;
  /** Over the whole desk, with the overlay beside it; else a narrow column beside the stage. */
  readonly isModal?: boolean;
  onAfterSave?: () => void;
  /** Hands the layer's link to TikTok LIVE Studio, with the name of its source there. */
  onPushStudioSource?: (link: string, sourceName: string) => void;
}

/** All that can be set on one layer of the stage. */
export function WidgetSettingsDrawer(props: WidgetSettingsDrawerProps) {
  const { isModal = false, onAfterSave, onPushStudioSource } = props;
  const layerId = layerIdOf(props.layerId);
  const schema = getNativeLayerSchema(layerId);
  const isCovered = useStore(() => view.get().dialogs.at(-1)?.kind === 'admin-page');
  useEffect(() => {
    // The service's own page may have changed everything.
    if (isCovered) return;
    ownPlaceOf(layerId)?.load();
    partsOf(layerId).load?.();
  }, [layerId, isCovered]);

  const afterSave = useRef(onAfterSave);
  afterSave.current = onAfterSave;
  const save = useMemo(() => saveCommand(layerId, () => afterSave.current?.()), [layerId]);

  if (!schema) {
    return (
      <Hint class={styles.hint}>
        Chọn một mục trong Lớp Hiển Thị hoặc Hiệu Ứng Donate để chỉnh cài đặt trực tiếp trong App.
      </Hint>
    );
  }
  if (isModal) return <WidgetSettingsModal {...{ layerId, save }} />;

  const sourceName = byId(layerId)?.studioSourceName || `Quorvela ${schema.title}`;
  return (
    <div class={styles.drawer}>
      <SettingsHead {...{ layerId, save }} />
      <WidgetSettingsPanel
        layerId={layerId}
        compact
        tools={
          onPushStudioSource && (
            <Button
              look="quiet"
              onClick={() => onPushStudioSource(overlayLinkOf(layerId), sourceName)}
            >
              🎬 Đưa Vào LIVE Studio
            </Button>
          )
        }
      />
    </div>
  );
}
