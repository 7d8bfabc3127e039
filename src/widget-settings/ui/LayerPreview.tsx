/*
 * Shows a layer beside its settings, either as the picture that its parts provide or as the real
 * overlay page in a frame. A layer with a `Picture` gets tabs and starts on it; one without goes
 * straight to the overlay, with no tabs. The overlay view adds a button that reloads the frame,
 * one that leads to the stage, the layer's try-out if there is one, and the small sketch.
 */
import { useState } from 'preact/hooks';
import { Button, Hint, Tabs, useSettled } from '../../interface/ui/kit/index.ts';
import { showOnStage } from '../../interface/ui/navigation.ts';
import { overlayLinkOf } from '../../interface/ui/overlayLink.ts';
import { ServiceFrame } from '../../interface/ui/ServiceFrame.tsx';
import { useStore } from '../../interface/ui/store.ts';
import { getStudioPreviewUrl } from '../../widgets/overlayLinks.ts';
import { getNativeLayerSchema } from '../../widgets/schemas/layerSchemas.ts';
import styles from './LayerPreview.module.css';
import { partsOf } from './layerParts.ts';
import { WidgetMiniPreview } from './WidgetMiniPreview.tsx';

interface PreviewProps {
  readonly layerId: string;
}

const VIEWS = [
  { id: 'picture', label: '✨ Mô phỏng giao diện tức thì' },
  { id: 'overlay', label: '🌐 Nguồn hiển thị Overlay thực tế' },
] as const;

/** What viewers see of the layer, while its settings change. */
export function LayerPreview({ layerId }: PreviewProps) {
  const [view, setView] = useState<(typeof VIEWS)[number]['id']>('picture');
  const { Picture } = partsOf(layerId);
  return (
    <aside id="nativeLayerRightPreview" class={styles.preview}>
      {Picture ? (
        <Tabs label="Khung xem trước" choices={VIEWS} selected={view} onSelect={setView}>
          {view === 'picture' ? <Picture /> : <OverlayPreview layerId={layerId} />}
        </Tabs>
      ) : (
        <OverlayPreview layerId={layerId} />
      )}
    </aside>
  );
}

function OverlayPreview({ layerId }: PreviewProps) {
  // Part of the frame's key: a click turns "src 0" into "src 1", so a new frame is mounted and the
  // page loads again although its address is the same. It starts again at 0 when the user changes
  // tabs, since that unmounts this view.
  const [round, setRound] = useState(0);
  const settled = useSettled();
  // A changed address also changes the key and so replaces the frame. The line above the frame
  // prints only what stands before the first "?" or "#".
  const src = useStore(() => getStudioPreviewUrl(overlayLinkOf(layerId)));
  // A layer without a schema, or with one that has no title, is headed by its id.
  const { title = layerId } = getNativeLayerSchema(layerId) ?? {};
  const { TryOut } = partsOf(layerId);
  return (
    <>
      <header>
        <h3>
          📺 Khung Xem Trước Bên Phải: <em>{title}</em>
        </h3>
        <Hint>
          Mọi thay đổi màu sắc, cỡ chữ, câu đọc hoặc danh sách bên trái đều phản ánh trực tiếp tại
          đây.
        </Hint>
        <Button look="quiet" title="Làm mới khung xem trước" onClick={() => setRound(round + 1)}>
          🔄 <span>Làm mới</span>
        </Button>
        <Button
          look="quiet"
          title="Chọn mục này trên sân khấu"
          onClick={() => showOnStage(layerId)}
        >
          📐 <span>Sân khấu</span>
        </Button>
      </header>
      <p class={styles.source}>
        🌐 Nguồn hiển thị Overlay thực tế: <code>{src.split(/[?#]/)[0]}</code>
      </p>
      <div class={styles.overlay}>
        {settled && (
          <ServiceFrame
            key={`${src} ${round}`}
            id="nativeModalPreviewIframe"
            title={`Xem trước ${title}`}
            src={src}
            transparent
          />
        )}
      </div>
      {TryOut && <TryOut />}
      <WidgetMiniPreview layerId={layerId} />
    </>
  );
}
