/*
 * Draws the accessory panel of the gift jar: a switch that shows or hides them, buttons that add
 * ready-made pieces, text, stickers and videos, and a list with one row for each layer. JarDresser
 * gets one decor object from useDecor and hands it to both the buttons and the rows, so additions
 * and edits go through the same object. The layers themselves are read from the current config on
 * each render, so a change shows up here once the config holds it. File uploads run through
 * useDecorUpload, which works on that same decor.
 */
import { useRef, useState } from 'preact/hooks';
import { Button, type Option, Select, Toggle } from '../../interface/ui/kit/index.ts';
import { showShortcutToast } from '../../interface/ui/notices.ts';
import type { ProcessingMode } from '../../media/processing.ts';
import { GJ_ACCESSORIES } from '../decorLayers.ts';
import { decorOf } from '../jarDecor.ts';
import { StickerDialog } from './ai/StickerDialog.tsx';
import { DecorRow } from './DecorRow.tsx';
import { type JarSettings, say } from './designer.ts';
import styles from './JarDresser.module.css';
import { type Decor, STICKERS, useDecor, useDecorUpload, VIDEOS } from './useDecor.ts';

/**
 * Pairs of a processing mode and its label, in the order the select shows them. They apply to
 * videos, since the sticker input passes 'none' by itself.
 */
const KEYING: readonly Option<ProcessingMode>[] = [
  ['green', 'Xoá phông xanh (Chroma)'],
  ['black', 'Xoá phông đen'],
  ['alpha', 'Tách nền Alpha / VAP'],
  ['none', 'Giữ nguyên (WebM trong suốt)'],
];

/**
 * The labels in GJ_ACCESSORIES start with an emoji, and the regex drops the first word and its
 * space: '🎀 Nơ hồng' becomes 'Nơ hồng', both as the button text and as the name of the new layer.
 * The full label stays as the aria-label.
 */
function DecorButtons({ decor }: { readonly decor: Decor }) {
  // Read at the moment a video file is chosen, not when the picker opens. The select is locked
  // while an upload runs, so the mode on view stays the one that the upload was started with.
  const [mode, setMode] = useState<ProcessingMode>('green');
  const [isPainting, setPainting] = useState(false);
  // While busy, both pickers and both hidden inputs are disabled, so a second file cannot be
  // started from here. The value of uploading tells which of the two buttons shows the progress
  // text.
  const { busy, uploading, take, cancel } = useDecorUpload(decor);
  // The file inputs are hidden, and the visible buttons open them by a click through these refs.
  const [sticker, video] = [useRef<HTMLInputElement>(null), useRef<HTMLInputElement>(null)];
  return (
    <>
      <div class={styles.pieces}>
        {Object.entries(GJ_ACCESSORIES).map(([kind, { label, url }]) => (
          <button
            key={kind}
            type="button"
            aria-label={label}
            onClick={() => decor.add(kind, { name: label.replace(/^\S+ /, '') })}
          >
            <img src={url} alt="" draggable={false} />
            {label.replace(/^\S+ /, '')}
          </button>
        ))}
        <button
          type="button"
          title="PNG/WebP/JPG/GIF — tối đa 20 MB"
          disabled={busy}
          onClick={() => sticker.current?.click()}
        >
          <span>🖼️</span>
          {uploading === 'sticker' ? '⏳ Đang tải...' : 'Tải sticker / GIF'}
        </button>
        <button type="button" onClick={() => setPainting(true)}>
          <span>✨</span>
          Tạo sticker bằng AI
        </button>
        <button type="button" onClick={() => decor.add('text')}>
          <span>➕</span>
          Chữ
        </button>
      </div>
      {isPainting && (
        <StickerDialog
          onClose={() => setPainting(false)}
          onApply={(url) => {
            // The dialog hands over an address that is already on the service, so nothing is
            // uploaded here. It also stays open afterwards, until its own onClose sets isPainting
            // to false.
            decor.addOnce(url);
            showShortcutToast('Đã thêm sticker AI nền trong suốt. Bấm Lưu cài đặt để áp dụng.');
          }}
        />
      )}
      <div class={styles.video}>
        <span>🎬 Video phụ kiện:</span>
        <Select
          title="Xử lý nền video"
          options={KEYING}
          value={mode}
          disabled={busy}
          onChange={setMode}
        />
        <Button disabled={busy} onClick={() => video.current?.click()}>
          {uploading === 'video' ? '⏳ Đang xử lý...' : '🎬 Tải video'}
        </Button>
        {busy && (
          <Button
            look="quiet"
            onClick={() => {
              cancel();
              say('Đã hủy tải tệp.');
            }}
          >
            Hủy
          </Button>
        )}
      </div>
      <input
        ref={sticker}
        type="file"
        hidden
        accept={STICKERS}
        disabled={busy}
        onChange={(event) => take(event.currentTarget, 'none')}
      />
      <input
        ref={video}
        type="file"
        hidden
        accept={VIDEOS}
        disabled={busy}
        onChange={(event) => take(event.currentTarget, mode)}
      />
    </>
  );
}

/** Hangs things on the jar. Where they hang is seen, and dragged, on the jar itself. */
export function JarDresser(settings: JarSettings) {
  // A config without decorLayersEnabled counts as switched on, because the toggle tests for an
  // explicit false.
  const { currentConfig, onPatchConfig } = settings;
  const decor = useDecor(settings);
  // The length gives the count in the heading and decides between the hint and the list. Rows are
  // keyed by layer.id and get their index too, so a row keeps its state when its place in the list
  // changes.
  const layers = decorOf(currentConfig);
  return (
    <div class={styles.dresser}>
      <header>
        <h3>🎀 Phụ kiện trang trí — Kéo thả trên hũ ({layers.length})</h3>
        <span>
          Hiện phụ kiện
          <Toggle
            title="Hiện phụ kiện"
            checked={currentConfig.decorLayersEnabled !== false}
            onChange={(decorLayersEnabled) => onPatchConfig({ decorLayersEnabled })}
          />
        </span>
      </header>
      <DecorButtons decor={decor} />
      {layers.length === 0 ? (
        <p class={styles.none}>
          Chưa có phụ kiện — bấm “🎀 Nơ hồng”, “🖼️ Tải sticker / GIF”, “🎬 Tải video” hoặc “➕ Chữ”
          để gắn lên hũ.
        </p>
      ) : (
        <ul>
          {layers.map((layer, at) => (
            <DecorRow key={layer.id} {...{ layer, at, decor }} />
          ))}
        </ul>
      )}
    </div>
  );
}
