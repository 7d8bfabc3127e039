/** The upload field in its forms, for development and tests. Needs the desk's server; no build contains it. */
import { render } from 'preact';
import { useState } from 'preact/hooks';
import '../../../interface/ui/base.css';
import { Card, Columns, Page, Stack } from '../../../interface/ui/kit/index.ts';
import { pollState } from '../../../interface/ui/refresh.ts';
import { MediaUploadField, type MediaUploadFieldProps } from '../MediaUploadField.tsx';

/**
 * Plays the part of the caller, because the field keeps no link of its own. The other props are
 * spread first, so the link and its setter from here win.
 */
function Sample({ value = '', ...props }: Partial<MediaUploadFieldProps>) {
  const [url, setUrl] = useState(value);
  return <MediaUploadField {...props} value={url} onChange={setUrl} />;
}

/**
 * 358 characters, far over the 68 that the preview shows whole, so it appears as three dots and
 * the last 65.
 */
const LONG = `https://media.quorvela.example/${'rat-dai/'.repeat(40)}anh.png`;

/**
 * The long link stands here twice, with its preview and without, to show that neither the text
 * field nor the preview breaks the card.
 */
function Gallery() {
  return (
    <Page>
      <Columns>
        <Card title="Ảnh">
          <Sample label="Ảnh nền" />
        </Card>
        <Card title="Video, có chọn nền">
          <Sample
            label="Video quà VIP"
            kind="vip-gift-video"
            accept="image/*,video/*"
            showProcessingMode
          />
        </Card>
        <Card title="Ảnh mà máy chủ xử lý">
          <Sample label="Ảnh hũ" processingMode="jar_image_3d" />
        </Card>
        <Card title="Đường dẫn dài">
          <Stack>
            <Sample label="Khung" value={LONG} />
            <Sample value={LONG} showPreview={false} showProcessingMode />
          </Stack>
        </Card>
      </Columns>
    </Page>
  );
}

const root = document.getElementById('app');
// Set before the first render, so the page is drawn in its theme from the start; `?theme=light` in
// the address replaces the dark one.
document.documentElement.dataset.theme =
  new URLSearchParams(location.search).get('theme') ?? 'dark';
pollState();
if (root) render(<Gallery />, root);
