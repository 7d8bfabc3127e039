/*
 * Shows how an update is getting on, drawn from the updater part of the desk's state. Without an
 * updater or any progress to tell, nothing appears; a running install gets a blocking dialog over
 * the page, other stages a card that can be closed. While something moves, useCloserLook reads the
 * updater again about a second after the last read.
 */
import { createPortal } from 'preact';
import { useEffect, useState } from 'preact/hooks';
import { desk } from '../../interface/ui/desk.ts';
import { JobRow } from '../../interface/ui/kit/index.ts';
import { useLayer } from '../../interface/ui/kit/layers.ts';
import { useStore } from '../../interface/ui/store.ts';
import { downloadedSize, type UpdateProgress, updateProgress } from '../updateTexts.ts';
import styles from './UpdateProgressCard.module.css';
import { dismissUpdateNotice, readUpdater } from './updates.ts';

const POLL_MS = 1_000;

/** The state of the desk comes every few seconds anyway; what moves is read more often. */
function useCloserLook(isMoving: boolean) {
  useEffect(() => {
    if (!isMoving) return;
    let timer: ReturnType<typeof setTimeout>;
    // The next read is timed only after the last one has ended, so slow reads don't pile up.
    const look = async () => {
      await readUpdater();
      timer = setTimeout(look, POLL_MS);
    };
    timer = setTimeout(look, POLL_MS);
    return () => clearTimeout(timer);
  }, [isMoving]);
}

interface CardProps {
  readonly progress: UpdateProgress;
  readonly size: string;
  /**
   * Absent while installing, so the card then has no close handler to pass on.
   */
  readonly onClose?: () => void;
}

function ProgressCard({ progress, size, onClose }: CardProps) {
  const { title, text, value, failure } = progress;
  return (
    <section id="desktopUpdateProgress" class={styles.card} aria-label="Cập nhật Quorvela">
      <JobRow
        id="desktopUpdateBar"
        title={<span id="desktopUpdateTitle">{title}</span>}
        step={text}
        percent={value}
        amount={size && <span id="desktopUpdatePercent">{size}</span>}
        failure={failure}
        onClose={onClose}
      />
    </section>
  );
}

/** While the new version is put in place, the desk must be left alone: no key closes this. */
function Installing(props: CardProps) {
  const layer = useLayer();
  return createPortal(
    <div ref={layer} class={styles.blocking}>
      <div role="dialog" aria-modal="true" aria-labelledby="desktopUpdateTitle" tabIndex={-1}>
        <ProgressCard {...props} />
      </div>
    </div>,
    document.body,
  );
}

/** Tells of an update from its first byte to the first start of the new version, whoever is signed in. */
export function UpdateProgressCard() {
  const updater = useStore(() => desk.get().updater);
  const [closed, setClosed] = useState('');
  const progress = updater && updateProgress(updater);
  const isMoving =
    progress?.isInstalling || ['available', 'downloading'].includes(updater?.status ?? '');
  // Must stay above the early returns, since hooks have to run in the same order on each render.
  useCloserLook(isMoving);
  if (!updater || !progress) return null;

  const size = downloadedSize(updater);
  if (progress.isInstalling) return <Installing progress={progress} size={size} />;

  const { status, availableVersion, installedVersion, installationSucceeded } = updater;
  // Closing holds for one stage of one version: a card closed at 'available:2.6.0:' comes back
  // when the key becomes 'downloading:2.6.0:'.
  const key = [status, availableVersion, installedVersion].join(':');
  if (closed === key) return null;

  function close() {
    setClosed(key);
    // Other cards are closed in this component alone; the success notice needs the dismissal as
    // well, because its receipt would bring it back at the next start.
    if (installationSucceeded) dismissUpdateNotice();
  }
  return <ProgressCard progress={progress} size={size} onClose={close} />;
}
