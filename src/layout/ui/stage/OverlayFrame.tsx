import { useEffect, useRef, useState } from 'preact/hooks';
import { desk, tenantPathPrefix } from '../../../interface/ui/desk.ts';
import { isPage } from '../../../interface/ui/ServiceFrame.tsx';
import { useStore } from '../../../interface/ui/store.ts';
import { getCanvasDimensions } from '../../../widgets/geometry.ts';
import type { CanvasRatio } from '../../../widgets/widget.ts';
import { greetFrame } from '../overlays.ts';
import styles from './Stage.module.css';

/** After a load the page's scripts need a moment. */
const SETTLE_MS = 160;
const AGAIN_MS = 10_000;

/** The account's overlay as viewers will see it. Its key for the service stands behind the "#". */
function previewAddress(): string {
  const { overlay } = desk.get().links;
  const key = overlay.includes('#') ? overlay.slice(overlay.indexOf('#')) : '';
  return `${tenantPathPrefix()}/overlay/?studioPreview=1${key}`;
}

interface OverlayFrameProps {
  readonly ratio: CanvasRatio;
  readonly scale: number;
  /** Whether the page is there to be looked at. */
  onShown(isShown: boolean): void;
}

/** Without the page the stage goes on, and the page is tried again. */
export function OverlayFrame({ ratio, scale, onShown }: OverlayFrameProps) {
  const src = useStore(previewAddress);
  const [round, setRound] = useState(0);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), [src]);

  const { cw, ch } = getCanvasDimensions(ratio);
  return (
    <iframe
      // Another "#" alone would load nothing.
      key={`${src} ${round}`}
      id="stageLiveOverlayIframe"
      class={styles.overlay}
      title="Lớp đồ họa Overlay thật làm nền"
      src={src}
      tabIndex={-1}
      style={{ width: `${cw}px`, height: `${ch}px`, transform: `scale(${scale})` }}
      onLoad={({ currentTarget }) => {
        const isThere = isPage(currentTarget);
        onShown(isThere);
        timer.current = isThere
          ? setTimeout(greetFrame, SETTLE_MS)
          : setTimeout(() => setRound(round + 1), AGAIN_MS);
      }}
    />
  );
}
