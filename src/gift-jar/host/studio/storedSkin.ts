/*
 * Turns the loose fields of a stored jar into a complete CustomSkin, so that later code needn't
 * check them again. An entry without a usable id is dropped. Other damage is mended field by
 * field, mostly from the default jar or a plain value. The reading of places is shared with the
 * stock jars' overrides, which fall back on their own stock jar. The choice of picture addresses
 * is shared with the studio, which uses it for jars it has just made or taken in.
 */
import { finiteOr } from '../../../lib/numbers.ts';
import { choiceOr, firstText } from '../../../lib/otherwise.ts';
import { type Fields, fieldsOf, listOf, textOf } from '../../../lib/read.ts';
import { DEFAULT_JAR } from '../../engine/stockSkins.ts';
import type { JarBounds, JarMouth, JarPoint } from '../../geometry.ts';
import type { CustomSkin, JarFit, TitleMode } from '../../skin.ts';

/** Ids name files and addresses. */
const SKIN_ID = /^[\w-]{1,100}$/;
/**
 * Corrections and uploads are checked against this list, too.
 */
export const TITLE_MODES: readonly TitleMode[] = ['editable', 'baked'];

/** One of the account's own jars as its file keeps it; nothing without an id. */
export function readCustomSkin(
  stored: unknown,
  addressOf: (file: string) => string,
): CustomSkin | undefined {
  // Older versions kept a path of this machine, which is nobody's business.
  const { filePath: _, layers: __, ...fields } = fieldsOf(stored);
  const id = textOf(fields.id);
  // An id such as "custom-17-00ab" passes, while "a/b" does not. A dropped jar makes readStudio
  // report the file as not whole, so a copy is set aside before the next write.
  if (!SKIN_ID.test(id)) return;

  const name = firstText(fields.name, 'Hũ riêng');
  // The stored fields come first, so fields unknown here survive the next save, while the checked
  // values below win over their stored namesakes.
  return {
    ...fields,
    id,
    name,
    kind: 'custom',
    badge: firstText(fields.badge, 'Hũ riêng'),
    status: 'ready',
    titleText: textOf(fields.titleText),
    prompt: textOf(fields.prompt),
    styleSuggestion: textOf(fields.styleSuggestion),
    hasReferenceImage: fields.hasReferenceImage === true,
    width: finiteOr(fields.width, 0),
    height: finiteOr(fields.height, 0),
    transparentRatio: finiteOr(fields.transparentRatio, 0),
    interiorAreaRatio: finiteOr(fields.interiorAreaRatio, 0),
    demoMode: fields.demoMode === true,
    provider: textOf(fields.provider),
    createdAt: finiteOr(fields.createdAt, 0),
    archived: fields.archived === true,
    ...readFit(fields, DEFAULT_JAR),
    interiorPolygon: readOutline(fields.interiorPolygon),
    ...picturesOf(id, fields, addressOf),
  };
}

/** Where a jar's pictures are found: at the service when it has them, so that overlays elsewhere see them, too. */
export function picturesOf(
  id: string,
  { servedArtworkUrl, servedBackUrl, servedFrontUrl }: Fields,
  addressOf: (file: string) => string,
) {
  // With an id of "custom-1", no served address and a prefix of "/jars", this gives
  // "/jars/custom-1.png". The choice is returned as servedArtworkUrl again, so a second pass over
  // the result picks the same address.
  const image = firstText(servedArtworkUrl, addressOf(`${id}.png`));
  const back = firstText(servedBackUrl, addressOf(`${id}-back.png`));
  const front = firstText(servedFrontUrl, addressOf(`${id}-front.png`));
  return {
    image,
    imageUrl: image,
    artworkUrl: image,
    thumbnailUrl: image,
    servedArtworkUrl: image,
    backImage: back,
    servedBackUrl: back,
    frontImage: front,
    servedFrontUrl: front,
  };
}

/** What a jar's fields say of the places on it; the others are those of another jar. */
export function readFit(fields: Fields, otherwise: JarFit): JarFit {
  // Each place falls back by itself: a jar with only its mouth stored keeps that and takes both
  // bounds from the other jar.
  return {
    mouth: readMouth(fields.mouth, otherwise.mouth),
    titleBounds: readBounds(fields.titleBounds, otherwise.titleBounds),
    donorBounds: readBounds(fields.donorBounds, otherwise.donorBounds),
    titleMode: choiceOr(fields.titleMode, TITLE_MODES, otherwise.titleMode),
  };
}

/**
 * Falls back number by number. A stored mouth with only a left takes right and y from the other
 * jar, which can mix the two.
 */
function readMouth(stored: unknown, otherwise: JarMouth): JarMouth {
  const fields = fieldsOf(stored);
  return {
    ...fields,
    left: finiteOr(fields.left, otherwise.left),
    right: finiteOr(fields.right, otherwise.right),
    y: finiteOr(fields.y, otherwise.y),
  };
}

function readBounds(stored: unknown, otherwise: JarBounds): JarBounds {
  const fields = fieldsOf(stored);
  return {
    ...fields,
    x: finiteOr(fields.x, otherwise.x),
    y: finiteOr(fields.y, otherwise.y),
    width: finiteOr(fields.width, otherwise.width),
    height: finiteOr(fields.height, otherwise.height),
  };
}

function readOutline(stored: unknown): readonly JarPoint[] {
  const points = listOf(stored).map(fieldsOf);
  // Too few points for an outline give the default one as a whole. Above that a bad coordinate
  // becomes 0 and its point stays, whereas an upload with such a point is refused.
  if (points.length < 4) return DEFAULT_JAR.interiorPolygon;
  return points.map(({ x, y }) => ({ x: finiteOr(x, 0), y: finiteOr(y, 0) }));
}
