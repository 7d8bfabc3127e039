/*
 * Gives the sticker and variant dialogs a common frame: a description field, a status line and the
 * buttons to stop, resume, paint and take. It holds no state of its own; the caller owns the text
 * and the steps and decides which actions exist by passing them or leaving them undefined. While
 * the steps are busy the field and the paint and take buttons are locked, and the stop button
 * takes the place of resume. Previews is a separate piece that callers put in as children.
 */
import type { ComponentChildren } from 'preact';
import { Button, Dialog, TextArea } from '../../../interface/ui/kit/index.ts';
import styles from './AiDialog.module.css';
import type { Steps } from './useSteps.ts';

/**
 * An undefined onResume or take removes its button. Once take is present it becomes the primary
 * button and paint steps back to plain, so the main action moves from painting to keeping.
 */
interface AiDialogProps {
  readonly title: string;
  /** What it is made for, beside the title. */
  readonly subtitle?: string;
  readonly label: string;
  readonly placeholder: string;
  readonly note: string;
  readonly description: string;
  /**
   * The field shows the description prop, so the caller has to store the new text or typing has no
   * effect. Input stops at 1200 characters, the same limit that both dialogs test before they ask
   * for a picture.
   */
  onDescribe(description: string): void;
  readonly steps: Steps;
  onStop(): void;
  /** Paints a new picture. */
  readonly paint: { readonly text: string; run(): void };
  /** The same wish once more, which is not paid for again. */
  readonly onResume: (() => void) | undefined;
  /** Takes what has been painted. */
  readonly take: { readonly text: string; run(): void } | undefined;
  onClose(): void;
  /** What has been painted. */
  readonly children: ComponentChildren;
}

/** Has a picture painted from a few words, shows it, and takes it over only then. */
export function AiDialog(props: AiDialogProps) {
  const { title, subtitle, label, placeholder, note, description, steps, paint, take } = props;
  // A failed status is given the role alert, so that screen readers announce it at once; other
  // statuses wait politely.
  const { busy, failed, status } = steps;
  return (
    <Dialog
      title={
        <>
          {title} {subtitle && <small class={styles.subtitle}>{subtitle}</small>}
        </>
      }
      onClose={props.onClose}
      width={780}
      footer={
        <div class={styles.footer}>
          {busy && <progress aria-label="Đang chạy" />}
          <p role={failed ? 'alert' : 'status'} data-failed={failed}>
            {status}
          </p>
          {busy && <Button onClick={props.onStop}>Hủy chờ</Button>}
          {!busy && props.onResume && <Button onClick={props.onResume}>Nhận lại kết quả</Button>}
          <Button look={take ? 'plain' : 'primary'} disabled={busy} onClick={paint.run}>
            {paint.text}
          </Button>
          {take && (
            <Button look="primary" disabled={busy} onClick={take.run}>
              {take.text}
            </Button>
          )}
        </div>
      }
    >
      <div class={styles.content}>
        <TextArea
          label={label}
          placeholder={placeholder}
          hint={note}
          rows={3}
          maxLength={1200}
          autofocus
          disabled={busy}
          value={description}
          onChange={props.onDescribe}
        />
        {props.children}
      </div>
    </Dialog>
  );
}

/**
 * The caption is also the key in the list, so two pictures in one list need different captions. It
 * stands in for alt when that is left out.
 */
interface PreviewProps {
  readonly caption: string;
  readonly alt?: string;
  readonly picture: string;
  /** Not painted yet: what stands there keeps the place. */
  readonly coming?: boolean;
  readonly ground?: 'checker' | 'light' | 'dark';
}

/**
 * A picture that is still coming gets an empty alt, so a placeholder is not read out as if it were
 * the result.
 */
export function Previews({ pictures }: { readonly pictures: readonly PreviewProps[] }) {
  return (
    <div class={styles.previews}>
      {pictures.map(({ caption, alt = caption, picture, coming = false, ground = 'checker' }) => (
        <figure key={caption} data-coming={coming} data-ground={ground}>
          <img src={picture} alt={coming ? '' : alt} />
          <figcaption>{caption}</figcaption>
        </figure>
      ))}
    </div>
  );
}
