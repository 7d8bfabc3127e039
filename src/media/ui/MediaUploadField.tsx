/*
 * Joins a text field for a link with a file picker that uploads and then puts the new link in its
 * place. The link itself belongs to the caller: typing, clearing and a finished upload all report
 * through `onChange`, and the field shows whatever `value` comes back. `useUpload` holds the state
 * of the running upload, which decides whether a job row or a plain status line is drawn.
 */
import type { ComponentChildren } from 'preact';
import { useId, useRef, useState } from 'preact/hooks';
import {
  Button,
  Field,
  IconButton,
  JobRow,
  type Option,
  Select,
  TextField,
} from '../../interface/ui/kit/index.ts';
import { UPLOAD_LIMITS, type UploadKind } from '../mediaFile.ts';
import { PROCESSING_MODE_OPTIONS, type ProcessingMode } from '../processing.ts';
import type { MediaUploadResult, UploadOptions } from '../upload.ts';
import { MediaPreview } from './MediaPreview.tsx';
import styles from './MediaUploadField.module.css';
import { useUpload } from './useUpload.ts';

/**
 * The options that are handed on to the upload unchanged.
 */
type Demands = 'requireProcessing' | 'requireNewProcessedUrl' | 'disallowAlphaForImage';

export interface MediaUploadFieldProps extends Pick<UploadOptions, Demands | 'maxBytes'> {
  readonly label?: ComponentChildren;
  /** The link's id, where a row around the field names it. */
  readonly id?: string;
  /** The link that is set now. */
  readonly value: string;
  /** The result comes with an upload only, not with a link that was typed or cleared. */
  onChange(url: string, result: MediaUploadResult | null, previous: string): void;
  /**
   * Decides the size limit and whether a mode is sent; a widget image when left out.
   */
  readonly kind?: UploadKind;
  /** The types that the file picker offers. */
  readonly accept?: string;
  /** Lets the user choose what becomes of the background. */
  readonly showProcessingMode?: boolean;
  /** Without it the field keeps the choice itself. */
  readonly processingMode?: ProcessingMode;
  /**
   * Read at the first render only; a later change has no effect.
   */
  readonly defaultProcessingMode?: ProcessingMode;
  /**
   * Hears each choice, whether the caller or the field keeps the mode.
   */
  onProcessingModeChange?(mode: ProcessingMode): void;
  readonly modeOptions?: readonly Option<ProcessingMode>[];
  readonly buttonLabel?: string;
  readonly placeholder?: string;
  readonly showPreview?: boolean;
  readonly allowClear?: boolean;
}

/** A link to a picture, video or sound: typed in, or that of a file which is uploaded here. */
export function MediaUploadField(props: MediaUploadFieldProps) {
  const { value, onChange, kind = 'widget-image', modeOptions = PROCESSING_MODE_OPTIONS } = props;
  const { showProcessingMode = false, showPreview = true, allowClear = true } = props;
  // Updated by the select even when the caller sets `processingMode`, but then the caller's mode
  // is what counts and shows.
  const [ownMode, setOwnMode] = useState(props.defaultProcessingMode ?? 'none');
  const mode = props.processingMode ?? ownMode;
  const { name, busy, failed, text, upload, cancel, forget } = useUpload();
  const picker = useRef<HTMLInputElement>(null);
  // An upload outlives the render that began it. Its callback would see only the old props, so the
  // newest ones are kept here at each render.
  const latest = useRef(props);
  latest.current = props;
  const ownId = useId();
  const id = props.id ?? ownId;

  // An empty answer means that the caller has expressed no wish about the background. A sticker is
  // the exception and says "none" outright.
  function processingMode(): ProcessingMode | '' {
    if (showProcessingMode || props.processingMode !== undefined) return mode;
    return kind === 'gift-jar-sticker' ? 'none' : '';
  }

  async function take(input: HTMLInputElement) {
    const file = input.files?.[0];
    // The picker can report a change with nothing chosen.
    if (!file) return;
    // The caller's `maxBytes` wins. Without it a widget image gets 10 MiB, and other kinds pass
    // undefined, which leaves the limit to the upload.
    const ownLimit = kind === 'widget-image' ? UPLOAD_LIMITS.widgetImage : undefined;
    const { maxBytes = ownLimit } = props;
    // The field's props go first, so the kind, mode and limit worked out here replace the raw
    // ones.
    await upload(file, { ...props, kind, processingMode: processingMode(), maxBytes }, (result) => {
      // A link that was typed meanwhile is the newer choice.
      if (latest.current.value !== value) return false;
      // Calls the newest `onChange`, since the caller may have passed another function meanwhile.
      // `value` is the link from before the upload, and the check above has shown that it still
      // stands.
      latest.current.onChange(result.url, result, value);
      return true;
    });
    // The same file can be chosen again.
    input.value = '';
  }

  return (
    <div class={styles.upload}>
      <Field control={id} label={props.label}>
        <div class={styles.controls}>
          <TextField
            id={id}
            value={value}
            placeholder={props.placeholder ?? 'Nhập URL (https://... hoặc /r2/...) hoặc tải tệp'}
            onChange={(url) => onChange(url, null, value)}
          />
          <div class={styles.tools}>
            {showProcessingMode && (
              <Select
                id={`${id}-mode`}
                title="Chế độ xử lý nền khi tải tệp"
                options={modeOptions}
                value={mode}
                disabled={busy}
                onChange={(chosen) => {
                  // Both are told: the own state serves a field without `processingMode`, the
                  // callback a caller that keeps the mode.
                  setOwnMode(chosen);
                  props.onProcessingModeChange?.(chosen);
                }}
              />
            )}
            <Button disabled={busy} onClick={() => picker.current?.click()}>
              {busy ? '⏳ Đang tải...' : (props.buttonLabel ?? '📤 Tải lên')}
            </Button>
            {!busy && allowClear && value.trim() && (
              <IconButton
                label="Xoá tệp hiện tại"
                onClick={() => {
                  // The previous link goes out trimmed here, while typing hands it over as it
                  // stands.
                  onChange('', null, value.trim());
                  // Otherwise the message of the last upload would stay beside an empty link.
                  forget();
                }}
              >
                🗑️
              </IconButton>
            )}
          </div>
        </div>
      </Field>
      <input
        ref={picker}
        type="file"
        hidden
        accept={props.accept ?? 'image/png,image/jpeg,image/webp,image/gif'}
        disabled={busy}
        onChange={(event) => take(event.currentTarget)}
      />
      {busy || (failed && text) ? (
        <JobRow
          title={name}
          step={text}
          failure={failed ? text : undefined}
          onCancel={busy ? cancel : undefined}
        />
      ) : (
        <p role="status" class={styles.status} hidden={!text}>
          {text}
        </p>
      )}
      {showPreview && value.trim() && <MediaPreview url={value} />}
    </div>
  );
}
