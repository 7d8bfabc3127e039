/** What a file is for. The service keeps the kinds apart, and some of them have a limit of their own. */
export type UploadKind =
  | 'widget-image'
  | 'vip-gift-video'
  | 'vip-gift-frame'
  | 'vip-effect'
  | 'leaderboard-image'
  | 'leaderboard-frame'
  | 'rocket-level'
  | 'gift-jar-sticker'
  | 'gift-jar-video';

const MIB = 1024 * 1024;

/** In bytes. */
export const UPLOAD_LIMITS = Object.freeze({
  image: 20 * MIB,
  widgetImage: 10 * MIB,
  sticker: 20 * MIB,
  video: 100 * MIB,
  /** A video and the form around it, as the local server takes them. */
  proxyMax: 110 * MIB,
});

type NamedFile = Pick<File, 'name' | 'type'>;

export function isVideoFile({ name, type }: NamedFile): boolean {
  return type.startsWith('video/') || /\.(mp4|webm|mov|m4v)$/i.test(name);
}

/** Whether the link names a video, by its ending. */
export function isVideoUrl(url: string): boolean {
  return /\.(webm|mp4|mov|m4v)([?#]|$)/i.test(url);
}

/** How many bytes a file for this use may have. */
export function uploadLimit(kind: string, file: NamedFile): number {
  if (kind.includes('sticker')) return UPLOAD_LIMITS.sticker;
  if (kind === 'widget-image') return UPLOAD_LIMITS.widgetImage;
  return kind.includes('video') || isVideoFile(file) ? UPLOAD_LIMITS.video : UPLOAD_LIMITS.image;
}
