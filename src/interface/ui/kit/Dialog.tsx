import { type ComponentChildren, createPortal } from 'preact';
import { useId } from 'preact/hooks';
import { Button, IconButton } from './Button.tsx';
import { classes } from './classes.ts';
import styles from './Dialog.module.css';
import { useLayer } from './layers.ts';

interface DialogProps {
  readonly title: ComponentChildren;
  readonly children: ComponentChildren;
  /** Stands in the title's place; the title still names the dialog. */
  readonly header?: ComponentChildren;
  /** Escape, the close button and a click beside the dialog. Without it only its own buttons close it. */
  onClose?: (() => void) | undefined;
  /** Beside the title, before the close button. */
  readonly tools?: ComponentChildren;
  /** Stays in sight below the content: what to do next stands last. */
  readonly footer?: ComponentChildren;
  /** At most so wide, in pixels. */
  readonly width?: number;
  /** "top" stays where it is while its content grows; "side" is a panel at the right edge, over the full height. */
  readonly place?: 'center' | 'top' | 'side';
  /** The content reaches the edges and scrolls by itself. */
  readonly flush?: boolean;
  /** Takes all the height that there is, whatever the content needs. */
  readonly tall?: boolean;
  /** The footer holds the answers, and screen readers read the content out at once. */
  readonly question?: boolean;
  readonly id?: string;
  readonly closeId?: string;
  readonly closeLabel?: string;
  /** Stands in words beside the cross. */
  readonly closeText?: string;
}

/** Lies over the page until it is closed. Nothing below it can be reached meanwhile. */
export function Dialog(props: DialogProps) {
  const { title, children, onClose, tools, footer, width = 560, place = 'center' } = props;
  const { flush = false, tall = false, question = false } = props;
  const { closeLabel = 'Đóng (Esc)', closeText } = props;
  const titleId = useId();
  const contentId = useId();
  const layer = useLayer(onClose);

  return createPortal(
    <div ref={layer} id={props.id} class={classes(styles.layer, styles[place])}>
      <button
        type="button"
        class={styles.beside}
        tabIndex={-1}
        aria-label="Đóng"
        onClick={onClose}
      />
      <div
        role="dialog"
        aria-modal="true"
        aria-describedby={question ? contentId : undefined}
        aria-labelledby={titleId}
        tabIndex={-1}
        class={classes(styles.dialog, question && styles.question, tall && styles.tall)}
        style={{ maxWidth: `min(${width}px, 96vw)` }}
      >
        <header>
          <h2 id={titleId} hidden={Boolean(props.header)}>
            {title}
          </h2>
          {props.header}
          {tools}
          {!question && closeText && (
            <Button look="quiet" id={props.closeId} title={closeLabel} onClick={onClose}>
              ✕ {closeText}
            </Button>
          )}
          {!question && !closeText && (
            <IconButton id={props.closeId} label={closeLabel} onClick={onClose}>
              ✕
            </IconButton>
          )}
        </header>
        <div id={contentId} class={classes(styles.content, flush && styles.flush)}>
          {children}
        </div>
        {footer && <footer>{footer}</footer>}
      </div>
    </div>,
    document.body,
  );
}
