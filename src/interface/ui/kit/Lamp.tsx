import type { OnAir } from '../../../live/captureState.ts';
import styles from './Lamp.module.css';

/** A state in one colour, as tall as the text that it stands before: green, amber, red, or a ring when off. */
export function Lamp({ state }: { readonly state: OnAir }) {
  return <i class={styles.lamp} data-state={state} aria-hidden="true" />;
}
