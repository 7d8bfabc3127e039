import { useEffect, useRef, useState } from 'preact/hooks';
import type { Fields } from '../../lib/read.ts';
import { classes, Failure, Loading } from './kit/index.ts';
import styles from './ServiceFrame.module.css';

interface ServiceFrameProps {
  readonly id: string;
  readonly title: string;
  /** On the desk's own server, which serves the service's pages. */
  readonly src: string;
  /** Tells the page what to show: each time that it has loaded, and when the message changes. */
  readonly message?: Fields | undefined;
  /** For overlays: they have no background of their own, and nothing for the keyboard. */
  readonly transparent?: boolean;
  /** The page is there, or will not come. */
  onSettled?(): void;
}

/** After a load the page's scripts need a moment; while the user still chooses, only the last choice counts. */
const SETTLE_MS = 160;

/** The host answers with JSON when it can't get the page; a page that it never answered belongs to the browser. */
export const isPage = ({ contentDocument }: HTMLIFrameElement) =>
  contentDocument?.contentType === 'text/html';

/** A page of the web service inside the desk. Another `key` loads it anew. */
export function ServiceFrame(props: ServiceFrameProps) {
  const { id, title, src, message, transparent, onSettled } = props;
  const frame = useRef<HTMLIFrameElement>(null);
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  const [loads, setLoads] = useState(0);

  const text = message && JSON.stringify(message);
  useEffect(() => {
    if (!text) return;
    const post = () => frame.current?.contentWindow?.postMessage(JSON.parse(text), location.origin);
    const timer = setTimeout(post, SETTLE_MS);
    return () => clearTimeout(timer);
  }, [text, loads]);

  return (
    <div class={classes(styles.frame, transparent && styles.transparent)}>
      {state === 'loading' && <Loading>Đang mở trang…</Loading>}
      {state === 'failed' ? (
        <Failure title="Không mở được trang này" icon="📡" onRetry={() => setState('loading')}>
          Máy chủ Quorvela chưa trả lời. Phiên LIVE trên máy này không bị ảnh hưởng.
        </Failure>
      ) : (
        <iframe
          ref={frame}
          id={id}
          title={title}
          src={src}
          tabIndex={transparent ? -1 : undefined}
          allow="autoplay; clipboard-write"
          onLoad={({ currentTarget }) => {
            setState(isPage(currentTarget) ? 'shown' : 'failed');
            setLoads((count) => count + 1);
            onSettled?.();
          }}
        />
      )}
    </div>
  );
}
