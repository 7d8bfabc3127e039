/*
 * Draws the form for a new source without owning its values. They come in as one NewSource, and
 * each input reports just the field it changed, for the caller to merge. The only local state is
 * whether the link is masked. The link is judged anew on each render from its normalised form,
 * which gives the text field an error, a hint or nothing extra.
 */
import { useState } from 'preact/hooks';
import { Button, Checkbox, Select, TextField } from '../../interface/ui/kit/index.ts';
import { useStore } from '../../interface/ui/store.ts';
import { normalizeStudioUrl } from '../studioLink.ts';
import { isAddableStudioUrl, isQuorvelaStudioUrl, STUDIO_SERVICE_HOST } from '../urlPolicy.ts';
import styles from './NewSourceFields.module.css';
import { panel } from './panel.ts';

/** What the new source will be. */
export interface NewSource {
  readonly url: string;
  readonly name: string;
  /** Empty for the one that is open. */
  readonly sceneId: string;
  readonly visible: boolean;
  readonly audio: boolean;
}

interface FieldsProps {
  readonly source: NewSource;
  /**
   * Gets a part such as { visible: false }, never the whole source, so the receiver has to merge
   * it or the other fields are lost.
   */
  onChange(changes: Partial<NewSource>): void;
}

/**
 * Shared with the add command, so the field and the refused button give the same reason.
 */
export const INVALID_LINK = 'Link chưa hợp lệ — cần bắt đầu bằng http:// hoặc https://';
const EXAMPLE = `https://${STUDIO_SERVICE_HOST}/ten-kenh/overlay/#overlay_token=... hoặc link bất kỳ website`;

/** Whose link it is, where it is not the account's own. */
function linkNote(typed: string) {
  const url = normalizeStudioUrl(typed);
  // An empty field is not an error yet, and a link of the service itself needs no remark. This
  // comes before the test for addable links, so a link recognised here gets no error from this
  // function.
  if (!url || isQuorvelaStudioUrl(url)) return {};
  if (!isAddableStudioUrl(url)) return { error: INVALID_LINK };
  return {
    hint: (
      <span id="ssExternalLinkNote">
        🌐 Link ngoài Quorvela ({new URL(url).hostname}) — vẫn thêm được vào LIVE Studio, nhưng
        không tự gắn mã bảo vệ #overlay_token.
      </span>
    ),
  };
}

/** The key in the link opens the overlay to anybody: it shows only when asked for. */
function LinkField({ source: { url }, onChange }: FieldsProps) {
  // Kept here and not in the draft, so a newly mounted field starts masked again, whatever was
  // chosen before.
  const [isMasked, setMasked] = useState(true);
  return (
    <div class={styles.link}>
      <TextField
        id="ssNewUrlInput"
        label="Đường dẫn Link Overlay"
        placeholder={EXAMPLE}
        autocomplete="off"
        spellcheck={false}
        value={url}
        onChange={(link) => onChange({ url: link })}
        {...(isMasked ? { type: 'password' } : { type: 'text' })}
        {...linkNote(url)}
      />
      <Button id="ssRevealUrlBtn" look="quiet" onClick={() => setMasked(!isMasked)}>
        {isMasked ? '👁 Hiện link' : '🙈 Ẩn link'}
      </Button>
    </div>
  );
}

/** Where it goes, what it is called, and what it shows. */
export function NewSourceFields({ source, onChange }: FieldsProps) {
  // Until a studio has been read there are no scenes to list, and the select offers only its
  // automatic entry, whose value is the empty id.
  const scenes = useStore(() => panel.get().studio?.scenes ?? []);
  return (
    <>
      <Select
        id="ssSceneSelect"
        label="Chọn Cảnh (Scene) trong TikTok LIVE Studio"
        value={source.sceneId}
        onChange={(sceneId) => onChange({ sceneId })}
        options={[
          ['', '-- Tự động chọn Cảnh đang mở --'],
          ...scenes.map(({ Id, Name }) => [Id, Name] as const),
        ]}
      />
      <TextField
        id="ssSourceNameInput"
        label="Tên nguồn hiển thị"
        value={source.name}
        onChange={(name) => onChange({ name })}
      />
      <LinkField source={source} onChange={onChange} />
      <div class={styles.ticks}>
        <Checkbox
          id="ssNewVisibleChk"
          checked={source.visible}
          onChange={(visible) => onChange({ visible })}
        >
          Hiện nguồn ngay
        </Checkbox>
        <Checkbox
          id="ssNewAudioChk"
          checked={source.audio}
          onChange={(audio) => onChange({ audio })}
        >
          Phát âm thanh nguồn
        </Checkbox>
      </div>
    </>
  );
}
