/*
 * Edits the decor layers that live in the widget's settings, and adds uploaded files to them. An
 * edit reads the layers from the newest settings, builds a new list and hands it to
 * `onPatchConfig` as a patch, while the selected place goes to the `designer` slice.
 * `useDecorUpload` takes `add` from the first hook, so a finished upload is added by the same
 * path.
 */
import { useEffect, useRef, useState } from 'preact/hooks';
import { UPLOAD_LIMITS } from '../../media/mediaFile.ts';
import type { ProcessingMode } from '../../media/processing.ts';
import { useUpload } from '../../media/ui/useUpload.ts';
import { gjCreateDecorLayer } from '../decorLayers.ts';
import { decorOf, decorPatch, type NamedLayer, withLayer } from '../jarDecor.ts';
import { designer, type JarSettings, say } from './designer.ts';

export const STICKERS = '.png,.webp,.gif,.jpg,.jpeg,image/png,image/webp,image/gif,image/jpeg';
export const VIDEOS = 'video/mp4,video/webm,video/quicktime,.mp4,.webm,.mov';

const KIND_NAMES: Readonly<Record<string, string>> = { text: 'nhãn chữ', video: 'video phụ kiện' };

/** The layers as they stand now, also for an upload that took a while. */
export function useDecor(settings: JarSettings) {
  const latest = useRef(settings);
  // Set on each render, so that a callback from an earlier render still reads the current
  // settings. Without it, a late upload would write back an old list and lose the edits made
  // meanwhile.
  latest.current = settings;
  const read = () => decorOf(latest.current.currentConfig);
  const write = (layers: readonly NamedLayer[]) => latest.current.onPatchConfig(decorPatch(layers));
  function add(kind: string, { url = '', name = '' } = {}) {
    const layers = read();
    write([...layers, { ...gjCreateDecorLayer(kind, url), name }]);
    // The new layer went to the end, so its place is the old length: after three layers it is 3.
    designer.set({ selected: layers.length });
    say(`✅ Đã thêm ${KIND_NAMES[kind] ?? 'phụ kiện'} — kéo trên khung hũ để đặt vị trí.`);
  }
  return {
    add,
    /** A sticker that hangs there already is not doubled. */
    addOnce(url: string) {
      if (!read().some(({ assetUrl }) => assetUrl === url)) {
        add('sticker', { url, name: 'Sticker AI' });
      }
    },
    edit(at: number, patch: Partial<NamedLayer>) {
      designer.set({ selected: at });
      write(withLayer(read(), at, patch));
    },
    remove(at: number) {
      const left = read().filter((_, index) => index !== at);
      write(left);
      // Keeps the selection inside the shorter list: removing place 2 of three selects 1, and
      // removing the only layer gives 0, not -1.
      designer.set({ selected: Math.max(0, Math.min(at, left.length - 1)) });
    },
  };
}

export type Decor = ReturnType<typeof useDecor>;

/** Hangs a file of the user's own on the jar. */
export function useDecorUpload({ add }: Decor) {
  const { busy, failed, text, upload, cancel } = useUpload();
  const [kind, setKind] = useState<'sticker' | 'video'>('sticker');
  useEffect(() => {
    // Success is left out here, because `take` writes that message itself.
    if (busy || failed) say(text, busy ? 'busy' : 'failed');
  }, [busy, failed, text]);

  async function take(input: HTMLInputElement, mode: ProcessingMode) {
    const file = input.files?.[0];
    if (!file) return;
    // The input's own `accept` tells the kind, so a video input must carry exactly `VIDEOS`;
    // otherwise its file is handled as a sticker.
    const isVideo = input.accept === VIDEOS;
    // Changes only the wording of the messages, not the upload or the kind of layer.
    const isGif = /\.gif$/i.test(file.name) || file.type === 'image/gif';
    const word = isVideo ? 'video phụ kiện' : isGif ? 'sticker GIF động' : 'sticker';
    setKind(isVideo ? 'video' : 'sticker');
    const options = isVideo
      ? ({ kind: 'gift-jar-video', maxBytes: UPLOAD_LIMITS.video } as const)
      : ({ kind: 'gift-jar-sticker', maxBytes: UPLOAD_LIMITS.sticker } as const);
    await upload(
      file,
      { ...options, processingMode: mode, requireProcessing: mode !== 'none' },
      ({ url }) => {
        add(isVideo ? 'video' : 'sticker', { url, name: file.name });
        // Comes after `add`, whose more general message it replaces.
        say(`✅ Đã thêm ${word} — kéo để đặt vị trí, rồi bấm Lưu cài đặt.`);
        return `Đã tải ${word} lên Hũ quà`;
      },
    );
    // The same file can be chosen again.
    input.value = '';
  }
  return { busy, uploading: busy ? kind : undefined, take, cancel };
}
