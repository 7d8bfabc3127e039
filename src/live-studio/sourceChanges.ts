/** What the desk changes in a browser source: the same in LIVE Studio's scene file and in its memory. */
import { type Fields, fieldsOf, isFields, textOf } from '../lib/read.ts';
import { Refusal } from '../lib/refusal.ts';
import { canvasOf, isPlausibleCanvas } from './sceneModel.ts';
import { type SourceSize, STUDIO_DEFAULT_SIZE } from './sourceSize.ts';
import { normalizeStudioUrl, withStudioMarker } from './studioLink.ts';

/** A member of the source by its name, or of one of its records ("payload.url"), and its new value. */
export type FieldValue = readonly [field: string, value: unknown];

export interface Resolution extends SourceSize {
  /** What tells the source from others from now on. */
  readonly marker: string;
  /** Whether it is also fitted into its scene, whole and centred. */
  readonly fit: boolean;
}

const linkOf = (source: Fields) => normalizeStudioUrl(textOf(fieldsOf(source.payload).url));

function sizeValues(source: Fields, { width, height }: SourceSize, isCustom: boolean) {
  const values: FieldValue[] = [
    ['payload.cx', width],
    ['payload.cy', height],
    ['payload.enableCustomResolution', isCustom],
  ];
  if (isFields(source.transform)) values.push(['transform.size', { cx: width, cy: height }]);
  return values;
}

export function resolutionValues(source: Fields, target: Resolution): readonly FieldValue[] {
  return [
    ['payload.url', withStudioMarker(linkOf(source), target.marker)],
    ...sizeValues(source, target, true),
    ...(target.fit && isFields(source.transform) ? fitValues(source, target) : []),
  ];
}

function fitValues(source: Fields, { width, height }: SourceSize): readonly FieldValue[] {
  const canvas = canvasOf(source);
  if (!canvas) {
    throw new Refusal(400, 'Không đọc được kích thước scene; bỏ chọn canh vừa khung rồi thử lại.');
  }
  const scale = Math.min(canvas.width / width, canvas.height / height);
  return [
    ['transform.scaleX', scale],
    ['transform.scaleY', scale],
    ['transform.translateX', (canvas.width - width * scale) / 2],
    ['transform.translateY', (canvas.height - height * scale) / 2],
  ];
}

/** The size, and the source stretched over the whole scene: upright, unmirrored and uncropped. */
export function fullSceneValues(
  source: Fields,
  target: Omit<Resolution, 'fit'>,
): readonly FieldValue[] {
  const canvas = canvasOf(source);
  if (!canvas || !isPlausibleCanvas(canvas)) {
    throw new Refusal(
      400,
      'Chưa đọc được kích thước scene của nguồn. Mở scene trong Studio, lưu rồi thử lại.',
    );
  }
  const uncropped = ['clip', 'effectiveClip'].flatMap((crop) =>
    Object.keys(fieldsOf(source[crop])).map((side): FieldValue => [`${crop}.${side}`, 0]),
  );
  return [
    ...resolutionValues(source, { ...target, fit: false }),
    ['transform.scaleX', canvas.width / target.width],
    ['transform.scaleY', canvas.height / target.height],
    ['transform.translateX', 0],
    ['transform.translateY', 0],
    ['transform.rotateAngle', 0],
    ['transform.flipH', false],
    ['transform.flipV', false],
    ['transform.layout', 1],
    ...uncropped,
  ];
}

/** Back to LIVE Studio's own size. The source stays where it is, and the desk no longer knows it. */
export function defaultSizeValues(source: Fields): readonly FieldValue[] {
  return [
    ['payload.url', withStudioMarker(linkOf(source), '')],
    ...sizeValues(source, STUDIO_DEFAULT_SIZE, false),
  ];
}

export interface NewSource extends SourceSize {
  readonly id: string;
  /** The group in which LIVE Studio lists it. */
  readonly groupId: string;
  readonly name: string;
  readonly link: string;
  readonly visible: boolean;
  readonly audio: boolean;
  /** Whether it is stretched over the scene. */
  readonly fillScene: boolean;
  readonly canvas: SourceSize;
}

/** Refuses what LIVE Studio could not show or list. Gives the link as the desk writes it. */
export function requireNewSource(
  name: string,
  link: string,
  isAddable: (link: string) => boolean,
): string {
  const normalized = normalizeStudioUrl(link);
  if (!isAddable(normalized)) {
    throw new Refusal(
      400,
      'Nhập link http(s) hợp lệ (link Quorvela nhớ kèm mã bảo vệ #overlay_token=... hoặc #k=...).',
    );
  }
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what is refused.
  if (!name.trim() || name.length > 100 || /[\0-\x1f\x7f]/.test(name)) {
    throw new Refusal(400, 'Tên nguồn phải từ 1 đến 100 ký tự.');
  }
  return normalized;
}

/** A browser source as LIVE Studio itself writes it. */
export function newBrowserSource(source: NewSource): Fields {
  const { id, width, height, canvas, fillScene } = source;
  const uncropped = { x: 0, y: 0, z: 0, w: 0 };
  return {
    id,
    name: source.name,
    type: 'browser',
    track: 0,
    lock: false,
    visualId: id,
    visible: source.visible,
    payload: {
      url: source.link,
      cx: width,
      cy: height,
      enableCustomResolution: true,
      enableAudio: source.audio,
      zoom: 1,
    },
    clip: uncropped,
    effectiveClip: uncropped,
    alwaysTop: false,
    advancedFilters: [],
    sourceId: source.groupId,
    schemaVersion: 1,
    deactiveWhenNotShow: true,
    transform: {
      translateX: 0,
      translateY: 0,
      rotateAngle: 0,
      scaleX: fillScene ? canvas.width / width : 1,
      scaleY: fillScene ? canvas.height / height : 1,
      flipH: false,
      flipV: false,
      size: { cx: width, cy: height },
      preview_cx: canvas.width,
      preview_cy: canvas.height,
      layout: 1,
    },
  };
}

/** The name, with the first free number behind it when another source of the scene has it, in any case. */
export function freeSourceName(name: string, sources: Fields): string {
  const taken = new Set(
    Object.values(sources).map((source) => textOf(fieldsOf(source).name).toLowerCase()),
  );
  let free = name;
  for (let number = 2; taken.has(free.toLowerCase()); number++) free = `${name} (${number})`;
  return free;
}
