import { copyToClipboard } from '../../interface/ui/clipboard.ts';
import { Button } from '../../interface/ui/kit/index.ts';
import { showNotice } from '../../interface/ui/notices.ts';
import { layerNameOf } from '../layerNames.ts';
import { overlayLinkOf } from './previews.ts';

async function copy(layerId: string): Promise<void> {
  const link = overlayLinkOf(layerId);
  const { name } = layerNameOf(layerId);
  if (await copyToClipboard(link)) showNotice(`Đã sao chép link riêng của ${name}`, 'success');
  else showNotice(`📋 Link riêng của ${name}: ${link}`, 'warning');
}

/** The layer's own link, for a browser source. */
export function CopyLinkButton({ layerId }: { readonly layerId: string }) {
  return (
    <Button look="quiet" onClick={() => copy(layerId)}>
      🔗 Copy Link Riêng
    </Button>
  );
}
