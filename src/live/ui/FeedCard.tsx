import type { ComponentProps } from 'preact';
import { Card } from '../../interface/ui/kit/index.ts';
import styles from './FeedCard.module.css';

/** A card that takes the height the window has left, for the feed in it. */
export function FeedCard(props: ComponentProps<typeof Card>) {
  return <Card class={styles.card} {...props} />;
}
