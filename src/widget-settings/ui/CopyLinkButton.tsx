/*
 * Copies a layer's own overlay link, with a success notice and a labelled prefix that both carry
 * the layer's display name; both texts are built at the click, from the layer id alone.
 */
import { copyLink } from '../../interface/ui/clipboard.ts';
import { Button } from '../../interface/ui/kit/index.ts';
import { overlayLinkOf } from '../../interface/ui/overlayLink.ts';
import { layerNameOf } from '../layerNames.ts';

function copy(layerId: string): void {
  const { name } = layerNameOf(layerId);
  const done = `Đã sao chép link riêng của ${name}`;
  copyLink(overlayLinkOf(layerId), done, `📋 Link riêng của ${name}: `);
}

/** The layer's own link, for a browser source. */
export function CopyLinkButton({ layerId }: { readonly layerId: string }) {
  return (
    <Button look="quiet" onClick={() => copy(layerId)}>
      🔗 Copy Link Riêng
    </Button>
  );
}
