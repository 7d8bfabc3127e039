/** The effects that reward VIP viewers, and the room's top donors, who can be given one. The service keeps both. */
import { tenantPathPrefix } from '../../../interface/ui/desk.ts';
import { showShortcutToast } from '../../../interface/ui/notices.ts';
import { userAgrees } from '../../../interface/ui/questions.ts';
import { requestJson } from '../../../interface/ui/request.ts';
import { accountSignal, createSlice, forAccount } from '../../../interface/ui/store.ts';
import { holdsEdits } from '../../../interface/ui/unsavedEdits.ts';
import { diffAgainstBase } from '../../../layout/merge.ts';
import { messageOf } from '../../../lib/failure.ts';
import { firstText } from '../../../lib/otherwise.ts';
import { createQueue } from '../../../lib/queue.ts';
import { type Fields, fieldsOf, listOf, numberOf, textOf } from '../../../lib/read.ts';

export interface VipEffect {
  readonly id: string;
  readonly name: string;
  readonly videoUrl: string;
  readonly mp3Url: string;
  readonly particleKey: string;
  /** Shows when the viewer enters the room. */
  readonly popupText: string;
  readonly aiVoiceText: string;
}

export interface VipProfile {
  readonly id: string;
  readonly name: string;
  readonly diamonds: number;
  /**
   * Empty stands for no effect; assignVipEffect then asks for a choice and sends nothing.
   */
  readonly effectId: string;
}

interface Library {
  readonly effects: readonly VipEffect[];
  readonly profiles: readonly VipProfile[];
  /**
   * Turns true with the first complete reading. A reading that fails later doesn't turn it back.
   */
  readonly loaded: boolean;
  readonly failure: string;
  /** What was typed into an effect and not saved, by its id. */
  readonly edits: Readonly<Record<string, Partial<VipEffect>>>;
  /** The effects that were picked for donors and not given yet. */
  readonly picked: Readonly<Record<string, string>>;
}

/**
 * Keeps what the service gave apart from what was typed or picked here. The two are laid over each
 * other only on reading, in vipEffects and vipProfiles, so a new reading can replace the one
 * without losing the other.
 */
const library = createSlice<Library>({
  effects: [],
  profiles: [],
  loaded: false,
  failure: '',
  edits: {},
  picked: {},
});

const api = (path: string) => `${tenantPathPrefix()}/api/vip/${path}`;

/**
 * The service answers with names in snake case, while saveVipEffect sends an effect under the
 * names it has here.
 */
function effectOf(entry: unknown): VipEffect {
  const { id, name, video_url, mp3_url, particle_key, popup_text, ai_voice_text } = fieldsOf(entry);
  return {
    id: textOf(id),
    name: textOf(name),
    videoUrl: textOf(video_url),
    mp3Url: textOf(mp3_url),
    particleKey: textOf(particle_key),
    popupText: textOf(popup_text),
    aiVoiceText: textOf(ai_voice_text),
  };
}

/**
 * The name falls back from the display name to the username and then to the id, and a total that
 * gives no number counts as 0.
 */
function profileOf(entry: unknown): VipProfile {
  const profile = fieldsOf(entry);
  const id = textOf(profile.tiktok_user_id);
  return {
    id,
    name: firstText(profile.display_name, profile.username, id),
    diamonds: numberOf(profile.total_diamond) || 0,
    effectId: textOf(profile.selected_effect_id),
  };
}

/** Each as it is edited here. */
export const vipEffects = (): readonly VipEffect[] => {
  const { effects, edits } = library.get();
  // Edits win field by field. With "Galaxy" stored and only a popup text typed, the name stays
  // "Galaxy" and the popup is the typed one. An effect without edits spreads undefined, which adds
  // nothing.
  return effects.map((effect) => ({ ...effect, ...edits[effect.id] }));
};
export const vipProfiles = (): readonly VipProfile[] => {
  const { profiles, picked } = library.get();
  // Uses ?? because an empty pick counts: a donor with a stored effect for whom "none" is picked
  // shows none, not the stored one.
  return profiles.map((profile) => ({
    ...profile,
    effectId: picked[profile.id] ?? profile.effectId,
  }));
};
export const isLibraryLoaded = () => library.get().loaded;
export const libraryFailure = () => library.get().failure;
/**
 * Works by the mere presence of an entry, so editVipEffect must drop an entry once nothing in it
 * differs.
 */
export const isEffectUnsaved = (id: string) => Object.hasOwn(library.get().edits, id);
export const isLibraryUnsaved = () => Object.keys(library.get().edits).length > 0;
holdsEdits(isLibraryUnsaved);

/** Keeps what was typed: a reading lies below the edits. */
export async function loadVipLibrary(): Promise<void> {
  try {
    // Both readings have to succeed before anything is set. If one fails, the effects and donors
    // shown before stay as they are.
    const read = Promise.all([requestJson(api('effects')), requestJson(api('profiles?limit=15'))]);
    const [effects, profiles] = (await forAccount(read)) ?? [];
    if (!effects || !profiles) return;
    // Names neither edits nor picked, so a pick for a donor outlives a reading just as typed text
    // does.
    library.set({
      effects: listOf(effects.effects).map(effectOf),
      profiles: listOf(profiles.profiles).map(profileOf),
      loaded: true,
      failure: '',
    });
  } catch (failure) {
    library.set({ failure: messageOf(failure) });
  }
}

/**
 * One queue for adding, saving, deleting and assigning, so a save can't overtake another change
 * that was asked for earlier.
 */
const oneAtATime = createQueue();

/** Does one thing after the other on the service, and tells how it went. */
async function change(task: () => Promise<Fields>, done: string): Promise<void> {
  // Taken when the change is asked for, not when its turn comes. A task that waited in the queue
  // while the account changed throws below before it sends anything.
  const account = accountSignal();
  const mine = async () => {
    account.throwIfAborted();
    return task();
  };
  try {
    const answer = await forAccount(oneAtATime(mine));
    // An empty object counts as an answer too, so a save that found its edits already sent by an
    // earlier one still reports success.
    if (answer) showShortcutToast(done);
  } catch (failure) {
    showShortcutToast(messageOf(failure));
  }
}

/**
 * Reads again within the same turn of the queue, so the next change starts from the new list.
 * loadVipLibrary keeps its failure in the library and doesn't throw, so a change that worked still
 * counts as done when the reading after it fails.
 */
async function changeAndRead(task: () => Promise<Fields>): Promise<Fields> {
  const answer = await task();
  await loadVipLibrary();
  return answer;
}

export function addVipEffect(): Promise<void> {
  // Numbered by the count at the time of the call: with three effects in the library the new one
  // is called "Hiệu ứng VIP #4".
  const name = `Hiệu ứng VIP #${library.get().effects.length + 1}`;
  return change(
    () => changeAndRead(() => requestJson(api('effects'), 'POST', { name })),
    'Đã thêm Hiệu ứng VIP mới!',
  );
}

export function editVipEffect(id: string, changes: Partial<VipEffect>): void {
  library.set(({ effects, edits }) => {
    const stored = effects.find((effect) => effect.id === id);
    // Keeps only what differs from the stored effect. If "Galaxy" is changed to "Galaxy 2" and
    // back again, no name is left among the edits.
    const edited = diffAgainstBase({ ...edits[id], ...changes }, stored);
    // Takes the old entry out first, so an effect whose last difference is gone has no entry at
    // all and no longer counts as unsaved.
    const { [id]: _, ...others } = edits;
    return { edits: Object.keys(edited).length > 0 ? { ...others, [id]: edited } : others };
  });
}

/** Saves an effect as it is by then; what was saved with an earlier one needs no request. */
export async function saveVipEffect(id: string): Promise<void> {
  // Read before the request for the message at the end, which therefore names the effect as it was
  // when the save was asked for.
  const name = vipEffects().find((effect) => effect.id === id)?.name ?? '';
  if (!isEffectUnsaved(id)) return;
  await change(async () => {
    // Looked up again when the turn comes: by then the effect may be gone, changed further, or
    // saved by an earlier task.
    const sent = vipEffects().find((effect) => effect.id === id);
    if (!sent || !isEffectUnsaved(id)) return {};
    const answer = await forAccount(requestJson(api('effects'), 'POST', sent));
    if (!answer) return {};
    // Stores exactly what was sent, not what the fields hold now, and does so before the edits are
    // compared again. If a popup text was sent and a video link typed meanwhile, the text now
    // equals the stored one and drops out, while the link stays an edit.
    library.set(({ effects }) => ({
      effects: effects.map((effect) => (effect.id === id ? sent : effect)),
    }));
    // What was typed meanwhile is still an edit.
    editVipEffect(id, {});
    return answer;
  }, `Đã lưu hiệu ứng "${name}"!`);
}

export async function deleteVipEffect(id: string): Promise<void> {
  const sure = await userAgrees({ text: 'Xoá hiệu ứng VIP này?', yes: 'Xoá', danger: true });
  if (!sure) return;
  // The id is encoded so that a slash or question mark in it can't change the path.
  await change(
    () => changeAndRead(() => requestJson(api(`effects/${encodeURIComponent(id)}`), 'DELETE')),
    'Đã xoá hiệu ứng VIP!',
  );
}

export function pickVipEffect(profileId: string, effectId: string): void {
  library.set(({ picked }) => ({ picked: { ...picked, [profileId]: effectId } }));
}

/** Gives the donor the effect for a month; the overlay plays it at once. */
export async function assignVipEffect({ id, effectId }: VipProfile): Promise<void> {
  // The profile comes from vipProfiles, so this is the pick where there is one, and otherwise the
  // effect the donor already has.
  if (!effectId) {
    showShortcutToast('Hãy chọn 1 Hiệu ứng VIP trước khi gán!');
    return;
  }
  const given = { tiktokUserId: id, effectId, days: 30 };
  await change(
    () => changeAndRead(() => requestJson(api('assign-effect'), 'POST', given)),
    '✅ Đã gán & phát thử hiệu ứng VIP ngay trên Overlay!',
  );
}
