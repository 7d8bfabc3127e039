import { useState } from 'preact/hooks';

/** The gift as TikTok shows it. Not every one has a picture. */
export function GiftPicture({ url }: { readonly url: string | undefined }) {
  const [missing, setMissing] = useState('');
  return url && url !== missing ? (
    <img src={url} alt="" width={20} height={20} loading="lazy" onError={() => setMissing(url)} />
  ) : (
    <span aria-hidden="true">🎁</span>
  );
}
