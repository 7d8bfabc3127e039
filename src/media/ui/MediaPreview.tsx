/*
 * Draws a thumbnail and the text of one link, as a video or a picture depending on its ending.
 */
import { useState } from 'preact/hooks';
import { isVideoUrl } from '../mediaFile.ts';
import styles from './MediaPreview.module.css';

/**
 * A link of 68 characters is shown whole; one of 69 becomes three dots and its last 65, which is
 * 68 again.
 */
const LONGEST = 68;
const KEPT = 65;

/** A small view of what a link shows, beside the link. */
export function MediaPreview({ url }: { readonly url: string }) {
  // Holds the link that failed instead of a flag, so a new link is tried at once.
  const [broken, setBroken] = useState('');
  const source = { src: url, onError: () => setBroken(url) };
  return (
    <div class={styles.preview}>
      <span class={styles.thumbnail}>
        {broken === url && <span title="Không xem trước được">🖼️</span>}
        {broken !== url && isVideoUrl(url) && <video {...source} muted loop autoplay playsInline />}
        {broken !== url && !isVideoUrl(url) && <img {...source} alt="" />}
      </span>
      <span class={styles.url} title={url}>
        {url.length > LONGEST ? `...${url.slice(-KEPT)}` : url}
      </span>
    </div>
  );
}
