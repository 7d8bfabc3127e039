import { Button } from '../../../interface/ui/kit/index.ts';
import { stage } from '../../../interface/ui/stage.ts';
import { useStore } from '../../../interface/ui/store.ts';
import styles from './StageTools.module.css';

type Switch = 'realOverlayStage' | 'showSubItems' | 'showSafeZone' | 'showGrid' | 'showAll';

interface SwitchProps {
  readonly id: string;
  readonly of: Switch;
  readonly icon: string;
  readonly label: string;
}

function ViewSwitch({ id, of, icon, label }: SwitchProps) {
  const isOn = useStore(() => stage.get()[of]);
  return (
    <Button id={id} look="quiet" aria-pressed={isOn} onClick={() => stage.set({ [of]: !isOn })}>
      {icon} {label}
    </Button>
  );
}

/** How the stage is looked at. */
export function StageTools() {
  return (
    <div class={styles.tools}>
      <ViewSwitch id="btnRealOverlayStage" of="realOverlayStage" icon="📺" label="Đồ họa thật" />
      <ViewSwitch id="toggleSubItemsBtn" of="showSubItems" icon="🧩" label="Phần tử con" />
      <ViewSwitch id="toggleSafeZoneBtn" of="showSafeZone" icon="🛡️" label="Vùng an toàn" />
      <ViewSwitch id="toggleGridBtn" of="showGrid" icon="📏" label="Lưới" />
      <ViewSwitch id="toggleShowAllBtn" of="showAll" icon="👁️" label="Hiện tất cả" />
    </div>
  );
}
