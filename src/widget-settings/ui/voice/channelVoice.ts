/** The voice that reads donations aloud on the whole channel. A choice is saved at once. */
import { readChannelVoice } from '../../../assistant/voiceSummary.ts';
import { tenantPathPrefix } from '../../../interface/ui/desk.ts';
import { showNotice } from '../../../interface/ui/notices.ts';
import { createPendingEdits } from '../../../interface/ui/pendingEdits.ts';
import { requestJson } from '../../../interface/ui/request.ts';
import { accountSignal, createSlice, forAccount } from '../../../interface/ui/store.ts';
import { messageOf } from '../../../lib/failure.ts';
import { createQueue } from '../../../lib/queue.ts';
import { type Fields, fieldsOf, listOf, textOf } from '../../../lib/read.ts';
import {
  readVoices,
  resolveVoiceModelInfo,
  type TtsVoice,
} from '../../../speech/voiceModelCatalog.ts';

/**
 * What the desk knows of the channel's voice. Loading and choosing write parts of it, so each
 * write names just the fields it changes.
 */
interface ChannelVoice {
  readonly voices: readonly TtsVoice[];
  /**
   * Empty until the config has been read, which is why currentVoice may find nothing.
   */
  readonly voiceId: string;
  readonly elevenModel: string;
  /** The ElevenLabs models that can be chosen. */
  readonly models: readonly string[];
  /**
   * Emptied when a load starts. If both reads fail, the message of the later one stays.
   */
  readonly failure: string;
}

/**
 * The model comes from reading an empty config, so the value before loading is the same default
 * that a config without a model gives.
 */
const stored = createSlice<ChannelVoice>({
  voices: [],
  voiceId: '',
  elevenModel: readChannelVoice({}).elevenModel,
  models: [],
  failure: '',
});
/**
 * A choice under way is laid over the stored values without changing them, so dropping it brings
 * the old value back.
 */
const choosing = createPendingEdits(stored.get, (voice, choice) => ({ ...voice, ...choice }));

export const channelVoice = choosing.shown;

/**
 * Undefined while the list is not loaded, or when the saved id is not in it.
 */
export const currentVoice = (): TtsVoice | undefined => {
  const { voices, voiceId } = channelVoice();
  return voices.find(({ id }) => id === voiceId);
};

const api = (path: string) => `${tenantPathPrefix()}/api/${path}`;

/** What could not be read stays as it was. */
export async function loadChannelVoice(): Promise<void> {
  // Each read catches its own failure, so a voice list that cannot be read does not hold back the
  // config, and the other way round. An account that has left gets no answer, and nothing is
  // stored.
  const read = async (path: string, take: (answer: Fields) => Partial<ChannelVoice>) => {
    try {
      const answer = await forAccount(requestJson(api(path)));
      if (answer) stored.set(take(answer));
    } catch (failure) {
      stored.set({ failure: messageOf(failure) });
    }
  };
  stored.set({ failure: '' });
  await Promise.all([
    read('voices', ({ voices, data }) => ({ voices: readVoices(voices ?? data) })),
    read('config', (answer) => {
      const { id, elevenModel } = readChannelVoice(answer);
      // The models may lie inside "config" or directly in the answer. Entries without text are
      // dropped.
      const { voiceModels } = answer.config ? fieldsOf(answer.config) : answer;
      return { voiceId: id, elevenModel, models: listOf(voiceModels).map(textOf).filter(Boolean) };
    }),
  ]);
}

/**
 * One queue for voice and model together, so their saves never overlap.
 */
const inTurn = createQueue();

/** Two choices in a row reach the service in their order. A refused one goes back. */
async function choose(choice: Partial<ChannelVoice>, body: Fields, done: string): Promise<void> {
  // Taken before the wait in the queue, so it belongs to the account that made the choice.
  const account = accountSignal();
  const write = () =>
    inTurn(async () => {
      // The account may have changed during the wait. The path is built from the current tenant,
      // so going on would write this choice to another channel.
      account.throwIfAborted();
      await requestJson(api('saveConfig'), 'POST', body);
      // Checked again after the answer, or the old account's choice would land in the new one's
      // values.
      account.throwIfAborted();
      stored.set(choice);
      return true;
    });
  try {
    // The true from the queue tells a finished save from the empty result for an account that has
    // left.
    const saved = await forAccount(choosing.during(choice, write));
    if (saved) showNotice(done, 'success');
  } catch (failure) {
    showNotice(messageOf(failure), 'error');
  }
}

export function saveDefaultVoice(voiceId: string): Promise<void> {
  const { voices, elevenModel } = channelVoice();
  // A voice missing from the list is still saved: its name is sent empty and the notice shows its
  // id.
  const voice = voices.find(({ id }) => id === voiceId);
  const body = { elevenlabs_voice_id: voiceId, elevenlabs_voice_name: voice?.name ?? '' };
  const { badgeText } = resolveVoiceModelInfo(voice, elevenModel);
  const done = `✅ Đã lưu giọng mặc định: ${voice?.name ?? voiceId} (${badgeText})`;
  return choose({ voiceId }, body, done);
}

export function saveVoiceModel(elevenModel: string): Promise<void> {
  const body = { elevenlabs_model: elevenModel };
  return choose({ elevenModel }, body, `✅ Đã lưu Model TTS: ${elevenModel}`);
}
