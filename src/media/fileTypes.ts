/** What file pickers offer. */
export const IMAGES = 'image/png,image/jpeg,image/webp,image/gif';
export const VIDEOS = 'video/mp4,video/webm,video/quicktime';
/** Some systems know a video only by its ending. */
export const VIDEO_ENDINGS = '.mp4,.webm,.mov';
