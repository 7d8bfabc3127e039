import type { ButtonHTMLAttributes, ComponentChildren } from 'preact';
import styles from './StageTools.module.css';

type ToolButtonProps = Omit<ButtonHTMLAttributes, 'icon' | 'label'> & {
  readonly icon: ComponentChildren;
  readonly label: string;
  /** At the end of the line. */
  readonly mark?: ComponentChildren;
};

/** A line beside the stage. Where the room is scarce, its icon stands for it. */
export function ToolButton({ icon, label, mark, title = label, ...rest }: ToolButtonProps) {
  return (
    <button type="button" class={styles.tool} aria-label={label} title={title} {...rest}>
      <span aria-hidden="true">{icon}</span>
      <span>{label}</span>
      {mark}
    </button>
  );
}
