/*
 * Lays out the dialog for one layer: the shared head on top, then the settings panel beside a
 * preview. The save command is made by the caller and goes both to the head and to the dialog's
 * keys, so a click and a shortcut run the same save.
 */
import { useMemo } from 'preact/hooks';
import { type Command, useKeys } from '../../interface/ui/command.ts';
import { closeDialog } from '../../interface/ui/dialogs.ts';
import { Dialog } from '../../interface/ui/kit/index.ts';
import { layerNameOf } from '../layerNames.ts';
import { LayerPreview } from './LayerPreview.tsx';
import { SettingsHead } from './SettingsHead.tsx';
import styles from './WidgetSettingsModal.module.css';
import { WidgetSettingsPanel } from './WidgetSettingsPanel.tsx';

interface ModalProps {
  readonly layerId: string;
  readonly save: Command;
}

/** The settings of a layer over the whole desk: left what is saved, right what happens now. */
export function WidgetSettingsModal({ layerId, save }: ModalProps) {
  // The array stays the same object until the command changes, so useKeys is not handed a new list
  // on each render.
  const keys = useMemo(() => [save], [save]);
  useKeys(keys, 'dialogs');
  return (
    <Dialog
      id="nativeLayerModalBackdrop"
      title={`Cài Đặt Riêng: ${layerNameOf(layerId).name}`}
      header={<SettingsHead {...{ layerId, save }} />}
      closeText="Đóng"
      onClose={() => closeDialog('layer-settings')}
      width={1180}
      flush
      tall
    >
      <div id="nativeLayerSettingsModalSplit" class={styles.split}>
        <WidgetSettingsPanel key={layerId} layerId={layerId} compact={false} />
        <LayerPreview layerId={layerId} />
      </div>
    </Dialog>
  );
}
