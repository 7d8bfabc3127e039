/** The voices that the web service speaks with, and which engine and model stand behind each. */
import { isFields, listOf, own, textOf } from '../lib/read.ts';

/** One voice of the service's list. */
export interface TtsVoice {
  readonly id: string;
  readonly name: string;
  readonly gender: string;
  readonly provider: string;
  readonly category: string;
  /** Where a Google voice names its family. */
  readonly names: string;
  /** Whose engine a Vibi voice uses, and which of its models. */
  readonly vibiProvider: string;
  readonly vibiModel: string;
  /** The voice's own ElevenLabs model. */
  readonly model: string;
}

const trimmed = (value: unknown) => textOf(value).trim();

/** The service's list; what has no id can't be chosen. */
export function readVoices(list: unknown): readonly TtsVoice[] {
  return listOf(list)
    .filter(isFields)
    .map((voice) => {
      const id = trimmed(voice.id ?? voice.voice_id);
      return {
        id,
        name: trimmed(voice.name) || trimmed(voice.label) || id,
        gender: trimmed(voice.gender),
        provider: trimmed(voice.provider).toLowerCase() || 'elevenlabs',
        category: trimmed(voice.category),
        names: [voice.name, voice.category, voice.provider_voice_id].map(textOf).join(' '),
        vibiProvider: trimmed(voice.vibi_provider).toLowerCase(),
        vibiModel: trimmed(voice.vibi_model_id),
        model: trimmed(voice.model_id) || trimmed(voice.model),
      };
    })
    .filter(({ id }) => id);
}

interface Provider {
  readonly shortName: string;
  /** The heading of its voices in a list. */
  readonly groupLabel: string;
  /** `active` is the account's current ElevenLabs model. */
  modelOf(voice: TtsVoice, active: string): string;
}

/** The first word that is found in a Google voice's names tells its family. */
const GOOGLE_FAMILIES: readonly (readonly [words: RegExp, family: string])[] = [
  [/chirp/i, 'Chirp 3 HD'],
  [/neural2/i, 'Neural2'],
  [/wavenet/i, 'WaveNet'],
  [/standard/i, 'Standard'],
  [/studio|journey|polyglot/i, 'Studio'],
];

function googleModel({ names, category }: TtsVoice): string {
  const family = GOOGLE_FAMILIES.find(([words]) => words.test(names))?.[1] ?? category;
  return family ? `Google · ${family}` : 'Google TTS · Standard/WaveNet';
}

function vibiModel({ vibiProvider, vibiModel: model }: TtsVoice, active: string): string {
  if (vibiProvider === 'minimax' || /speech-/i.test(model)) {
    return `Vibi · MiniMax (${model || 'speech-2.8-hd'})`;
  }
  if (vibiProvider === 'capcut' || model === 'capcut') return 'Vibi · CapCut TTS';
  return `Vibi · ElevenLabs (${model || active || 'eleven_flash_v2_5'})`;
}

const elevenLabs: Provider = {
  shortName: 'ElevenLabs',
  groupLabel: '🎙️ ElevenLabs (Model: eleven_v3 / Multilingual v2 / Flash v2.5)',
  modelOf: ({ vibiModel: vibi, model }, active) =>
    `ElevenLabs · ${vibi || model || active || 'eleven_v3'}`,
};

/** Who makes the voices, in the order of the lists. A provider that is not here counts as ElevenLabs. */
export const VOICE_PROVIDER_META: Readonly<Record<string, Provider>> = {
  zerotts: {
    shortName: 'ZeroTTS',
    groupLabel: '🟣 ZeroTTS Miễn phí',
    modelOf: ({ category }) =>
      `ZeroTTS · Giọng ${category.toLowerCase().includes('cá nhân') ? 'cá nhân' : 'hệ thống'}`,
  },
  edge: {
    shortName: 'Edge TTS',
    groupLabel: '🔵 Edge TTS Miễn phí (Model: Microsoft Neural)',
    modelOf: () => 'Edge TTS · Microsoft Neural',
  },
  google: {
    shortName: 'Google TTS',
    groupLabel: '🟢 Google TTS (Model: Standard / WaveNet / Neural2 / Chirp3-HD)',
    modelOf: googleModel,
  },
  elevenlabs: elevenLabs,
  vibi: {
    shortName: 'Vibi',
    groupLabel: '✨ Vibi Pro (Model: ElevenLabs / MiniMax speech-2.8-hd)',
    modelOf: vibiModel,
  },
  capcut: {
    shortName: 'CapCut',
    groupLabel: '🎬 CapCut (Model: CapCut TTS Neural)',
    modelOf: () => 'CapCut · TTS Neural',
  },
};

/** What the ElevenLabs models are good for, by their ids. */
export const ELEVENLABS_TTS_MODEL_LABELS: Readonly<Record<string, string>> = {
  eleven_v3: 'ElevenLabs v3 (Giàu cảm xúc nhất)',
  eleven_multilingual_v2: 'ElevenLabs Multilingual v2 (Đa ngôn ngữ ổn định)',
  eleven_flash_v2_5: 'ElevenLabs Flash v2.5 (Phản hồi siêu nhanh)',
  eleven_turbo_v2_5: 'ElevenLabs Turbo v2.5 (Tốc độ cao)',
  eleven_flash_v2: 'ElevenLabs Flash v2 (Tiết kiệm)',
};

export interface VoiceModelInfo {
  readonly providerKey: string;
  readonly providerName: string;
  /** The engine and its model. */
  readonly modelName: string;
  readonly badgeText: string;
}

/** Which engine and model speak with the voice. */
export function resolveVoiceModelInfo(voice?: TtsVoice, activeElevenModel = ''): VoiceModelInfo {
  if (!voice) {
    const modelName = 'Mặc định';
    return {
      providerKey: 'unknown',
      providerName: 'Hệ thống',
      modelName,
      badgeText: `Model: ${modelName}`,
    };
  }
  const provider = own(VOICE_PROVIDER_META, voice.provider);
  const { shortName, modelOf } = provider ?? elevenLabs;
  const modelName = modelOf(voice, activeElevenModel.trim());
  return {
    providerKey: provider ? voice.provider : 'elevenlabs',
    providerName: shortName,
    modelName,
    badgeText: `Model: ${modelName}`,
  };
}

const voiceTitle = ({ name, gender }: TtsVoice) => (gender ? `${name} (${gender})` : name);

/** The voice in a list: "An (Nữ) — [Model: Edge TTS · Microsoft Neural]". */
export function formatVoiceOptionLabel(voice: TtsVoice, activeElevenModel = ''): string {
  return `${voiceTitle(voice)} — [${resolveVoiceModelInfo(voice, activeElevenModel).badgeText}]`;
}

/** The voices of one provider, as the kit's lists take them. */
export interface VoiceGroup {
  readonly key: string;
  readonly label: string;
  readonly options: readonly (readonly [id: string, label: string, short: string])[];
}

/** The voices for a list that one chooses from, by provider. */
export function groupVoicesByProviderWithModel(
  voices: readonly TtsVoice[],
  activeElevenModel = '',
): readonly VoiceGroup[] {
  const keyOf = (voice: TtsVoice) => resolveVoiceModelInfo(voice).providerKey;
  return Object.entries(VOICE_PROVIDER_META).flatMap(([key, { groupLabel }]) => {
    const options = voices
      .filter((voice) => keyOf(voice) === key)
      .map(
        (voice) =>
          [voice.id, formatVoiceOptionLabel(voice, activeElevenModel), voiceTitle(voice)] as const,
      );
    const label = `${groupLabel} (${options.length} giọng)`;
    return options.length > 0 ? [{ key, label, options }] : [];
  });
}
