/*
 * Holds one account's studio in memory and answers requests from it. The state is an immutable
 * value: each change works out a new one with the functions of skinChanges, puts it in place at
 * once and then waits for the state file. Jobs and uploads both write a jar's pictures to the
 * folder before the state learns of the jar. The ledger and the jobs keep their own data, which is
 * printed into the same file as the state. Snapshots are built anew from all three for each
 * answer.
 */
import { randomInt } from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Fields } from '../../../lib/read.ts';
import { Refusal } from '../../../lib/refusal.ts';
import { GiftJarSessionLedger } from '../../engine/giftLedger.ts';
import { DEFAULT_JAR } from '../../engine/stockSkins.ts';
import { DESIGNER_CALLOUTS, STYLE_SUGGESTIONS } from '../../engine/texts.ts';
import type { CustomSkin, JarSkin } from '../../skin.ts';
import type { JarStudioJob, JarStudioSnapshot } from '../../studio.ts';
import { makeJarInWorker } from '../pictures/jarWorker.ts';
import {
  type Artwork,
  generateJarArtwork,
  type JarPainters,
  type NewArtwork,
  PROVIDERS,
} from './artwork.ts';
import type { JarOrder } from './jarOrder.ts';
import type { Job } from './job.ts';
import { createJobs, type JobWork } from './jobs.ts';
import { cleanOrphanedTmpFiles, STATE_FILE, writeSkinLayers } from './libraryFiles.ts';
import * as changes from './skinChanges.ts';
import { activeSkin, findSkin, findStock, listSkins } from './skins.ts';
import { createStateFile } from './stateFile.ts';
import { picturesOf } from './storedSkin.ts';
import { FRESH_STATE, readStudio, type StudioState } from './studioState.ts';
import { readUpload } from './upload.ts';

export interface GiftJarStudioOptions {
  /** The account's own. */
  readonly folder: string;
  /** Where its pictures are served. */
  readonly urlPrefix: string;
  readonly painters: JarPainters;
  /**
   * Told of the first failed write in a row only; it is told again once a write has succeeded in
   * between.
   */
  readonly reportFailure: (failure: unknown) => void;
}

/**
 * Taken from the returned object, so a method added there is part of the type without a second
 * declaration.
 */
export type GiftJarStudio = ReturnType<typeof createGiftJarStudio>;

/** One account's jars: the library, what is being made, and the gifts that have fallen. */
export function createGiftJarStudio(options: GiftJarStudioOptions) {
  const { folder, urlPrefix, painters, reportFailure } = options;
  const addressOf = (name: string) => `${urlPrefix}/${name}`;
  const file = join(folder, STATE_FILE);
  const ledger = new GiftJarSessionLedger();
  // Lives in memory only and holds one jar at a time, the last that a job has made. Uploads don't
  // set it, and after a restart it is empty until the next job is done.
  let newest: { readonly id: string; readonly urls: NewArtwork['urls'] } | undefined;

  cleanOrphanedTmpFiles(folder);
  // Read synchronously, so no method can be called before the state and the ledger are in place.
  const stored = readStudio(readText(file), addressOf);
  let state = stored.state;
  ledger.restoreSnapshot(stored.ledger);

  const stateFile = createStateFile({
    file,
    isDamaged: !stored.isWhole,
    reportFailure,
    // Called when a write begins, not when it is asked for, so changes that arrive in the meantime
    // go into the same file. It names jobs, which is declared further down. That holds because a
    // write starts in a later promise turn, after this function has run through.
    print: () =>
      JSON.stringify(
        {
          ...state,
          jobs: jobs.list(),
          ledgerSnapshot: ledger.exportSnapshot(),
          updatedAt: Date.now(),
        },
        null,
        2,
      ),
  });
  const jobs = createJobs({
    earlier: stored.jobs,
    make,
    // Not awaited, so a job doesn't wait for the disk. Changes that come close together share one
    // write.
    onChange: () => void stateFile.save(),
  });

  // What older versions kept beside the state goes at once. A damaged file waits for a reason.
  if (stored.isWhole && stored.state !== FRESH_STATE) void stateFile.save();

  // The new state counts before the disk has it, so a request that arrives during the save builds
  // on it. A failed write doesn't reject either: the change stays in memory and the caller gets
  // its snapshot. As the snapshot is taken after the wait, it may already show later changes.
  // Callers must work out next from state without an await in between, or they would undo what
  // others changed.
  async function change(next: StudioState): Promise<JarStudioSnapshot> {
    state = next;
    await stateFile.save();
    return snapshot();
  }

  // Does the work of one job and returns the id of its jar.
  async function make(order: JarOrder, work: JobWork): Promise<string> {
    const artwork = await generateJarArtwork(order, painters, work);
    const made = await keep(artwork);
    // A job cancelled while its files were being written ends here and adds no jar. Nothing below
    // waits, so no cancel can come between this check and the new state.
    work.signal.throwIfAborted();
    newest = { id: made.id, urls: artwork.urls };
    state = changes.add(state, made, order.autoSelect);
    return made.id;
  }

  async function keep({ skin, layers }: Artwork): Promise<CustomSkin> {
    // Four base-36 digits, padded: 0 gives "0000", 35 gives "000z" and the highest, 1679615, gives
    // "zzzz". They tell apart jars made in the same millisecond. The whole id keeps to letters,
    // digits and hyphens, as readCustomSkin demands when it reads the jar back.
    const number = randomInt(36 ** 4)
      .toString(36)
      .padStart(4, '0');
    const id = `custom-${Date.now()}-${number}`;
    // Files come first: when writing them fails, the error leaves the library untouched, with no
    // jar that lacks its pictures.
    await writeSkinLayers(folder, id, layers);
    return { ...skin, id, ...picturesOf(id, skin, addressOf) };
  }

  /**
   * The jar that was made last carries its pictures with it, so that whoever ordered it can pass them on to overlays
   * that don't reach this machine. Each stands there by a name, for which `pictures` has the data URL.
   */
  function withPictures<Skin extends JarSkin>(skin: Skin): Skin {
    // The names are put only into the returned copy. The jar in the state keeps its addresses, and
    // so does the file on the disk.
    if (skin.id !== newest?.id) return skin;
    const [image, backImage, frontImage] = pictureNames(skin.id);
    return { ...skin, image, backImage, frontImage };
  }

  // Archived jars are found as well, so a finished job still shows its jar after that was put
  // away. A job without a jar gives null.
  const skinOf = ({ skinId }: Job) => state.customSkins.find(({ id }) => id === skinId) ?? null;
  const told = (job: Job): JarStudioJob => ({ ...job, skin: skinOf(job) });

  function snapshot(): JarStudioSnapshot {
    // The overrides and the stored active id are left out of the config. The overrides already
    // show in the jars, and the id is told from the jar found below.
    const { customSkins, skinOverrides: _, appliedToLive, activeSkinId: __, ...config } = state;
    // Falls back on the default jar when the stored id finds nothing, so the id in a snapshot can
    // differ from the one in the state. Jar, id and titleMode all come from this one object and
    // agree with each other.
    const skin = activeSkin(state);
    return {
      demoMode: true,
      appliedToLive,
      provider: PROVIDERS.procedural,
      activeSkinId: skin.id,
      activeSkin: withPictures(skin),
      config: {
        ...config,
        titleMode: skin.titleMode,
        jarStyle: skin.kind === 'stock' ? skin.id : DEFAULT_JAR.id,
        artworkSkin: skin,
      },
      items: listSkins(state),
      archivedItems: customSkins.filter(({ archived }) => archived),
      jobs: jobs.list().map(told),
      styleSuggestions: STYLE_SUGGESTIONS,
      designerCallouts: DESIGNER_CALLOUTS,
      ledgerSnapshot: { ...ledger.exportSnapshot() },
    };
  }

  return {
    snapshot,
    /** The long texts that stand in answers by their names. */
    pictures(): ReadonlyMap<string, Uint8Array> {
      // Matches withPictures: without a newest jar no answer contains a name that would need a
      // text.
      if (!newest) return new Map();
      const { full, back, front } = newest.urls;
      const [image, backImage, frontImage] = pictureNames(newest.id);
      return new Map([
        [image, full],
        [backImage, back],
        [frontImage, front],
      ]);
    },

    /** Accepts an order for a new jar, and answers at once. */
    generate(order: JarOrder, retry: boolean) {
      const { job, isKnown } = jobs.submit(order, retry);
      // A new order is answered with the whole snapshot. One that is known already gets its job
      // and, if there is one by now, its jar.
      if (!isKnown) {
        const message = 'Đã tiếp nhận tác vụ tạo hũ vào hàng đợi.';
        return { ...progressOf(job), message, job: told(job), snapshot: snapshot() };
      }
      const answer = {
        ...progressOf(job),
        deduplicated: true,
        job: told(job),
        skin: skinOf(job),
      } as const;
      // A known job that has failed is refused, with the same fields as a good answer plus its
      // errorCode, so the caller can read both alike.
      if (job.state !== 'LOI') return answer;
      throw new Refusal(422, job.message, { fields: { ...answer, errorCode: job.errorCode } });
    },
    jobStatus(id: string) {
      const job = jobs.find(id);
      if (!job) throw noJob('Job không tồn tại.');
      const skin = skinOf(job);
      return {
        ...progressOf(job),
        skinId: job.skinId ?? null,
        skin: skin && withPictures(skin),
        error: job.error,
        errorCode: job.errorCode,
        errorText: job.errorText,
        job: told(job),
      };
    },
    cancelJob(jobId: string) {
      const job = jobs.find(jobId);
      if (!job) throw noJob('Không tìm thấy job để huỷ.');
      // A job that can't be cancelled is no error: the answer tells the state it is in.
      if (!jobs.cancel(job)) return { cancelled: false, jobId, state: job.state };
      const place = job.state === 'CHO' ? 'trong hàng đợi' : 'đang chạy';
      return { cancelled: true, jobId, message: `Đã huỷ tác vụ ${place} thành công.` };
    },

    async upload(payload: Fields) {
      const { variantRequestId, ...artwork } = await readUpload(payload, folder);
      // Looked for before anything is written, so a repeated upload leaves no second set of files.
      // Without a variantRequestId each upload makes a new jar, and an archived jar doesn't count
      // as known.
      const known =
        variantRequestId &&
        state.customSkins.find(
          (skin) => skin.variantRequestId === variantRequestId && !skin.archived,
        );
      if (known) return { deduplicated: true, skin: known, snapshot: snapshot() } as const;
      const skin = await keep(artwork);
      // The state is read here, after the files are written, so changes made during that wait are
      // kept. The new jar is selected unless autoSelect is exactly false.
      return {
        skin,
        snapshot: await change(changes.add(state, skin, payload.autoSelect !== false)),
      };
    },
    async select(id: string, patch: Fields) {
      const now = await change(changes.select(state, id, patch));
      return { activeSkinId: now.activeSkinId, activeSkin: now.activeSkin, snapshot: now };
    },
    configure: (patch: Fields) => change(changes.configure(state, patch)),
    async correct(asked: string, patch: Fields) {
      // An empty id stands for the active jar.
      const skinId = asked || state.activeSkinId;
      const now = await change(changes.correct(state, skinId, patch));
      return { skinId, skin: findSkin(state, skinId) ?? now.activeSkin, snapshot: now };
    },
    async archive(archivedId: string) {
      // Has to be read before the change, which moves the active id to the default jar.
      const wasActive = state.activeSkinId === archivedId;
      const now = await change(changes.archive(state, archivedId));
      const switchedToDefault = wasActive ? now.activeSkinId : null;
      return { archivedId, wasActive, switchedToDefault, snapshot: now };
    },
    async restore(restoredId: string, reselect: boolean) {
      return { restoredId, snapshot: await change(changes.restore(state, restoredId, reselect)) };
    },

    /** The PNG file of a jar. Those that come with the desk are drawn for it. */
    async picture(asked: string): Promise<{ readonly id: string; readonly file: Uint8Array }> {
      const id = asked || state.activeSkinId;
      const stock = findStock(state, id);
      if (stock) {
        const { name, subtitle } = stock;
        const words = { prompt: `${name} ${subtitle}`, styleSuggestion: name };
        // Drawn anew for each request, in a worker, from the jar's name and subtitle.
        return { id, file: (await makeJarInWorker({ words })).full };
      }
      // The id must be in the library before it becomes part of a path, so an id like "../x"
      // reaches no file. Archived jars can still be fetched. A file that can't be read ends in the
      // same 404 as an unknown id.
      const isOwn = state.customSkins.some((skin) => skin.id === id);
      const file = isOwn && (await readFile(join(folder, `${id}.png`)).catch(() => undefined));
      if (!file) throw new Refusal(404, 'Không tìm thấy file PNG của mẫu hũ này.');
      return { id, file };
    },

    /** Many viewers give at once: nobody waits for the disk. */
    recordGift(event: unknown) {
      const result = { ...ledger.recordGift(event) };
      // The first gift starts a timer of one second and later ones join it, so 200 gifts within
      // that second cost one write. The ledger in memory counts them at once.
      stateFile.saveSoon();
      return { result, ledgerSnapshot: { ...ledger.exportSnapshot() } };
    },
    async clearLedger(scope: string) {
      const ledgerSnapshot = { ...ledger.clear({ scope }) };
      await stateFile.save();
      return { scope, ledgerSnapshot, snapshot: snapshot() };
    },
    async restoreLedger(earlier: unknown) {
      const ledgerSnapshot = { ...ledger.restoreSnapshot(earlier) };
      await stateFile.save();
      return { ledgerSnapshot };
    },

    async stop() {
      // Jobs are stopped first, so that a save this sets off is still among those waited for
      // below.
      jobs.stop();
      await stateFile.stop();
    },
  };
}

/**
 * One place for the names, because those in a jar and the keys of pictures() must be equal:
 * "custom-1" gives "picture:custom-1:full" and so on.
 */
const pictureNames = (id: string) =>
  [`picture:${id}:full`, `picture:${id}:back`, `picture:${id}:front`] as const;

const progressOf = ({
  jobId,
  requestId,
  state,
  status,
  progress,
  progressPercent,
  message,
}: Job) => ({
  jobId,
  requestId,
  state,
  status,
  progress,
  progressPercent,
  message,
});

/** An answer like any other: whoever asks again and again tells a lost job from a lost desk by it. */
const noJob = (sentence: string) =>
  new Refusal(200, sentence, {
    fields: {
      status: 'NOT_FOUND',
      state: 'NOT_FOUND',
      errorCode: 'NOT_FOUND',
      errorText: sentence,
    },
  });

/** Nothing for a file that is not there yet; one that can't be read reads as an empty one. */
function readText(file: string): string | undefined {
  try {
    // Read failures end in one of two ways, which readStudio tells apart. Undefined means a fresh
    // studio that may be written freely, while a text goes through the parser, and one that holds
    // no fields counts as damaged, so the file is copied before it is overwritten.
    return readFileSync(file, 'utf8');
  } catch {
    return existsSync(file) ? '' : undefined;
  }
}
