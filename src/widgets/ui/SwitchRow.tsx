import type { ComponentChildren } from 'preact';
import { Menu, Toggle } from '../../interface/ui/kit/index.ts';
import { stage, unsaved } from '../../interface/ui/stage.ts';
import { useStore } from '../../interface/ui/store.ts';
import styles from './SwitchRow.module.css';

interface SwitchRowProps {
  readonly layerId: string;
  readonly icon: string;
  readonly name: string;
  readonly enabled: boolean;
  /** The switch's tooltip. */
  readonly hint: string;
  /** The tooltip of the whole row: what has no room in it. */
  readonly title?: string | undefined;
  onSwitch(enabled: boolean): void;
  /** What is needed now and then. */
  readonly menu: ComponentChildren;
  /** The name as it is shown, and what stands beside it. */
  readonly children: ComponentChildren;
}

/** A layer of the stage with its switch. What is switched off steps back. */
export function SwitchRow(props: SwitchRowProps) {
  const { layerId, icon, name, enabled, hint, title, onSwitch, menu, children } = props;
  const isLoaded = useStore(() => stage.get().loaded);
  const isUnsaved = useStore(() => unsaved().ids.includes(layerId));
  const isOn = isLoaded && enabled;
  return (
    <li class={styles.row} data-layer={layerId} data-on={isOn} title={title}>
      <Toggle
        title={hint}
        aria-label={name}
        disabled={!isLoaded}
        checked={isOn}
        onChange={onSwitch}
      />
      <span class={styles.icon} aria-hidden="true">
        {icon}
      </span>
      {isUnsaved && <i class={styles.unsaved} role="img" aria-label="Chưa lưu" title="Chưa lưu" />}
      {children}
      <Menu label={`Thêm thao tác: ${name}`}>{menu}</Menu>
    </li>
  );
}
