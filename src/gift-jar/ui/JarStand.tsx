import { useStore } from '../../interface/ui/store.ts';
import { labelOf, shownJar } from '../shownJar.ts';
import { designer, type JarSettings } from './designer.ts';
import { JarColours } from './JarColours.tsx';
import { JarDecor } from './JarDecor.tsx';
import { JarPicture } from './JarPicture.tsx';
import styles from './JarStand.module.css';

/** What the designer says: how far a choice is, and how it has ended. */
export function JarMessage() {
  const { message, tone } = useStore(designer.get);
  return (
    <p role={tone === 'failed' ? 'alert' : 'status'} class={styles.message} data-tone={tone}>
      {message}
    </p>
  );
}

/** The jar in use, in sight while everything else scrolls, with the colours that it comes in. */
export function JarStand(settings: JarSettings) {
  const { currentConfig: config } = settings;
  const { name, note } = labelOf(shownJar(config));
  return (
    <div class={styles.stand}>
      <JarMessage />
      <div class={styles.stage}>
        <JarPicture config={config}>
          <JarDecor {...settings} />
        </JarPicture>
      </div>
      <p class={styles.name}>
        <small>Đang chọn:</small>
        <strong>{name}</strong>
        <span>{note}</span>
      </p>
      <JarColours {...settings} />
    </div>
  );
}
