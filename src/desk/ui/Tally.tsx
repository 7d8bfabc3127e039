import { useEffect } from 'preact/hooks';
import { desk } from '../../interface/ui/desk.ts';
import { useStore } from '../../interface/ui/store.ts';
import { readOnAir } from '../../live/onAir.ts';
import { followCapture } from '../../live/ui/followCapture.ts';
import styles from './Tally.module.css';

/** The line across the top, as on a studio camera: green while events arrive. It keeps what it tells up to date. */
export function Tally() {
  const state = useStore(() => readOnAir(desk.get()).state);
  useEffect(followCapture, []);
  return <div class={styles.tally} data-state={state} />;
}
