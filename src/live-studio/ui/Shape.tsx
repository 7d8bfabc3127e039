import type { SourceSize } from '../sourceSize.ts';
import styles from './Shape.module.css';

const WIDTH = 22;
const HEIGHT = 20;

/** The form of a source, small: upright, across, or something else. */
export function Shape({ size: { width, height } }: { readonly size: SourceSize }) {
  const scale = Math.min(WIDTH / (width || 1), HEIGHT / (height || 1));
  return (
    <span class={styles.shape} aria-hidden="true">
      <i style={{ width: `${width * scale}px`, height: `${height * scale}px` }} />
    </span>
  );
}
