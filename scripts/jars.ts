/**
 * Draws the gift jar's pictures into `public/shared/jars`, but only what changed, and signs the list of
 * the coloured ones. With `--few`, every jar comes as it is and only the first in its colours: enough for
 * tests. What an earlier run drew stays.
 */
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import sharp from 'sharp';
import { GIFT_JAR_STYLES_CATALOG } from '../src/widgets/schemas/jarStyles.ts';
import { openFolder, replaceFile } from './jars/folder.ts';
import {
  accessoryDrawings,
  type Drawing,
  plainDrawings,
  variantDrawings,
  variantNames,
} from './jars/plan.ts';
import { loadListKey, publicHalf, renewList } from './jars/signedList.ts';

const { values } = parseArgs({ options: { few: { type: 'boolean', default: false } } });

const FOLDER = 'public/shared/jars';
const LIST = join(FOLDER, 'desktop-manifest.json');
/** Beside a list that a key of this machine signed; a release's desk has its own. */
const PUBLIC_KEY = join(FOLDER, 'jarAssetPublicKey.pem');
/** So many styles are drawn before the list names them. */
const BATCH = 5;

const styles = Object.keys(GIFT_JAR_STYLES_CATALOG);
const folder = openFolder(FOLDER, '.cache/jars.json');
const { key, isOwn } = loadListKey('.cache/jar-list-key.pem');

async function drawAll(drawings: readonly Drawing[]): Promise<number> {
  const waiting = [...drawings];
  let drawn = 0;
  async function work() {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      if (await folder.draw(next)) drawn += next.names.length;
    }
  }
  // Half the machine: somebody may be working on it.
  await Promise.all(Array.from({ length: Math.ceil(availableParallelism() / 2) }, work));
  folder.remember();
  return drawn;
}

let isNewList = false;

function publishList(): void {
  const files = folder.drawn(styles.flatMap(variantNames));
  const old = existsSync(LIST) ? readFileSync(LIST, 'utf8') : undefined;
  if (isOwn) replaceFile(PUBLIC_KEY, publicHalf(key));
  else rmSync(PUBLIC_KEY, { force: true });
  const next = renewList(old, files, key);
  if (next === old) return;

  replaceFile(LIST, next);
  isNewList = true;
}

sharp.concurrency(1);
const coloured = values.few ? styles.slice(0, 1) : styles;
let drawn = await drawAll([...styles.flatMap(plainDrawings), ...accessoryDrawings()]);
for (let first = 0; first < coloured.length; first += BATCH) {
  drawn += await drawAll(coloured.slice(first, first + BATCH).flatMap(variantDrawings));
  publishList();
}
if (drawn > 0) console.log(`Drew ${drawn} pictures of the gift jar.`);
if (isOwn && isNewList) {
  console.log(
    'Signed the list of the coloured ones with a key of this machine: QUORVELA_JAR_LIST_KEY holds no release key.',
  );
}
